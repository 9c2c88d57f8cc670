/*
 * Answers lookups from `world` and keeps a log of page names in memory, which one route fills and
 * another counts. The remaining reports are acknowledged and not stored.
 */
import type { Hono } from 'hono'
import { formOf, ok } from './answers'
import type { World } from './world'

/** Reference data, the log of the dealer's actions, and what else the app reports in the background. */
export function coreRoutes(main: Hono, world: World) {
  main.get('/product/v1/getMaterialDiscount', (context) => ok(context, world.discountMaterials))
  main.post('/orderAssistant/v1/balance/getRailroadInfo', (context) => ok(context, world.shippingStations))
  main.get('/AssistantToOrder/v1/rebateUsePercentage', (context) => ok(context, world.orderMinPay))

  // Lives as long as these routes, so registering them again starts an empty log.
  const logged: string[] = []
  main.post('/operation/log/insert', async (context) => {
    logged.push((await formOf(context)).pageName)
    return ok(context)
  })
  // Counts exact matches: a page logged three times gives 3.
  main.get('/operation/log/selectNum', (context) =>
    ok(context, logged.filter((name) => name === context.req.query('pageName')).length),
  )
  main.post('/getui/msg/delbadge', (context) => ok(context))
  main.get('/orderAssistant/v1/recorduserinfo', (context) => ok(context))
  main.get('/poster/publish/userinfo', (context) => ok(context))
}
