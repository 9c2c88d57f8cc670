// Draws the app's own icons and writes them as PNG files below src/static/images/. After a change here run
//   node -e "import('vite').then(({ runnerImport }) => runnerImport('./scripts/icons.ts'))"
import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { crc32, deflateSync } from 'node:zlib'
import { chromium, type Page } from 'playwright'
import {
  accent,
  dark,
  filled,
  icons,
  logo,
  outlined,
  pen,
  placed,
  square,
  svg,
  wheatEar,
  words,
} from '../standin/drawing.ts'
import { chromiumOptions } from '../tests/support/chromium.ts'

/** The same colour as `--on-accent` in src/styles/app.css. */
const onAccent = '#2b1500'

/**
 * The band of the headset ends at x 5.5 and 18.5, inside the two ear pieces (4 to 6.7 and 17.3 to
 * 20). Move them together, or a gap appears.
 */
const salesman = `<g fill="${onAccent}"><circle cx="12" cy="10" r="4.3"/><path d="M4.3 21.2c0-3 3.3-4.9 7.7-4.9s7.7 1.9 7.7 4.9z"/>
    <rect x="4" y="8.5" width="2.7" height="4.6" rx="1.3"/><rect x="17.3" y="8.5" width="2.7" height="4.6" rx="1.3"/></g>
    <path ${pen(onAccent, 1.3)} d="M5.5 9.2C5.5 5.5 8.3 2.8 12 2.8s6.5 2.7 6.5 6.4"/>`

/**
 * The stem starts at 12 8.3, the notch where the outline of the fruit begins.
 */
const apple = `<path fill="${dark}" d="M12 8.3c1.2-.9 2.6-1.3 4-1.1 2.9.4 4.6 2.9 4.4 6.2-.3 4.1-2.8 7.8-5.4 7.8-1.2 0-1.9-.6-3-.6s-1.8.6-3 .6c-2.6 0-5.1-3.7-5.4-7.8-.2-3.3 1.5-5.8 4.4-6.2 1.4-.2 2.8.2 4 1.1z"/>
    <path ${pen(dark, 1.3)} d="M12 8.3c0-1.7-.4-3-1.3-4.2"/><path fill="${dark}" d="M12.7 6c.2-2.2 1.9-3.7 4.5-3.7-.1 2.4-1.9 3.9-4.5 3.7z"/>`

/**
 * Split into `shapes` and `lines`, as `filled` takes it. The line is a letter Z beside the
 * crescent.
 */
const moon = {
  shapes: `<path d="M19.8 14.6A8.3 8.3 0 0 1 9.4 4.2a8.3 8.3 0 1 0 10.4 10.4z"/>`,
  lines: `<path d="M14.2 5.2h3.6l-3.6 4.2h3.6"/>`,
}

/**
 * The header picture of a page that invites somebody to use a tool. At the left there is room for the name of the
 * person who invites.
 */
const invitation = (ground: string, tool: string) =>
  svg(
    690,
    310,
    `<path fill="${ground}" d="M0 0h690v310H0z"/><circle cx="540" cy="156" r="142" fill="#fff" opacity=".5"/>${tool}`,
  )

/**
 * Each key is the path of a file below src/static/images/ without `.png`, so a renamed key writes
 * a new file and leaves the old one there. Each value is a whole SVG text, whose own size becomes
 * the size of the PNG in pixels.
 */
