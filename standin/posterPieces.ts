/*
 * Draws the frames of promotion posters and the small pictures around them, and collects them in a
 * table by file name. `promotion` makes the frames from a look and an opening, while the other
 * helpers make badges, plates and icons that differ in size and colour. `posterPicture` searches
 * this table before `groupPieces`, so a name present in both would be served from here. Everything
 * is drawn once at load, which is why the helpers come before the table.
 */
import { icons, outlined, pen, placed, qrCode, square, svg, wheatEar, words } from './drawing'
import { block, edge, fills, gold, lookOf, paper, sheet } from './posterLooks'

/** A colour on which black, white and golden letters can be read. */
const middle = '#e3103c'

/** The frame of a promotion poster. The app writes texts above and below the opening for the goods. */
function promotion(kind: string, [top, bottom]: number[], content: string) {
  // 抢购 and 拼团 match no pattern in `lookOf` and so get the New Year look.
  const look = lookOf(kind)
  // `fills` must stay although the sheet has a plain colour, because the rim of the opening still
  // uses `url(#halo)`. An opening of [88, 728] is 722 wide and 640 high. `content` comes last and
  // so lies on top of the sheet.
  return svg(750, 750, `${fills(look)}${sheet(750, 750, [14, top, 736, bottom], look.deep)}${content}`)
}

/**
 * The baseline at 68 suits frames whose opening starts at 148, and leaves the strip at 98 in the
 * 抢购 frame free.
 */
const title = (text: string) => words(text, 375, 68, 52, gold, 'middle')

/**
 * The radius is 3 less than half the size, so the border is not cut off: size 200 gives 97, and
 * the line ends at 98.5. The text follows the circle, or the circle would cover it.
 */
const disc = (size: number, fill: string, text = '') =>
  svg(
    size,
    size,
    `<circle cx="${size / 2}" cy="${size / 2}" r="${size / 2 - 3}" fill="${fill}" ${edge}/>${text}`,
  )

/**
 * Insets the rectangle by 3 on each side for the same reason: 332 by 139 leaves 326 by 133.
 */
const plate = (width: number, height: number, fill: string) =>
  svg(width, height, block(3, 3, width - 6, height - 6, 20, `fill="${fill}" ${edge}`))

/** The white square behind a QR code, with coloured corners. */
const codeWrap = (size: number, colour: string) =>
  svg(
    size,
    size,
    `${block(0, 0, size, size, 12, 'fill="#fff"')}
    <path fill="none" stroke="${colour}" stroke-width="8" d="M4 40V4h36m${size - 80} 0h36v36m0 ${size - 80}v36h-36m${80 - size} 0H4v-36"/>`,
  )

/**
 * The pale circle comes first, so that the white hand covers part of it.
 */
const hand = (colour: string) =>
  svg(
    77,
    84,
    `<circle cx="30" cy="20" r="17" fill="${colour}" opacity=".35"/>
    <path fill="#fff" stroke="${colour}" stroke-width="3.5" stroke-linejoin="round" d="M24 46V20a6 6 0 0 1 12 0v18l22 5c6 1 9 6 8 12l-3 15c-1 6-6 10-12 10H38c-4 0-7-2-9-5L14 55c-3-5 2-10 7-7z"/>`,
  )

/**
 * Returns bare shapes, so the caller has to wrap them in `svg` with a suitable size. The order
 * matters: the ribbon lies over box and lid, and the letters over the ribbon.
 */
const gift = (colour: string) =>
  `<path fill="${colour}" d="M30 84h150v92q0 10-10 10H40q-10 0-10-10z"/><path fill="${colour}" stroke="#fff" stroke-width="3" d="M20 58h170v34H20z"/>
  <path fill="${gold}" d="M92 58h26v128H92z"/><path fill="none" stroke="${gold}" stroke-width="11" d="M105 58C92 4 40 14 52 40c6 12 28 18 53 18s47-6 53-18c12-26-40-36-53 18z"/>
  ${words('赠品', 105, 150, 40, '#fff', 'middle')}`

