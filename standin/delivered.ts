import type { Hono } from 'hono'
import { formOf, ok } from './answers'
import { day, type OrderHead } from './orderData'
import type { World } from './world'

/** The first and the last day for a delivery. For factories that sell by monthly plans, the app has its own rule. */
export const daysOf = (saleType: unknown) => (Number(saleType) === 2 ? null : { start: day(2), end: day(45) })

/** What is wrong with the delivery of an order. An order that confirms a plan isn't checked. */
export function deliveryFault(order: OrderHead, { addresses, shippingStations }: World) {
  if (order.ncOrderCode) return undefined
  if (!addresses.some(({ address }) => address === order.address)) return '收货地址不存在'
  if (!/^\d{4}-\d\d-\d\d$/.test(order.receiptDate ?? '') || order.receiptDate! < day())
    return '预发货日期不正确'
  if (!order.custStock || !(Number(order.custStock) >= 0)) return '客户库存不正确'
  const isStation = shippingStations.some(({ defdocId }) => defdocId === order.transport)
  return order.transport && !isStation ? '海运站点不存在' : undefined
}

export function deliveredRoutes(main: Hono, world: World) {
  // The volume of a unit in cubic metres, at 640 kg a cubic metre. Goods that are sold by the piece have no volume.
  main.post('/AssistantToOrder/v1/order/getUnitvolume', async (context) => {
    const { pkMaterial } = await formOf(context)
    const asked = pkMaterial.split(',')
    const measured = world.goods.filter(
      (goods) => goods.masterUnitName === '公斤' && asked.includes(goods.pkMaterial),
    )
    return ok(
      context,
      measured.map((goods) => ({ [goods.pkMaterial]: Number((goods.measRate / 640).toFixed(4)) })),
    )
  })
}
