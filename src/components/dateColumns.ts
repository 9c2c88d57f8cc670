import { dayText, parseDay } from '@/app/dates'

/** What is picked: a day (YYYY-MM-DD), a month (YYYY-MM) or a time of day (HH:mm). */
export type DateKind = 'day' | 'month' | 'time'

/** The first and the last day, month or time that can be picked, written as `DateKind` says. Each may be missing. */
interface DateBounds {
  least?: string
  most?: string
}

const units = { day: ['年', '月', '日'], month: ['年', '月'], time: ['时', '分'] }
const widest = {
  day: { least: '1950-01-01', most: '2099-12-31' },
  month: { least: '1950-01', most: '2099-12' },
  time: { least: '00:00', most: '23:59' },
}

/** The parts of a date as numbers. Some records hold a day without hyphens. */
const partsOf = (text: string) =>
  text
    .replace(/^(\d{4})(\d\d)(\d\d)$/, '$1-$2-$3')
    .split(/[-:]/)
    .map(Number)
const two = (part: number) => String(part).padStart(2, '0')

/**
 * The lowest and the highest number of a wheel, if the wheels before it show the numbers `before`. `DateBounds` may
 * narrow this.
 */
function range(kind: DateKind, before: number[]): [number, number] {
  if (kind === 'time') return before.length ? [0, 59] : [0, 23]
  const [year, month] = before
  if (month !== undefined) return [1, new Date(year, month, 0).getDate()]
  return year === undefined ? [0, 9999] : [1, 12]
}

/**
 * Gives the `columns` of a `PickerSheet` for a date. What a wheel offers depends on the bounds and on the wheels before
 * it.
 */
export function dateColumns(kind: DateKind, { least, most }: DateBounds = {}) {
  const first = partsOf(least || widest[kind].least)
  const last = partsOf(most || widest[kind].most)
  return (chosen: string[]): string[][] => {
    const before: number[] = []
    return units[kind].map((unit, at) => {
      const isAt = (bound: number[]) => before.every((part, place) => part === bound[place])
      const [lowest, highest] = range(kind, before)
      const from = isAt(first) ? Math.max(lowest, first[at]) : lowest
      const to = isAt(last) ? Math.min(highest, last[at]) : highest
      const column = Array.from({ length: Math.max(0, to - from + 1) }, (_, step) => `${from + step}${unit}`)
      before.push(parseInt(chosen[at] ?? column[0], 10))
      return column
    })
  }
}

/** A date as the texts on the wheels; `fromWheels` turns these back into a date. */
export const toWheels = (kind: DateKind, date: string) =>
  date ? partsOf(date).map((part, at) => `${part}${units[kind][at]}`) : []

export const fromWheels = (kind: DateKind, texts: string[]) =>
  texts.map((text) => two(parseInt(text, 10))).join(kind === 'time' ? ':' : '-')

/**
 * The date at which the wheels or the calendar open if none is chosen yet: today, or the closest date that can be
 * picked.
 */
export function startingDate(kind: DateKind, { least, most }: DateBounds, now: Date): string {
  const today = {
    day: dayText(now),
    month: dayText(now).slice(0, 7),
    time: `${two(now.getHours())}:${two(now.getMinutes())}`,
  }[kind]
  if (least && today < least) return least
  return most && today > most ? most : today
}

export const isWithin = (date: string, { least, most }: DateBounds) =>
  (!least || date >= least) && (!most || date <= most)

/** Adds the leading zeros to a day: 2024-5-1 becomes 2024-05-01. */
export const fullDay = (day: string) => dayText(parseDay(day))
