/*
 * Checks the amounts that an order shows: moneyOf multiplies the unit price by the count,
 * discountOf compares the old and new prices per kilogram, and discountSums adds up the lines.
 */
import { expect, test } from 'vitest'
import { discountOf, discountSums, moneyOf } from '@/features/orders/lists/orderDetail'
import { settings } from '@/settings'

const flour = { listingPrice: 2.35, measRate: 25, price: 58.75, assistNum: 10 }

test('some orders have amounts of three decimals', () => {
  expect(moneyOf(flour, {})).toBe('587.50')
  expect(moneyOf(flour, { originalCode: `${settings.preciseOrders}0001` })).toBe('587.500')
})

test('the discounts of an order are those that its lines show', () => {
  const noodles = { listingPrice: 5.68, oldListingPrice: 5.69, measRate: 10.8, price: 61.344, assistNum: 200 }
  expect(discountOf(flour)).toBeUndefined()
  expect(discountOf({ ...flour, oldListingPrice: 2.35 })).toBeUndefined()
  // 5.69 × 10.8 is 61.452, shown as 61.45, and taking off 61.344 gives 0.11 a unit. The line uses
  // that rounded 0.11: × 200 it is 22.00, kept as 2200 hundredths.
  expect(discountOf(noodles)).toEqual({
    ...{ oldPrice: '61.45', perUnit: '0.11', perKilogram: '0.01', ofLine: 2200 },
  })
  // At 1.01 per kilogram, a unit of 2.5 kg costs 2.525, which is rounded up.
  const half = { listingPrice: 1, oldListingPrice: 1.01, measRate: 2.5, price: 2.5, assistNum: 4 }
  expect(discountOf(half)).toMatchObject({ oldPrice: '2.53', perUnit: '0.03', ofLine: 12 })

  // The noodles give 22.00 and the second line (60.00 - 58.75) × 10 = 12.50, together 34.50. The
  // third line has no old price and adds nothing.
  const lines = [noodles, { ...flour, oldListingPrice: 2.4 }, flour].map((line) => ({ line }))
  const sums = (totalPrice: unknown) =>
    discountSums({ order: { totalPrice: totalPrice as string }, lines, classes: [] })
  expect(sums('13443.80')).toEqual({ total: '34.50', oldPrice: '13478.30' })
  expect(sums('NaN')?.oldPrice).toBe('34.50')
  expect(discountSums({ order: {}, lines: [{ line: flour }], classes: [] })).toBeUndefined()
})
