import { isOvernight, type Trip } from '@/features/tours/tours'

/** The trip isn't over and isn't cancelled, so the dealer can still change it. */
export const isComing = ({ status }: Trip) => Number(status) >= 0
export const isCancelled = ({ status }: Trip) => Number(status) < -1

export const arrivalText = (trip: Trip) =>
  isOvernight(trip) ? (trip.reach_time ?? '') : `${trip.reach_time ?? ''} - ${trip.leave_time ?? ''}`

/** How many people stay overnight; empty if nobody does. */
export function bedsText({ male_bed_num, female_bed_num }: Trip): string {
  const [men, women] = [male_bed_num, female_bed_num].map((count) => parseInt(String(count), 10) || 0)
  if (men <= 0 && women <= 0) return ''
  return `预约${men + women}人 (${men > 0 ? `男${men}人` : ''}${women > 0 ? `女${women}人` : ''})`
}

/** A long description is cut until the dealer unfolds it. */
export const isLong = (description = '') => description.length > 38
export const shortened = (description: string) => `${description.slice(0, 35)}... `
