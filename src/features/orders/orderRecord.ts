import type { DeliveryAddress, SubCustomer } from '@/app/types'
import { isByPallet } from '@/features/goods/quantity'
import { unitsOf, type Line, type Totals } from '@/features/orders/lines'

/** A goods line as the server takes it. */
export interface OrderLine {
  pkMaterial?: string
  code: string
  paper: string
  price?: number
  masterUnitName?: string
  masterNum: string
  assistUnitName?: string
  measRate?: number
  assistNum: number
}

export interface OrderJson {
  order: Record<string, unknown>
  items: OrderLine[]
  /** Only of forms that know a same-day surcharge: the dealer has accepted it. */
  isSubmitAddPriceFlag?: boolean
}

/** A cart line's own record keeps the unit price without a surcharge, and that one is sent. */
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

/** The members of an order's head that every form fills in the same way. */
export const commonHead = ({ totalamout, totalNum, totalNumT, giftT }: Totals, unit: SubCustomer) => ({
  orderSource: '3',
  totalPrice: totalamout,
  num: totalNum,
  customerName: unit.name,
  customerCode: unit.code,
  totalWeight: totalNumT,
  weight: Number((Number(totalNumT) - Number(giftT)).toFixed(3)),
})

/** What the head of a pick-up order has beside that: the plate or the driver's phone, and the arrival. */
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

export function localHead(totals: Totals, unit: SubCustomer, { carNo, tel, ...pickup }: Pickup) {
  const { customerName, customerCode, totalWeight, weight, ...sums } = commonHead(totals, unit)
  return { ...sums, carNo, tel, customerName, customerCode, ...pickup, totalWeight, weight }
}

/** What the head of a delivered order has beside that: where and when it goes, and the dealer's stock. */
interface Delivery {
  receiptDate: string
  custStock: string
  custExpiredProd?: string
  memo: string
  /** The station from which it goes by sea; empty without one. */
  transport: string
  invoiceType?: number
  orderType: string
  /** Of an order that is being changed. */
  code?: string
}

export function deliveredHead(
  totals: Totals,
  unit: SubCustomer,
  { address, tel }: DeliveryAddress,
  { transport, invoiceType, orderType, code, ...delivery }: Delivery,
) {
  const { orderSource, totalPrice, num, totalWeight, weight, ...customer } = commonHead(totals, unit)
  return {
    ...{ orderSource, address, totalPrice, num, tel, ...customer, ...delivery },
    ...{ totalWeight, weight, transport, invoiceType, orderType, code },
  }
}
