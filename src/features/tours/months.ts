import { addMonths, monthText, parseDay } from '@/app/dates'

const AHEAD = 5

/** Adds months to the strip over the calendar, so that it has the shown `month` and the four months after it. */
export function monthsOf(strip: string[], month: string): string[] {
  const first = parseDay(`${month}-01`)
  const ahead = Array.from({ length: AHEAD }, (_, at) => monthText(addMonths(first, at)))
  return [...strip, ...ahead.filter((one) => !strip.includes(one))]
}

export function monthLabel(month: string): string {
  const [year, number] = month.split('-').map(Number)
  return `${year}年${number}月`
}
