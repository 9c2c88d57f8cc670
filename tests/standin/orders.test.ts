/*
 * Builds orders with the app's own code and sends them to the server, so both sides have to agree
 * on prices, totals and rebates. copyOf fetches a stored order and the open balances and turns
 * them into a new order; post sends it. The tests then spoil or change the order and look at the
 * answer, at the balances and at standin.world. Each test starts with a fresh server.
 */
import { expect, test } from 'vitest'
import { sumYuan } from '@/app/money'
import { fromCopiedLines, totals } from '@/features/orders/lines'
import { pickupForms, type PickupForm } from '@/features/orders/pickup/pickupForms'
import { commonHead, toOrderLine } from '@/features/orders/orderRecord'
import { groupLines, rebateLines, type Balances } from '@/features/orders/pickup/rebates'
import { createStandin, type Standin } from '@standin/index'
import { day } from '@standin/orderData'

/**
 * A plain string body would otherwise be sent as text. The form bodies of post need no such
 * header, as URLSearchParams brings its own type.
 */
const json = { 'Content-Type': 'application/json' }

async function ask(standin: Standin, path: string, body?: BodyInit, headers?: HeadersInit) {
  const init = body ? { method: 'POST', body, headers } : undefined
  return (await standin.answer(new Request(`http://x/sample/main${path}`, init))).json()
}

const balancesOf = async (standin: Standin, customerCode: string): Promise<Balances> =>
  (await ask(standin, '/orderAssistant/v1/balance/getRebateOrder', JSON.stringify({ customerCode }), json))
    .res

/** Copies an order as the app does, with the rebates that the app proposes. */
async function copyOf(standin: Standin, id: string, { rules, rebateKinds }: PickupForm = pickupForms.copy) {
  const { world } = standin
  const { res } = await ask(standin, `/AssistantToOrder/v1/order/copy?id=${id}`)
  const lines = fromCopiedLines(res.items, rules)
  const unit = world.invoicingUnits.find(({ code }) => code === res.customerCode)!
  // The balances are read before the lines are grouped, because the rebates proposed depend on
  // what is still open at that moment.
  const balances = await balancesOf(standin, unit.code)
  const { discountMaterials } = world
  const { groups, accounts } = groupLines(lines, balances, world.orderMinPay, discountMaterials, rebateKinds)
  const rebates = rebateLines(groups, accounts)
  // The arrival has to be a day that can be booked; a date in the past is refused, as a test below
  // shows.
  const arrival = { arriveDate: day(2), arriveTime: '09:00-10:00', carNo: '冀A12345' }
  const order = { ...commonHead(totals(lines), unit), ...arrival, memo: '' }
  return { order, items: lines.map(toOrderLine), rebates, isSubmitAddPriceFlag: false }
}

type Order = Awaited<ReturnType<typeof copyOf>>

/**
 * The rebates travel in a field of their own, and the rest of the order goes as orderJson. Extra
 * fields such as orderId or canBuy are added beside them.
 */
const post = (
  standin: Standin,
  factoryCode: string,
  { rebates, ...order }: Order,
  more = {},
  path = 'save',
) =>
  ask(
    standin,
    `/AssistantToOrder/v1/order/${path}`,
    new URLSearchParams({
      factoryCode,
      orderJson: JSON.stringify(order),
      rebateList: JSON.stringify(rebates),
      ...more,
    }),
  )

const openYuan = (balances: Balances) => sumYuan(Object.values(balances).map((balance) => balance!.sumMoney))

test.each([
  ['99999', '100005'],
  ['99999', '100004'],
  ['10021', '100003'],
  ['10021', '100002'],
])('at factory %s, order %s is copied once, with the rebates that the app proposes', async (factory, id) => {
  const standin = createStandin()
  const { orders } = standin.world
  const before = orders.length
  const order = await copyOf(standin, id)
  // The same goods lie in the cart for two factories. Saving the order may clear only the line of
  // its own factory.
  const inCart = (factoryCode: string) => ({ goodsCode: order.items[0].code, factoryCode, goodsNum: 3 })
  standin.world.cart = [inCart(factory), inCart('elsewhere')]
  const { customerCode } = order.order
  // Has to be read before the order is saved, as the sum below compares the balances from before
  // and after.
  const open = await balancesOf(standin, customerCode)

  const saved = await post(standin, factory, order)
  expect(saved).toMatchObject({ code: 0, res: { order: { factory, state: 2 } } })
  expect(orders).toHaveLength(before + 1)
  expect(standin.world.cart).toEqual([inCart('elsewhere')])
  expect(orders[0]).toMatchObject({ id: saved.res.order.id, items: order.items, rebates: order.rebates })

  // Without this the sum below could hold even if the app proposed no rebate at all.
  expect(order.rebates).not.toHaveLength(0)
  const left = openYuan(await balancesOf(standin, customerCode))
  // Rebate prices are negative, so subtracting them adds the used amounts back: what is left plus
  // what was used equals what was open.
  expect(sumYuan([left, ...order.rebates.map(({ price }) => -price)])).toBe(openYuan(open))

  expect(await post(standin, factory, order)).toMatchObject({ code: 2, msg: '订单已提交，请勿重复提交' })
  expect(orders).toHaveLength(before + 1)
})

