/*
 * Tests the calendar's month grid and the ranges tapped in it, without a screen. `buildMonth`
 * turns a day and some settings into six weeks of days, whose flags tell what is disabled, marked
 * or in a range. Most tests gather the days with one flag and compare their dates; ranges go from
 * `tapRange` back into `buildMonth` as a setting.
 */
import { expect, test } from 'vitest'
import { parseDay } from '@/app/dates'
import { buildMonth, changeOf, noDays, tapRange, type CalendarDay } from '@/components/calendarMonth'

/**
 * A fixed reference day, from which `disableBefore` counts, keeps the results independent of the
 * real date.
 */
const reference = parseDay('2024-3-5')
const monthOf = (day: string, settings = {}) => buildMonth(parseDay(day), { reference, ...settings })
/**
 * The Swedish locale writes local dates as 2024-03-05, with zeros and without a shift to UTC.
 */
const nameOf = ({ realDate }: CalendarDay) => realDate.toLocaleDateString('sv')
/**
 * Searches the whole grid of March 2024, which runs from 25 February to 6 April, so days of the
 * neighbouring months can turn up too.
 */
const daysWith = (field: keyof CalendarDay, settings: object) =>
  monthOf('2024-3-20', settings)
    .weeks.flat()
    .filter((day) => day[field])
    .map(nameOf)

// The grid has 42 days even where fewer weeks would do: February 2026 begins on a Sunday and fills
// exactly four weeks, so two weeks of March follow.
test.each([
  ['2024-3-5', '2024-02-25', '2024-04-06'],
  ['2026-2-10', '2026-02-01', '2026-03-14'],
  ['2027-1-31', '2026-12-27', '2027-02-06'],
  ['2024-12-1', '2024-12-01', '2025-01-11'],
])('six whole weeks stand around the month of %s', (day, first, last) => {
  const { weeks } = monthOf(day)
  expect(weeks.map((week) => week.length)).toEqual([7, 7, 7, 7, 7, 7])
  expect([weeks[0][0], weeks[5][6]].map(nameOf)).toEqual([first, last])
})

// With a start on 2 March, five days of February and 1 March are disabled, which makes 6; the 2nd
// itself stays free. An end on 30 March disables the 7 days from the 31st to 6 April.
test.each([
  [{ startDate: '2024/3/2' }, 6, '2024-03-01'],
  [{ disableBefore: true }, 9, '2024-03-04'],
  [{ startDate: '1970-1-1' }, 0, undefined],
  [{ endDate: '2024-03-30' }, 7, '2024-04-06'],
])('the limits themselves can be chosen: %o', (settings, count, last) => {
  const disabled = daysWith('isDisabled', settings)
  expect([disabled.length, disabled.pop()]).toEqual([count, last])
})

test('marks lie on their day, however it is written, and the later of two wins', () => {
  const selected = [
    { date: '2024-03-05', kind: 2, info: '未上报', data: 0 },
    { date: '2024-3-20', kind: 2 },
    { date: '2024-3-5', kind: 1, info: '' },
    { date: '2024-4-1', kind: 1 },
  ]
  // 1 April is in the grid too, but gets no mark because it belongs to another month.
  expect(daysWith('isMarked', { selected })).toEqual(['2024-03-05', '2024-03-20'])
  // The two marks of 5 March are merged: kind 1 comes from the later one, but its empty `info`
  // doesn't erase 未上报, and `data` stays 0.
  expect(changeOf(monthOf('2024-3-5', { selected }))).toMatchObject({
    fullDate: '2024-3-5',
    mark: { isMarked: true, date: '2024-3-5', kind: 1, info: '未上报', data: 0 },
    range: {},
  })
  expect(monthOf('2024-3-6', { selected }).mark).toEqual({ isMarked: false })
})

test('three taps begin, complete and empty a range', () => {
  const begun = tapRange(noDays, '2024-03-20')
  expect(daysWith('beginsRange', { range: begun })).toEqual(['2024-03-20'])
  // The second tap lies before the first, so the two change places. Both ends count: the 10th to
  // the 20th are 11 days.
  const range = tapRange(begun, '2024-03-10')
  expect(range).toMatchObject({ begin: '2024-03-10', end: '2024-03-20' })
  expect(range.data).toHaveLength(11)
  expect(daysWith('isInRange', { range })).toEqual(range.data)
  // A third tap empties the range and doesn't begin a new one, even on a day inside it.
  expect(tapRange(range, '2024-03-15')).toEqual(noDays)
})

test.each([
  ['2024-2-10', '初一'],
  ['2024-3-19', '初十'],
  ['2024-2-29', '二十'],
  ['2024-3-9', '廿九'],
  ['2024-2-9', '三十'],
  // Around these days the browser's calendar is wrong by a day, since the new moon comes close to midnight.
  ['2027-2-5', '廿九'],
  ['2027-2-6', '初一'],
  ['2027-3-7', '三十'],
  ['2027-3-8', '初一'],
  ['2030-2-1', '廿九'],
  ['2030-2-2', '三十'],
  ['2030-2-3', '初一'],
  ['2030-3-3', '廿九'],
  ['2030-3-4', '初一'],
])('%s is the lunar day %s', (day, name) => {
  expect(monthOf(day).lunar.dayName).toBe(name)
})