const drawings: Record<string, string> = {
  'icon/index_icon': square(outlined(icons.home)),
  'icon/index_h_icon': square(filled(icons.home)),
  'icon/message_icon': square(outlined(icons.message)),
  'icon/message_h_icon': square(filled(icons.message)),
  'icon/family_icon': square(outlined(icons.family)),
  'icon/family_h_icon': square(filled(icons.family)),
  'icon/cart_icon': square(outlined(icons.cart)),
  'icon/cart_h_icon': square(filled(icons.cart)),
  'icon/user_icon': square(outlined(icons.user)),
  'icon/user_h_icon': square(filled(icons.user)),

  'icon/index': square(outlined(icons.home)),
  'icon/shopcart': square(outlined(icons.cart)),
  'icon/start_s': square(outlined(icons.star)),
  'icon/start_h': square(filled(icons.star, accent, accent)),
  'icon/poster_share_icon': square(outlined(icons.share)),
  'icon/scanqr_icon': square(outlined(icons.scan)),
  'icon/index_scanqr_icon': square(outlined(icons.scan, onAccent)),
  'icon/app_update_close': square(outlined(icons.close, onAccent)),
  'icon/order_no_icon': square(outlined(icons.order, accent)),
  'icon/order_address_icon': square(outlined(icons.pin, accent)),
  'icon/order_carno_edit_icon': square(outlined(icons.pencil, '#a35100')),
  'icon/phone_icon': square(outlined(icons.phone, '#a35100')),
  'icon/bank_card_icon': square(outlined(icons.card, accent)),
  'icon/card_modify_btn': square(outlined(icons.pencil, '#a35100')),
  'icon/card_pass_icon': square(outlined(icons.tick, '#157a43')),
  'icon/card_reject_icon': square(outlined(icons.close, '#cf281d')),
  'icon/waiting': square(outlined(icons.clock, accent)),
  'icon/card_add_icon': square(outlined(icons.plus, onAccent)),
  'icon/edit_tax_qrcode_wrap': svg(
    400,
    400,
    `<path ${pen(accent, 3)} d="M2 24V8c0-3.3 2.7-6 6-6h16m52 0h16c3.3 0 6 2.7 6 6v16m0 52v16c0 3.3-2.7 6-6 6H76m-52 0H8c-3.3 0-6-2.7-6-6V76"/>`,
    '0 0 100 100',
  ),
  'icon/licence_report': square(outlined(icons.pencil, '#a35100')),
  'report/rest_icon': square(filled(moon, accent, accent)),
  'report/rest_img': svg(
    480,
    320,
    `<ellipse cx="240" cy="160" rx="200" ry="140" fill="#fff3e4"/><ellipse cx="240" cy="272" rx="110" ry="12" fill="#fadcb4"/>
    ${placed(filled(moon, accent, accent), 156, 60, 7)}${placed(wheatEar('#fadcb4'), 40, 120, 6)}`,
  ),
  'chat/excel': square(
    `<rect x="3" y="2" width="18" height="20" rx="3" fill="#157a43"/><path ${pen('#fff', 1.8)} d="m8.5 8 7 8m0-8-7 8"/>`,
  ),
  'empowerment/modal3': square(
    `<circle cx="12" cy="12" r="11.5" fill="#fff3e4"/>${placed(filled(icons.user, accent, accent), 3.5, 3.4, 0.62)}
    <circle cx="17.2" cy="16.6" r="3.7" fill="#cf281d"/><path ${pen('#fff', 1.4)} d="M15.4 16.6h3.6"/>`,
    192,
  ),
  'registered/introBack': invitation(
    '#ffe7c9',
    `<rect x="478" y="44" width="124" height="224" rx="18" fill="${dark}"/><rect x="487" y="58" width="106" height="196" rx="8" fill="#fff"/>
    ${placed(filled(icons.pin, accent, accent), 504, 84, 3)}<path ${pen('#fadcb4', 10)} d="M508 190h64m-64 28h40"/>`,
  ),
  'registered/introBack2': invitation(
    '#dff0ea',
    `<rect x="420" y="52" width="216" height="200" rx="14" fill="#fff"/>
    <path ${pen('#157a43', 22)} d="M464 220v-54m42 54v-92m42 92v-66m42 66V96"/>`,
  ),
  'icon/salesman_icon': square(salesman),
  'icon/app_icon': square(logo, 192),
  apple_logo: square(apple),

  'icon/new_goods_icon': svg(
    96,
    48,
    `<path fill="#e5372c" d="M0 10C0 4.5 4.5 0 10 0h78c4.4 0 8 3.6 8 8v20c0 11-9 20-20 20H0z"/>${words('新品', 13, 36, 34)}`,
  ),
  'index/main_name_icon': svg(300, 72, words('青麦湾ruva', 2, 56, 57, onAccent)),
}

/**
 * The pixels run row by row from the top left: the one at x, y has the index y * width + x.
 */
interface Bitmap {
  width: number
  height: number
  /** Red, green, blue and alpha in one number. */
  pixels: number[]
}

/**
 * The inner function runs in the browser, where nothing of this module exists. So the drawing goes
 * in as an argument, and the pixels come back as a plain list of numbers.
 */
const rasterise = (page: Page, drawing: string): Promise<Bitmap> =>
  page.evaluate(async (svg) => {
    const picture = new Image()
    // Without the encoding, the `#` of the first colour would end the data URL.
    picture.src = `data:image/svg+xml,${encodeURIComponent(svg)}`
    // Before the picture is decoded, the canvas would stay empty. Broken SVG makes this reject,
    // which stops the script.
    await picture.decode()
    const { width, height } = picture
    const context = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
    context.drawImage(picture, 0, 0)
    // The canvas gives bytes in the order red, green, blue, alpha. `getUint32` reads the first
    // byte as the highest on any machine, and `channels` relies on that.
    const view = new DataView(context.getImageData(0, 0, width, height).data.buffer)
    return {
      width,
      height,
      pixels: Array.from({ length: width * height }, (_, at) => view.getUint32(at * 4)),
    }
  }, drawing)

/**
 * Splits a colour into red, green, blue and alpha: 0x2b1500ff gives 43, 21, 0 and 255.
 */