test('a stored order is copied with its units, also where goods are counted in pallets', async () => {
  // The figures fit together: 2000 / 80 = 25 for the weight of one piece, and 6560 / 80 = 82 for
  // its price.
  const { res } = await ask(createStandin(), '/AssistantToOrder/v1/order/copy?id=100005')
  expect(res).toMatchObject({ customerCode: '0881230300', carNo: '冀A12345', arriveDate: day(1) })
  expect(res.items[0]).toMatchObject({
    name: '青麦湾特一粉',
    paper: '1',
    count: 80,
    totalMeasRate: 2000,
    amount: 6560,
  })
})

/**
 * The smallest possible difference; toFixed removes the rounding noise of the addition.
 */
const cent = (text: string) => (Number(text) + 0.01).toFixed(2)

// Each row spoils an order that would be accepted, so the message names the check that failed. In
// the last row the total changes along with the number, 10 * 81 + 1840 = 2650, or the check of the
// total could refuse the order first.
test.each<[string, (order: Order) => unknown]>([
  ['订单没有商品', (order) => (order.items = [])],
  ['商品0201012101的数量不正确', ({ items }) => (items[0].assistNum = 0)],
  ['商品0201012101的价格不正确', ({ items }) => (items[0].price = 80.99)],
  ['订单金额与商品价格不符', ({ order }) => (order.totalPrice = cent(order.totalPrice))],
  ['到厂日期不可预约', ({ order }) => (order.arriveDate = day(-1))],
  ['返利记录不正确', ({ rebates }) => (rebates[0].rebateId = 'another')],
  ['返利余额不足', ({ rebates }) => (rebates[0].price = -320.51)],
  ['返利金额超过可用比例', ({ items, order }) => ((items[0].assistNum = 10), (order.totalPrice = '2650.00'))],
])('refused: %s', async (msg, spoil) => {
  const standin = createStandin()
  const order = await copyOf(standin, '100003')
  // Taken after copyOf, which sends requests itself. The whole world is compared, so a refused
  // order may leave no trace in rebates, cart or orders.
  const before = JSON.stringify(standin.world)
  spoil(order)
  expect(await post(standin, '10021', order)).toMatchObject({ code: 2, msg })
  expect(JSON.stringify(standin.world)).toBe(before)
})

// A question can carry code 0, the same as a saved order, so the code alone does not tell them
// apart; the unchanged number of orders does. With both words in the memo, 询问 decides.
test.each([
  ['赠品', 0],
  ['询问赠品', 9],
  ['询问', 9],
])('the memo "%s" brings a question with code %i, and the order is saved after it', async (memo, code) => {
  const standin = createStandin()
  const { orders } = standin.world
  const before = orders.length
  const order = await copyOf(standin, '100003')
  order.order.memo = memo
  expect((await post(standin, '10021', order)).code).toBe(code)
  expect(orders).toHaveLength(before)
  // Sending canBuy is the user's consent, and the same order then goes through.
  expect((await post(standin, '10021', order, { canBuy: true })).res.order.id).toBe(orders[0].id)
  expect(orders).toHaveLength(before + 1)
})

test('an accepted surcharge must be in the total', async () => {
  const standin = createStandin()
  const order = await copyOf(standin, '100003')
  // Without its first line the order comes to 1840.00, and the total is set by hand to match.
  order.items.shift()
  Object.assign(order, { rebates: [] })
  Object.assign(order.order, { totalPrice: '1840.00', arriveDate: day(), memo: '加价' })
  const surcharge = { code: -2, res: { perkilogramAddPrice: 0.05 } }
  expect(await post(standin, '10021', order)).toMatchObject(surcharge)
  // Accepting the surcharge is not enough: 0.05 for each of 1000 kg makes 50, so the total has to
  // rise from 1840 to 1890.
  order.isSubmitAddPriceFlag = true
  expect((await post(standin, '10021', order)).msg).toBe('订单金额与商品价格不符')
  order.order.totalPrice = '1890.00'
  expect((await post(standin, '10021', order)).code).toBe(0)
})

test('a pending order that is changed gives its rebates back', async () => {
  const standin = createStandin()
  const order = await copyOf(standin, '100005', pickupForms.edit)
  const { customerCode } = order.order
  const open = await balancesOf(standin, customerCode)
  const change = (one: Order) => post(standin, '99999', one, { orderId: '100005' }, 'update')

  // The order is changed twice: first with rebates, which lowers the balances, then without them,
  // which has to restore the balances exactly.
  expect((await change(order)).code).toBe(0)
  expect(await balancesOf(standin, customerCode)).not.toEqual(open)
  expect((await change({ ...order, rebates: [] })).code).toBe(0)
  expect(await balancesOf(standin, customerCode)).toEqual(open)

  // This order is already approved, so a change is refused, although the copy test above may copy
  // it.
  const done = await post(standin, '99999', order, { orderId: '100004' }, 'update')
  expect(done.msg).toBe('订单已审核，不能修改')
})

test('a plan order that the dealer confirms awaits its goods, and is no second order', async () => {
  const standin = createStandin()
  const { orders } = standin.world
  const before = orders.length
  // The dealer has deleted the address to which the order goes.
  standin.world.addresses.shift()
  const order = await copyOf(standin, '200001')
  Object.assign(order.order, {
    address: '石家庄市长安区粮食市场12号',
    orderType: '2',
    ncOrderCode: 'DD200001',
  })
  // The order keeps its id and the list its length: the plan order itself is moved on, even though
  // its address is no longer in the address list.
  expect((await post(standin, '88888888', order)).res.order).toMatchObject({ id: '200001', state: 2 })
  expect(orders).toHaveLength(before)
})
