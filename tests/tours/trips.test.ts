/*
 * Checks the month strip, the vehicle edits and the card texts of a trip as plain functions,
 * without a page. The vehicle cases share one table: a trip is built from a few changed fields, a
 * function alters it in place, and the outcome is compared. Counts come partly as text and partly
 * as numbers, and the functions have to take both.
 */
import { expect, test } from 'vitest'
import { monthsOf } from '@/features/tours/months'
import type { Trip } from '@/features/tours/tours'
import { bedsText, isLong, shortened } from '@/features/tours/tripTexts'
import { leaveToMaker, putOwnVehicle } from '@/features/tours/tripVehicles'

const from = (first: string) => monthsOf([], first)

test('the strip of months grows by what is missing after the shown one', () => {
  const strip = from('2026-11')
  expect(strip).toEqual(['2026-11', '2026-12', '2027-01', '2027-02', '2027-03'])
  // Three months follow 2026-12 in the strip, so one is added to make four. 2027-04 is not in the
  // strip yet, so it comes in itself with the four after it.
  expect(monthsOf(strip, '2026-12')).toEqual([...strip, '2027-04'])
  expect(monthsOf(strip, '2027-04')).toEqual([...strip, ...from('2027-04')])
})

/**
 * The spread is shallow: `plan_detail` and its entries stay shared with the table below, and `own`
 * with several cases.
 */
const trip = (changes: Partial<Trip>): Trip => ({
  tripplan_code: 'T1',
  product_code: 'P1',
  product_name: '挂面工厂',
  status: 0,
  ...changes,
})
const own = { detail_id: 1, car_name: '冀A12345', people_num: 4, price: '100' }
const makers = { detail_id: 2, car_name: '', people_num: 9, price: '', driver_name: '赵' }
const added = { car_name: '冀A67890', people_num: '3', price: '' }

test.each<[string, Partial<Trip>, (copy: Trip) => void, object]>([
  [
    'one more',
    { plan_detail: [own] },
    (copy) => putOwnVehicle(copy, added),
    { is_car: 0, plan_detail: [own, added] },
  ],
  [
    'another plate for a stored one',
    { plan_detail: [own] },
    (copy) => putOwnVehicle(copy, added, '1'),
    { plan_detail: [{ ...own, ...added }] },
  ],
  [
    "an own one in place of the maker's",
    { is_car: '1', plan_detail: [makers] },
    (copy) => putOwnVehicle(copy, added),
    { is_car: 0, plan_detail: [added] },
  ],
  [
    "the maker's in place of own ones",
    { is_car: 0, plan_detail: [own] },
    (copy) => leaveToMaker(copy, '5'),
    { is_car: 1, plan_detail: [{ car_name: '', price: '', people_num: '5' }] },
  ],
  [
    "another number of people for the maker's",
    { is_car: 1, plan_detail: [makers] },
    (copy) => leaveToMaker(copy, '5'),
    { is_car: 1, plan_detail: [{ ...makers, people_num: '5' }] },
  ],
])('vehicles of a trip: %s', (_, before, change, after) => {
  const copy = trip(before)
  change(copy)
  expect(copy).toMatchObject(after)
  // The count shows that a replaced vehicle is gone, not merely joined by the new one.
  expect(copy.plan_detail).toHaveLength((after as Trip).plan_detail!.length)
})

test('a card sums up who comes, and cuts a long description', () => {
  // '3' and 2 must be added as numbers to give 5; joined as text they would give 32.
  expect(bedsText(trip({ male_bed_num: '3', female_bed_num: 2 }))).toBe('预约5人 (男3人女2人)')
  expect(bedsText(trip({ female_bed_num: 2 }))).toBe('预约2人 (女2人)')
  expect(bedsText(trip({ male_bed_num: 0 }))).toBe('')
  // The limit lies between 38 and 39 characters. A text over it keeps its first 35, then come
  // three dots and a space.
  expect(['面'.repeat(38), '面'.repeat(39)].map(isLong)).toEqual([false, true])
  expect(shortened('面'.repeat(39))).toBe(`${'面'.repeat(35)}... `)
})
