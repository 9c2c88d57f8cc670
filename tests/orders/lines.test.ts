/*
 * Checks the arithmetic of order lines: a count of goods becomes units, weight and money, and
 * lines pass in from the cart or a stored order and back out again. The rule objects at the top
 * are variants of one base, and `figures`, `fromCopiedLines` and `addGoods` take them as an
 * argument. Most expectations are strings, so the number of decimals is checked along with the
 * value.
 */
import { expect, test } from 'vitest'
import type { SubCustomer } from '@/app/types'
import {
  addGoods,
  figures,
  fromCartLines,
  fromCopiedLines,
  toCartLine,
  totals,
  type Line,
  type LineRules,
} from '@/features/orders/lines'
import type { CartLine } from '@/features/orders/orderEntryList'
import { commonHead } from '@/features/orders/orderRecord'

const badCount = { text: '', ms: 0 }
const forms: LineRules = { moneyBy: 'listingPrice', weightDecimals: 3, least: 1, badCount }
const editForm: LineRules = { ...forms, moneyBy: 'price', weightDecimals: 2 }
const precise: LineRules = { ...editForm, moneyDecimals: 3 }
const cart: LineRules = { ...forms, least: 0 }

/**
 * One unit weighs 25 and 40 units fill a pallet. Both prices agree, as 25 × 3.2 = 80, so a row
 * must change one of them to show which price was used.
 */
const flour = { code: '020101', name: '面粉', thsl: 40, measRate: 25, listingPrice: 3.2, price: 80 }
const pallets = { ...flour, paper: '1' }

test.each([
  ['pallets', pallets, 2, forms, [80, '2000.000', '6400.00']],
  ['units', flour, 30, forms, ['0.750', '750.000', '2400.00']],
  ['pallets by the unit price', { ...pallets, listingPrice: 1 }, 2, editForm, [80, '2000.00', '6400.00']],
  ['units by the unit price', { ...flour, listingPrice: 1 }, 30, editForm, ['0.750', '750.00', '2400.00']],
  ['money of three decimals', { ...flour, price: 80.0125 }, 1, precise, ['0.025', '25.00', '80.013']],
  ['an emptied field', flour, '', forms, ['0.000', '0.000', '0.00']],
  ['an emptied field of pallets', pallets, '', forms, [0, '0.000', '0.00']],
  ['no units a pallet', { ...flour, thsl: 0 }, 3, forms, ['0.000', '75.000', '240.00']],
  ['a part of a pallet', { ...pallets, thsl: 3 }, 0.1, cart, [0.3, '7.500', '24.00']],
  [
    'factors in their order',
    { ...pallets, thsl: 90, measRate: 2.5, listingPrice: 2.505 },
    1,
    forms,
    [90, '225.000', '563.63'],
  ],
  ['half a cent', { ...flour, listingPrice: 3.55 }, 1.5, forms, ['0.037', '37.500', '133.13']],
  ['half a cent by the unit price', { ...flour, price: 65.53 }, 2.5, editForm, ['0.063', '62.50', '163.83']],
] as const)('%s', (_, goods, count, rules, [bigCount, totalMeasRate, money]) => {
  // The count must come back as given, even ''. For 2 pallets: 2 × 40 = 80 units, × 25 = 2000.000,
  // × 3.2 = 6400.00. For 30 loose units, `bigCount` is the share of a pallet instead: 30 / 40 =
  // 0.750.
  expect(figures(goods, count, rules)).toEqual({ count, bigCount, totalMeasRate, money })
})

