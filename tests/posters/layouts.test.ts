/*
 * Checks where the layouts put texts and pictures, without drawing anything. `drawingOf` fills a
 * poster with plain defaults, lays the values of a case over them and returns the steps and the
 * height from `layoutOf`; the small readers after it pick texts and pictures out of those steps.
 * The numbers are in units of the layout, in which a poster is 750 wide.
 */
import { describe, expect, test } from 'vitest'
import type { Step, TextStep } from '@/app/drawPicture'
import { textWidth } from '@/app/textLines'
import { posterKinds, type KindName, type Poster, type PosterPictures } from '@/features/posters/kinds'
import { layoutOf } from '@/features/posters/layouts'
import { groupKinds } from '@/features/posters/layouts/group'

const emptyForm = Object.fromEntries(
  [
    [
      'price',
      'unit',
      'originalPrice',
      'slogan',
      'eachCeiling',
      'startDate',
      'endDate',
      'limit',
      'groupNumber',
    ],
    [
      'fullPrice',
      'minusPrice',
      'giftName',
      'giftNum',
      'companyName',
      'idea',
      'desc',
      'blessCompany',
      'blessText',
    ],
  ]
    .flat()
    .map((field) => [field, '']),
) as unknown as Poster['form']

interface Own extends Partial<Omit<Poster, 'kind' | 'form'>> {
  form?: Partial<Poster['form']>
  pictures?: PosterPictures
}

/**
 * `form` is taken out of `own` so that `...own` can't replace the merged form: a case that names
 * just a price keeps the other fields empty.
 */
function drawingOf(name: KindName, { form, pictures = {}, ...own }: Own = {}) {
  const poster: Poster = {
    kind: posterKinds.find((kind) => kind.name === name)!,
    goods: { code: '1', name: '高筋粉', materialSpec: '5kg/袋' },
    keepsGoodsPicture: true,
    keepsGiftPicture: true,
    printedCompanyName: '',
    contactPerson: '',
    allContacts: [],
    pinyin: '',
    loginUserName: '张三',
    ...own,
    form: { ...emptyForm, ...form },
  }
  return layoutOf(poster, pictures)
}

const textsOf = (steps: Step[]) => steps.filter((step): step is TextStep => step.type === 'text')
const printed = (name: KindName, own?: Own) => textsOf(drawingOf(name, own).steps).map(({ text }) => text)
const textOf = (text: string, steps: Step[]) => textsOf(steps).find((step) => step.text === text)!
const pictureOf = (name: string, steps: Step[]) =>
  steps.find((step) => step.type === 'picture' && step.name === name)

describe('prices of promotion posters', () => {
  // A longer price gets smaller type, and y goes with the size: in 抢购 three characters are printed
  // at 80, four at 60 and five at 45, while y falls from 735 to 720.
  test.each([
    ['热卖', '9.9', '袋', 70, 702],
    ['热卖', '1288.50', '件', 50, 678],
    ['满减', '100', '', 56, 674],
    ['满减', '9', '', 66, 676.5],
    ['满减', '88.50', '袋', 46, 651.5],
    ['抢购', '9.9', '', 80, 735],
    ['抢购', '12.5', '', 60, 730],
    ['抢购', '98.50', '', 45, 720],
    ['拼团', '98.50', '', 50, 736],
  ] as const)('%s: %s/%s', (name, price, unit, size, y) => {
    expect(textOf(price, drawingOf(name, { form: { price, unit } }).steps)).toMatchObject({ size, y })
  })

  test('an old price over it leaves less room, the edge of the poster too', () => {
    const form = { price: '99', originalPrice: '128.50' }
    expect(textOf('99', drawingOf('抢购', { form }).steps).size).toBe(60)
    expect(textOf('99', drawingOf('拼团', { form }).steps).size).toBe(70)
    const long = textOf('128888.50', drawingOf('抢购', { form: { price: '128888.50' } }).steps)
    // Eight digits of 0.6 and a point of 0.3 make the price 5.1 times as wide as its size. To fit
    // into 140, the size must be about 27.5.
    expect(long.size * (8 * 0.6 + 0.3)).toBeCloseTo(140)
  })

  test('the badge of 满赠 grows with its text', () => {
    const badge = (price: string) =>
      pictureOf('priceBadge', drawingOf('满赠', { form: { price, unit: '箱' } }).steps)
    expect(badge('88')).toMatchObject({ x: 33, width: 160 })
    expect(badge('12888.50')).toMatchObject({ x: 33, width: 28 * (2 + 9 * 0.6) })
  })
})

