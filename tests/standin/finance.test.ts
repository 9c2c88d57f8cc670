/*
 * Checks that a rebate's balance in the finance book and the amount that orders may still use stay
 * equal while an order is booked repeatedly.
 */
import { accountsOf, balanceAfter, bookOrder, openRebates } from '@standin/financeBook'
import { sampleBook } from '@standin/financeData'
import { expect, test } from 'vitest'
import { sumYuan } from '@/app/money'
import type { RebateLine } from '@/features/orders/pickup/rebates'

test('what orders can use of a rebate is its balance, and a changed order uses it once', () => {
  const book = sampleBook()
  const unit = '0881230300'
  const [noodles] = accountsOf(book, 'noodle', unit)
  const balance = () => balanceAfter(noodles, book.months[0])
  const usable = () => openRebates(book, unit)[noodles.productType].filter(({ remain }) => remain > 0)
  // The order code stays the same, so a new booking replaces the last one: 205.80 - 50.30 =
  // 155.50, then 205.80 - 20 = 185.80 and not 135.50.
  const use = (price: number) =>
    bookOrder(book, '30100200', '1000.00', [{ rebateId: usable()[0].rebateId, price } as RebateLine])

  for (const [price, left] of [
    [0, '205.80'],
    [-50.3, '155.50'],
    [-20, '185.80'],
  ]) {
    use(Number(price))
    expect(balance()).toBe(left)
    expect(sumYuan(usable().map(({ remain }) => remain))).toBe(left)
  }
})
