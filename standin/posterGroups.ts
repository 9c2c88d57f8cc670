/*
 * Draws the pictures for posters of several goods and collects them in a table by file name.
 * `posterPicture` turns to this table last, when neither a poster kind nor `posterPieces` has the
 * path. The drawings are built once, when the module loads, so the helpers have to stand above the
 * table. The keys end in .jpg or .png, but the values are SVG.
 */
import { pen, svg, words } from './drawing'
import { assortment, block, edge, fills, gold, headline, lookOf, ornament } from './posterLooks'

/**
 * No pattern in `lookOf` matches this name, so it gives the New Year look with the lantern.
 */
const look = lookOf('年货节')
/** A look whose pictures end in the colour that the app draws below them. */
const night = { ...look, deep: '#1b2b4d' }
const sand = '#fee3a4'

/** The upper part of a poster for several goods. Below it, the app draws the goods in rows. */
const head = (title: string, height: number, content = '', ground = look) =>
  svg(
    750,
    height,
    `${fills(ground)}<path fill="url(#glow)" d="M0 0h750v${height}H0z"/>${ornament(look, 40, 40, 120)}${ornament(look, 590, 40, 120)}
    ${headline(title, 280)}${words('好麦好面 好生活', 375, 350, 42, gold, 'middle')}${content}`,
  )

/**
 * The clouds differ just in their outer size. The path keeps its own units, 24 wide and 15 high,
 * given by the last argument.
 */
const cloud = (width: number, height: number) =>
  svg(
    width,
    height,
    `<path fill="#f2b96b" d="M2 15.500h20.500a3.2 3.2 0 0 0-2-5.800A5 5 0 0 0 11 7a4.3 4.3 0 0 0-6.5 3.500A2.7 2.7 0 0 0 2 15.500z"/>`,
    '0 3 24 15',
  )

const crane = svg(
  260,
  214,
  `<path fill="#fff" d="M150 122Q96 96 50 30q66 10 118 66 18-52 66-76 2 68-38 112-20 22-60 24-30 2-66 30 16-48 80-64z"/>
  <path ${pen('#fff', 7)} d="M190 134q34 14 52-8"/><circle cx="243" cy="124" r="7" fill="#e3103c"/>`,
)

/**
 * The radius 30 is half the height, which makes the ends round. The label is not measured, so
 * `width` must leave room for it.
 */
const priceTag = (x: number, y: number, width: number, label: string) =>
  `${block(x, y, width, 60, 30, `fill="${look.deep}"`)}${words(label, x + 26, y + 40, 26)}`

/**
 * The inset of 4 keeps the border inside the picture: its line is 3 wide and reaches 1.5 beyond
 * the rectangle.
 */
const cell = (width: number, height: number, content = '') =>
  svg(width, height, `${block(4, 4, width - 8, height - 8, 22, `fill="#fffaf0" ${edge}`)}${content}`)

/** The pictures for posters of several goods, by file name. */
export const groupPieces: Record<string, string> = {
  'hot_more_top.jpg': head(
    '厂家直供 热卖',
    1296,
    `${assortment(75, 400, 600)}<path fill="${sand}" d="M0 700q375 70 750 0v600H0z"/>
    ${block(10, 738, 730, 354, 24, `fill="#fff" ${edge}`)}${priceTag(400, 980, 300, '活动价 ￥')}
    ${block(235, 1190, 280, 70, 35, `fill="${look.deep}"`)}${words('更多好货', 375, 1237, 36, gold, 'middle')}`,
  ),
  'hot_more_goodsback.png': cell(369, 455, priceTag(60, 390, 280, '活动价 ￥')),
  'hot_more_bottom.png': svg(
    750,
    579,
    `<path fill="${look.deep}" d="M0 80Q375-60 750 80v499H0z"/>${words('扫码即可订购', 375, 140, 52, gold, 'middle')}`,
  ),

  'year_multiple_back.jpg': head('年货节', 2734, assortment(25, 460, 700), night),
  'year_multiple_goods_border.png': svg(296, 450, block(4, 4, 288, 442, 22, `fill="none" ${edge}`)),
  'year_multiple_right_crane.png': crane,
  ...Object.fromEntries(
    Object.entries({
      top_cloud: [215, 177],
      left_cloud1: [414, 232],
      left_cloud2: [289, 177],
      bottom_cloud1: [281, 177],
      bottom_cloud2: [394, 232],
    }).map(([name, [width, height]]) => [`year_multiple_${name}.png`, cloud(width, height)]),
  ),

  'spring_festival_top_2021.jpg': head('过年不打烊', 1306, assortment(25, 620, 700)),
  'spring_festival_goods_2021.png': cell(328, 449),
}
