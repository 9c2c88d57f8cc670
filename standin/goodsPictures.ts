/*
 * Draws goods as strings of SVG markup on a square of 400 units. `printOf` boils an item down to
 * brand, title lines, weight and colour, and `packOf` picks the drawing that gets this print. The
 * packs refer by id to the gradient in `light`, so it has to be in the same picture: `scene` adds
 * it for a finished picture, `packPicture` for a pack without background. `palletPicture` stacks
 * plain bags in the colour of the goods instead.
 */
import { accent, cream, placed, svg, wheatEar, words } from './drawing'
import type { Goods } from './goodsData'

/** The colour of a pack, by the first six digits of the goods code. */
const colours: Record<string, string> = {
  '020101': '#c4372c',
  '020102': '#1f62a8',
  '020103': '#8b5e2e',
  '020201': '#dd6f17',
  '020202': '#d39a0c',
  '020203': '#4f8a3c',
  '020301': '#16807a',
  '020401': '#6d5a3c',
  '020402': '#57704a',
  '020404': '#8c4f3a',
  '021001': '#7d4f9b',
}

interface Print {
  brand: string
  /** The name in lines that fit the pack. */
  title: string[]
  /**
   * The packing up to the first slash or ×: 25kg/袋 gives 25kg, 1kg×10包 gives 1kg.
   */
  weight: string
  colour: string
}

/** Breaks a text into lines of about the same length, at most 6 characters each. */
function inLines(text: string): string[] {
  // The number of lines comes first, then the length that spreads the text evenly: 7 characters
  // need 2 lines of at most 4, so 4 and 3 instead of 6 and 1.
  const length = Math.ceil(text.length / Math.ceil(text.length / 6))
  return text.match(new RegExp(`.{1,${length}}`, 'g')) ?? []
}

/** What is printed on the pack. The title is the name without the brand and without the text in brackets. */
function printOf({ name, materialSpec, code }: Goods): Print {
  // Both groups may match nothing, so the pattern fits every name and the `!` holds. A name
  // without a listed brand at its start, such as 小麦次粉, is kept whole as the title and gets 青麦湾 as
  // its brand.
  const [, brand = '', title] = /^(青麦湾|麦湾)?([^（]*)/.exec(name)!
  return {
    brand: brand || '青麦湾',
    title: title.split(' ').flatMap(inLines),
    weight: materialSpec.split(/[/×]/)[0],
    colour: colours[code.slice(0, 6)] ?? accent,
  }
}

/** Writes the name of the goods in several lines, centred at `x` and `y`, as large as `width` allows. */
function titleAt({ title }: Print, x: number, y: number, width: number, colour: string) {
  // The smallest of three limits wins, taking a character to be as wide as it is high. 高筋面包专用粉 at
  // a width of 216 has lines of 4 and 3: 56, 84 / 2 = 42 and 216 / 4 = 54 give 42.
  const size = Math.min(56, 84 / title.length, width / Math.max(...title.map((line) => line.length)))
  // Half the height of the further lines goes above `y`, so the block stays centred. The 0.36 is
  // there because SVG text stands on its baseline.
  const top = y + size * 0.36 - ((title.length - 1) * size * 1.15) / 2
  return title.map((line, row) => words(line, x, top + row * size * 1.15, size, colour, 'middle')).join('')
}

const wheatAt = (x: number, y: number, size: number, colour: string) =>
  placed(wheatEar(colour), x - size / 2, y - size / 2, size / 24)

/** Draws a pack. Light and shade make it look round. */
const pack = (outline: string, print: string) => `
  <clipPath id="outline"><path d="${outline}"/></clipPath>
  <g id="pack"><g clip-path="url(#outline)">${print}</g><path d="${outline}" fill="url(#light)"/></g>`

/**
 * The colour bands run past the edge of the bag, because `pack` cuts them to the outline.
 */
const flourBag = (print: Print) =>
  pack(
    'M90 46Q200 38 310 46C322 150 322 260 312 360Q200 370 88 360C78 260 78 150 90 46z',
    `<path fill="#fffdf8" d="M0 0h400v400H0z"/>
    <path fill="${print.colour}" d="M70 30h260v104q-130 44-260 0zM70 310q130-22 260 0v70H70z"/>
    <path stroke="#fff" stroke-width="3" stroke-dasharray="9 6" d="M84 58h232"/>
    ${words(print.brand, 200, 116, 44, '#fff', 'middle')}${wheatAt(200, 183, 54, '#e3b04b')}
    ${titleAt(print, 200, 253, 216, print.colour)}${words(print.weight, 200, 347, 30, '#fff', 'middle')}`,
  )

