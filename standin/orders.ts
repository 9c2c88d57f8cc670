import type { Context, Hono } from 'hono'
import type { CartLine } from '@/features/orders/orderEntryList'
import type { OrderLine } from '@/features/orders/orderRecord'
import { nowText } from '@/app/dates'
import { cents, yuan } from '@/app/money'
import { now } from '@/platform/clock'
import { formOf, ok, pageOf, refuse, type Form } from './answers'
import { daysOf } from './delivered'
import { factoriesOf, goodsOf } from './factories'
import { bookOrder, openRebates } from './financeBook'
import { goodsClasses, type Goods } from './goodsData'
import { faultOf, type PostedOrder } from './orderChecks'
import { arrivalDays, arrivalHours, day, moneyOf, type StoredOrder } from './orderData'
import { codeOf, confirmedPlan } from './orderLists'
import { noVehicleData } from './vehicles'
import type { World } from './world'

/** The cart, the data that order forms ask for, and the requests that save orders. */
export function orderRoutes(main: Hono, world: World) {
  cartRoutes(main, world)
  formRoutes(main, world)
  arrivalRoutes(main, world)
  saveRoutes(main, world)
}

/** A line of the cart as the app gets it. Only the app knows whether the line is ticked. */
function cartLine(material: Goods, count: number): Omit<CartLine, 'isSelect'> {
  const units = material.paper === '1' ? count * material.thsl : count
  return {
    material,
    materialCode: material.code,
    count,
    price: material.price,
    totalMeasRate: String(units * material.measRate),
    money: yuan(moneyOf(material, units)),
  }
}

function cartRoutes(main: Hono, world: World) {
  main.get('/orderAssistant/v1/cart/cartIntems', (context) => {
    const query = context.req.query()
    const { factoryCode, lowPrice, highPrice } = query
    const lines = world.cart
      .filter((line) => line.factoryCode === factoryCode)
      .map(({ goodsCode, goodsNum }) => cartLine(goodsOf(world, factoryCode, goodsCode)!, goodsNum))
      .filter(({ material: { listingPrice = 0 } }) => !lowPrice || listingPrice >= Number(lowPrice))
      .filter(({ material: { listingPrice = 0 } }) => !highPrice || listingPrice <= Number(highPrice))
    return ok(context, pageOf(lines, query))
  })
  main.post('/orderAssistant/v1/cart/editGoodsNum', async (context) => {
    const { goodsCode, factoryCode, goodsNum } = await context.req.json()
    const line = world.cart.find((one) => one.goodsCode === goodsCode && one.factoryCode === factoryCode)
    if (!line) return refuse(context, '购物车中没有此商品')
    if (!(goodsNum > 0)) return refuse(context, '商品数量不正确')
    line.goodsNum = Number(goodsNum)
    return ok(context)
  })
  main.post('/orderAssistant/v1/cart/deletes', async (context) => {
    const { goodsCodes, factoryCode } = await context.req.json()
    world.cart = world.cart.filter(
      (line) => line.factoryCode !== factoryCode || !goodsCodes.includes(line.goodsCode),
    )
    return ok(context)
  })
}

const mc = goodsClasses.map(({ code, name }) => ({ code, name }))

/** A line of a stored order, for a form that copies or changes the order. It has today's price. `count` is in units. */
const copiedLine = (goods: Goods, count: number) => ({
  ...goods,
  count,
  totalMeasRate: count * goods.measRate,
  amount: moneyOf(goods, count) / 100,
})

