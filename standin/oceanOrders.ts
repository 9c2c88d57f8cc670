/*
 * Keeps sample containers and lets the dealer list them and pay their freight. The list is
 * filtered by customer and status, while payment finds a container by its id and sets `dopaysail`
 * on the stored record. A later list therefore shows the freight as paid.
 */
import type { Hono } from 'hono'
import type { OceanOrder } from '@/features/logistics/oceanOrders'
import { ok, refuse } from './answers'
import { day } from './orderData'
import type { World } from './world'

export interface StoredOceanOrder extends OceanOrder {
  customercode: string
  status: string
}

/**
 * `number` goes into the id and the codes, so each sample needs its own: 3 gives "container-3".
 * `more` is spread last and so overrides the defaults.
 */
const sample = (number: number, status: string, more: Partial<StoredOceanOrder> = {}): StoredOceanOrder => ({
  customercode: '0881230300',
  status,
  containerId: `container-${number}`,
  customername: '石家庄裕丰粮油商行',
  ordercode: `3010004${number}`,
  containercode: `TCLU482106${number}`,
  packagecode: `ZG70215${number}`,
  fleetname: '天津港通达车队',
  scustfreight: '6850.00',
  portname: '广州南沙港',
  onewayarrdate: '~',
  oneexparrdate: day(9),
  arrdate: '~',
  plandate: day(-4),
  dopaysail: 'N',
  ...more,
})

/** Containers in every state. Two are at sea, and the freight is paid for one of these. */
export const sampleOceanOrders = (): StoredOceanOrder[] => [
  sample(1, '1', { containercode: '~', packagecode: '~' }),
  sample(2, '2', { onewayarrdate: day(-1) }),
  sample(3, '2', { dopaysail: 'Y', portname: '海口秀英港' }),
  sample(4, '3', { arrdate: day(-1) }),
  sample(5, '4', { arrdate: day(-2), dopaysail: 'Y' }),
  sample(6, '5', { arrdate: day(-12), dopaysail: 'Y' }),
  sample(7, '1', { customercode: '0881230301', customername: '石家庄裕丰食品经营部' }),
]

/** The dealer's containers that go by sea. */
export function oceanOrderRoutes(main: Hono, world: World) {
  main.post('/finance/getCustomerOceanInfo', async (context) => {
    const { customercode, status } = await context.req.json()
    // Both fields must match exactly. If nothing does, the answer is an empty list, not a refusal.
    const data = world.oceanOrders.filter(
      (order) => order.customercode === customercode && order.status === status,
    )
    return context.json({ code: 200, msg: '', data })
  })
  main.post('/finance/sendOceanFreight', async (context) => {
    const { containerId } = await context.req.json()
    const order = world.oceanOrders.find((one) => one.containerId === containerId)
    // An unknown container gives undefined here, so it is refused just like one whose freight is
    // paid. Paying for container-2 works once, and the second request is refused.
    if (order?.dopaysail !== 'N') return refuse(context, '该订单无需付款')
    order.dopaysail = 'Y'
    return ok(context)
  })
}