test('long texts stay clear of what stands beside and below them', () => {
  const giftName = '青麦湾石磨原味挂面礼盒装家庭装'
  const gift = textOf(giftName, drawingOf('满赠', { form: { giftName } }).steps)
  // A Chinese character is as wide as its size, so `x` plus 15 sizes is the right end of the line,
  // which has to be 644.
  expect(gift.x + giftName.length * gift.size).toBeCloseTo(644)

  const materialSpec = '2.5kg*10袋/箱(赠手提袋)'
  const ofGoods = (name: string) => printed('双11来袭', { goods: { code: '1', name, materialSpec } })
  expect(ofGoods('高筋粉')).not.toContain(materialSpec)
  expect(ofGoods('有机石磨全麦高筋面包粉家庭装')).toContain(materialSpec)
})

const longContact = '裕丰粮油贸易有限公司王建国经理总部'

// For a name that takes more than one line the first line is looked up, here 12 of 15 characters.
// The second contact ends in 2 because the same contact twice would be printed once.
test.each<[KindName, Own, string]>([
  ['热卖', { goods: { code: '1', name: '有机石磨全麦高筋面包粉家庭装加' } }, '有机石磨全麦高筋面包粉家'],
  ['花好月圆', { contactPerson: longContact }, longContact],
  ['国庆', { contactPerson: longContact }, longContact],
  ['粽香端午', { allContacts: [longContact, `${longContact}2`] }, longContact],
  ['粽香端午', { allContacts: [longContact, `${longContact}2`] }, `${longContact}2`],
])('%s: a long text lies over no other and ends on the poster: %o', (name, own, text) => {
  const texts = textsOf(drawingOf(name, own).steps)
  // `x` is the left end, the middle or the right end of a text, as its `align` says. A centred
  // text 100 wide at 375 reaches from 325 to 425.
  const span = ({ x, size, align, ...step }: TextStep) => {
    const width = textWidth(step.text, size)
    const left = x - (align === 'center' ? width / 2 : align === 'right' ? width : 0)
    return [left, left + width]
  }
  const long = texts.find((step) => step.text === text)!
  const [left, right] = span(long)
  expect(right).toBeLessThan(750)
  const beside = texts.filter((step) => step !== long && step.y === long.y).map(span)
  expect(beside.filter(([start, end]) => start < right && end > left)).toEqual([])
})

test('the longest slogan of 拼团 is printed whole, and the packing of 热卖 stays beside the goods', () => {
  const slogan = '满三百元赠青麦湾高筋面粉一小袋好啊'
  expect(printed('拼团', { form: { slogan } }).join('')).toContain(slogan)

  const materialSpec = '2.5kg*10袋/箱(赠手提袋一个及保鲜夹三只)'
  const { steps } = drawingOf('热卖', { goods: { code: '1', name: '高筋粉', materialSpec } })
  // The packing has one step for each character, and the angle on those steps tells them from the
  // other texts.
  const column = textsOf(steps).filter(({ angle }) => angle !== undefined)
  expect(column).toHaveLength(materialSpec.length)
  expect(column[0].y).toBeGreaterThan(120)
})

test('a framed poster without a price or limit says what is left', () => {
  expect(printed('双12巅峰钜惠')).toEqual([
    '爆品好货 疯狂抢购',
    '高筋粉',
    '高筋粉',
    '5kg/袋',
    '爆品',
    '长按识别二维码',
    '微信扫一扫购买',
  ])
  const texts = printed('女王节', { form: { price: '0', originalPrice: '0', eachCeiling: '5' } })
  expect(texts).toEqual(expect.arrayContaining(['女王节到手价', '活动价', '原价:￥0', '每人限购5']))
  expect(printed('春季好价')).not.toContain('长按识别二维码')
})

test.each<[KindName, Own, string]>([
  ['端午', {}, '活动价'],
  ['端午', {}, '原价 ￥'],
  ['满赠', { form: { giftNum: '2' } }, '×2'],
  ['国庆', { printedCompanyName: '裕 / 丰' }, '裕 / 丰'],
])('the preview of %s with %o has %s, which its poster leaves out', (name, own, text) => {
  expect(printed(name, { ...own, isPreview: true })).toContain(text)
  expect(printed(name, own)).not.toContain(text)
})