const channels = (colour: number) => [24, 16, 8, 0].map((shift) => (colour >>> shift) & 255)

/** How different two colours can look, on any background: from 0 to 255. */
function distance(a: number, b: number) {
  const [one, other] = [channels(a), channels(b)]
  // Weighs each channel by its alpha, so two fully transparent colours count as equal whatever
  // their red, green and blue are.
  const seen = [0, 1, 2].map((at) => (one[at] * one[3] - other[at] * other[3]) / 255)
  // The alpha has to count by itself: opaque and transparent black differ in no weighted channel,
  // yet their distance is 255.
  return Math.max(...seen.map(Math.abs), Math.abs(one[3] - other[3]))
}

/** The most frequent colours, at most 16, that are plainly apart from one another. */
function paletteOf(pixels: number[]): number[] {
  const counts = new Map<number, number>()
  for (const colour of pixels) counts.set(colour, (counts.get(colour) ?? 0) + 1)
  // The order decides which colour stands for its neighbours: the more frequent one comes first
  // and keeps its exact value.
  const frequent = [...counts.keys()].sort((a, b) => counts.get(b)! - counts.get(a)!)
  // Smooth edges yield many similar tones, so the required distance grows from 4 in steps of 2
  // until few enough colours remain. The loop ends at 256 at the latest, where only the first
  // colour is left, since no distance exceeds 255.
  for (let apart = 4; ; apart += 2) {
    const palette: number[] = []
    for (const colour of frequent) {
      if (palette.every((one) => distance(one, colour) >= apart)) palette.push(colour)
    }
    // A pixel has four bits in the file, which can number 16 colours.
    if (palette.length <= 16) return palette
  }
}

/**
 * Builds one PNG chunk: length, type, data, checksum. The length counts the data alone, hence the
 * 4 letters of the type are subtracted, while the checksum covers type and data. An empty `IEND`
 * has length 0 and takes 12 bytes.
 */
function chunk(type: string, data: Buffer | number[]) {
  const content = Buffer.concat([Buffer.from(type), Buffer.from(data)])
  const frame = Buffer.alloc(8)
  frame.writeUInt32BE(content.length - 4)
  frame.writeUInt32BE(crc32(content), 4)
  return Buffer.concat([frame.subarray(0, 4), content, frame.subarray(4)])
}

/** A PNG file with 16 colours. It has a fifth of the size of a PNG file that the browser makes. */
function png({ width, height, pixels }: Bitmap): Buffer {
  const palette = paletteOf(pixels)
  // Maps each colour to its place in the palette. The search runs once per distinct colour, not
  // per pixel; in a tie the earlier, more frequent palette colour wins.
  const nearest = new Map<number, number>()
  for (const colour of new Set(pixels)) {
    const distances = palette.map((one) => distance(one, colour))
    nearest.set(colour, distances.indexOf(Math.min(...distances)))
  }
  // Each row starts with a 0, which says that the row is unfiltered. Then each byte holds two
  // pixels, the left one in the high bits: places 3 and 10 give 58. With an odd width, the last
  // byte is filled up with 0.
  const rows = Array.from({ length: height }, (_, y) => {
    const row = pixels.slice(y * width, (y + 1) * width).map((colour) => nearest.get(colour)!)
    return [
      0,
      ...Array.from({ length: Math.ceil(width / 2) }, (_, x) => (row[2 * x] << 4) | (row[2 * x + 1] ?? 0)),
    ]
  })
  // After width and height come the bit depth 4 and the colour type 3, which means a palette. The
  // depth must match the packing of the rows. The last three bytes stay 0: the standard
  // compression and filter method, and no interlacing.
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width)
  header.writeUInt32BE(height, 4)
  header.set([4, 3], 8)
  // PNG prescribes this order: the palette, its transparency, then the pixels. `PLTE` has no room
  // for alpha, so `tRNS` lists it separately, in the same order as the colours.
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk(
      'PLTE',
      palette.flatMap((colour) => channels(colour).slice(0, 3)),
    ),
    chunk(
      'tRNS',
      palette.map((colour) => channels(colour)[3]),
    ),
    chunk('IDAT', deflateSync(Buffer.from(rows.flat()), { level: 9, memLevel: 9 })),
    chunk('IEND', []),
  ])
}

const browser = await chromium.launch(chromiumOptions({ systemFonts: true }))
const page = await browser.newPage()
for (const [name, drawing] of Object.entries(drawings)) {
  // The path is relative, so the script has to be started in the project's root folder.
  const path = `src/static/images/${name}.png`
  mkdirSync(dirname(path), { recursive: true })
  writeFileSync(path, png(await rasterise(page, drawing)))
}
// An open browser would keep Node from ending.
await browser.close()
