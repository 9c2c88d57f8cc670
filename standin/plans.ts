/*
 * Checks the prices and total of a plan order at confirmation, and answers the plan calendar's
 * requests from the orders and goods in `world`. Both calendar routes hand their request body to
 * `plansOf`, which picks the orders; one route then groups them by day, the other turns each into
 * a row with `rowOf`. The goods routes filter `world.goods` by factory and cut the list to the
 * page size. All of them read the shared `world` at request time, so they show orders as they
 * stand at that moment.
 */
import type { Hono } from 'hono'
import { ok } from './answers'
import { yuan } from '@/app/money'
import { factories, factoriesOf, goodsOf } from './factories'
import type { PostedOrder } from './orderChecks'
import type { StoredOrder } from './orderData'
import { codeOf, confirmedPlan, erpCodeOf } from './orderLists'
import { railwayStations } from './planData'
import type { World } from './world'

/** What is wrong with a plan order that the dealer confirms. Its prices include what the railway station adds. */
export function confirmationFault({ order, items, factory }: PostedOrder, world: World) {
  if (!confirmedPlan(order, world)) return '计划订单已确认或已取消'
  // A site without an entry gives an empty list, so nothing is added to its prices.
  const entries = railwayStations.find(({ siteId }) => siteId === order.siteId)?.prices ?? []
  let total = 0
  for (const { code, price, assistNum } of items) {
    // Requires that `goodsOf` finds every item, because destructuring undefined would throw.
    const { listingPrice, measRate } = goodsOf(world, factory, code)!
    // The first entry whose `productCode` begins the goods code wins, so the order of `prices`
    // matters.
    const added = entries.find(({ productCode }) => code.startsWith(productCode!))?.sitePrice ?? 0
    // Rounding to three decimals removes floating-point noise before the comparison. A listing
    // price of 3.28 with 0.05 added and a rate of 25 gives 83.25, and a posted '83.250' equals it,
    // since both sides are numbers.
    if (Number(price) !== Number(((listingPrice + Number(added)) * measRate).toFixed(3)))
      return `商品${code}的价格不正确`
    total += Number(price) * assistNum
  }
  // The total is rounded to whole hundredths first: 166.5 becomes 16650. The comparison is strict,
  // so `totalPrice` must have exactly the form that `yuan` returns.
  return yuan(Math.round(total * 100)) === order.totalPrice ? undefined : '订单金额与商品价格不符'
}

interface Query {
  /** The `pkCustomer` of a billing unit. */
  customerCode: string
  /** A month, or one of its days. */
  month: string
  factoryCode: string
}

/**
 * An order with neither date gives '', which no non-empty month matches, so it stays out of the
 * calendar.
 */
const dayOf = ({ order }: StoredOrder) => order.planDate || order.receiptDate || ''
/**
 * A date with a time is read as local time, but a date alone would be read as UTC. Callers
 * therefore append 00:00 to a bare date.
 */
const localTime = (text: string) => new Date(text.replace(' ', 'T')).getTime()
const sum = (amounts: number[]) => Number(amounts.reduce((total, amount) => total + amount, 0).toFixed(3))
const weigh = (orders: StoredOrder[]) => sum(orders.map(({ order }) => Number(order.totalWeight)))

/** The plan calendar: the plan orders of the dealer's billing units, by month and by day. */
export function planRoutes(main: Hono, world: World) {
  function plansOf({ customerCode, month, factoryCode }: Query) {
    const unit = world.invoicingUnits.find(({ pkCustomer }) => pkCustomer === customerCode)
    // The month is compared as a prefix: '2026-03' takes the whole month, '2026-03-05' a single
    // day.
    return world.orders.filter(
      (one) =>
        one.order.orderType === '2' &&
        one.order.customerCode === unit?.code &&
        [factoryCode, ...factoriesOf(factoryCode)].includes(one.factory) &&
        dayOf(one).startsWith(month),
    )
  }

  const goodsFor = (factoryCode: string) =>
    world.goods.filter((goods) => factoriesOf(factoryCode).includes(goods.factoryCode))
  main.post('/product/v1/goods/getOrderGoodsByHistory', async (context) => {
    const { factoryCode, pageSize } = await context.req.json()
    const ordered = goodsFor(factoryCode).filter(({ isOrdered }) => isOrdered)
    const counts = [2, 10, 0]
    return ok(
      context,
      ordered.slice(0, Math.min(5, pageSize)).map((goods, at) => ({ ...goods, count: counts[at] })),
    )
  })
  main.post('/product/v1/goods/getCustomerGoodsList', async (context) => {
    const { factoryCode, pageSize } = await context.req.json()
    return ok(context, goodsFor(factoryCode).slice(0, pageSize))
  })

  main.get('/customersite/v1/siteprice/list', (context) =>
    ok(context, railwayStations.find(({ siteId }) => siteId === context.req.query('siteId'))?.prices ?? []),
  )

  main.post('/AssistantToOrder/v1/getOrderAndActualOrderOfEveryDay', async (context) => {
    const plans = plansOf(await context.req.json())
    // The set keeps the order of first appearance, so the days follow the order of `world.orders`,
    // not the calendar.
    const days = [...new Set(plans.map(dayOf))]
    return ok(context, {
      countDbills: plans.length,
      weight: weigh(plans),
      everyDayData: days.map((day) => {
        const ofDay = plans.filter((one) => dayOf(one) === day)
        return {
          planDate: String(localTime(`${day} 00:00`)),
          totalWeight: weigh(ofDay),
          dbills: ofDay.length,
        }
      }),
    })
  })

  main.post('/AssistantToOrder/v1/getOrderListOfEveryDay', async (context) => {
    const plans = plansOf(await context.req.json())
    return ok(context, plans.map(rowOf))
  })

  const rowOf = (stored: StoredOrder) => {
    const { planDate, receiptDate, memo, ...head } = stored.order
    // `head` is spread first so that the fields below it win. An empty date passes through `&&`
    // unchanged instead of becoming NaN.
    return {
      ...head,
      id: stored.id,
      code: codeOf(stored),
      // Empty until the dealer has confirmed the plan order.
      nacCode: stored.state === 1 ? '' : erpCodeOf(stored),
      maker: world.dealer.loginUserName,
      createDate: localTime(stored.createDate),
      planDate: planDate && localTime(`${planDate} 00:00`),
      receiptDate: receiptDate && localTime(`${receiptDate} 00:00`),
      factory: stored.factory,
      orgName: factories.find(({ code }) => code === stored.factory)?.name,
      remark: memo,
      state: stored.state,
      wayBillCode: stored.wayBill?.code,
    }
  }
}
