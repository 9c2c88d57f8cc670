// The colours, ornaments and shapes that all poster pictures share.
import type { TextPlace } from '@/features/posters/texts'
import { placed, words } from './drawing'
import { sampleGoods } from './goodsData'
import { packPicture } from './goodsPictures'

export const gold = '#f6d58a'
export const paper = '#fff3d9'
export const edge = `stroke="${gold}" stroke-width="3"`

const turned = (count: number, content: string) =>
  Array.from(
    { length: count },
    (_, at) => `<g transform="rotate(${(at * 360) / count} 12 12)">${content}</g>`,
  ).join('')

/** The ornaments of posters for different seasons. Each is drawn on a square of 24 units. */
const ornaments = {
  lantern: `<path stroke="${gold}" d="M12 0v5m0 14v5m-1.6-5v3.6m3.2-3.6v3.6"/><ellipse cx="12" cy="12" rx="8.4" ry="6.6" fill="#d3230f" stroke="${gold}" stroke-width=".7"/>
    <path fill="none" stroke="${gold}" stroke-width=".7" d="M12 5.4v13.2M8.6 6q-3 6 0 12m6.8-12q3 6 0 12"/>
    <path fill="${gold}" d="M8.4 4.6h7.2v1.6H8.4zm0 13.2h7.2v1.6H8.4z"/>`,
  moon: `<circle cx="12" cy="12" r="10" fill="#ffdf8e"/>
    <path fill="#dfe9f8" d="M2 19.5a3 3 0 0 1 3.4-3.6 4 4 0 0 1 7-1 3.4 3.4 0 0 1 5 2 2.6 2.6 0 0 1 2.6 2.6z"/>`,
  leaf: `<path fill="#7cc592" d="M3 21C2 11 9 3 21 3c1 11-7 18-18 18z"/><path stroke="#2f7d52" stroke-width=".8" d="M3 21 16 8"/>`,
  flower: `${turned(5, '<ellipse cx="12" cy="6.4" rx="3.6" ry="5" fill="#ffb3c9"/>')}<circle cx="12" cy="12" r="2.6" fill="#f7b733"/>`,
  snow: turned(
    6,
    '<path fill="none" stroke="#8fbfe6" stroke-width="1.4" stroke-linecap="round" d="M12 12V2M9.6 3.6 12 6l2.4-2.4"/>',
  ),
  spark: `<path fill="#f7b733" d="M12 1q1 10 11 11-10 1-11 11-1-10-11-11 10-1 11-11z"/>`,
}

export interface Look {
  /** A colour on which white letters can be read. */
  deep: string
  bright: string
  ornament: keyof typeof ornaments
}

/** The looks of posters, by words in their names. Any other poster has the look of the New Year posters. */
const looks: [RegExp, Look][] = [
  [/双12|618/, { deep: '#a90f2e', bright: '#f0523d', ornament: 'spark' }],
  [/双11/, { deep: '#5a1798', bright: '#c9379f', ornament: 'spark' }],
  [/中秋|月圆/, { deep: '#1f3b73', bright: '#5b83c9', ornament: 'moon' }],
  [/端午|清明|春季/, { deep: '#1c6b4c', bright: '#58b386', ornament: 'leaf' }],
  [/女王|七夕/, { deep: '#a3245f', bright: '#ee7fa9', ornament: 'flower' }],
  [/圣诞|冬至/, { deep: '#1d4f7c', bright: '#6fa6d6', ornament: 'snow' }],
  [/劳动|热卖/, { deep: '#c2410c', bright: '#e86a1c', ornament: 'spark' }],
  [/满赠|满减/, { deep: '#b00a55', bright: '#ec13ac', ornament: 'spark' }],
]
const newYear: Look = { deep: '#a8101a', bright: '#e8482c', ornament: 'lantern' }

export const lookOf = (name: string) => looks.find(([pattern]) => pattern.test(name))?.[1] ?? newYear

/** The background colour for a text: dark behind light letters, light behind dark ones. */
export function groundFor({ fill }: TextPlace | { fill?: unknown }, { deep }: Look) {
  const [red, green, blue] = [1, 3, 5].map((at) => parseInt(String(fill).slice(at, at + 2), 16))
  return red * 0.3 + green * 0.59 + blue * 0.11 > 150 ? deep : paper
}

/** Two colour gradients: `url(#glow)` runs from top to bottom, `url(#halo)` colours only the edges. */
export const fills = ({ deep, bright }: Look) =>
  `<linearGradient id="glow" x2="0" y2="1"><stop stop-color="${bright}"/><stop offset=".8" stop-color="${deep}"/></linearGradient>
  <radialGradient id="halo" r=".7"><stop offset=".66" stop-color="${bright}" stop-opacity="0"/><stop offset="1" stop-color="${bright}" stop-opacity=".4"/></radialGradient>`

export const block = (x: number, y: number, width: number, height: number, radius: number, look: string) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" ${look}/>`

/** A coloured area with an opening for the goods. `opening` holds its left, top, right and bottom. */
export function sheet(width: number, height: number, opening: number[], fill = 'url(#glow)') {
  const [left, top, right, bottom] = opening
  const hole = `M${left + 28} ${top}H${right - 28}q28 0 28 28V${bottom - 28}q0 28-28 28H${left + 28}q-28 0-28-28V${top + 28}q0-28 28-28z`
  return `<path fill="${fill}" fill-rule="evenodd" d="M0 0h${width}v${height}H0z${hole}"/><path fill="url(#halo)" ${edge} d="${hole}"/>`
}

export const ornament = (look: Look, x: number, y: number, size: number) =>
  placed(ornaments[look.ornament], x, y, size / 24)

/** One centred line of text on a poster, as large as the width allows. */
export const headline = (text: string, y: number, colour = '#fff', most = 120) =>
  words(text, 375, y, Math.min(most, 620 / [...text].length), colour, 'middle')

const packs = ['青麦湾特一粉', '青麦湾原味挂面 宽面', '青麦湾石磨原味粉'].map((name) =>
  packPicture(sampleGoods().find((one) => one.name === name)!),
)

/** Some of the maker's goods, side by side. Each is an image of its own, since their drawings use the same SVG ids. */
export const assortment = (x: number, y: number, width: number) =>
  [1, 2, 0]
    .map((at) => {
      const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 400">${packs[at]}</svg>`
      const size = width * (at ? 0.5 : 0.62)
      const left = x + [0.21, -0.02, 0.56][at] * width
      return `<image href="data:image/svg+xml,${encodeURIComponent(picture)}" x="${left}" y="${y + width * 0.62 - size}" width="${size}" height="${size}"/>`
    })
    .join('')