const flourPacket = (print: Print) =>
  pack(
    'M104 42h192l-5 22q16 140 5 282l5 20H99l5-20q-11-142 5-282z',
    `<path fill="${print.colour}" d="M0 0h400v400H0z"/>
    <path stroke="#fff" stroke-width="2" opacity=".6" d="M100 54h200M95 354h210"/>
    ${words(print.brand, 200, 108, 36, '#fff', 'middle')}<circle cx="200" cy="214" r="86" fill="${cream}"/>
    ${wheatAt(200, 162, 44, print.colour)}${titleAt(print, 200, 222, 152, print.colour)}
    ${words(print.weight, 200, 338, 28, '#fff', 'middle')}`,
  )

/**
 * Sets the title downwards, one character below the other, and stands the packet before two copies
 * of itself. The part of the name before the space must fit in one line of 6 characters, because
 * the second line is taken for the sort: 原味挂面 宽面 puts 宽面 beside the weight.
 */
function noodlePackets(print: Print) {
  const [title, sort = ''] = print.title
  const size = Math.min(42, 180 / title.length)
  // 174 is the middle of the cream panel, which runs from 82 to 266. Four characters of 42 start
  // at 90, six of 30 at 84.
  const top = 174 - (title.length * size) / 2
  const letters = [...title].map((letter, at) =>
    words(letter, 200, top + (at + 0.87) * size, size * 0.96, print.colour, 'middle'),
  )
  const strands = Array.from({ length: 13 }, (_, at) => `M${152 + at * 8} 274v50`).join('')
  const front = pack(
    'M136 30h128l-3 14v308l3 14H136l3-14V44z',
    `<path fill="${print.colour}" d="M0 0h400v400H0z"/>${words(print.brand, 200, 70, 30, '#fff', 'middle')}
    <path fill="${cream}" d="M148 82h104v184H148z"/><path fill="#f3dca4" d="M148 274h104v50H148z"/>
    <path stroke="#d9b565" stroke-width="3" d="${strands}"/>${letters.join('')}
    ${words(`${sort} ${print.weight}`, 200, 348, 21, '#fff', 'middle')}`,
  )
  // The copies refer to the id that `pack` gives the front. They come first, so the front covers
  // them.
  return `<use href="#pack" x="-94" y="-6"/><use href="#pack" x="94" y="-6"/>${front}`
}

const sheetPouch = (print: Print) =>
  pack(
    'M92 50h216l-4 16q14 130 4 276l6 22H86l6-22q-10-146 4-276z',
    `<path fill="${print.colour}" d="M0 0h400v400H0z"/>${words(print.brand, 200, 100, 34, '#fff', 'middle')}
    ${titleAt(print, 200, 146, 190, '#fff')}<ellipse cx="200" cy="252" rx="88" ry="62" fill="#fbeecb"/>
    <path fill="#efd391" stroke="#d9b565" stroke-width="2" d="m140 236 34-12 12 26-34 12zm52-26 36 2-2 28-36-2zm46 16 30 16-14 24-30-16zm-66 42 34-8 8 26-34 8zm54-6 32 10-10 24-32-10zm-74 12 22 14-14 18-22-12z"/>
    ${words(print.weight, 200, 346, 26, '#fff', 'middle')}`,
  )

/**
 * The weave is 16 lines each way, 21 apart downwards and 18 apart across. No brand is printed.
 */
const sack = (print: Print) =>
  pack(
    'M96 58q-14-22 6-26 22 12 98 12t98-12q20 4 6 26 20 150 8 302-112 16-224 0-12-152 8-302z',
    `<path fill="#e8d5ae" d="M0 0h400v400H0z"/>
    <path stroke="#cfb784" stroke-width="2" opacity=".6" d="${Array.from({ length: 16 }, (_, at) => `M60 ${50 + at * 21}h280M${66 + at * 18} 20v360`).join('')}"/>
    <path stroke="${print.colour}" stroke-width="10" d="M60 112h280M60 306h280"/>
    ${titleAt(print, 200, 208, 200, print.colour)}${words(print.weight, 200, 346, 30, print.colour, 'middle')}`,
  )

/**
 * Texts are centred at 188, the middle of the front face from 66 to 310, as the side face takes
 * the rest.
 */
const carton = (print: Print) =>
  pack(
    'M66 112 112 62h244v236l-46 54H66z',
    `<path fill="#d9a96a" d="M66 112 112 62h244l-46 50z"/><path fill="#b98748" d="m310 112 46-50v236l-46 54z"/>
    <path fill="#e7bd83" d="M66 112h244v240H66z"/><path fill="${print.colour}" d="M66 150h244v130H66z"/>
    ${words(print.brand, 188, 142, 26, print.colour, 'middle')}${titleAt(print, 188, 215, 210, '#fff')}
    ${words(print.weight, 188, 326, 30, print.colour, 'middle')}`,
  )

