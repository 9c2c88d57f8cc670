import { isDispatched, type Trip, type TripVehicle } from '@/features/tours/tours'

type Id = TripVehicle['detail_id']

export const hasId =
  (id: Id) =>
  ({ detail_id }: TripVehicle) =>
    id !== undefined && String(detail_id) === String(id)

/**
 * Puts one of the dealer's own vehicles into a trip. It replaces the vehicle with this `id`, or else is added at the
 * end. From now on the maker sends no vehicles.
 */
export function putOwnVehicle(trip: Trip, vehicle: TripVehicle, id?: Id) {
  const own = isDispatched(trip) ? [] : (trip.plan_detail ?? [])
  const isThere = own.some(hasId(id))
  trip.plan_detail = isThere
    ? own.map((one) => (hasId(id)(one) ? { ...one, ...vehicle } : one))
    : [...own, vehicle]
  trip.is_car = 0
}

/** From now on the maker sends vehicles for `people_num` people. The dealer's own vehicles leave the trip. */
export function leaveToMaker(trip: Trip, people_num: string) {
  const [first, ...others] = isDispatched(trip) ? (trip.plan_detail ?? []) : []
  trip.plan_detail = [{ ...(first ?? { car_name: '', price: '' }), people_num }, ...others]
  trip.is_car = 1
}
