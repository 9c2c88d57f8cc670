import type { SubCustomer } from '@/app/types'
import type { Line } from '@/features/orders/lines'
import { hasPlate, isDriverPhone, isPlate, plateText, type Plate } from '@/features/orders/plate'
import { fundsMessage, type RebateGroup } from '@/features/orders/rebates'
import { factoriesOnlyWithPlate } from '@/settings/plates'

/** What stands in the way of an order, and how long the dealer is told. */
export interface Refusal {
  text: string
  ms: number
}

/** What an order form holds when it is submitted. What a form doesn't ask for is left out, and not tested. */
export interface CheckedOrder {
  lines: Line[]
  zeroCount: Refusal
  unit?: SubCustomer
  factoryCode: string
  arrival?: { date: string; time: string; isTooLate: boolean }
  plate?: Plate
  /** The patterns that the plate field must have. */
  tests?: { phone: boolean; plate: boolean }
  transport?: { isShown: boolean; code?: string }
  rebates?: RebateGroup[]
}

const refusal = (text: string, ms = 1500): Refusal => ({ text, ms })

/** The first line that can't be ordered decides. */
function checkLines({ lines, zeroCount }: CheckedOrder) {
  if (!lines.length) return refusal('请选择下单商品')
  const bad = lines.find(({ code, count }) => !code || !count)
  if (!bad) return undefined
  return bad.code ? zeroCount : refusal('下单商品信息不全')
}

function checkArrival({ arrival }: CheckedOrder) {
  if (!arrival) return undefined
  if (!arrival.date) return refusal('请选择到厂日期')
  if (arrival.isTooLate) return refusal('到厂日期只能选择后天及以后日期')
  return arrival.time ? undefined : refusal('请选择到厂时间')
}

function checkPlate({ plate, factoryCode, tests = { phone: true, plate: true } }: CheckedOrder) {
  if (!plate) return undefined
  if (!hasPlate(plate) && factoriesOnlyWithPlate.includes(factoryCode)) return refusal('请填写车牌信息')
  if (!plate.rest) return refusal(hasPlate(plate) ? '请填写车牌信息' : '请填写电话号码')
  if (hasPlate(plate)) {
    return tests.plate && !isPlate(plateText(plate)) ? refusal('请输入正确车牌号码', 3500) : undefined
  }
  return tests.phone && !isDriverPhone(plate.rest) ? refusal('请输入正确手机号码', 3500) : undefined
}

function checkRebates({ rebates }: CheckedOrder) {
  const text = rebates && fundsMessage(rebates)
  return text ? refusal(text, 3500) : undefined
}

/** In this order; the first that fails is told. */
const checks: ((order: CheckedOrder) => Refusal | undefined)[] = [
  checkLines,
  ({ unit }) => (unit?.code ? undefined : refusal('请选择开票单位')),
  ({ factoryCode }) => (factoryCode ? undefined : refusal('订货厂家为空')),
  checkArrival,
  checkPlate,
  ({ transport }) => (transport?.isShown && !transport.code ? refusal('请选择运输方式', 3500) : undefined),
  checkRebates,
]

export function firstRefusal(order: CheckedOrder): Refusal | undefined {
  for (const check of checks) {
    const found = check(order)
    if (found) return found
  }
  return undefined
}
