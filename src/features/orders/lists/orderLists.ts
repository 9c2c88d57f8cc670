import { globalData } from '@/app/globalData'
import { listOf } from '@/app/records'
import type { Factory } from '@/app/types'
import { listPaths } from '@/features/orders/leaveForm'
import type { PlannedOrder } from '@/features/orders/lists/shipWindow'
import { ask } from '@/platform/feedback'
import { openPage } from '@/platform/pages'

/** An order as the lists show it. Delivered orders have an address, pick-up orders an arrival and a vehicle. */
export interface OrderListRow extends PlannedOrder {
  id: string
  code: string
  state: string | number
  /** The order's number in the maker's ERP. */
  ncOrderCode: string
  maker?: string
  createDate?: string
  customerCode?: string
  customerName: string
  factory: string
  factoryName: string
  totalWeight?: string | number
  totalPrice?: string | number
  memo?: string
  num?: number

  custStock?: string
  address?: string
  /** The station of an order that goes by sea. */
  transport?: string
  /** "1" while the dealer has to sign for the delivery. */
  signFor?: string | number

  arriveDate?: string
  arriveTime?: string
  invoice?: string
  carNo?: string
  tel?: string
}

/** Tonnes with three decimals; empty if the weight is no number. */
export function tonnesText(weight: unknown): string {
  const tonnes = Number(weight ?? 0)
  return Number.isNaN(tonnes) ? '' : tonnes.toFixed(3)
}

/** Whether the dealer sees what an order costs. For a plan order he sees it only once the order awaits shipment. */
export const showsOrderMoney = (orderType: unknown, state: unknown) =>
  globalData.dealerUser.isShowPrice === '1' &&
  (String(orderType) !== '2' || ['2', '3'].includes(String(state)))

type Kind = keyof typeof listPaths
const kindOf = ({ saleType }: Factory): Kind => (String(saleType) === '1' ? 'local' : 'delivered')

/**
 * The sale type for the list of pick-up orders (`local`) or of delivered orders. It comes from the current factory or,
 * if that one doesn't sell this way, from another factory of the dealer.
 */
export function saleTypeOf(kind: Kind): Factory['saleType'] {
  const { factory, factoryList } = globalData
  const seller = [factory, ...listOf<Factory>(factoryList)].find((one) => one && kindOf(one) === kind)
  return seller?.saleType ?? (kind === 'local' ? '1' : '0')
}

/**
 * Opens the list of pick-up orders or that of delivered orders, depending on how the current factory sells. Before the
 * dealer has chosen a factory, the list of delivered orders opens, unless all his factories sell for pick-up.
 */
export function openOrderList(typeSelected?: string) {
  const { factory, factoryList } = globalData
  const kinds = (factory ? [factory] : listOf<Factory>(factoryList)).map(kindOf)
  const kind = kinds.includes('local') && !kinds.includes('delivered') ? 'local' : 'delivered'
  return openPage(listPaths[kind], { typeSelected })
}

/** Asks before an order of another factory is copied, since the dealer then orders from that factory. */
export const agreesToSwitch = (factoryName: string) =>
  ask({ title: '提示', content: `复制订单将会切换订货厂家为“${factoryName}”,确认复制吗？` })
