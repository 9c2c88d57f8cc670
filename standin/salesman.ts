/*
 * Answers which factories the dealer buys from and who his salesman is, straight from the world's
 * current state. A world without a salesman is a valid case, which both salesman routes refuse
 * with code 1002.
 */
import type { Hono } from 'hono'
import type { SalesmanContact } from '@/app/types'
import { ok, refuse } from './answers'
import type { World } from './world'

/** The salesman who looks after the dealer. `userId` is the salesman's account in the messaging service. */
export interface Salesman extends Required<SalesmanContact> {
  userId: number
}

export const sampleSalesman = (): Salesman => ({
  salesmanCode: '60021',
  salesmanName: '李业务',
  salesmanPhone: 13711112222,
  userId: 60021,
})

/** The dealer's factories and his salesman. */
export function salesmanRoutes(main: Hono, world: World) {
  main.get('/product/v1/factorysAndSaleType', (context) => ok(context, world.dealer.factoryAndSale))
  main.get('/product/v1/set/factorycode', (context) => {
    const { factoryCode } = context.req.query()
    // The code from the address is text, so the stored one is turned into text as well. The route
    // only checks the factory and stores no choice; a dealer without factories is refused.
    const isOwn = world.dealer.factoryAndSale?.some(({ code }) => String(code) === factoryCode)
    return isOwn ? ok(context) : refuse(context, '厂家不存在')
  })

  const none = '没有对应的业务员'
  main.get('/salesman/getSalesmanNameAndTel', (context) =>
    world.salesman ? ok(context, world.salesman) : refuse(context, none, 1002),
  )
  main.get('/salesman/getSalesmanInformation', (context) => {
    if (!world.salesman) return refuse(context, none, 1002)
    const { userId, salesmanName: userName } = world.salesman
    return ok(context, { userId, userName })
  })
}
