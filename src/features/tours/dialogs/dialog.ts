import type { Trip, TripVehicle } from '@/features/tours/tours'
import type { EditTrip } from '@/features/tours/useTripEdits'

/** What each dialog gets with which the dealer changes a trip. */
export interface DialogProps {
  trip: Trip
  edit: EditTrip
  /** The one that is changed; without it one is added. */
  vehicle?: TripVehicle
  /** The trip's last vehicle was deleted: the other side provides them from now on. */
  isSwitch?: boolean
}
