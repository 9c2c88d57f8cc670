// Posters of several goods. No page offers them now.
import type { Box, BoxStep, Drawing, PictureStep, Step } from '@/app/drawPicture'
import type { GoodsRecord } from '@/features/goods/goods'
import { box, WIDTH } from '@/features/posters/layouts/pieces'
import { writeLines, writeName, writeText } from '@/features/posters/texts'

/**
 * `posterPrice` is text and is drawn as it stands, with no currency sign or unit added. Only
 * `hotLayout` and its cells write it; the other two layouts show the name and the packing.
 */
export interface GroupGoods extends GoodsRecord {
  /** The price that the dealer has typed for this poster. */
  posterPrice: string
}

/**
 * One entry ties a set of pictures to the function that places them. Both sides use plain strings,
 * so the compiler doesn't notice a step whose name has no entry in `pictures`.
 */
export interface GroupKind {
  name: string
  /**
   * Holds text in one entry and numbers in the others, so a strict comparison has to take the type
   * into account: `'18'` doesn't equal `18`.
   */
  code: string | number
  /**
   * Set for the one kind whose layout has a `codeUrl` step.
   */
  hasCode?: boolean
  /** The fixed pictures of the poster, as paths below `settings.imgUrlPrefix`. */
  pictures: Record<string, string>
  /**
   * Gives the steps that draw the poster. They name the `pictures`, the QR code as `codeUrl`, and the pictures of the
   * goods as `goods0`, `goods1` and so on.
   */
  layout: (goods: readonly GroupGoods[]) => Drawing
}

const picture = (name: string, place: Box): PictureStep => ({ type: 'picture', name, ...place })
/**
 * `at` is the index in the whole goods list, counted from 0, so it must agree with the names
 * `goods0`, `goods1` that the layouts rely on.
 */
const photo = (at: number, place: Box): PictureStep => ({ ...picture(`goods${at}`, place), isCut: true })
const filled = (place: Box, fill: string): BoxStep => ({ type: 'box', ...place, fill })

/** The number of rows, with two goods in each. */
const rowsOf = (count: number) => Math.ceil(count / 2)

/**
 * `at` starts at 1 here, because item 0 is the large one at the top. Thus `goods1` is the first
 * picture in the rows.
 */
function hotCell({ name, posterPrice }: GroupGoods, at: number): Step[] {
  // Odd items stand on the left and even ones on the right, the reverse of the cells that count
  // from 0.
  const x = at % 2 ? 10 : 373
  // Items 1 and 2 get y 1310, items 3 and 4 get 1793. The step of 483 must stay equal to the one
  // in `hotLayout`, or the rows run into the foot.
  const y = 1310 + Math.floor((at - 1) / 2) * 483
  return [
    picture('goodsBack', box(x, y, 369, 455)),
    photo(at, box(x + 30, y + 20, 290, 290)),
    ...writeName(name, { x: x + 15, width: 320, y: y + 320, size: 24, weight: 'bold', fill: '#333333' })
      .steps,
    writeText(posterPrice, { x: x + 210, y: y + 420, size: 36, weight: 'bold', fill: '#FFE42B' }),
  ]
}

