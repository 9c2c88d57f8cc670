import type { DeliveryAddress, SubCustomer } from '@/app/types'
import { isByPallet } from '@/features/goods/quantity'
import { unitsOf, type Line, type Totals } from '@/features/orders/lines'

/** A goods line of an order, as it is sent to the server. */
export interface OrderLine {
  pkMaterial?: string
  code: string
  paper: string
  price?: number | string
  masterUnitName?: string
  masterNum: string
  assistUnitName?: string
  measRate?: number
  assistNum: number
  /** For a plan order that the dealer confirms: the kilogram price with, and without, what a railway station adds. */
  listingPrice?: number | string
  oldListingPrice?: number
}

export interface OrderJson {
  order: Record<string, unknown>
  items: OrderLine[]
  /** Whether the dealer has accepted a surcharge for goods that he fetches on the day of ordering. */
  isSubmitAddPriceFlag?: boolean
}

/** A line from the cart is sent with the unit price of its cart record, which has no surcharge. */
export const toOrderLine = (line: Line): OrderLine => ({
  pkMaterial: line.pkMaterial,
  code: line.code,
  paper: isByPallet(line) ? '1' : line.paper || '0',
  price: (line.entry ?? line).price,
  masterUnitName: line.masterUnitName,
  masterNum: line.totalMeasRate,
  assistUnitName: line.assistUnitName,
  measRate: line.measRate,
  assistNum: unitsOf(line, line.count || 0),
})

/**
 * A line of a plan order that the dealer confirms. Prices that a railway station has changed are sent as texts with
 * three decimals.
 */
export function toPlanLine(line: Line): OrderLine {
  const { price, listingPrice, oldListingPrice } = line
  if (oldListingPrice === undefined) return { ...toOrderLine(line), listingPrice }
  const text = (amount?: number) => Number(amount).toFixed(3)
  return { ...toOrderLine(line), price: text(price), oldListingPrice, listingPrice: text(listingPrice) }
}

/** The members of an order's head that every form fills in the same way. */
export const commonHead = (
  { totalAmount, lineCount, tonnes, giftTonnes }: Totals,
  billingUnit: SubCustomer,
) => ({
  orderSource: '3',
  totalPrice: totalAmount,
  num: lineCount,
  customerName: billingUnit.name,
  customerCode: billingUnit.code,
  totalWeight: tonnes,
  weight: Number((Number(tonnes) - Number(giftTonnes)).toFixed(3)),
})

/** What the head of a pick-up order has besides `commonHead`: the plate or the driver's phone, and the arrival. */
interface Pickup {
  carNo?: string
  tel?: string
  invoice: string
  transport?: string
  arriveDate: string
  arriveTime: string
  factory: string
  memo: string
}

export function localHead(totals: Totals, billingUnit: SubCustomer, { carNo, tel, ...pickup }: Pickup) {
  const { customerName, customerCode, totalWeight, weight, ...sums } = commonHead(totals, billingUnit)
  return { ...sums, carNo, tel, customerName, customerCode, ...pickup, totalWeight, weight }
}

/** What the head of a delivered order has besides `commonHead`: where and when it goes, and the dealer's stock. */
interface Delivery {
  receiptDate: string
  custStock: string
  custExpiredProd?: string
  memo: string
  /** The station from which the order goes by sea; empty if it doesn't. */
  transport: string
  invoiceType?: number
  orderType: string
  /** Only set for an order that is being changed. */
  code?: string
}

export function deliveredHead(
  totals: Totals,
  billingUnit: SubCustomer,
  { address, tel = '' }: DeliveryAddress,
  { transport, invoiceType, orderType, code, ...delivery }: Delivery,
) {
  const { orderSource, totalPrice, num, totalWeight, weight, ...customer } = commonHead(totals, billingUnit)
  return {
    ...{ orderSource, address, totalPrice, num, tel, ...customer, ...delivery },
    ...{ totalWeight, weight, transport, invoiceType, orderType, code },
  }
}

/**
 * What the head of a plan order has besides `commonHead` when the dealer confirms the order: how it is transported, and
 * its data in the plan.
 */
interface PlanShipment {
  memo: string
  /** 4: by rail, 1: by road, 3: by sea. */
  transport?: number
  arriveDate?: string
  planDate?: string
  factory: string | number
  /** The number of the plan order. */
  ncOrderCode?: string
  /** The key and the name of the railway station; empty if none is chosen. */
  siteId: string | number
  siteName: string
}

export function planHead(
  totals: Totals,
  billingUnit: SubCustomer,
  { address, tel = '' }: DeliveryAddress,
  { memo, ...shipment }: PlanShipment,
) {
  const { orderSource, totalPrice, num, totalWeight, weight, ...customer } = commonHead(totals, billingUnit)
  return {
    ...{ orderSource, address, totalPrice, num, tel, ...customer, memo },
    ...{ totalWeight, weight, ...shipment, orderType: '2' },
  }
}
