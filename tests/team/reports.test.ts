/*
 * Checks how server answers become the data of the team's charts: curves, purchases by month and
 * the bars of the top goods. The rows are small and made by hand, so that order, gaps and widths
 * can be seen in the expected values.
 */
import { expect, test } from 'vitest'
import { curves, readCurve, type Curve } from '@/features/team/curves'
import { readPurchaseMonths } from '@/features/team/purchaseMonths'
import { readTopGoods } from '@/features/team/topGoods'

/**
 * Nine rows, more than a curve shows: the labels run from '1' to '9' and the values from '0.50' to
 * '8.50'. Both curves keep the first seven, and one of them turns these round.
 */
const rows = (label: string, value: string) =>
  Array.from({ length: 9 }, (_, at) => ({ [label]: `${at + 1}`, [value]: `${at}.50` }))

test.each<[string, Curve, unknown, string[], (number | null)[]]>([
  [
    'half a year, the first row at the right',
    curves.boughtTonnes,
    rows('date', 'sumTon'),
    ['7', '6', '5', '4', '3', '2', '1'],
    [6.5, 5.5, 4.5, 3.5, 2.5, 1.5, 0.5],
  ],
  [
    'seven days as they come',
    curves.soldMoney,
    rows('today', 'sumMoney'),
    ['1', '2', '3', '4', '5', '6', '7'],
    [0.5, 1.5, 2.5, 3.5, 4.5, 5.5, 6.5],
  ],
  ['a gap', curves.soldWeight, [{ today: '1', sumMoney: '' }, { today: '2' }], ['1', '2'], [null, null]],
])('%s', (_, curve, res, labels, data) => expect(readCurve(res, curve)).toMatchObject({ labels, data }))

// Named months come newest first and are turned round. Keys of digits are different: JavaScript
// lists them in rising order however they were written, so they must stay as they are. A month
// that only one map knows gets null in the other series.
test.each([
  [
    'the newest first',
    { orderSumPrice: { 二月: '3.1', 一月: 2 }, totalWeightMap: { 一月: 6, 二月: 9 } },
    [
      ['一月', '二月'],
      [6, 9],
      [2, 3.1],
    ],
  ],
  [
    'months of digits, in rising order',
    { orderSumPrice: { 202602: 3, 202601: 2 }, totalWeightMap: { 202602: 9 } },
    [
      ['202601', '202602'],
      [null, 9],
      [2, 3],
    ],
  ],
  [
    'a month without an amount yet, and one without goods',
    { orderSumPrice: { 二月: 3, 元月: 1 }, totalWeightMap: { 三月: 9, 二月: 6 } },
    [
      ['元月', '二月', '三月'],
      [null, 6, 9],
      [1, 3, null],
    ],
  ],
  ['nothing', {}, [[], [], []]],
])('purchases by month: %s', (_, body, expected) => {
  const { months, series } = readPurchaseMonths(body)
  expect([months, ...series.map(({ data }) => data)]).toEqual(expected)
})

test('the first of the top goods has the widest bar', () => {
  // The largest weight gets 520, so 50 of 200 gets 520 × 50 / 200 = 130. A negative weight gets no
  // bar.
  const weights = [200, '50', -5].map((weight) => ({ goodsName: '粉', standard: '25kg', weight }))
  expect(readTopGoods(weights, '公斤')).toEqual([
    { name: '粉(25kg)', amount: '200.00公斤', width: 520 },
    { name: '粉(25kg)', amount: '50.00公斤', width: 130 },
    { name: '粉(25kg)', amount: '-5.00公斤', width: 0 },
  ])
  // With 0 as the largest weight the share would be 0 / 0, but the width must still be a number.
  expect(readTopGoods([{ goodsName: '粉', weight: 0 }], '吨')[0].width).toBe(0)
})
