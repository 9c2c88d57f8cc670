/*
 * Draws the banner, medals and photo frames of the ranking as SVG texts, keyed by file name. One
 * list of colours yields both the medals and the frames.
 */
import { cream, placed, square, svg, wheatEar, words } from './drawing'

/**
 * The position is the rank counted from 0 and goes into the file names: the first colour gives
 * `rank-logo01.png` and `rank-photo01.png`, the third `rank-logo21.png`.
 */
const metals = ['#f0b429', '#9aa5b4', '#c9854a']

/**
 * The number on the medal is one more than the position in its file name.
 */
const medal = (colour: string, at: number) =>
  square(
    `<path fill="#cf4b32" d="M7 2h4l2 7H9zM17 2h-4l-2 7h4z"/><circle cx="12" cy="14.5" r="7.5" fill="${colour}"/>
    <circle cx="12" cy="14.5" r="5.8" fill="none" stroke="#fff" stroke-opacity=".7"/>${words(String(at + 1), 12, 17.6, 8.5, '#fff', 'middle')}`,
  )

const frame = (colour: string) =>
  square(
    `<circle cx="12" cy="12" r="10" fill="${colour}"/><path fill="${colour}" d="M7.5 3.2 6.8.4l3 1.3L12 0l2.2 1.7 3-1.3-.7 2.8z"/>`,
    168,
  )

/** The pictures of the page that ranks the salesmen by their coins. */
export const rankPictures: Record<string, string> = {
  'rank-top.png': svg(
    750,
    360,
    `<linearGradient id="ground" x2="1" y2="1"><stop stop-color="#c8610c"/><stop offset="1" stop-color="#f3a93c"/></linearGradient>
    <path fill="url(#ground)" d="M0 0h750v360H0z"/><g opacity=".35">${placed(wheatEar(cream), 480, 40, 12)}</g>
    ${words('金麦子排行榜', 60, 220, 60)}${words('每一次拜访都有收获', 62, 275, 28)}`,
  ),
  ...Object.fromEntries(metals.map((colour, at) => [`rank-logo${at}1.png`, medal(colour, at)])),
  ...Object.fromEntries(metals.map((colour, at) => [`rank-photo${at}1.png`, frame(colour)])),
}
