import type { Trip, TripVehicle } from '@/features/tours/tours'
import type { EditTrip } from '@/features/tours/useTripEdits'

/** The props of every dialog in which the dealer changes a trip. */
export interface DialogProps {
  trip: Trip
  edit: EditTrip
  /** The vehicle that is changed; if left out, a new one is added. */
  vehicle?: TripVehicle
  /**
   * The dealer deletes the trip's last vehicle. If it was his own, the maker sends vehicles from now on. If it was the
   * maker's, the dealer brings one of his own.
   */
  replacesLastVehicle?: boolean
}
