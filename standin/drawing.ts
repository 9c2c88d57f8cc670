// The shapes that the app's own icons (scripts/icons.ts) and the stand-in server's pictures have in common.

export const accent = '#f58a1f'
/**
 * The default line colour of `filled`, so that selected icons keep dark outlines around their
 * coloured shapes.
 */
export const dark = '#23262b'
/**
 * The default line colour of `outlined`.
 */
export const grey = '#777'
/**
 * Colours the wheat ear of `logo`, which lies on an `accent` background.
 */
export const cream = '#fff6e5'

/** An SVG file. `viewBox` is only needed if the content isn't drawn in px. */
export const svg = (width: number, height: number, content: string, viewBox = `0 0 ${width} ${height}`) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${viewBox}">${content}</svg>`

/** A square picture whose content is drawn in 24 by 24 units, as the line icons are. */
export const square = (content: string, side = 96) => svg(side, side, content, '0 0 24 24')

/**
 * The order matters: `&` has to be replaced first. "a<b" becomes "a&lt;b", but the other way round
 * the new `&` would be escaped again, giving "a&amp;lt;b". Quotes stay as they are, so the result
 * suits text between tags, not the value of an attribute.
 */
const escaped = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;')

/** A line of bold text. `anchor` tells whether it starts, ends or has its middle at `x`. */
export const words = (text: string, x: number, y: number, size: number, colour = '#fff', anchor = 'start') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${colour}" text-anchor="${anchor}" font-weight="700"
    font-family="Noto Sans CJK SC, PingFang SC, Microsoft YaHei, sans-serif">${escaped(text)}</text>`

/** Moves and scales a part of a picture, such as an icon within a larger picture. */
export const placed = (content: string, x: number, y: number, scale: number) =>
  `<g transform="translate(${x} ${y}) scale(${scale})">${content}</g>`

/**
 * Gives attributes for a `<g>`, not an element. The content of the group inherits them unless it
 * sets its own, as the dots of `message` do with a wider stroke. Without `fill="none"`, SVG would
 * fill the paths with black.
 */
export const pen = (colour: string, width = 1.6) =>
  `fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"`

/** An icon: closed shapes, which are filled while the icon is selected, and lines over them. */
export interface LineIcon {
  /**
   * SVG elements in 24 by 24 units, painted first so that `lines` stay visible over them.
   */
  shapes?: string
  /**
   * SVG elements that are only stroked, even in a selected icon, because `filled` keeps them out
   * of its coloured group.
   */
  lines?: string
}

/**
 * Shapes and lines share one pen and have no fill, so whatever lies behind the icon shows through
 * it.
 */
export const outlined = ({ shapes = '', lines = '' }: LineIcon, colour = grey) =>
  `<g ${pen(colour)}>${shapes}${lines}</g>`

/**
 * The inner group sets only the fill, so the shapes still inherit the outer pen for their
 * outlines. An icon without shapes, such as `plus` or `scan`, looks the same for any `colour`;
 * only `line` changes it.
 */
export const filled = ({ shapes = '', lines = '' }: LineIcon, colour = accent, line = dark) =>
  `<g ${pen(line)}><g fill="${colour}">${shapes}</g>${lines}</g>`

/**
 * Dots are drawn as lines of no length (`h0`), which show up only because `pen` sets round line
 * caps. In `message` they sit at x = 8.2, 12 and 15.8, as each `m3.8 0` moves on from the last
 * dot.
 */