/**
 * The icon is scaled from 24 units to 14.4, and the offset 4.8 is half of the remaining 9.6, which
 * centres it on the disc. `content` must therefore be drawn on a square of 24 units.
 */
const share = (colour: string, content: string) =>
  square(`<circle cx="12" cy="12" r="12" fill="${colour}"/>${placed(content, 4.8, 4.8, 0.6)}`)

/** The frames of promotions and the small pictures of the poster pages, by file name. */
export const posterPieces: Record<string, string> = {
  'hot_border.png': promotion(
    '热卖',
    [88, 728],
    `<path fill="${middle}" ${edge} d="M26-4h180v186l-90-24-90 24z"/>${block(640, 104, 66, 452, 20, `fill="${paper}" opacity=".9"`)}`,
  ),
  'gift_border.png': promotion('满赠', [88, 622], `<circle cx="105" cy="672" r="56" fill="${middle}"/>`),
  'base_border.png': promotion('满减', [88, 648], ''),
  'rush_border.png': promotion(
    '抢购',
    [148, 640],
    `${title('限时抢购')}${block(14, 98, 722, 48, 24, `fill="${paper}"`)}<path fill="${middle}" d="M430 640h320v110H400z"/>`,
  ),
  'group_border.png': promotion(
    '拼团',
    [148, 640],
    `${title('超值拼团')}<path fill="${lookOf('拼团').deep}" d="M0 562h166q30 0 30 30v50H0z"/><path fill="${middle}" d="M0 640h390l-30 110H0z"/>`,
  ),
  'wheat.png': svg(106, 241, placed(wheatEar(gold), -67, 0, 10)),
  'hot_price.png': plate(332, 139, '#8f1206'),
  'gift_price.png': plate(160, 78, middle),
  'sub_price.png': disc(200, '#7d0638'),
  'rush_limit.png': disc(150, '#8f0624'),
  'sub_logo.png': svg(
    219,
    185,
    `${block(3, 20, 213, 150, 26, `fill="${paper}" ${edge}`)}<path fill="#7d0638" d="M5 94V46q0-24 24-24h161q24 0 24 24v48z"/>`,
  ),
  'group_gift.png': svg(320, 74, `<path fill="${middle}" ${edge} d="M3 3h340v68H3l24-34z"/>`),

  'code_wrap.png': codeWrap(192, '#f58a1f'),
  '618qrcode_wrap.png': codeWrap(186, '#e3103c'),
  'poster_press.png': svg(
    437,
    125,
    `${block(0, 0, 437, 125, 24, `fill="${paper}"`)}${words('长按识别二维码', 24, 56, 40, '#a8101a')}
    ${words('即可向我订购', 24, 102, 30, '#a35100')}${placed(outlined(icons.scan, '#a8101a'), 336, 22, 3.4)}`,
  ),
  'tmp_qrcode.png': qrCode(),
  'default_gift_img.png': svg(210, 193, gift('#e3103c')),
  'gift_image_logo.png': disc(50, '#e3103c', words('赠', 25, 34, 26, '#fff', 'middle')),
  'hand_limit.png': hand('#f58a1f'),
  'hand_date.png': hand('#2468b4'),

  'share_wx.png': share('#2aae67', outlined(icons.message, '#fff')),
  'share_quan.png': share(
    '#f58a1f',
    `<g ${pen('#fff')}><circle cx="12" cy="12" r="9"/><circle cx="12" cy="12" r="3.6"/><path d="m12 3 3.6 6M21 12h-7m-2 9-3.6-6M3 12h7"/></g>`,
  ),
  'save_album.png': share('#2468b4', `<path ${pen('#fff', 2)} d="M12 3v12m-5-5 5 5 5-5M4 20h16"/>`),
}
