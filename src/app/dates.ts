import { today } from '@/platform/clock'

const two = (part: number) => String(part).padStart(2, '0')

/** The local day: the year, the month and the day joined by hyphens. */
export const dayText = (date = today()) => `${monthText(date)}-${two(date.getDate())}`

export const monthText = (date = today()) => `${date.getFullYear()}-${two(date.getMonth() + 1)}`

export const timeText = (date: Date) =>
  `${dayText(date)} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`

/** The present local date and time, as a text. */
export const nowText = () => timeText(today())

/** Months as texts, the latest first: `ahead` coming months, this month, and `back` past ones. */
export const getMonths = (ahead: number, back: number) =>
  Array.from({ length: ahead + 1 + back }, (_, at) => monthText(addMonths(today(), ahead - at)))

/** The day that a text gives, its parts joined by hyphens or slashes. Without a text, today. */
export function parseDay(text?: string): Date {
  if (!text) {
    const now = today()
    return new Date(now.getFullYear(), now.getMonth(), now.getDate())
  }
  const [year, month, day] = text.split(/[-/]/).map((part) => parseInt(part, 10))
  return new Date(year, month - 1, day)
}

export const addDays = (date: Date, days: number) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days)

/** The same day of another month, or that month's last day where it is shorter. */
export function addMonths(date: Date, months: number): Date {
  const month = date.getMonth() + months
  const last = new Date(date.getFullYear(), month + 1, 0).getDate()
  return new Date(date.getFullYear(), month, Math.min(date.getDate(), last))
}