export const icons = {
  home: {
    shapes: `<path d="M3.7 11c0-.7.3-1.3.8-1.7l6-5.2c.9-.7 2.1-.7 3 0l6 5.2c.5.4.8 1 .8 1.7v7.2c0 1.2-.9 2.1-2.1 2.1H5.8c-1.2 0-2.1-.9-2.1-2.1z"/>`,
    lines: `<path d="M9.5 20.3v-4.2c0-.8.6-1.4 1.4-1.4h2.2c.8 0 1.4.6 1.4 1.4v4.2"/>`,
  },
  message: {
    shapes: `<path d="M12 4c-5 0-9 3.3-9 7.5 0 2.4 1.3 4.5 3.3 5.9v3l3.4-1.6c.7.1 1.5.2 2.3.2 5 0 9-3.3 9-7.5S17 4 12 4z"/>`,
    lines: `<path d="M8.2 11.5h0m3.8 0h0m3.8 0h0" stroke-width="2.2"/>`,
  },
  family: {
    shapes: `<circle cx="8" cy="7" r="3.4"/><path d="M2.3 18.3c0-2.8 2.2-4.7 5.5-4.7s5.5 1.9 5.5 4.7c0 1.2-.8 2-2 2h-7c-1.2 0-2-.8-2-2z"/>
      <circle cx="18.6" cy="11.5" r="2"/><path d="M15.7 19c0-1.5 1.2-2.4 2.9-2.4s2.9.9 2.9 2.4c0 .8-.5 1.3-1.3 1.3H17c-.8 0-1.3-.5-1.3-1.3z"/>`,
  },
  cart: {
    shapes: `<path d="M5.8 7.2h13.7c1 0 1.7.9 1.4 1.9l-1.3 5.1c-.2.9-1 1.5-1.9 1.5H9.2c-.9 0-1.7-.7-1.9-1.6z"/>`,
    lines: `<path d="M2.6 3.9h1.3c.6 0 1.1.4 1.2 1l.7 2.3"/><path d="M9.7 19.6h0m7.3 0h0" stroke-width="2.8"/>`,
  },
  user: {
    shapes: `<circle cx="12" cy="7.3" r="3.8"/><path d="M4.2 18.3c0-2.9 3.3-4.6 7.8-4.6s7.8 1.7 7.8 4.6c0 1.2-.8 2-2 2H6.2c-1.2 0-2-.8-2-2z"/>`,
  },
  star: {
    shapes: `<path d="m12.9 4.1 2.1 4.4 4.7.7c.8.1 1.2 1.1.6 1.7L16.9 14.4l.8 4.8c.1.8-.7 1.5-1.5 1.1L12 18l-4.2 2.3c-.8.4-1.6-.3-1.5-1.1l.8-4.8L3.7 10.9c-.6-.6-.2-1.6.6-1.7l4.7-.7 2.1-4.4c.4-.8 1.4-.8 1.8 0z"/>`,
  },
  scan: {
    lines: `<path d="M3.7 8.3V5.8c0-1.2.9-2.1 2.1-2.1h2.5m7.4 0h2.5c1.2 0 2.1.9 2.1 2.1v2.5m0 7.4v2.5c0 1.2-.9 2.1-2.1 2.1h-2.5m-7.4 0H5.8c-1.2 0-2.1-.9-2.1-2.1v-2.5M3.7 12h16.6"/>`,
  },
  share: {
    shapes: `<circle cx="6.3" cy="12" r="2.6"/><circle cx="17.2" cy="6.2" r="2.6"/><circle cx="17.2" cy="17.8" r="2.6"/>`,
    lines: `<path d="m8.7 10.8 6.2-3.3m-6.2 5.7 6.2 3.3"/>`,
  },
  pin: {
    shapes: `<path d="M12 20.7c-4.5-4-6.9-7.3-6.9-10.5a6.9 6.9 0 0 1 13.8 0c0 3.2-2.4 6.5-6.9 10.5z"/>`,
    lines: `<circle cx="12" cy="10.2" r="2.4"/>`,
  },
  order: {
    shapes: `<rect x="5" y="4.6" width="14" height="16" rx="2.1"/>`,
    lines: `<path d="M9.2 3.4h5.6v2.8H9.2zM8.6 10.6h6.8m-6.8 3.3h6.8m-6.8 3.3h4"/>`,
  },
  pencil: {
    shapes: `<path d="m4.4 19.6.9-4L15.7 5.2c.8-.8 2-.8 2.8 0l.3.3c.8.8.8 2 0 2.8L8.4 18.7z"/>`,
    lines: `<path d="m13.9 7 3.1 3.1"/>`,
  },
  phone: {
    shapes: `<path d="M8.3 4.2 5.8 4.7c-1 .2-1.7 1.1-1.6 2.1.5 6.9 6 12.4 13 12.9 1 .1 1.9-.6 2.1-1.6l.5-2.5c.1-.7-.3-1.4-.9-1.6l-3-1.2c-.6-.2-1.3-.1-1.7.4l-.9 1.1a11 11 0 0 1-3.7-3.7l1.1-.9c.5-.4.6-1.1.4-1.7L9.9 5.1c-.2-.6-.9-1-1.6-.9z"/>`,
  },
  card: {
    shapes: `<rect x="3.2" y="5.4" width="17.6" height="13.2" rx="2.1"/>`,
    lines: `<path d="M3.2 9.6h17.6M6.8 14.9h4.2"/>`,
  },
  tick: {
    shapes: `<circle cx="12" cy="12" r="9"/>`,
    lines: `<path d="m7.9 12.4 2.8 2.8 5.4-6"/>`,
  },
  clock: {
    shapes: `<circle cx="12" cy="12" r="9"/>`,
    lines: `<path d="M12 7v5.2l3.4 2"/>`,
  },
  plus: { lines: `<path d="M12 4.5v15M4.5 12h15"/>` },
  close: {
    shapes: `<circle cx="12" cy="12" r="9"/>`,
    lines: `<path d="m8.7 8.7 6.6 6.6m0-6.6-6.6 6.6"/>`,
  },
}

