import { dayText } from '@/app/dates'
import { isMobileNumber } from '@/app/texts'
import { isPlate } from '@/features/orders/plate'
import {
  isChosen,
  isDispatched,
  isOvernight,
  type DiningArea,
  type Trip,
  type TripVehicle,
} from '@/features/tours/tours'

/** The dealer's salesman, with the names that his fields have in the record of a trip. */
export interface TripSalesman {
  salesman_name: string
  salesman_code: string
}

interface PlanParts extends TripSalesman {
  product_code: string
  arrive_date: string
  vehicles: TripVehicle[]
  phone: string
  is_car: number | string
  remark: string
  dining: string[]
  /** Only for an overnight trip. */
  beds?: { male_bed_num?: number | string; female_bed_num?: number | string }
  arrive_time: string
}

/** The record in which a trip is sent to the server. Its lists are JSON texts. */
const planRecord = ({ vehicles, dining, beds, arrive_time, ...parts }: PlanParts) => ({
  product_code: parts.product_code,
  arrive_date: parts.arrive_date,
  plan_detail: JSON.stringify(vehicles),
  phone: parts.phone,
  is_car: parts.is_car,
  remark: parts.remark,
  salesman_name: parts.salesman_name,
  salesman_code: parts.salesman_code,
  dining_area: JSON.stringify(dining),
  ...beds,
  arrive_time,
})

/** One of the times at which a factory area receives groups. */
export interface TimeSlot {
  id: number | string
  time: string
  /** How many more vehicles can come. */
  num?: number
}

/** What the dealer enters to book a tour. */
export interface BookingForm {
  productCode: string
  isOvernight: boolean
  date: string
  /** Only for an overnight trip. */
  time: string
  /** Only for a day trip. */
  slot?: TimeSlot
  phone: string
  men: number
  women: number
  /** Whether the maker sends the vehicles, and for how many people. */
  isDispatched: boolean
  people: string
  vehicles: { car_name: string; people_num: string; price: string }[]
  dining: DiningArea[]
  remark: string
}

/** A plate without the blanks that were typed with it. */
export const withoutBlanks = (plate: string) => plate.replace(/ /g, '')

/** The checks of a booking. `firstFault` finds the first one that fails. */
export const bookingChecks = (form: BookingForm) => [
  !form.phone && { text: '请填写手机号', row: '手机号' },
  !isMobileNumber(form.phone) && { text: '手机号格式不正确', row: '手机号' },
  !(form.date && (form.isOvernight ? form.time : form.slot)) && { text: '请选择日期', row: '选择出行日期' },
  form.date < dayText() && { text: '出行日期已过，请重新选择', row: '选择出行日期' },
  form.isDispatched && !form.isOvernight && !Number(form.people) && { text: '请添加出行人数', row: '人数' },
  ...(form.isDispatched ? [] : form.vehicles).flatMap(({ car_name, people_num, price }, at) => {
    const row = `车辆${at + 1}`
    return [
      !(car_name && people_num && price) && { text: '请将车辆信息填写完整', row },
      !isPlate(car_name) && { text: '车牌号格式不正确', row },
    ]
  }),
  !form.remark.trim() && { text: '请填写留言', row: '留言' },
]

function bookedVehicles(form: BookingForm): TripVehicle[] {
  if (!form.isDispatched) return form.vehicles
  return [{ car_name: '', people_num: form.isOvernight ? form.men + form.women : form.people }]
}

/** The record that is sent to book a trip. */
export const bookingPlan = (form: BookingForm, salesman: TripSalesman) =>
  planRecord({
    ...salesman,
    product_code: form.productCode,
    arrive_date: form.date,
    vehicles: bookedVehicles(form),
    phone: form.phone,
    is_car: form.isDispatched ? 1 : 0,
    remark: form.remark,
    dining: form.dining.map(({ area_code }) => area_code),
    beds: form.isOvernight ? { male_bed_num: form.men, female_bed_num: form.women } : undefined,
    arrive_time: form.isOvernight ? form.time : String(form.slot!.id),
  })

/** The time of day of an overnight trip's arrival. */
export const arrivalTime = ({ reach_time }: Trip) => (reach_time ?? '').split(/ (.*)/s)[1] ?? ''

export const chosenAreas = ({ dining_arr }: Trip) =>
  (dining_arr ?? []).filter(isChosen).map(({ area_code }) => area_code)

/** The record that is sent to change a trip: the whole trip after the change, and the ids of removed vehicles. */
export function editPlan(before: Trip, after: Trip, salesman: TripSalesman) {
  const vehicles = after.plan_detail ?? []
  const kept = new Set(vehicles.map(({ detail_id }) => detail_id))
  const removed = (before.plan_detail ?? [])
    .map(({ detail_id }) => detail_id)
    .filter((id) => id !== undefined && !kept.has(id))
  const isOvernightTrip = isOvernight(after)
  return {
    tripplan_code: after.tripplan_code,
    ...planRecord({
      ...salesman,
      product_code: after.product_code,
      arrive_date: after.date ?? '',
      vehicles,
      phone: after.phone ?? '',
      is_car: isDispatched(after) ? 1 : 0,
      remark: after.remark ?? '',
      dining: chosenAreas(after),
      beds: isOvernightTrip
        ? { male_bed_num: after.male_bed_num, female_bed_num: after.female_bed_num }
        : undefined,
      arrive_time: isOvernightTrip ? arrivalTime(after) : String(after.time?.[0]?.time_id ?? ''),
    }),
    delete_detail: JSON.stringify(removed),
  }
}

/** Makes values equal that differ only in how they are written. The dealer may type "04", and the server answers 4. */
const plain = (value: unknown) => {
  const text = String(value ?? '').trim()
  return text && !Number.isNaN(Number(text)) ? Number(text) : text
}

/** All that a dealer can change in a trip, as one text. Two trips with the same text look the same to him. */
export const tripFingerprint = (trip: Trip): string =>
  JSON.stringify([
    trip.date ?? '',
    isOvernight(trip) ? arrivalTime(trip) : String(trip.time?.[0]?.time_id ?? ''),
    isDispatched(trip),
    (trip.plan_detail ?? [])
      .map(({ car_name, people_num, price }) => JSON.stringify([car_name, people_num, price].map(plain)))
      .sort(),
    isOvernight(trip) ? [trip.male_bed_num, trip.female_bed_num].map((count) => Number(count) || 0) : [],
    (trip.remark ?? '').trim(),
    chosenAreas(trip),
  ])
