/*
 * Checks small helpers for numbers, money, dates, records and texts with fixed inputs, mostly at
 * the edges where rounding, empty values or short months matter. The tests about days set the
 * app's own clock and put it back afterwards, as the hook after each test only ends the session.
 */
import { afterEach, expect, test } from 'vitest'
import { computed } from 'vue'
import { addMonths, dayText, getMonths, parseDay } from '@/app/dates'
import { flightOf } from '@/app/drawing'
import { cents, sumYuan } from '@/app/money'
import { notificationExtras } from '@/app/notifications'
import * as numbers from '@/app/numbers'
import { deepCopy, setData } from '@/app/records'
import { endSession } from '@/app/session'
import { totalBarHeight } from '@/app/system'
import { getThumbnailUrl, isMobileNumber } from '@/app/texts'
import { isMakersOwn } from '@/features/content/content'
import { followDay, moveClock, resetClock } from '@/platform/clock'
import { settings } from '@/settings'

afterEach(endSession)

// Rounding follows the binary value: 2.345 is stored slightly above and gives 2.35, 1.345 slightly
// below and gives 1.34. A tie that is exact, such as 0.125, goes up. A result of zero has no minus
// sign.
test.each([
  ['twoDecimals', null, '0.00'],
  ['twoDecimals', '', '0.00'],
  ['twoDecimals', 2.345, '2.35'],
  ['twoDecimals', 1.345, '1.34'],
  ['twoDecimals', 0.125, '0.13'],
  ['twoDecimals', -0.001, '0.00'],
  ['twoDecimals', '-0', '0.00'],
  ['inYuan', '1234.5', '1234.50元'],
  ['inTonnes', ' 7kg', '7.00吨'],
  ['numberOf', '12.5kg', 12.5],
  ['numberOf', 'abc', 0],
  ['upToThreeDecimals', 1.23456, '1.235'],
  ['upToThreeDecimals', 1.2, 1.2],
  ['twoToSixDecimals', 5, '5.00'],
  ['twoToSixDecimals', 5.5, '5.50'],
  ['twoToSixDecimals', 5.125, 5.125],
  ['twoToSixDecimals', 1.2345678, '1.234568'],
] as const)('%s(%j) is %j', (name, value, expected) => {
  // `toBe` also compares the type. The last two helpers give text when they round or pad, but hand
  // back the number itself when its decimals already fit, as with 1.2 and 5.125.
  expect(numbers[name](value)).toBe(expected)
})

// An empty user id counts as the maker's own, a missing one does not.
test.each([
  ['', true],
  [settings.publishingAccount.slice(3), true],
  [undefined, false],
])("a post of %j is the maker's own: %j", (userId, isOwn) => {
  expect(isMakersOwn(userId)).toBe(isOwn)
})

test('sums of money are exact to the cent', () => {
  expect(sumYuan(['0.10', 0.2, '1.15', null])).toBe('1.45')
  // In floating point 1.15 * 100 is 114.99999999999999, so cutting off the decimals would lose a
  // cent.
  expect(cents('1.15')).toBe(115)
})

test('days are local, and a shorter month gives its last day', () => {
  // On the 31st a plain step to the next month would overflow from February into March. The months
  // come newest first and cross the year.
  resetClock(new Date(2027, 0, 31))
  expect(getMonths(1, 1)).toEqual(['2027-02', '2027-01', '2026-12'])
  resetClock()
  expect(dayText(parseDay('2024/3/5'))).toBe('2024-03-05')
  expect(dayText(addMonths(new Date(2024, 0, 31), 1))).toBe('2024-02-29')
  expect(dayText(addMonths(new Date(2024, 0, 31), -2))).toBe('2023-11-30')
})

test('setData makes the records on its way and leaves the others', () => {
  const data = { a: null, b: { c: 0, d: 2 }, e: { f: 1 } }
  // The path through `a` replaces null by a record, and the one through `b.c` replaces the number
  // 0, while `b.d` beside it stays.
  setData(data, { 'a.b.c': 1, 'b.c.x': 3, e: 5 })
  expect(data).toEqual({ a: { b: { c: 1 } }, b: { c: { x: 3 }, d: 2 }, e: 5 })
  const copy = deepCopy(data)
  setData(copy, { 'a.b.c': 2 })
  expect(data.a).toEqual({ b: { c: 1 } })
})

// The model matters as well as the status bar: 20 px give 88 on one iPhone and 64 on another. On
// the HUAWEI the part below the status bar isn't constant either, 44 px for 24 and 56 px for 28.
test.each([
  ['iPhone X', 20, 88],
  ['iPhone 14', 47, 88],
  ['iPhone 8', 20, 64],
  ['iPad Pro', 20, 88],
  ['HUAWEI P40', 24, 68],
  ['HUAWEI P40', 28, 84],
])('%s with a status bar of %i px has bars of %i px', (model, status, total) => {
  expect(totalBarHeight(model, status)).toBe(total)
})

test('the mark flies 50 px down to the point', () => {
  // Eleven points in steps of 5 px, with both ends included.
  const points = flightOf({ x: 100, y: 300 })
  expect(points.map(({ y }) => y)).toEqual([250, 255, 260, 265, 270, 275, 280, 285, 290, 295, 300])
})

test('a thumbnail is asked for behind the query that an address has', () => {
  expect(getThumbnailUrl('/a.png?v=1')).toBe('/a.png?v=1&x-oss-process=image/resize,w_100,limit_0')
  expect(getThumbnailUrl('/a.png', 300)).toBe('/a.png?x-oss-process=image/resize,w_300,limit_0')
  expect(getThumbnailUrl('')).toBe('')
})

test('a mobile number has eleven digits; the notification settings get what their Android version needs', () => {
  expect(['13912345678', '12912345678', '1391234567', '139123456789'].map(isMobileNumber)).toEqual([
    true,
    false,
    false,
    false,
  ])
  // The names of the extras change between API levels 25 and 26, and the user id is passed only to
  // the older one.
  expect(notificationExtras({ apiLevel: 26, packageName: 'p', userId: 7 })).toEqual({
    'android.provider.extra.APP_PACKAGE': 'p',
  })
  expect(notificationExtras({ apiLevel: 25, packageName: 'p', userId: 7 })).toEqual({
    app_package: 'p',
    app_uid: 7,
  })
})

test('what goes by the day changes at midnight', () => {
  resetClock(new Date(2026, 0, 31, 23, 59))
  followDay()
  const day = computed(() => dayText())
  expect(day.value).toBe('2026-01-31')
  // One minute after 23:59 the date is another one. The computed value has to be told so, because
  // it would otherwise keep the text it has cached.
  moveClock(60_000)
  expect(day.value).toBe('2026-02-01')
  resetClock()
})