function formRoutes(main: Hono, world: World) {
  main.post('/AssistantToOrder/v1/order/form', async (context) => {
    const { saleType } = await context.req.json()
    const { invoicingUnits: subCustomers, addresses: adds } = world
    return ok(context, { subCustomers, mc, adds, dateMap: daysOf(saleType) })
  })
  main.get('/AssistantToOrder/v1/order/markedwords', (context) => ok(context, world.orderTips))
  main.get('/AssistantToOrder/v1/isInnerCustomer', (context) => ok(context, world.isTransportAsked))

  main.get('/AssistantToOrder/v1/order/copy', (context) => {
    const stored = world.orders.find(({ id }) => id === context.req.query('id'))
    const { invoicingUnits: subCusts, addresses: adds } = world
    if (!stored || !subCusts.some(({ code }) => code === stored.order.customerCode))
      return refuse(context, '订单不存在')
    const items = stored.items.flatMap(({ code, assistNum }) => {
      const goods = goodsOf(world, stored.factory, code)
      return goods ? [copiedLine(goods, Number(assistNum))] : []
    })
    return ok(context, { ...stored.order, code: codeOf(stored), items, mc, subCusts, adds })
  })

  main.get('/orderAssistant/v1/favorite/goodsList', (context) => {
    const query = context.req.query()
    const favourites = world.goods.filter(
      ({ factoryCode, favoriteGoodsCode, listingPrice }) =>
        factoriesOf(query.factoryCode).includes(factoryCode) &&
        favoriteGoodsCode === '1' &&
        listingPrice >= Number(query.lowPrice || 0) &&
        listingPrice <= Number(query.highPrice || Infinity),
    )
    return ok(context, pageOf(favourites, query))
  })

  main.post('/orderAssistant/v1/balance/getRebateOrder', async (context) => {
    const { customerCode } = await context.req.json()
    const balances = Object.entries(openRebates(world.book, customerCode)).map(([account, records]) => {
      const list = records.filter(({ remain }) => remain > 0)
      const sumMoney = list.reduce((sum, { remain }) => sum + cents(remain), 0) / 100
      return [account, { sumMoney, list }]
    })
    return ok(context, Object.fromEntries(balances))
  })
}

function arrivalRoutes(main: Hono, world: World) {
  main.post('/AssistantToOrder/v1/isLocalCustomerOrder', async (context) => {
    const { corpCode } = await formOf(context)
    return ok(context, world.localFactories.includes(corpCode) ? 1 : 0)
  })
  main.get('/miniprogram/v1/local/getPlantPeriod', (context) => ok(context, arrivalDays()))
  main.get('/miniprogram/v1/local/getArriveTime', (context) =>
    ok(context, arrivalDays().includes(context.req.query('arriveDate') ?? '') ? arrivalHours : []),
  )
  // Answers with the hours of the first four days. When the dealer chooses a later day, the app asks for its hours.
  main.get('/miniprogram/v1/local/getArriveTimeList', (context) =>
    ok(
      context,
      arrivalDays()
        .slice(0, 4)
        .map((key) => ({ key, value: arrivalHours })),
    ),
  )
}

/**
 * A word in the memo of an order makes the server answer in a special way. Questions are asked only when the order
 * is posted for the first time. When the app posts the order again, the server saves it.
 *
 *   赠品      gifts: the dealer chooses some, and the app posts the order again
 *   询问赠品  code 9 with gifts: the server asks whether the dealer wants them
 *   询问      code 9 without gifts: the server asks whether the dealer wants to order all the same
 *   加价      code -2: the server asks whether the dealer accepts a surcharge, if he fetches the order today
 *   环保      code 5: the vehicle has no environmental data
 *   代码7     code 7, each time that the order is posted; other numbers work in the same way
 *   首购      code 3, or -2 for a changed order: the dealer hasn't bought the goods for half a year
 *   审核      the order is saved, and waits for the salesman's review
 */
function answerOnDemand(posted: PostedOrder, isFirstPost: boolean, world: World) {
  const question = isFirstPost && (questionOf(posted, world) ?? firstPurchase(posted, world))
  const [, code] = /代码(-?\d+)/.exec(posted.order.memo ?? '') ?? []
  return question || (code && { code, msg: `订单被拒绝，代码${code}` })
}

function questionOf({ order, isSubmitAddPriceFlag }: PostedOrder, { gifts, surcharge }: World) {
  const { memo = '', arriveDate } = order
  const withGifts = { benefitInfo: gifts }
  if (memo.includes('询问赠品')) return { code: 9, msg: '本单可享受赠品活动，是否选择赠品？', res: withGifts }
  if (memo.includes('询问')) return { code: 9, msg: '本单不满整车，是否继续下单？' }
  if (memo.includes('赠品')) return { code: 0, msg: '', res: withGifts }
  if (memo.includes('环保')) return { code: 5, msg: noVehicleData }
  if (memo.includes('加价') && arriveDate === day() && !isSubmitAddPriceFlag) {
    const msg = `当天提货的副产品每公斤加价${surcharge}元，是否继续下单？`
    return { code: -2, msg, res: { perkilogramAddPrice: surcharge } }
  }
  return undefined
}