test('a gift is framed on an own photo, and lies below the frame of 圣诞 alone', () => {
  // With true the gift counts as present; its step carries the name `giftUrl` and not the image.
  const pictures = { giftUrl: true }
  const framed = (keepsGoodsPicture: boolean) =>
    drawingOf('双11来袭', { pictures, keepsGoodsPicture }).steps.some(
      (step) => 'stroke' in step && step.type === 'box',
    )
  expect([framed(true), framed(false)]).toEqual([false, true])

  // A later step is drawn over an earlier one. In 圣诞 the border comes after the gift and covers
  // it, in 元旦 it comes before.
  const order = (name: KindName) =>
    drawingOf(name, { pictures }).steps.flatMap((step) => (step.type === 'picture' ? [step.name] : []))
  expect(order('圣诞').slice(0, 4)).toEqual(['goods', 'giftUrl', 'giftBadge', 'borderUrl'])
  expect(order('元旦').slice(0, 4)).toEqual(['goods', 'borderUrl', 'giftUrl', 'giftBadge'])
})

// Contacts one and two share the upper row, three and four the lower. Two rows stand at 1276 and
// 1296; a single row goes midway, to 1286. A contact alone in its row takes the left place at 293,
// even if it was the second.
test.each([
  [
    'both rows',
    ['甲', '', '乙', ''],
    [
      ['甲', 293, 1276],
      ['乙', 293, 1296],
    ],
  ],
  ['the second line alone', ['', '乙', '', ''], [['乙', 293, 1286]]],
  ['the same line twice', ['甲', '甲', '', ''], [['甲', 293, 1286]]],
  [
    'two lines',
    ['', '', '甲', '乙'],
    [
      ['甲', 293, 1286],
      ['乙', 521.5, 1286],
    ],
  ],
])('contacts of 粽香端午: %s', (_, allContacts, places) => {
  const texts = textsOf(drawingOf('粽香端午', { allContacts }).steps)
  expect(texts.filter(({ size }) => size === 16).map(({ text, x, y }) => [text, x, y])).toEqual(places)
})

// The name of 7 characters and the 11 after it make a line of 18. With a name of 9 it would be 20,
// so that line ends after 祝您.
test.each([
  ['丰收粮油贸易商', '丰收粮油贸易商全体员工祝您和您的家人'],
  ['丰收粮油贸易商行店', '丰收粮油贸易商行店全体员工祝您'],
])('greeting of %s', (blessCompany, text) => {
  expect(printed('春节拜年', { form: { blessCompany } })).toContain(text)
})

test('the card: the packing follows a short name, else it has a line of its own; a long one makes room', () => {
  const spec = (name: string, price: string) => {
    const { steps, height } = drawingOf('精美宣传图', {
      goods: { code: '1', name, materialSpec: '5kg/袋' },
      form: { price },
    })
    const { x, y } = textOf('5kg/袋', steps)
    return [x, y, height]
  }
  expect(spec('高筋粉', '9.9')).toEqual([158, 774, 962])
  expect(spec('高筋粉', '')).toEqual([40, 804, 962])
  expect(spec('面'.repeat(12), '9.9')).toEqual([40, 804, 962])
  // Two further lines of 33.6 each raise the height from 962 to 1029.2.
  expect(spec('面'.repeat(38), '9.9')[2]).toBeCloseTo(962 + 2 * 33.6)
  expect(drawingOf('精美宣传图', { pictures: { avatarUrl: true } }).height).toBe(1093)
})

// The heights of '18' show one goods item in the first row and two in each further one: 10 goods
// fill 6 rows, 1875 + 5 × 483 = 4290. The other kinds have two in the first row as well, so 10
// goods fill 5 rows, as in 1767 + 4 × 490 = 3727.
test.each([
  ['18', [1875, 2358, 2358, 2841, 4290]],
  [28, [1767, 1767, 2257, 2257, 3727]],
  [30, [1975, 1975, 2464, 2464, 3931]],
])('posters of several goods grow with them: %s', (code, heights) => {
  const { layout } = groupKinds.find((kind) => kind.code === code)!
  const goods = Array.from({ length: 10 }, () => ({ code: '1', name: '高筋粉', posterPrice: '9.9' }))
  expect([1, 2, 3, 4, 10].map((count) => layout(goods.slice(0, count)).height)).toEqual(heights)
})
