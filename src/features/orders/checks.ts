import { dayText, parseDay } from '@/app/dates'
import type { Fault } from '@/app/faults'
import { cents, plainYuan } from '@/app/money'
import type { DeliveryAddress, SubCustomer } from '@/app/types'
import type { DayWindow } from '@/features/orders/delivered/deliveryDays'
import { unitsOf, type Line } from '@/features/orders/lines'
import { isFund, type RebateGroup } from '@/features/orders/pickup/rebates'
import { hasPlate, isDriverPhone, isPlate, plateText, type Plate } from '@/features/orders/plate'
import { factoriesOnlyWithPlate } from '@/settings/plates'

// What may stand in the way of an order. Each form asks `firstFault` in its own order.

/** The first line that can't be ordered decides. `zeroCount` is what the form says of one without a count. */
export function checkLines(lines: Line[], zeroCount: Fault): Fault | undefined {
  if (!lines.length) return { text: '请选择下单商品' }
  // Of goods without a known pallet, a pallet is no units.
  const bad = lines.find((line) => !line.code || !unitsOf(line, line.count || 0))
  if (!bad) return undefined
  return { ...(bad.code ? zeroCount : { text: '下单商品信息不全' }), row: bad.code }
}

export const checkUnit = (unit?: SubCustomer) => !unit?.code && { text: '请选择开票单位', row: '开票单位' }

export const checkFactory = (code: string) => !code && { text: '订货厂家为空', row: '订货厂家' }

interface Arrival {
  date: string
  time: string
  /** It has become too late for that day. */
  isTooLate: boolean
}

export function checkArrival({ date, time, isTooLate }: Arrival): Fault | undefined {
  if (!date) return { text: '请选择到厂日期', row: '到厂日期' }
  if (isTooLate) return { text: '到厂日期只能选择后天及以后日期', row: '到厂日期' }
  return time ? undefined : { text: '请选择到厂时间', row: '到厂时间' }
}

/** For an order whose arrival stays as it is: once that day is past, nothing of it can be changed. */
export const checkNotPast = (date: string) =>
  date !== '' && dayText(parseDay(date)) < dayText() && { text: '到厂日期已过，不能再修改', row: '到厂日期' }

/** `tests` are the patterns that what is typed must have. */
export function checkPlate(
  plate: Plate,
  factoryCode: string,
  tests: { phone: boolean; plate: boolean },
): Fault | undefined {
  const fault = (text: string, ms?: number) => ({ text, ms, row: '车牌号' })
  if (!hasPlate(plate)) {
    if (factoriesOnlyWithPlate.includes(factoryCode)) return fault('请填写车牌信息')
    if (!plate.rest) return fault('请填写电话号码')
    return tests.phone && !isDriverPhone(plate.rest) ? fault('请输入正确手机号码', 3500) : undefined
  }
  if (!plate.rest) return fault('请填写车牌信息')
  return tests.plate && !isPlate(plateText(plate)) ? fault('请输入正确车牌号码', 3500) : undefined
}

export const checkTransport = (code?: string | number, ms = 3500) =>
  !code && { text: '请选择运输方式', ms, row: '运输方式' }

/** `fault` is why a railway station has no prices. */
export const checkPlanTransport = ({ mode, fault }: { mode?: number; fault?: string }) =>
  fault ? { text: fault, ms: 2500, row: '运输方式' } : checkTransport(mode, 2500)

export const checkAddress = (address?: DeliveryAddress) =>
  !address?.address && { text: '请选择送货地址', row: '送货地址' }

/** Ships sail from the first stations of the list alone. */
const SEA_STATIONS = 5

/** The place of the chosen station in the list of them; below 0 without one. */
export const checkSeaStation = (index: number) =>
  (index < 0 || index >= SEA_STATIONS) && { text: '请选择发海运方式', row: '发海运' }

/** A stock of 0 is one as well. */
export const checkStock = (custStock: string) =>
  (!custStock || Number.isNaN(Number(custStock))) && { text: '请正确输入客户库存', row: '客户库存' }

/** `earlyMs` is how long the dealer reads that his day comes too early. */
export function checkSendDate(sendDate: string, { start, end }: DayWindow, earlyMs: number) {
  const fault = (text: string, ms?: number): Fault => ({ text, ms, row: '预发货日期' })
  if (!sendDate) return fault('请输入预发货日期')
  if (sendDate < start) return fault('预发货日期只能选择下个月', earlyMs)
  return end && sendDate > end ? fault('预发货日期超出可选范围') : undefined
}

/** The two funds together may deduct no more than the money of their lines. */
export function checkFunds(groups: RebateGroup[]): Fault | undefined {
  const funds = groups.filter(({ id }) => isFund(id))
  const used = funds.reduce((sum, { canUse }) => sum + cents(canUse), 0)
  if (!funds.length || used <= funds[0].money) return undefined
  const most = plainYuan(funds[0].money)
  const text = `您的集团一部挂面基金+集团一部面粉基金最多使用${most}元`
  return { text, ms: 3500, row: funds[0].prodName }
}