function firstPurchase({ order, items, factory, replaced }: PostedOrder, world: World) {
  if (!order.memo?.includes('首购')) return undefined
  const lists = items.map(({ code, assistNum }) => ({ ...goodsOf(world, factory, code), assistNum }))
  return { code: replaced ? -2 : 3, msg: '', res: { lists } }
}

const whilePending = ({ state }: StoredOrder) => (state === 0 ? '' : '订单已审核，不能修改')

/** The paths that change a stored order. Each function returns why it is refused, or an empty text. */
const changes: Record<string, (stored: StoredOrder) => string> = {
  '/AssistantToOrder/v1/order/update': whilePending,
  '/AssistantToOrder/v1/order/updateDpbill': whilePending,
  '/AssistantToOrder/v1/order/updateSaleOrder': ({ order }) =>
    order.arriveDate === day() ? '' : '只能在到厂当天修改订单',
}

/** If an equal order comes within this many milliseconds, it was sent twice by mistake, and the server refuses it. */
const REPEATED = 5000

function saveRoutes(main: Hono, world: World) {
  let last = { content: '', time: 0 }

  function store({ factory, order, items, rebates, replaced }: PostedOrder, gifts: OrderLine[]): StoredOrder {
    // New delivered orders and all changed orders wait for the salesman's review. A plan order was reviewed before.
    const plan = confirmedPlan(order, world)
    const isWaiting = !plan && (replaced || order.address || world.hasReview || order.memo?.includes('审核'))
    const content = { factory, order, items, rebates, gifts, state: isWaiting ? 0 : 2 }
    const changed = replaced ?? plan
    if (changed) return Object.assign(changed, content)
    world.cart = world.cart.filter(
      (line) => line.factoryCode !== factory || !items.some(({ code }) => code === line.goodsCode),
    )
    const id = String(100001 + world.orders.length)
    const stored = { id, ncOrderCode: `30${id}`, createDate: nowText(), ...content }
    world.orders.unshift(stored)
    return stored
  }

  /** Checks and saves an order. `refused` is the code for a fault that the dealer can correct on the form. */
  function save(context: Context, form: Form, replaced?: StoredOrder, refused = 2) {
    const { orderJson, factoryCode, rebateList = '[]', gifts = '[]' } = form
    const posted: PostedOrder = {
      order: {},
      items: [],
      ...JSON.parse(orderJson || '{}'),
      factory: factoryCode,
      rebates: JSON.parse(rebateList),
      replaced,
    }
    const content = [orderJson, rebateList, gifts, replaced?.id].join()
    const isRepeated = content === last.content && now() - last.time < REPEATED
    const fault = isRepeated ? '订单已提交，请勿重复提交' : faultOf(posted, world)
    if (fault) return refuse(context, fault, refused)
    const answer = answerOnDemand(posted, form.canBuy !== 'true', world)
    if (answer) return context.json(answer)

    last = { content, time: now() }
    const { id, ncOrderCode, state, factory, order } = store(posted, JSON.parse(gifts))
    bookOrder(world.book, ncOrderCode, order.totalPrice, posted.rebates)
    return ok(context, { order: { id, ncOrderCode, state, factory, customerName: order.customerName } })
  }

  main.post('/AssistantToOrder/v1/order/save', async (context) => save(context, await formOf(context)))
  for (const [path, refusal] of Object.entries(changes)) {
    main.post(path, async (context) => {
      const form = await formOf(context)
      const stored = world.orders.find(({ id }) => id === form.orderId)
      const fault = stored ? refusal(stored) : '订单不存在'
      const refused = path.endsWith('updateDpbill') ? 4 : 2
      return fault ? refuse(context, fault, refused) : save(context, form, stored, refused)
    })
  }

  main.post('/pickup/code', async (context) => {
    const { code, tel } = await context.req.json()
    const stored = world.orders.find(({ ncOrderCode }) => ncOrderCode === code)
    if (!stored) return refuse(context, '订单不存在')
    if (!/^1\d{10}$/.test(tel)) return refuse(context, '司机手机号不正确')
    stored.pickUpCode = String(now()).slice(-6)
    return ok(context, stored.pickUpCode)
  })
}
