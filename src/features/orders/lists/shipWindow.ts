import { dayText, parseDay } from '@/app/dates'
import type { Fault } from '@/app/faults'
import { now } from '@/platform/clock'

/**
 * The dealer can decide whether a plan order ships only on certain days before the order is due: exactly `fixDay` days
 * before, or within a span of days. 0 counts as not set.
 */
export interface ShipConfirmWindow {
  fixDay?: number | string
  beforeDayLow?: number | string
  beforeDayHigh?: number | string
}

/** The fields of a plan order that tell whether the dealer can still decide if it ships. */
export interface PlannedOrder {
  orderType?: string | number
  state?: string | number
  planDate?: string
  receiptDate?: string
  /** If one of the two is set, the decision has been made. */
  originalCode?: string
  wayBillCode?: string
}

export const dueDay = ({ planDate, receiptDate }: PlannedOrder) => planDate || receiptDate || ''

/** Whether the dealer can still decide if the order ships: until 00:00 UTC of the day on which the order is due. */
export const isUndecided = (order: PlannedOrder) =>
  dueDay(order) !== '' &&
  String(order.orderType) === '2' &&
  String(order.state) === '1' &&
  !order.originalCode &&
  !order.wayBillCode &&
  Date.parse(dayText(parseDay(dueDay(order)))) >= now()

const DAY = 86_400_000

/** The reason why the dealer can't decide today; nothing if he can. */
export function checkWindow(window: ShipConfirmWindow, order: PlannedOrder): Fault | undefined {
  const [fixDay, low, high] = [window.fixDay, window.beforeDayLow, window.beforeDayHigh].map(Number)
  // Rounded, since a day on which the clocks change has 23 or 25 hours.
  const days = Math.round(Math.abs(parseDay(dueDay(order)).getTime() - parseDay().getTime()) / DAY)
  const only = (when: string) => ({ text: `只能提前${when}天确认订单哟~`, ms: 2500 })
  if (fixDay) return days === fixDay ? undefined : only(String(fixDay))
  if (!low || !high) return { text: '获取限制天数失败!' }
  return low <= days && days <= high ? undefined : only(`${low}~${high}`)
}
