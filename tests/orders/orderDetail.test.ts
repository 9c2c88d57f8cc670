import { expect, test } from 'vitest'
import { discountOf, discountSums, moneyOf } from '@/features/orders/orderDetail'
import { settings } from '@/settings'

const flour = { listingPrice: 2.35, measRate: 25, price: 58.75, assistNum: 10 }

test('some orders have amounts of three decimals', () => {
  expect(moneyOf(flour, {})).toBe('587.50')
  expect(moneyOf(flour, { originalCode: `${settings.preciseOrders}0001` })).toBe('587.500')
})

test('discounts are weighed by their units, and rounded once', () => {
  const noodles = { listingPrice: 5.68, oldListingPrice: 5.69, measRate: 10.8, price: 61.344, assistNum: 200 }
  expect(discountOf(flour)).toBeUndefined()
  expect(discountOf({ ...flour, oldListingPrice: 2.35 })).toBeUndefined()
  // 0.108 a unit.
  expect(discountOf(noodles)?.ofLine).toBe(2160)

  const lines = [noodles, { ...flour, oldListingPrice: 2.4 }, flour].map((line) => ({ line }))
  const sums = (totalPrice: unknown) =>
    discountSums({ order: { totalPrice: totalPrice as string }, lines, classes: [] })
  expect(sums('13443.80')).toEqual({ priceYHTotal: '34.10', priceTotal: '13477.90' })
  expect(sums('NaN')?.priceTotal).toBe('34.10')
  expect(discountSums({ order: {}, lines: [{ line: flour }], classes: [] })).toBeUndefined()
})