/** Draws the first goods item large, and the others in rows below. */
function hotLayout(goods: readonly GroupGoods[]): Drawing {
  // The list needs at least one item: with an empty one `first` is undefined, and reading its name
  // throws.
  const [first, ...others] = goods
  // The rows start below the top picture, which is 1296 high. Three other goods make two rows, so
  // the foot starts at 2262 and the poster is 2841 high; without others it starts at 1296.
  const foot = 1296 + 483 * rowsOf(others.length)
  const height = foot + 579
  const ground = '#FEE3A4'
  const hint = {
    x: 372,
    size: 28,
    align: 'center',
    weight: others.length ? 'bold' : 'normal',
    fill: '#FFFFFF',
  } as const
  return {
    width: WIDTH,
    height,
    steps: [
      filled(box(0, 0, WIDTH, height), ground),
      picture('topUrl', box(0, 0, WIDTH, 1296)),
      photo(0, box(20, 748, 334, 334)),
      ...writeName(first.name, { x: 360, width: 350, y: 882, size: 30, fill: '#353535' }).steps,
      writeText(first.materialSpec ?? '', { x: 530, y: 930, size: 21, align: 'center', fill: '#787878' }),
      writeText(first.posterPrice, { x: 566, y: 1010, size: 36, fill: '#FFE42B' }),
      ...others.flatMap((item, at) => hotCell(item, at + 1)),
      // The top picture ends with a heading for the other goods. If there are none, a box covers this heading.
      ...(others.length ? [] : [filled(box(0, 1160, WIDTH, 136), ground)]),
      picture('bottomUrl', box(0, foot, WIDTH, 579)),
      picture('codeWrap', box(248, foot + 195, 248, 248)),
      picture('codeUrl', box(258, foot + 205, 230, 230)),
      writeText('长按识别二维码', { ...hint, y: foot + 478 }),
      writeText('微信扫一扫购买', { ...hint, y: foot + 508 }),
    ],
  }
}

/** Below a picture of goods: nine characters of their name, a drawn line, the rest of the name, and the packing. */
function cellTexts(
  { name, materialSpec = '' }: GroupGoods,
  cell: {
    /**
     * `middle` is the centre of the first line and of the packing, and `restFrom` is the x for the
     * rest of the name. `y` is the top of the cell, but `rule` holds places on the whole poster,
     * so callers add the cell's offset to it themselves.
     */
    middle: number
    restFrom: number
    y: number
    colour: string
    rule: { from: number; to: number; y: number; stroke: string }
  },
): Step[] {
  const { middle, restFrom, y, colour, rule } = cell
  // Spreading splits by code points, so a character that takes two UTF-16 units isn't cut in half
  // at the ninth place.
  const characters = [...name]
  // Empty for names of up to nine characters. The packing then moves up from `y + 418` to `y +
  // 380`, into the space that the rest would fill.
  const rest = characters.slice(9).join('')
  const look = { align: 'center', fill: colour } as const
  return [
    writeText(characters.slice(0, 9).join(''), { ...look, x: middle, y: y + 310, size: 30 }),
    { type: 'line', from: { x: rule.from, y: rule.y }, to: { x: rule.to, y: rule.y }, stroke: rule.stroke },
    ...writeLines(rest, { ...look, x: restFrom, width: 270, y: y + 342, size: 28 }).steps,
    writeText(`规格 ${materialSpec}`, { ...look, x: middle, y: y + (rest ? 418 : 380), size: 22 }),
  ]
}

/**
 * The border picture comes after the white box and the photo, so it lies over both.
 */
function newYearCell(item: GroupGoods, at: number): Step[] {
  // `at` counts from 0, so even items stand on the left. Item 2 starts the second row, at y 1517.
  const x = at % 2 ? 384 : 68
  const y = 1027 + 490 * Math.floor(at / 2)
  const colour = '#FFDCAC'
  return [
    { ...filled(box(x + 13, y + 13, 270, 270), '#FFFFFF'), radius: 20 },
    photo(at, box(x + 36, y + 34, 224, 224)),
    picture('goodsBorder', box(x, y, 296, 450)),
    ...cellTexts(item, {
      middle: x + 148,
      restFrom: x + 8,
      y,
      colour,
      rule: { from: x + 15, to: x + 281, y: y + 336, stroke: colour },
    }),
  ]
}

