import { dayText, parseDay } from '@/app/dates'
import type { Fault } from '@/app/faults'
import { cents, plainYuan } from '@/app/money'
import type { DeliveryAddress, SubCustomer } from '@/app/types'
import type { DayWindow } from '@/features/orders/delivered/deliveryDays'
import { unitsOf, type Line } from '@/features/orders/lines'
import { isFund, type RebateGroup } from '@/features/orders/pickup/rebates'
import { hasPlate, isDriverPhone, isPlate, plateText, type Plate } from '@/features/orders/plate'
import { factoriesOnlyWithPlate } from '@/settings/plates'

// The checks that an order must pass. Each form gives them to `firstFault` in a sequence of its own.

/** Finds the first line that can't be ordered. `zeroCount` is the fault of a line without a count. */
export function checkLines(lines: Line[], zeroCount: Fault): Fault | undefined {
  if (!lines.length) return { text: '请选择下单商品' }
  // Goods counted in pallets come to 0 units if the size of their pallet isn't known.
  const bad = lines.find((line) => !line.code || !unitsOf(line, line.count || 0))
  if (!bad) return undefined
  return { ...(bad.code ? zeroCount : { text: '下单商品信息不全' }), row: bad.code }
}

export const checkBillingUnit = (billingUnit?: SubCustomer) =>
  !billingUnit?.code && { text: '请选择开票单位', row: '开票单位' }

export const checkFactory = (code: string) => !code && { text: '订货厂家为空', row: '订货厂家' }

interface Arrival {
  date: string
  time: string
  /** An order can no longer be placed for `date`. */
  isTooLate: boolean
}

export function checkArrival({ date, time, isTooLate }: Arrival): Fault | undefined {
  if (!date) return { text: '请选择到厂日期', row: '到厂日期' }
  if (isTooLate) return { text: '到厂日期只能选择后天及以后日期', row: '到厂日期' }
  return time ? undefined : { text: '请选择到厂时间', row: '到厂时间' }
}

/** For a form that keeps the arrival day of a stored order. Once that day is past, the order can't be changed. */
export const checkNotPast = (date: string) =>
  date !== '' && dayText(parseDay(date)) < dayText() && { text: '到厂日期已过，不能再修改', row: '到厂日期' }

/** `tests` tells whether the driver's phone and the plate must match their patterns. */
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

/** `fault` tells that the prices of a railway station are still loading, or why they can't be used. */
export const checkPlanTransport = ({ mode, fault }: { mode?: number; fault?: string }) =>
  fault ? { text: fault, ms: 2500, row: '运输方式' } : checkTransport(mode, 2500)

export const checkAddress = (address?: DeliveryAddress) =>
  !address?.address && { text: '请选择送货地址', row: '送货地址' }

/** How many stations send goods by sea. They stand first in the list. */
const SEA_STATIONS = 5

/** `index` is the place of the chosen station in the list, or -1 if none is chosen. */
export const checkSeaStation = (index: number) =>
  (index < 0 || index >= SEA_STATIONS) && { text: '请选择发海运方式', row: '发海运' }

/** A stock of 0 is valid, an empty field isn't. */
export const checkStock = (custStock: string) =>
  (!custStock || Number.isNaN(Number(custStock))) && { text: '请正确输入客户库存', row: '客户库存' }

/** `earlyMs`: how long the dealer reads that the chosen day is too early. */
export function checkSendDate(sendDate: string, { start, end }: DayWindow, earlyMs: number) {
  const fault = (text: string, ms?: number): Fault => ({ text, ms, row: '预发货日期' })
  if (!sendDate) return fault('请输入预发货日期')
  if (sendDate < start) return fault('预发货日期只能选择下个月', earlyMs)
  return end && sendDate > end ? fault('预发货日期超出可选范围') : undefined
}

/** The maker has two funds that pay for certain goods. Together they may pay no more than these goods cost. */
export function checkFunds(groups: RebateGroup[]): Fault | undefined {
  const funds = groups.filter(({ id }) => isFund(id))
  const used = funds.reduce((sum, { deduction }) => sum + cents(deduction), 0)
  if (!funds.length || used <= funds[0].money) return undefined
  const most = plainYuan(funds[0].money)
  const text = `您的集团一部挂面基金+集团一部面粉基金最多使用${most}元`
  return { text, ms: 3500, row: funds[0].prodName }
}