const apron = (print: Print) =>
  pack(
    'M150 50h100q4 76 62 96v206q-112 24-224 0V146q58-20 62-96z',
    `<path fill="${print.colour}" d="M0 0h400v400H0z"/>${wheatAt(200, 140, 76, cream)}
    ${words(print.brand, 200, 216, 40, '#fff', 'middle')}<path fill="none" stroke="#fff" stroke-width="4" d="M136 250h128v66H136z"/>`,
  )

/**
 * The handle is drawn outside `pack`, which would otherwise cut it off at the outline.
 */
const shoppingBag = (print: Print) => `
  <path fill="none" stroke="${print.colour}" stroke-width="10" d="M150 130V96q0-46 50-46t50 46v34"/>
  ${pack(
    'M88 120h224l14 240H74z',
    `<path fill="${cream}" d="M0 0h400v400H0z"/><path fill="${print.colour}" d="M0 300h400v100H0z"/>
    ${wheatAt(200, 190, 100, print.colour)}${words(print.brand, 200, 282, 38, print.colour, 'middle')}`,
  )}`

const basin = (print: Print) =>
  pack(
    'M48 150q152-50 304 0-6 130-84 186-68 18-136 0Q54 280 48 150z',
    `<path fill="#cfd5db" d="M0 0h400v400H0z"/><ellipse cx="200" cy="152" rx="150" ry="26" fill="#9aa4ae"/>
    <ellipse cx="200" cy="158" rx="112" ry="17" fill="${cream}"/>${words(print.brand, 200, 264, 40, print.colour, 'middle')}`,
  )

/**
 * The code decides for flour, noodles, sheets and by-products, the name for the rest. The limit of
 * 10 is not the 20 of `packageOf`: a flour of 10 kg is a small package there but is drawn as a
 * bag. Names that match nothing, such as those of the premixes, get a carton.
 */
function packOf({ code, name, measRate }: Goods): (print: Print) => string {
  if (code.startsWith('0201')) return measRate >= 10 ? flourBag : flourPacket
  if (code.startsWith('0202')) return noodlePackets
  if (code.startsWith('0203')) return sheetPouch
  if (code.startsWith('0204')) return sack
  if (name.includes('围裙')) return apron
  if (name.includes('袋')) return shoppingBag
  return name.includes('盆') ? basin : carton
}

/**
 * Dark at both sides with a bright streak at 30 percent. The ellipse is the shadow on the ground,
 * so this has to come before the pack.
 */
const light = `<linearGradient id="light"><stop stop-opacity=".16"/><stop offset=".18" stop-opacity="0"/>
  <stop offset=".3" stop-color="#fff" stop-opacity=".22"/><stop offset=".45" stop-color="#fff" stop-opacity="0"/>
  <stop offset=".8" stop-opacity="0"/><stop offset="1" stop-opacity=".18"/></linearGradient>
  <ellipse cx="200" cy="364" rx="150" ry="12" fill="#5b4a30" opacity=".16"/>`

/** Puts goods on a background that turns white towards its edge: so no edge shows on white pages and posters. */
const scene = (content: string) =>
  svg(
    400,
    400,
    `<radialGradient id="ground"><stop offset=".5" stop-color="#f4f1eb"/><stop offset="1" stop-color="#fff"/></radialGradient>
    <path fill="url(#ground)" d="M0 0h400v400H0z"/>${light}${content}`,
  )

/** The goods without a background, on a square of 400 units, for use in another picture. */
export const packPicture = (goods: Goods) => light + packOf(goods)(printOf(goods))

export const goodsPicture = (goods: Goods) => scene(packOf(goods)(printOf(goods)))

/** A pallet of the goods, as it leaves the factory. */
export function palletPicture(goods: Goods) {
  const { colour } = printOf(goods)
  const unit = (x: number, y: number) =>
    `<g transform="translate(${x} ${y})"><rect width="94" height="46" rx="13" fill="#fffdf8" stroke="#cfc5b4" stroke-width="2"/>
    <path fill="${colour}" d="M1 13Q1 1 13 1h10v44H13Q1 45 1 33zM71 1h10q12 0 12 12v20q0 12-12 12H71z"/>${wheatAt(47, 23, 34, '#e3b04b')}</g>`
  // Five rows of three, whatever `thsl` says; the number itself stands in the caption, such as
  // 40袋/托. Rows are 47 apart, so the last ends at 66 + 188 + 46 = 300, just above the boards at
  // 302.
  const layers = [0, 1, 2, 3, 4].map((row) => [58, 153, 248].map((x) => unit(x, 66 + row * 47)).join(''))
  return scene(`${layers.join('')}
    <path fill="#b98748" d="M48 302h306v14H48zm0 40h306v14H48zm0-26h34v26H48zm136 0h34v26h-34zm136 0h34v26h-34z"/>
    ${words(`${goods.thsl}${goods.assistUnitName}/托`, 200, 46, 28, '#6b6154', 'middle')}`)
}
