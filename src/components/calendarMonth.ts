import { addDays, dayText, parseDay } from '@/app/dates'
import { toLunar, type LunarDay } from '@/components/lunar'

/** A day that the page marks. */
export interface CalendarMark {
  /** Year, month and day joined by hyphens, with or without leading zeros. */
  date: string
  info?: string
  /** The kind of the mark. Each kind has a colour of its own. */
  kind?: number
  data?: unknown
}

/** The page's mark of one day. If the day has no mark, `isMarked` isn't true. */
interface DayMark extends Partial<CalendarMark> {
  isMarked?: boolean
}

/**
 * The chosen range: its first day, its last day and all its days, as YYYY-MM-DD. `end` is empty until the second tap.
 */
interface DayRange {
  begin: string
  end: string
  data: string[]
}

export interface CalendarDay {
  realDate: Date
  date: string
  month: number
  isDisabled: boolean
  readonly lunar: string
  /** `DayCalendar` marks this day in red: it is the day in its prop `date`, or today if this prop is empty. */
  isReference: boolean

  // Only days of the shown month have the members below.
  isMarked?: boolean
  mark?: DayMark
  isInRange?: boolean
  beginsRange?: boolean
  endsRange?: boolean
}

export interface CalendarMonth {
  weeks: CalendarDay[][]
  /** The date that the calendar shows, and its parts. `day` is the day of the week. */
  realDate: Date
  year: number
  month: number
  date: number
  day: number
  mark: DayMark
  readonly lunar: LunarDay
  lastDate: string
}

export interface CalendarChange {
  range: DayRange | Record<string, never>
  year: number
  month: number
  date: number
  readonly lunar: LunarDay
  mark: DayMark
  /** Year, month and day joined by hyphens, without leading zeros. */
  fullDate: string
}

interface DayBounds {
  reference: Date
  disableBefore?: boolean
  startDate?: string
  endDate?: string
}

interface MonthSettings extends DayBounds {
  selected?: CalendarMark[]
  range?: DayRange
}

export const noDays: DayRange = { begin: '', end: '', data: [] }

const fullDate = (date: Date) => `${date.getFullYear()}-${date.getMonth() + 1}-${date.getDate()}`

const lunarOf = (date: Date) => toLunar(date.getFullYear(), date.getMonth() + 1, date.getDate())

/**
 * The marks by their day, written as `fullDate` does. Several marks of one day are merged, and the later values win.
 */
function marksByDay(selected: CalendarMark[]) {
  const marks = new Map<string, DayMark>()
  for (const { date, info, kind, data } of selected) {
    const day = date.split('-').map(Number).join('-')
    marks.set(day, {
      ...marks.get(day),
      isMarked: true,
      date,
      ...(info && { info }),
      ...(kind && { kind }),
      ...(data !== undefined && { data }),
    })
  }
  return marks
}

export const isDisabled = (day: Date, { reference, disableBefore, startDate, endDate }: DayBounds) =>
  Boolean(
    (disableBefore && day < reference) ||
    (startDate && day < parseDay(startDate)) ||
    (endDate && day > parseDay(endDate)),
  )

/**
 * The six weeks that the calendar shows for the month of a date. Lunar days are worked out only when they are read,
 * since that takes long.
 */
export function buildMonth(shown: Date, settings: MonthSettings): CalendarMonth {
  const { reference, selected = [], range = noDays } = settings
  const year = shown.getFullYear()
  const month = shown.getMonth()
  const first = new Date(year, month, 1)
  const marks = marksByDay(selected)

  function cell(realDate: Date): CalendarDay {
    const day = {
      realDate,
      date: String(realDate.getDate()),
      month: realDate.getMonth() + 1,
      isDisabled: isDisabled(realDate, settings),
      isReference: false,
      get lunar() {
        return lunarOf(realDate).dayName
      },
    }
    if (realDate.getMonth() !== month) return day
    const mark = marks.get(fullDate(realDate))
    const text = dayText(realDate)
    return Object.assign(day, {
      isReference: realDate.getTime() === reference.getTime(),
      isMarked: mark !== undefined,
      mark: mark ?? {},
      isInRange: text >= range.begin && text <= range.end,
      beginsRange: text === range.begin,
      endsRange: text === range.end,
    })
  }

  const week = (row: number) =>
    Array.from({ length: 7 }, (_, index) => cell(addDays(first, row * 7 + index - first.getDay())))

  return {
    weeks: Array.from({ length: 6 }, (_, row) => week(row)),
    realDate: shown,
    year,
    month: month + 1,
    date: shown.getDate(),
    day: shown.getDay(),
    mark: marks.get(fullDate(shown)) ?? { isMarked: false },
    get lunar() {
      return lunarOf(shown)
    },
    lastDate: String(new Date(year, month + 1, 0).getDate()),
  }
}

/** The record that the calendar sends to the page with `change` and `confirm`. */
export const changeOf = (shown: CalendarMonth, range?: DayRange): CalendarChange => ({
  range: range ?? {},
  year: shown.year,
  month: shown.month,
  date: shown.date,
  get lunar() {
    return shown.lunar
  },
  mark: shown.mark,
  fullDate: fullDate(shown.realDate),
})

/** The range after a tap on a day: the first tap begins it, the second completes it, the third empties it. */
export function tapRange({ begin, end }: DayRange, day: string): DayRange {
  if (end) return noDays
  if (!begin) return { ...noDays, begin: day }
  const [from, to] = [begin, day].sort()
  const data: string[] = []
  for (let date = parseDay(from); dayText(date) <= to; date = addDays(date, 1)) data.push(dayText(date))
  return { begin: from, end: to, data }
}
