import type { Hono } from 'hono'
import { twoDecimals } from '@/app/numbers'
import { formOf, ok, pageOf, refuse, type Form } from './answers'
import { factories, goodsOf } from './factories'
import { goodsClasses } from './goodsData'
import type { OrderHead, StoredOrder } from './orderData'
import { documentPath } from './documents'
import type { Servers } from './servers'
import type { World } from './world'

/** The number of an order in the app, and its number in the maker's ERP, which it gets once it is reviewed. */
export const codeOf = ({ id }: StoredOrder) => `DD${id}`
export const erpCodeOf = ({ state, ncOrderCode }: StoredOrder) => ([0, -1].includes(state) ? '' : ncOrderCode)

/** The stored plan order that the dealer confirms with a posted order, if he confirms one. */
export const confirmedPlan = ({ orderType, ncOrderCode }: OrderHead, { orders }: World) =>
  orders.find((one) => orderType === '2' && one.state === 1 && codeOf(one) === ncOrderCode)

const isDelivered = ({ order }: StoredOrder) => Boolean(order.address)

/** Whether an order is in the list of a sale type. Type 1 lists pick-up orders, any other type delivered orders. */
export const isInListOf = (order: StoredOrder, saleType: string) => isDelivered(order) === (saleType !== '1')

/** Whether an order is in a state. A plan order that the dealer hasn't confirmed yet counts as reviewed. */
export const isInState = ({ state }: StoredOrder, asked: string) => String(state === 1 ? -2 : state) === asked

/** The lists of the dealer's orders, the details of an order, and the changes that need no order form. */
export function orderListRoutes({ main, logistics }: Servers, world: World) {
  const find = (code: string) =>
    world.orders.find((order) => codeOf(order) === code || order.ncOrderCode === code)
  const missing = '订单不存在'

  /** Adds a path that changes an order. `name` is the field of the posted form that has the order's number. */
  const change = (path: string, name: string, action: (order: StoredOrder, form: Form) => string | void) =>
    main.post(path, async (context) => {
      const form = await formOf(context)
      const order = find(form[name])
      const refusal = order ? action(order, form) : missing
      return refusal ? refuse(context, refusal) : ok(context)
    })

  readingRoutes(main, world, find)

  main.get('/AssistantToOrder/v1/getConfirmOrderDay', (context) =>
    ok(context, world.shipWindows[context.req.query('corpCode') ?? ''] ?? {}),
  )
  main.post('/AssistantToOrder/v1/judgeCustomerBalancesIsAble', async (context) => {
    const { customerCode } = await context.req.json()
    return ok(context, !world.unitsWithoutFunds.includes(customerCode))
  })
  change('/AssistantToOrder/v1/order/cancel', 'orderCode', (order) => {
    if (order.state !== 1) return '订单已确认，不能取消发货'
    order.state = -1
  })
  change('/logistics/delLogistics', 'orderCode', ({ wayBill }) => {
    if (!wayBill || wayBill.isSigned) return '没有待签收的货物'
    wayBill.isSigned = true
  })
  change('/android_atm/updcarno', 'orderCode', ({ order, state }, { carNo }) => {
    if (![0, 2].includes(state)) return '订单已完成，不能修改车牌号'
    order.carNo = carNo
  })
  logistics.post('/v1_gisp8q/api/assistant/viewProtocol', async (context) => {
    const { code } = await formOf(context)
    if (!world.orders.some(({ wayBill }) => wayBill?.code === code))
      return refuse(context, '没有查询到运输协议')
    // The carriers' server writes addresses with backslashes.
    return ok(context, new URL(documentPath(code), context.req.url).href.replace(/\//g, '\\'))
  })
}

function readingRoutes(main: Hono, world: World, find: (code: string) => StoredOrder | undefined) {
  const rowOf = (stored: StoredOrder) => ({
    ...stored.order,
    id: stored.id,
    code: codeOf(stored),
    ncOrderCode: erpCodeOf(stored),
    maker: world.dealer.loginUserName,
    createDate: stored.createDate,
    factory: stored.factory,
    factoryName: factories.find(({ code }) => code === stored.factory)?.name,
    state: String(stored.state),
    wayBillCode: stored.wayBill?.code,
    signFor: stored.wayBill && !stored.wayBill.isSigned ? '1' : '0',
  })

  main.get('/AssistantToOrder/v1/order/all', (context) => {
    const query = context.req.query()
    const { saleType, state, month, billDate } = query
    const rows = world.orders
      .filter((order) => isInListOf(order, saleType) && isInState(order, state))
      .filter(({ createDate }) => createDate.startsWith(billDate || month || ''))
      .sort((one, other) => other.createDate.localeCompare(one.createDate))
    const page = pageOf(rows, query)
    return ok(context, { ...page, rows: page.rows.map(rowOf) })
  })

  main.get('/AssistantToOrder/v1/order/info', (context) => {
    const stored = find(context.req.query('orderCode') ?? '')
    if (!stored) return refuse(context, '订单不存在')
    const { order, wayBill } = stored
    return ok(context, {
      actualOrder: { ...order, code: codeOf(stored), originalCode: stored.ncOrderCode },
      orderDetails: detailsOf(stored, world),
      mc: goodsClasses.map(({ code, name }) => ({ code, name })),
      wayBill: wayBill && { ...wayBill, totalPrice: twoDecimals(wayBill.price * Number(order.totalWeight)) },
    })
  })

  main.post('/logistics/getAllLogistics', async (context) => {
    const { orderCode } = await formOf(context)
    const onTheWay = world.orders.filter(
      (order) => order.wayBill?.isSigned === false && (!orderCode || codeOf(order) === orderCode),
    )
    return ok(
      context,
      onTheWay.map((stored) => {
        const { code: wayBillCode, receiveTime: toFactoryTime, ...wayBill } = stored.wayBill!
        const { totalWeight: totalPrice } = stored.order
        return { ...wayBill, wayBillCode, toFactoryTime, orderCode: codeOf(stored), totalPrice }
      }),
    )
  })
}

/** The lines of an order with their goods. Goods with a rebate get a higher old price, as if they were discounted. */
const detailsOf = ({ items, gifts, factory }: StoredOrder, world: World) =>
  [...items, ...gifts].map((line) => {
    const material = goodsOf(world, factory, line.code)
    const isGift = gifts.includes(line)
    const listingPrice = isGift ? 0 : (material?.listingPrice ?? 0)
    return {
      orderDetail: {
        ...line,
        listingPrice,
        oldListingPrice: isGift ? undefined : listingPrice + (material?.rebateNum ?? 0),
        activityGoods: isGift ? '1' : '0',
      },
      material,
    }
  })
