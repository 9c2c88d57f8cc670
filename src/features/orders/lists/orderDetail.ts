import { cents, halfUp, yuan } from '@/app/money'
import { isRecord, listOf, recordOf } from '@/app/records'
import type { GoodsClass } from '@/features/orders/lines'
import { settings } from '@/settings'

/** A goods line of a stored order. Its quantity is in units, even for goods that were ordered in pallets. */
export interface OrderedLine {
  masterNum?: number | string
  assistNum?: number | string
  assistUnitName?: string
  /** The price of a kilogram in yuan, now and before a discount. */
  listingPrice?: number | string
  oldListingPrice?: number | string
  /** How many kilograms a unit has, and its price in yuan. */
  measRate?: number | string
  price?: number | string
  /** "1" for a gift. */
  activityGoods?: string | number
}

export interface OrderedMaterial {
  code?: string
  name?: string
  materialSpec?: string
  materialBarcode?: string
  imgUrl?: string
  masterUnitName?: string
}

interface OrderHead {
  code?: string
  customerName?: string
  address?: string
  originalCode?: string
  totalWeight?: number | string | null
  totalPrice?: number | string | null
}

export interface WayBill {
  carNo?: string
  driverName?: string
  driverTel?: string
  leaveTime?: string
  receiveTime?: string
  price?: number | string
  totalPrice?: number | string
}

export interface OrderDetailInfo {
  order: OrderHead
  lines: { line: OrderedLine; material?: OrderedMaterial }[]
  /** The goods classes for which the page adds up the weights. */
  classes: GoodsClass[]
  wayBill?: WayBill
}

export function readDetail(res: unknown): OrderDetailInfo | undefined {
  if (!isRecord(res) || !isRecord(res.actualOrder)) return undefined
  return {
    order: res.actualOrder,
    lines: listOf<{ orderDetail?: unknown; material?: unknown }>(res.orderDetails).map(
      ({ orderDetail, material }) => ({
        line: recordOf(orderDetail),
        material: isRecord(material) ? material : undefined,
      }),
    ),
    classes: listOf(res.mc),
    wayBill: isRecord(res.wayBill) ? res.wayBill : undefined,
  }
}

const number = (value: unknown) => Number(value) || 0

/** A line's money. It has three decimals if the order's number in the ERP begins with `preciseOrders`, else two. */
export function moneyOf({ listingPrice, measRate, assistNum }: OrderedLine, { originalCode }: OrderHead) {
  const { preciseOrders } = settings
  const isPrecise = preciseOrders !== '' && String(originalCode ?? '').startsWith(preciseOrders)
  return halfUp(number(assistNum) * number(listingPrice) * number(measRate), isPrecise ? 3 : 2)
}

export const unitPriceOf = ({ price }: OrderedLine) => halfUp(number(price), 2)

/**
 * The price of a unit before its discount, and the discount on a unit, on a kilogram and on the whole line. Returns
 * nothing if there is no discount. The rounded prices that the dealer reads are used, so that the amounts add up.
 */
export function discountOf(line: OrderedLine) {
  const [old, now, measRate] = [line.oldListingPrice, line.listingPrice, line.measRate].map(number)
  if (!(old > now)) return undefined
  const oldCents = cents(halfUp(old * measRate, 2))
  const off = oldCents - cents(unitPriceOf(line))
  return {
    oldPrice: yuan(oldCents),
    perUnit: yuan(off),
    perKilogram: halfUp(off / 100 / (measRate || 1), 2),
    ofLine: Math.round(off * number(line.assistNum)),
  }
}

/** The sum of an order's discounts, and the order's money before them. Returns nothing if there is no discount. */
export function discountSums({ order, lines }: OrderDetailInfo) {
  const discounts = lines.flatMap(({ line }) => discountOf(line)?.ofLine ?? [])
  if (!discounts.length) return undefined
  const sum = discounts.reduce((total, one) => total + one, 0)
  return { total: yuan(sum), oldPrice: yuan(cents(order.totalPrice) + sum) }
}
