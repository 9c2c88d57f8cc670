import { addDays, addMonths, dayText, monthText } from '@/app/dates'
import { isRecord } from '@/app/records'
import { today } from '@/platform/clock'

/** The first and the last day on which goods can be delivered. */
export interface DayWindow {
  start: string
  end: string
}

const lastOf = (month: Date) => dayText(new Date(month.getFullYear(), month.getMonth() + 1, 0))

export function nextMonth(): DayWindow {
  const month = addMonths(today(), 1)
  return { start: `${monthText(month)}-01`, end: lastOf(month) }
}

export const isNextMonth = (day: string) => day.startsWith(monthText(addMonths(today(), 1)))

/** Until this day of the month, dealers whose code begins with 13 can still order for the current month. */
const LAST_DAY_FOR_THIS_MONTH = 25
const mayOrderForThisMonth = (dealerCode: string) =>
  dealerCode.startsWith('13') && today().getDate() <= LAST_DAY_FOR_THIS_MONTH

/** The days that the server allows for a delivery. They don't count for factories that sell by the plan of a month. */
export function readDays(dateMap: unknown): DayWindow | undefined {
  if (!isRecord(dateMap)) return undefined
  const { start, end } = dateMap
  return { start: String(start ?? ''), end: String(end ?? '') }
}

interface DeliveryTerms {
  saleType?: string | number
  dealerCode?: string
  allowedDays?: DayWindow
}

export function deliveryDays({ saleType, dealerCode = '', allowedDays }: DeliveryTerms): DayWindow {
  if (Number(saleType) !== 2) {
    return allowedDays ?? { start: dayText(), end: dayText(addDays(today(), 365)) }
  }
  const rest = { start: dayText(addDays(today(), 4)), end: lastOf(today()) }
  // Late in February the first possible day can already be in March.
  return mayOrderForThisMonth(dealerCode) && rest.start <= rest.end ? rest : nextMonth()
}
