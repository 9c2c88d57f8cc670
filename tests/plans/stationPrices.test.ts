/*
 * Checks how `priceLines` puts a station's surcharge on order lines, and how `toPlanLine` then
 * writes the changed prices into an order.
 */
import { expect, test } from 'vitest'
import { figures, type Line, type LineRules } from '@/features/orders/lines'
import { toPlanLine } from '@/features/orders/orderRecord'
import { priceLines } from '@/features/orders/delivered/stationPrices'

const rules: LineRules = {
  moneyBy: 'price',
  weightDecimals: 2,
  moneyDecimals: 3,
  least: 1,
  badCount: { text: '' },
}

/**
 * Two pieces of 4 units at 25 times the listing price: 3.1 gives a price of 77.5 and 8 × 77.5 =
 * 620 as money.
 */
function line(code: string, listingPrice = 3.1): Line {
  const goods = {
    code,
    name: code,
    paper: '1',
    thsl: 4,
    measRate: 25,
    listingPrice,
    price: listingPrice * 25,
  }
  return { ...goods, ...figures(goods, 2, rules) }
}

/**
 * A `productCode` covers the goods whose code begins with it, so 020401 applies to 02040101 but
 * not to 0301.
 */
const near = [{ productCode: '020401', sitePrice: 0.05 }]
const far = [{ productCode: '0204', sitePrice: '0.215' }]
const told = (lines?: Line[]) => lines?.map(({ listingPrice, price, money }) => [listingPrice, price, money])

test('a station adds to the prices of some goods, always to those of the list', () => {
  const lines = [line('02040101'), line('0301')]
  const atNear = priceLines(lines, near, rules)!
  expect(told(atNear)).toEqual([
    [3.15, 78.75, '630.000'],
    [3.1, 77.5, '620.000'],
  ])
  // Counted from the list price: 3.1 + 0.215 = 3.315. Adding to the nearer station's 3.15 would
  // give 3.365.
  expect(told(priceLines(atNear, far, rules))![0]).toEqual([3.315, 82.875, '663.000'])
  expect(told(priceLines(atNear, [], rules))).toEqual(told(lines))
  expect(toPlanLine(atNear[0])).toMatchObject({
    price: '78.750',
    listingPrice: '3.150',
    oldListingPrice: 3.1,
  })
  // Goods without a surcharge keep their prices as numbers, while changed ones become text with
  // three decimals.
  expect(toPlanLine(atNear[1])).toMatchObject({ price: 77.5, listingPrice: 3.1 })
  expect(toPlanLine(atNear[1])).not.toHaveProperty('oldListingPrice')
})

test('where one price is missing, none is taken', () => {
  // 02040201 has no matching entry, so the result is `undefined` for both lines.
  expect(priceLines([line('02040101'), line('02040201')], near, rules)).toBeUndefined()
  // A price without a `productCode` counts for all goods whose prices depend on the station.
  expect(told(priceLines([line('02060301')], [{ sitePrice: 1 }], rules))).toEqual([[4.1, 102.5, '820.000']])
})
