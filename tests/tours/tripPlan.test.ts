/*
 * Checks the plain functions behind booking and editing a trip, without a screen or a server. A
 * booking form goes through `bookingChecks` before it is sent and through `bookingPlan` to become
 * the record the server stores, while `editPlan` builds the same kind of record from a trip before
 * and after a change. `tripFingerprint` reduces a trip to what can be compared. Each case starts
 * from one complete form or trip and changes only what it is about.
 */
import { afterEach, expect, test } from 'vitest'
import { firstFault } from '@/app/faults'
import { resetClock } from '@/platform/clock'
import type { Trip } from '@/features/tours/tours'
import {
  bookingChecks,
  bookingPlan,
  editPlan,
  tripFingerprint,
  type BookingForm,
} from '@/features/tours/tripPlan'

// One test below moves the clock to 2027. Without the reset that date would leak into those that
// follow.
afterEach(() => resetClock())

const salesman = { salesman_name: '李业务', salesman_code: 'S1' }
const vehicle = { car_name: '冀E12345', people_num: '4', price: '100' }
const dayTrip: BookingForm = {
  productCode: 'P1',
  isOvernight: false,
  date: '2027-03-05',
  time: '',
  slot: { id: 7, time: '09:00', num: 2 },
  phone: '13800000000',
  men: 0,
  women: 0,
  isDispatched: false,
  people: '',
  vehicles: [vehicle],
  dining: [{ area_code: 'A2', area_name: '二食堂' }],
  remark: '看生产线',
}
/**
 * Laid over `dayTrip`, the explicit `undefined` removes its slot, so the time has to come from
 * `time`.
 */
const overnight = { isOvernight: true, time: '08:30', slot: undefined, men: 3, women: 2 }

// The rows differ in two ways. By day `arrive_time` is the slot id as text, 7, at night the hour
// 08:30. When the maker drives, a day trip sends the typed 12, an overnight trip the sum of its
// guests, 3 + 2 = 5.
test.each<[string, Partial<BookingForm>, object]>([
  [
    'a day trip in own vehicles',
    {},
    { is_car: 0, plan_detail: '[{"car_name":"冀E12345","people_num":"4","price":"100"}]', arrive_time: '7' },
  ],
  [
    'a day trip that the maker drives',
    { isDispatched: true, people: '12' },
    { is_car: 1, plan_detail: '[{"car_name":"","people_num":"12"}]' },
  ],
  [
    'an overnight trip that the maker drives',
    { ...overnight, isDispatched: true },
    {
      plan_detail: '[{"car_name":"","people_num":5}]',
      male_bed_num: 3,
      female_bed_num: 2,
      arrive_time: '08:30',
    },
  ],
])('%s is saved as the server stores it', (_, changes, record) => {
  const plan = bookingPlan({ ...dayTrip, ...changes }, salesman)
  expect(plan).toMatchObject({ ...record, ...salesman, dining_area: '["A2"]', arrive_date: '2027-03-05' })
})

// `undefined` as the second value means that the booking passes. In the other rows one change to a
// valid form must yield the text beside it.
test.each<[Partial<BookingForm>, string | undefined]>([
  [{ phone: '' }, '请填写手机号'],
  [{ phone: '12800000000' }, '手机号格式不正确'],
  [{ slot: undefined }, '请选择日期'],
  [{ ...overnight, time: '' }, '请选择日期'],
  [{ isDispatched: true, people: '0' }, '请添加出行人数'],
  [{ ...overnight, isDispatched: true, men: 0, women: 0 }, undefined],
  [{ vehicles: [vehicle, { ...vehicle, price: '' }] }, '请将车辆信息填写完整'],
  [{ vehicles: [{ ...vehicle, car_name: '冀e12345' }] }, '车牌号格式不正确'],
  [{ date: '2027-02-28' }, '出行日期已过，请重新选择'],
  [{ remark: '  ' }, '请填写留言'],
  [{}, undefined],
])('a booking with %o is stopped by %s', (changes, text) => {
  // Fixes today as 1 March 2027: the row with 28 February is one day late, and the form's own 5
  // March lies ahead.
  resetClock(new Date(2027, 2, 1))
  expect(firstFault(bookingChecks({ ...dayTrip, ...changes }))?.text).toBe(text)
})

/**
 * Mixes numbers and text, as with `is_car` and `people_num`, so that the functions must cope with
 * both.
 */
const trip: Trip = {
  tripplan_code: 'T1',
  product_code: 'P1',
  product_name: '挂面工厂',
  status: 0,
  date: '2027-03-05',
  time: [{ time_id: 7 }],
  is_car: '0',
  plan_detail: [
    { detail_id: 1, car_name: '冀E12345', people_num: 4, price: '100', driver_name: '王' },
    { detail_id: 2, car_name: '冀E54321', people_num: 2, price: '80' },
  ],
  dining_arr: [
    { area_code: 'A1', is_choose: 0 },
    { area_code: 'A2', is_choose: 1 },
  ],
}

test('a change sends the whole trip, and of its vehicles what is gone', () => {
  const [first] = trip.plan_detail!
  const added = { car_name: '冀E99999', people_num: '3', price: '50' }
  // The new list keeps vehicle 1, lacks vehicle 2 and adds one without an id. Comparing ids gives
  // 2 as the only one to delete.
  const plan = editPlan(trip, { ...trip, plan_detail: [first, added] }, salesman)
  expect(JSON.parse(plan.plan_detail)).toEqual([first, added])
  expect(plan).toMatchObject({
    tripplan_code: 'T1',
    delete_detail: '[2]',
    dining_area: '["A2"]',
    arrive_time: '7',
  })
  expect(editPlan(trip, trip, salesman).delete_detail).toBe('[]')

  // With no slot the hour is cut from `reach_time`: 2027-03-05 08:30 becomes 08:30.
  const live = { ...trip, is_live: 1, reach_time: '2027-03-05 08:30', male_bed_num: '3', time: undefined }
  expect(editPlan(live, live, salesman)).toMatchObject({ arrive_time: '08:30', male_bed_num: '3' })
})

test('a stored trip is known by what the dealer changed, whatever form the numbers have', () => {
  const [first, second] = trip.plan_detail!
  // A vehicle as just typed has no id yet and its 4 is text. It must equal the stored one, or a
  // saved change would look unsaved.
  const typed = { ...trip, plan_detail: [{ ...first, detail_id: undefined, people_num: '4' }, second] }
  expect(tripFingerprint(typed)).toBe(tripFingerprint(trip))
  expect(tripFingerprint({ ...trip, remark: '改' })).not.toBe(tripFingerprint(trip))
})
