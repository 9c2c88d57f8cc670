/*
 * Checks which delivery days a factory offers, given its sale type, the dealer code, today's date
 * and the days named by the server.
 */
import { expect, test } from 'vitest'
import { checkSendDate } from '@/features/orders/checks'
import { deliveryDays, readDays } from '@/features/orders/delivered/deliveryDays'
import { resetClock } from '@/platform/clock'

const days = { start: '2027-03-05', end: '2027-04-30' }

// In the rows for dealer 13 the rest of the month starts four days after today: 10 March gives the
// 14th. 25 February gives the 29th, which exists in 2028 but not in 2027, so there the next month
// takes over.
test.each([
  ['the whole next month', [2027, 3, 10], '08', '2', ['2027-04-01', '2027-04-30']],
  ['in January from a day that February lacks', [2027, 1, 31], '08', 2, ['2027-02-01', '2027-02-28']],
  ['in December that of next year', [2027, 12, 26], '13', 2, ['2028-01-01', '2028-01-31']],
  ['the rest of this month for some', [2027, 3, 10], '13', 2, ['2027-03-14', '2027-03-31']],
  ['not so late in it', [2027, 3, 26], '13', 2, ['2027-04-01', '2027-04-30']],
  ['nor when nothing of it is left', [2027, 2, 25], '13', 2, ['2027-03-01', '2027-03-31']],
  ['a leap year has one more day', [2028, 2, 25], '13', 2, ['2028-02-29', '2028-02-29']],
  ['the days of the server', [2027, 3, 1], '13', 0, [days.start, days.end]],
] as const)('%s', (_, [year, month, day], dealerCode, saleType, [start, end]) => {
  resetClock(new Date(year, month - 1, day, 7))
  expect(deliveryDays({ saleType, dealerCode, allowedDays: readDays(days) })).toEqual({ start, end })
  // The last day offered must itself pass the check.
  expect(checkSendDate(end, { start, end }, 0)).toBeUndefined()
})

test('without days of the server, any of a year', () => {
  resetClock(new Date(2027, 2, 1, 7))
  // The year ends the day before its first day returns, here on 29 February.
  expect(deliveryDays({ saleType: 0, allowedDays: readDays(null) })).toEqual({
    start: '2027-03-01',
    end: '2028-02-29',
  })
})
