import { addDays, addMonths, dayText, parseDay, timeText } from '@/app/dates'
import { listOf } from '@/app/records'
import type { PlannedOrder } from '@/features/orders/lists/shipWindow'

/** A day of the plan calendar: its tonnes and truckloads, where any are planned. */
export interface PlanDayCell {
  date: number
  totalWeight?: number | string
  dbills?: number | string
}

export interface PlanMonthSummary {
  /** Truckloads and tonnes of the month. */
  countDbills?: number | string
  weight?: number | string
  /** An entry for each planned day. Its `planDate` is in milliseconds, as a number or as text. */
  everyDayData?: unknown
}

interface DayEntry extends Omit<PlanDayCell, 'date'> {
  planDate?: number | string
}

/** Reads a time in milliseconds, which the server sends as a number or as a text. Returns nothing if there is none. */
const dateOf = (ms: unknown) => (Number(ms) ? new Date(Number(ms)) : undefined)

/** A cell for every day of a month. If a day has several entries, the last one counts. */
export function dayCells(month: string, everyDayData: unknown): PlanDayCell[] {
  const entries = listOf<DayEntry>(everyDayData)
  const planned = new Map(entries.map((entry) => [dateOf(entry.planDate)?.getDate(), entry]))
  const days = addDays(addMonths(parseDay(`${month}-01`), 1), -1).getDate()
  return Array.from({ length: days }, (_, at) => {
    const { totalWeight, dbills } = planned.get(at + 1) ?? {}
    return { date: at + 1, totalWeight, dbills }
  })
}

export const isPlanned = ({ totalWeight, dbills }: PlanDayCell) =>
  Number(totalWeight) > 0 || Number(dbills) > 0

/** A plan order, as the list of a day shows it. */
export interface PlanOrder extends PlannedOrder {
  id: string
  /** The order's number in the ERP once it has one, else its number in the plan. */
  code: string
  /** The order's number in the plan, if `code` is its number in the ERP. Empty if the order has none. */
  planCode?: string
  maker?: string
  createDate: string
  factory: string
  orgName?: string
  customerName?: string
  address?: string
  remark?: string
  num?: number
  totalWeight?: number | string
  totalPrice?: number | string
}

type Time = number | string | null
interface PlanOrderRow extends Omit<PlanOrder, 'planCode' | 'createDate' | 'planDate' | 'receiptDate'> {
  nacCode?: string
  createDate?: Time
  planDate?: Time
  receiptDate?: Time
}

const textOf = (time: Time | undefined, text: (date: Date) => string) => {
  const date = dateOf(time)
  return date ? text(date) : ''
}

export const readPlanOrder = ({ nacCode, code, ...row }: PlanOrderRow): PlanOrder => ({
  ...row,
  code: nacCode || code,
  planCode: nacCode ? (code ?? '') : undefined,
  createDate: textOf(row.createDate, timeText),
  planDate: textOf(row.planDate, dayText),
  receiptDate: textOf(row.receiptDate, dayText),
})
