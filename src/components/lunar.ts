import { idle } from '@/platform/clock'

export interface LunarDay {
  /** The day's name in the lunar month: "初一" to "三十". */
  dayName: string
}

const dayNames = [
  ...['初一', '初二', '初三', '初四', '初五', '初六', '初七', '初八', '初九', '初十'],
  ...['十一', '十二', '十三', '十四', '十五', '十六', '十七', '十八', '十九', '二十'],
  ...['廿一', '廿二', '廿三', '廿四', '廿五', '廿六', '廿七', '廿八', '廿九', '三十'],
]

/**
 * Lunar months that browsers begin or end a day too early or too late, since the new moon comes close to midnight. Each
 * with its right first day and its number of days.
 */
const misjudged = [
  { first: new Date(2027, 1, 6), days: 30 },
  { first: new Date(2030, 0, 4), days: 30 },
  { first: new Date(2030, 1, 3), days: 29 },
]
const DAY = 86_400_000

let calendar: Intl.DateTimeFormat | undefined

/**
 * Making the calendar takes longer than drawing a month. So it is made before it is needed, soon after this script has
 * loaded.
 */
function lunarCalendar(): Intl.DateTimeFormat {
  calendar ??= new Intl.DateTimeFormat('zh-CN-u-ca-chinese-nu-latn', { day: 'numeric' })
  return calendar
}
void idle().then(() => lunarCalendar().format())

/** The day of the lunar month, counted from 0. */
function lunarDay(date: Date): number {
  for (const { first, days } of misjudged) {
    const day = Math.round((date.getTime() - first.getTime()) / DAY)
    if (day >= 0 && day < days) return day
  }
  return parseInt(lunarCalendar().format(date), 10) - 1
}

export const toLunar = (year: number, month: number, day: number): LunarDay => ({
  dayName: dayNames[lunarDay(new Date(year, month - 1, day))],
})
