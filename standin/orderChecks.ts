import type { OrderLine } from '@/features/orders/orderRecord'
import type { RebateLine } from '@/features/orders/pickup/rebates'
import { cents } from '@/app/money'
import { goodsOf } from './factories'
import { openRebates } from './financeBook'
import { deliveryFault } from './delivered'
import type { Goods } from './goodsData'
import {
  arrivalDays,
  arrivalHours,
  day,
  isByProduct,
  moneyOf,
  rebateGroups,
  type OrderHead,
  type StoredOrder,
} from './orderData'
import { confirmationFault } from './plans'
import type { World } from './world'

/** An order as the app posts it, before the server stores it. */
export interface PostedOrder {
  factory: string
  order: OrderHead
  items: OrderLine[]
  rebates: RebateLine[]
  /** Whether the dealer has accepted the surcharge for goods that he fetches today. */
  isSubmitAddPriceFlag?: boolean
  /** The stored order that this one replaces. */
  replaced?: StoredOrder
}

/** A line of an order, with the server's own record of the goods. `price` is in cents. */
interface Line {
  goods: Goods
  units: number
  price: number
}

const sum = (amounts: number[]) => amounts.reduce((total, amount) => total + amount, 0)

const moneyOfLines = (lines: Line[], surcharge: number) =>
  sum(lines.map(({ goods, units }) => moneyOf(goods, units, surcharge)))

/** What is wrong with an order. Its money must be right to the cent. */
export function faultOf(posted: PostedOrder, world: World): string | undefined {
  if (!posted.items.length) return '订单没有商品'
  const lines: Line[] = []
  for (const { code, assistNum, price } of posted.items) {
    const goods = goodsOf(world, posted.factory, code)
    const units = Number(assistNum)
    if (!goods) return `商品${code}不存在或已下架`
    if (!(units > 0)) return `商品${code}的数量不正确`
    lines.push({ goods, units, price: cents(price) })
  }

  if (posted.order.ncOrderCode) return confirmationFault(posted, world) ?? headFault(posted.order, world)

  const total = cents(posted.order.totalPrice)
  // Some forms of delivered orders reckon with the rounded price of a unit. The total that they get is right, too.
  const isByUnit =
    posted.order.address && sum(lines.map(({ units, price }) => Math.round(units * price))) === total
  const surcharge =
    possibleSurcharges(posted, lines, world).find((one) => moneyOfLines(lines, one) === total) ??
    (isByUnit ? 0 : undefined)
  if (surcharge === undefined) return '订单金额与商品价格不符'
  return (
    headFault(posted.order, world) ??
    priceFault(lines, surcharge) ??
    rebateFault(posted, lines, surcharge, world)
  )
}

/**
 * The surcharges that the total of an order may include. If the order also has other goods than by-products, some forms
 * leave the surcharge out.
 */
function possibleSurcharges({ order, isSubmitAddPriceFlag }: PostedOrder, lines: Line[], world: World) {
  if (!isSubmitAddPriceFlag || order.arriveDate !== day()) return [0]
  return lines.every(({ goods }) => isByProduct(goods)) ? [world.surcharge] : [world.surcharge, 0]
}

/** What is wrong with the prices. A new order has the prices without the surcharge, a copied order has them with it. */
function priceFault(lines: Line[], surcharge: number) {
  const wrong = lines.find(
    ({ goods, price }) => price !== moneyOf(goods, 1) && price !== moneyOf(goods, 1, surcharge),
  )
  return wrong && `商品${wrong.goods.code}的价格不正确`
}

function headFault(order: OrderHead, world: World) {
  if (!world.invoicingUnits.some(({ code }) => code === order.customerCode)) return '开票单位不存在'
  if (order.address) return deliveryFault(order, world)
  if (!arrivalDays().includes(order.arriveDate ?? '')) return '到厂日期不可预约'
  if (!arrivalHours.includes(order.arriveTime ?? '')) return '到厂时间不可预约'
  return order.carNo || order.tel ? undefined : '订单没有车牌号或司机电话'
}

/** How many cents the rebates take off the price of an order. */
const deducted = (rebates: RebateLine[]) => -sum(rebates.map(({ price }) => cents(price)))

function rebateFault(posted: PostedOrder, lines: Line[], surcharge: number, world: World) {
  const { order, rebates, replaced } = posted
  const accounts = openRebates(world.book, order.customerCode)
  const accountOf = ({ rebateId }: RebateLine) =>
    Object.keys(accounts).find((key) => accounts[key].some((record) => record.rebateId === rebateId)) ?? ''

  for (const { rebateId, price } of rebates) {
    const record = Object.values(accounts)
      .flat()
      .find((one) => one.rebateId === rebateId)
    if (!record || !(price < 0)) return '返利记录不正确'
    const ofRecord = (all: RebateLine[] = []) => deducted(all.filter((one) => one.rebateId === rebateId))
    if (ofRecord(rebates) > cents(record.remain) + ofRecord(replaced?.rebates)) return '返利余额不足'
  }

  for (const { goods, materials, isFund } of rebateGroups) {
    const used = rebates.filter((line) => accountOf(line) in materials)
    if (used.some((line) => line.pkMaterial !== materials[accountOf(line)])) return '返利的折扣物料不正确'
    const money = moneyOfLines(
      lines.filter((line) => goods.test(line.goods.code)),
      surcharge,
    )
    const paid = isFund ? 0 : cents((money / 100) * world.orderMinPay)
    if (deducted(used) > money - paid) return '返利金额超过可用比例'
  }
  return undefined
}
