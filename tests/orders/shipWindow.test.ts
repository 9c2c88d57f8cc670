/*
 * Checks on which days a dealer may confirm a planned order, and until when the decision stays
 * open. The clock is set to 26 February 2027 before each test, because both functions compare the
 * dates of an order with the current time.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { checkWindow, isUndecided, type PlannedOrder } from '@/features/orders/lists/shipWindow'
import { resetClock } from '@/platform/clock'

beforeEach(() => resetClock(new Date(2027, 1, 26, 7)))
afterEach(() => resetClock())

const order: PlannedOrder = { orderType: '2', state: 1, planDate: '', receiptDate: '2027-02-28' }

// A fixDay other than 0 wins over the range, even as text: tomorrow is refused although 1 to 3
// days would allow it. With fixDay 0 the range decides, and 1 March is 3 days ahead. Half a range
// is an error.
test.each([
  ['2027-02-28', { fixDay: 2 }, undefined],
  ['2027-02-27', { fixDay: '2', beforeDayLow: 1, beforeDayHigh: 3 }, '只能提前2天确认订单哟~'],
  ['2027-03-01', { fixDay: 0, beforeDayLow: 1, beforeDayHigh: 3 }, undefined],
  ['2027-03-03', { beforeDayLow: 1, beforeDayHigh: 3 }, '只能提前1~3天确认订单哟~'],
  ['2027-02-28', { beforeDayLow: 1 }, '获取限制天数失败!'],
])('an order due on %s, decided with %o: %s', (planDate, window, text) => {
  expect(checkWindow(window, { ...order, planDate })?.text).toBe(text)
})

test.each<[boolean, PlannedOrder]>([
  [true, {}],
  [false, { orderType: 0 }],
  [false, { state: '2' }],
  [false, { originalCode: 'A1' }],
  [false, { wayBillCode: 'YD1' }],
  [false, { planDate: '2027-02-25' }],
  [false, { receiptDate: '' }],
])('the dealer can decide: %s, with %o', (isOpen, changes) => {
  expect(isUndecided({ ...order, ...changes })).toBe(isOpen)
})

test('the decision ends at 00:00 UTC of the day on which the order is due', () => {
  const due = { ...order, planDate: '2027-02-27' }
  resetClock(new Date(Date.UTC(2027, 1, 26, 23, 59)))
  expect(isUndecided(due)).toBe(true)
  resetClock(new Date(Date.UTC(2027, 1, 27, 0, 1)))
  expect(isUndecided(due)).toBe(false)
})
