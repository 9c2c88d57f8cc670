/*
 * Serves the dealer's own page from `world`: counts of orders by state, the maker's switches, the
 * consent to loans and the salesman. The two rating routes check what a rating refers to and store
 * nothing. The handlers are split between the `main` and `visit` servers, so a path answers only
 * on its own server.
 */
import { ok, refuse } from './answers'
import { codeOf, isInState, isInListOf } from './orderLists'
import type { Servers } from './servers'
import type { World } from './world'

export interface MeWorld {
  /** The maker's services. `type` is 1 if the service is switched on. */
  switches: { name: string; type: number }[]
  /** Whether the dealer has accepted the notice about the bank's loans. */
  acceptsLoans: boolean
}

export const sampleMeWorld = (): MeWorld => ({ switches: [{ name: '政策', type: 1 }], acceptsLoans: false })

const findtruck = '/dev/my/data/v1/merchant/wechat/salesman/findtruck'

/** The data of the tab 个人中心, and the dealer's ratings of his salesman and of deliveries. */
export function meRoutes({ main, visit }: Servers, world: World) {
  main.get('/AssistantToOrder/v1/order/statusCount', (context) => {
    const { saleType } = context.req.query()
    // An order counts if it belongs to the list for `saleType` and is in the given state. The
    // counts are made anew for each request.
    const count = (state: string) =>
      world.orders.filter((order) => isInListOf(order, saleType) && isInState(order, state)).length
    return ok(context, {
      unCheck: count('0'),
      hasCheck: count('-2'),
      unSend: count('2'),
      send: count('3'),
      reject: count('-1'),
    })
  })

  // One path both records and reads the consent. Any `signType` but "1" just reads it, and nothing
  // here takes it back. The answer is the text "true" or "false".
  main.get('/operation/log/customerOper', (context) => {
    if (context.req.query('signType') === '1') world.acceptsLoans = true
    return ok(context, String(world.acceptsLoans))
  })
  visit.get('/dev/my/data/v1/merchant//wechat/salesman/getTration', (context) => ok(context, world.switches))

  main.post('/logistics/getContractor', (context) => ok(context, world.salesman?.userId))
  visit.get(`${findtruck}/getSalesmanInformation`, (context) =>
    ok(context, world.salesman && { userName: world.salesman.salesmanName }),
  )
  visit.post(`${findtruck}/saveAgentEvaluationInfo`, async (context) => {
    const { userId } = await context.req.json()
    return userId === world.salesman?.userId ? ok(context) : refuse(context, '业务员不存在')
  })
  visit.post(`${findtruck}/saveEvaluationInfo`, async (context) => {
    const { orderNo } = await context.req.json()
    // The order must exist and its waybill must be signed. Both failures get the same refusal.
    const isSigned = world.orders.some((order) => codeOf(order) === orderNo && order.wayBill?.isSigned)
    return isSigned ? ok(context) : refuse(context, '没有查询到已签收的订单')
  })
}
