/*
 * Checks the arithmetic behind a quantity: its measures and money, the steps by one, and the
 * reading of typed text. The expected values also fix the type of a result, since a text such as
 * '7.50' and a number such as 0.215 do not count as equal.
 */
import { expect, test } from 'vitest'
import type { GoodsRecord } from '@/features/goods/goods'
import {
  measures,
  oneLess,
  oneMore,
  rebateMeasures,
  typedQuantity,
  type Quantity,
} from '@/features/goods/quantity'

const flour = { code: '1', name: '面粉', thsl: 40, measRate: 25, listingPrice: 2.5, rebatePrice: 60 }
const pallets = { ...flour, paper: '1' }

// With `paper` '1' a quantity counts pallets: 2 × 40 = 80 units, × 25 = 2000, × 2.5 = 5000.
// Without it the quantity counts units, and 3 / 40 = 0.075 pallets. The rebate is the money less
// the units times `rebatePrice`: 5000 − 80 × 60 = 200. It stays a number when it has more than two
// decimals, as in 2.715 − 2.5 = 0.215.
test.each<[string, GoodsRecord, Quantity, unknown[], unknown[]]>([
  ['pallets', pallets, 2, [80, '2000.000', '5000.00'], ['4800.00', '200.00']],
  ['units', flour, 3, ['0.075', '75.000', '187.50'], ['180.00', '7.50']],
  ['a typed quantity', pallets, '2', [80, '2000.000', '5000.00'], ['4800.00', '200.00']],
  ['an emptied field', flour, '', ['0.000', '0.000', '0.00'], ['0.00', '0.00']],
  [
    'too little to be seen in pallets',
    { ...flour, thsl: 3000 },
    1,
    ['0.000', '25.000', '62.50'],
    ['60.00', '2.50'],
  ],
  [
    'a rebate from the exact money, not from its cents',
    { ...flour, measRate: 1, listingPrice: 2.715, rebatePrice: 2.5 },
    1,
    ['0.025', '1.000', '2.72'],
    ['2.50', 0.215],
  ],
  [
    'half a cent, which counts as one',
    { ...pallets, thsl: 90, measRate: 2.5, listingPrice: 2.505, rebatePrice: 6 },
    1,
    [90, '225.000', '563.63'],
    ['540.00', 23.625],
  ],
  [
    'a rebate that doubles give as 7.000000000000001',
    { ...flour, measRate: 1, listingPrice: 1.1, rebatePrice: 0.1 },
    7,
    ['0.175', '7.000', '7.70'],
    ['0.70', '7.00'],
  ],
])('%s', (_, goods, quantity, [bigCount, totalMeasRate, money], [rebateAfterMoney, rebateMoney]) => {
  expect(measures(goods, quantity)).toEqual({ bigCount, totalMeasRate, money })
  expect(rebateMeasures(goods, quantity)).toEqual({ rebateAfterMoney, rebateMoney })
})

test('a quantity changes by one, whether it was typed or not, and never falls below one', () => {
  // `map` also hands over the index, so a second parameter of `oneMore` or `oneLess` would be
  // filled with it here.
  expect(['3', '', 2.3, 0.5].map(oneMore)).toEqual([4, 1, 3.3, 1.5])
  // In doubles 2.3 − 1 is 1.2999999999999998, so 1.3 asks for rounding. What cannot be lowered
  // comes back as it was, text included.
  expect(['3', 2.3, 1, '0.5', 0.5, ''].map(oneLess)).toEqual([2, 1.3, 1, '0.5', 0.5, ''])
})

// `Number` would read '1e3' as 1000, but it counts as nothing here.
test.each([
  ['12', 12, 12],
  ['0.5', 0.5, ''],
  ['3.', 3, 3],
  ['0', '', ''],
  ['', '', ''],
  ['-3', '', ''],
  ['1e3', '', ''],
  ['1.2.3', '', ''],
  ['十', '', ''],
])('"%s" in a quantity field counts as %j, and as %j where 1 is the least', (text, any, whole) => {
  expect([typedQuantity(text), typedQuantity(text, 1)]).toEqual([any, whole])
})