/**
 * The grain's lower tip is at 0,0 and its upper tip at 0,-5.8. As the rotation applies before the
 * shift, the grain turns about its lower tip, which ends up at `x`,`y`.
 */
const grain = (x: number, y: number, turn: number) =>
  `<path transform="translate(${x} ${y}) rotate(${turn})" d="M0 0c-1.6-1.7-1.6-4.1 0-5.8 1.6 1.7 1.6 4.1 0 5.8z"/>`

/**
 * One upright grain at the top and three pairs that lean 48 degrees to either side, their lower
 * tips 0.9 left and right of the middle at x = 12. The arrays are joined because a template would
 * otherwise put commas between the grains.
 */
export const wheatEar = (colour: string) =>
  `<g fill="${colour}">${grain(12, 8.8, 0)}
    ${[11.4, 14.9, 18.4].map((y) => grain(11.1, y, -48) + grain(12.9, y, 48)).join('')}
    <rect x="11.6" y="9.8" width=".8" height="11.4" rx=".4"/></g>`

/** The maker's logo, which is also the app's icon. */
export const logo = `<rect width="24" height="24" rx="5.4" fill="${accent}"/>${wheatEar(cream)}`

/** Looks like a QR code; nothing can be read from it. */
export function qrCode(): string {
  // Four squares on top of each other, with sides 9, 7, 5 and 3, white and dark by turns. `x` and
  // `y` are the corner of the one with side 7. The white one around it wipes out the dots
  // underneath: `eye(20, 2)` clears x 19 to 28 and y 1 to 10.
  const eye = (x: number, y: number) =>
    `<path fill="#fff" d="M${x - 1} ${y - 1}h9v9h-9z"/><path d="M${x} ${y}h7v7h-7z"/><path fill="#fff" d="M${x + 1} ${y + 1}h5v5h-5z"/><path d="M${x + 2} ${y + 2}h3v3h-3z"/>`
  // Goes through 25 by 25 cells row by row, shifted by 2 units to leave a margin. The sine of the
  // squared index looks irregular but gives the same picture on each call. Index 27 is column 2 of
  // row 1, and as sin(729) is positive, it draws a dot at 4,3.
  const dots = Array.from({ length: 625 }, (_, at) =>
    Math.sin(at * at) > 0 ? `M${2 + (at % 25)} ${2 + Math.floor(at / 25)}h1v1h-1z` : '',
  )
  // 290 px for 29 units makes each cell 10 px wide. The eyes must come after the dots, since they
  // paint over them.
  return svg(
    290,
    290,
    `<path fill="#fff" d="M0 0h29v29H0z"/><path d="${dots.join('')}"/>${eye(2, 2)}${eye(20, 2)}${eye(2, 20)}`,
    '0 0 29 29',
  )
}