function newYearLayout(goods: readonly GroupGoods[]): Drawing {
  // The height of a row, 490, is also the step in `newYearCell`; change both together. The frames
  // and the poster grow with this value.
  const rows = 490 * rowsOf(goods.length)
  const height = 1277 + rows
  // Lies 200 above the middle of the outer frame. Five goods give rows of 1470 and a `middle` of
  // 1553.5. The clouds and the crane that use it appear from the third row on, and the frames,
  // drawn later, cover the parts that reach over them.
  const middle = (rows + 63) / 2 + 787
  const edge = { stroke: '#F5B35D', lineWidth: 6 }
  return {
    width: WIDTH,
    height,
    steps: [
      filled(box(0, 0, WIDTH, height), '#1B2B4D'),
      picture('topUrl', box(0, 0, WIDTH, 2734)),
      picture('topCloud', box(559, 987, 215, 177)),
      ...(goods.length > 4
        ? [
            picture('leftCloud1', box(-31, middle, 414, 232)),
            picture('leftCloud2', box(-23, middle + 210, 289, 177)),
            picture('rightCrane', box(490, middle + 160, 260, 214)),
          ]
        : []),
      picture('bottomCloud1', box(-23, height - 272, 281, 177)),
      picture('bottomCloud2', box(388, height - 305, 394, 232)),
      { ...filled(box(40, 987, 670, rows + 63), '#7B1106'), ...edge },
      { ...filled(box(58, 1013, 634, rows + 11), '#9F1804'), ...edge },
      ...goods.flatMap(newYearCell),
    ],
  }
}

/**
 * The border picture comes first here, so the photo lies on top of it, unlike in `newYearCell`.
 */
function springCell(item: GroupGoods, at: number): Step[] {
  const x = at % 2 ? 396 : 32
  // The first row starts right at the foot of the top picture, at 1306.
  const y = 1306 + 489 * Math.floor(at / 2)
  return [
    picture('goodsBorder', box(x, y, 328, 449)),
    photo(at, box(x + 42, y + 40, 244, 244)),
    ...cellTexts(item, {
      middle: x + 164,
      restFrom: x + 29,
      y,
      colour: '#DE0116',
      rule: { from: x + 50, to: x + 278, y: y + 332, stroke: '#E78E8F' },
    }),
  ]
}

function springLayout(goods: readonly GroupGoods[]): Drawing {
  // 1306 for the top picture, 489 for each row as in `springCell`, and 180 more at the foot. Three
  // goods make two rows and a height of 2464.
  const height = 1486 + 489 * rowsOf(goods.length)
  return {
    width: WIDTH,
    height,
    steps: [
      filled(box(0, 0, WIDTH, height), '#D8161D'),
      picture('topUrl', box(0, 0, WIDTH, 1306)),
      ...goods.flatMap(springCell),
    ],
  }
}

/**
 * The keys of `pictures` are the names that the layout's steps use. The goods photos and `codeUrl`
 * aren't listed, since they differ from poster to poster.
 */
export const groupKinds: readonly GroupKind[] = [
  {
    name: '热卖(多个商品)',
    code: '18',
    hasCode: true,
    pictures: {
      topUrl: '/poster/hot_more_top.jpg',
      goodsBack: 'poster/hot_more_goodsback.png',
      bottomUrl: 'poster/hot_more_bottom.png',
      codeWrap: 'poster/code_wrap.png',
    },
    layout: hotLayout,
  },
  {
    name: '年货节(多个商品)',
    code: 28,
    pictures: {
      topUrl: 'poster/year_multiple_back.jpg',
      topCloud: 'poster/year_multiple_top_cloud.png',
      leftCloud1: 'poster/year_multiple_left_cloud1.png',
      leftCloud2: 'poster/year_multiple_left_cloud2.png',
      rightCrane: 'poster/year_multiple_right_crane.png',
      bottomCloud1: 'poster/year_multiple_bottom_cloud1.png',
      bottomCloud2: 'poster/year_multiple_bottom_cloud2.png',
      goodsBorder: 'poster/year_multiple_goods_border.png',
    },
    layout: newYearLayout,
  },
  {
    name: '过年不打烊',
    code: 30,
    pictures: {
      topUrl: 'poster/spring_festival_top_2021.jpg',
      goodsBorder: 'poster/spring_festival_goods_2021.png',
    },
    layout: springLayout,
  },
]