test('a cart line comes and goes whole', () => {
  const material = { ...pallets, imgUrl: '', pkMaterial: 'pk', discountMaterialPk: 'd', unknown: [1] }
  const common = { material, materialCode: flour.code, id: 7 }
  const sent = { ...common, count: '2', totalMeasRate: '2000', money: 6400 } as unknown as CartLine
  // Values that aren't lines are left out.
  const [line, ...others] = fromCartLines([null, { count: 3 }, sent, { ...sent, isSelect: false, count: '' }])
  expect(line).toMatchObject({ count: 2, bigCount: 80, totalMeasRate: '2000.000', money: '6400.00' })
  expect(line).toMatchObject({ isSelect: true, price: 80, discountMaterialPk: 'd' })
  // Three pallets give 120 units, 3000.000 in weight and 9600.00 in money. The material must still
  // return whole, including the field `unknown`.
  Object.assign(line, figures(line, 3, cart))
  expect(toCartLine(line)).toEqual({
    ...common,
    paper: '1',
    price: 80,
    isSelect: true,
    count: 3,
    bigCount: 120,
    totalMeasRate: '3000.000',
    money: '9600.00',
  })
  expect(others).toMatchObject([{ isSelect: false, count: '' }])
})

/**
 * Here `count` is in units even for goods sold by the pallet, so 60 units are 1.5 pallets and
 * become 2. Loose goods keep the stored weight and amount: 75 and 312, not the 750 and 2400 that
 * 30 units would give.
 */
const stored = (goods: object, count: number, totalMeasRate: number, amount: number) => ({
  ...goods,
  count,
  totalMeasRate,
  amount,
})

test.each([
  ['one and a half pallets are two', stored(pallets, 60, 1500, 4800), forms, [2, 80, '2000.000', '6400.00']],
  ['a quarter is one', stored(pallets, 10, 250, 800), forms, [1, 40, '1000.000', '3200.00']],
  ['units keep their figures', stored(flour, 30, 75, 312), forms, [30, '0.750', '75.000', '312.00']],
  ['two decimals on the edit form', stored(flour, 30, 75, 312), editForm, [30, '0.750', '75.00', '312.00']],
  ['money as stored', stored(pallets, 40, 1000, 3200), precise, [1, 40, '1000.00', '3200.00']],
])('a stored line: %s', (_, line, rules, [count, bigCount, totalMeasRate, money]) => {
  // Values that aren't objects are dropped, while an empty object still becomes a line with blank
  // fields.
  const lines = fromCopiedLines([undefined, line, 'x', {}], rules)
  expect(lines).toMatchObject([
    { count, bigCount, totalMeasRate, money },
    { code: '', count: '' },
  ])
})

test('added goods raise their line, or begin one that is no part of the list they came from', () => {
  const lines: Line[] = []
  const [first, second] = [pallets, { ...flour, code: '020102' }]
  addGoods(lines, first, forms, 'last')
  addGoods(lines, second, forms, 'last')
  // The same code again raises the line to 2 units: 2 × 25 × 3.2 = 160.00.
  addGoods(lines, second, forms, 'first')
  expect(lines.map(({ code, count, money }) => [code, count, money])).toEqual([
    ['020102', 2, '160.00'],
    ['020101', 1, '3200.00'],
  ])
  // The count belongs to the line alone; the goods passed in stay unchanged.
  expect(first).not.toHaveProperty('count')
})

test('the sums are exact, and only goods sold by weight weigh anything', () => {
  const line = (code: string, money: string, totalMeasRate: string, masterUnitName = '公斤') =>
    ({ code, money, totalMeasRate, masterUnitName }) as Line
  // The weights 1000.100 and 20.900 make 1021 kg, or 1.021 tonnes; the line counted in 个 adds
  // money but no weight.
  const sums = totals([
    line('0201', '0.10', '1000.100'),
    line('0415', '0.20', '20.900'),
    line('0901', '1000.00', '5.000', '个'),
  ])
  expect(sums).toEqual({ totalAmount: '1000.30', lineCount: 3, tonnes: '1.021', giftTonnes: '0.021' })
  // The order names its weight with and without gifts.
  expect(commonHead(sums, {} as SubCustomer)).toMatchObject({ totalWeight: '1.021', weight: 1 })
  // If the amounts were rounded before they are added up, the sum would be 0.03.
  expect(totals(Array(3).fill(line('0201', '0.005', '0'))).totalAmount).toBe('0.02')
})
