import type { Trip, TripVehicle } from '@/features/tours/tours'
import type { EditTrip } from '@/features/tours/useTripEdits'

/** The props of every dialog in which the dealer changes a trip. */
export interface DialogProps {
  trip: Trip
  edit: EditTrip
  /** The vehicle that is changed; if left out, a new one is added. */
  vehicle?: TripVehicle
  /** The dealer deletes the trip's last vehicle: the maker sends the vehicles from now on, or the other way round. */
  replacesLastVehicle?: boolean
}
