import { cents, halfUp, yuan } from '@/app/money'
import { isRecord, listOf, recordOf } from '@/app/records'
import type { GoodsClass } from '@/features/orders/lines'
import { settings } from '@/settings'

/** A goods line of a stored order. It counts units, also for goods that were ordered in pallets. */
export interface OrderedLine {
  masterNum?: number | string
  assistNum?: number | string
  assistUnitName?: string
  /** Yuan a kilogram, now and before a discount. */
  listingPrice?: number | string
  oldListingPrice?: number | string
  /** Kilograms and yuan of a unit. */
  measRate?: number | string
  price?: number | string
  /** "1" for what comes as a gift. */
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

/** What the server tells of one order. */
export interface OrderDetailInfo {
  order: OrderHead
  lines: { line: OrderedLine; material?: OrderedMaterial }[]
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

/** A line's money. Some orders are reckoned with three decimals, as their number in the ERP says. */
export function moneyOf({ listingPrice, measRate, assistNum }: OrderedLine, { originalCode }: OrderHead) {
  const { preciseOrders } = settings
  const isPrecise = preciseOrders !== '' && String(originalCode ?? '').startsWith(preciseOrders)
  return halfUp(number(assistNum) * number(listingPrice) * number(measRate), isPrecise ? 3 : 2)
}

/** What a unit costs. */
export const unitPriceOf = ({ price }: OrderedLine) => halfUp(number(price), 2)

/**
 * The price of a unit before its discount, and the discount on a unit, a kilogram and the whole line; nothing without a
 * discount. Reckoned from the rounded prices that the dealer reads, so that they add up.
 */
export function discountOf(line: OrderedLine) {
  const [old, now, measRate] = [line.oldListingPrice, line.listingPrice, line.measRate].map(number)
  if (!(old > now)) return undefined
  const oldCents = cents(halfUp(old * measRate, 2))
  const off = oldCents - cents(unitPriceOf(line))
  return {
    oldAllPrice: yuan(oldCents),
    allYHPrice: yuan(off),
    unitYHPrice: halfUp(off / 100 / (measRate || 1), 2),
    ofLine: Math.round(off * number(line.assistNum)),
  }
}

/** Adds up all discounts of an order, and gives its money before them; nothing without discounts. */
export function discountSums({ order, lines }: OrderDetailInfo) {
  const off = lines.flatMap(({ line }) => discountOf(line)?.ofLine ?? [])
  if (!off.length) return undefined
  const sum = off.reduce((total, one) => total + one, 0)
  return { priceYHTotal: yuan(sum), priceTotal: yuan(cents(order.totalPrice) + sum) }
}
