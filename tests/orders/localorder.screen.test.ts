/*
 * Drives the four local order forms in a browser against a simulated server, from filling in to
 * the page where the dealer ends up. `openForm` starts the app on the order list, opens a form
 * above it and fills in what is required; `submit` then taps the button and confirms the question.
 * Tests make requests fail with `standin.fail`, delay answers with `holdAnswer`, and move a
 * simulated clock instead of waiting. Results are read from the screen, from the bodies that were
 * posted and from the orders in `standin.world`. Much of the file is about timing: late answers,
 * repeated taps, lost connections and changes made while a question is open.
 */
import type { Fault, Standin } from '@standin/index'
import { bookOrder, openRebates } from '@standin/financeBook'
import { day } from '@standin/orderData'
import { sampleWorld } from '@standin/world'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { globalData } from '@/app/globalData'
import { sumYuan } from '@/app/money'
import { store } from '@/app/storage'
import { orderEntry } from '@/features/orders/orderEntryList'
import type { RebateLine } from '@/features/orders/pickup/rebates'
import { emitPhone } from '@/platform/browserPhone'
import { moveClock } from '@/platform/clock'
import { feedback, toast } from '@/platform/feedback'
import { closePage, openPage, topPage } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, pick, question, retry, stack, text } from '../support/openScreen'
import { screen } from '../support/startApp'
import { stubPages } from '../support/stubPages'

const list = 'pages/order/orderlistlocal/orderlistlocal'
const vehiclePage = 'firstPages/my/carnoManage/carnoAdd/carnoAdd'
const orderPath = '/AssistantToOrder/v1/order/'
const balancePath = '/orderAssistant/v1/balance/getRebateOrder'
const materialPath = '/product/v1/getMaterialDiscount'
const sharePath = '/AssistantToOrder/v1/rebateUsePercentage'

// The list of orders and the page for a new vehicle are stubs.
const { reloaded } = stubPages((path) => [list, vehiclePage].includes(path))

interface Form {
  path: string
  save: string
  button: string
  /** The code of the factory. `id` is the order that the form copies or changes. */
  factory: string
  id?: string
}
/**
 * A copied order is saved as a new one, at the same path as `new`; the other two forms change an
 * existing order, each at a path of its own. `satisfies` checks the entries but keeps their keys,
 * from which `Kind` is made.
 */
const forms = {
  new: {
    path: 'pages/order/confirmorder/confirmorder',
    save: `${orderPath}save`,
    button: '提交订单',
    factory: '10021',
  },
  copy: {
    path: 'pages/order/copyorderlocal/copyorderlocal',
    save: `${orderPath}save`,
    button: '提交订单',
    factory: '10021',
    id: '100003',
  },
  modify: {
    path: 'pages/order/modifyorderlocal/modifyorderlocal',
    save: `${orderPath}updateSaleOrder`,
    button: '提交订单',
    factory: '99999',
    id: '100004',
  },
  edit: {
    path: 'secondPages/order/editorderlocal/editorderlocal',
    save: `${orderPath}update`,
    button: '修改订单',
    factory: '99999',
    id: '100005',
  },
} satisfies Record<string, Form>
type Kind = keyof typeof forms

interface Options {
  /** The goods of a new order: their names and quantities. */
  goods?: Record<string, number>
  factory?: string
  now?: Date
  faults?: Record<string, Fault>
  /** Runs before the app starts. */
  before?: (standin: Standin) => unknown
  /** The test goes on before the form shows the rebates. */
  lacksRebates?: boolean
  /** Opens the form without filling it in. */
  isEmpty?: true
}

/** Opens a form over the list of the dealer's orders, and fills in what an order must have. */
async function openForm(kind: Kind, options: Options = {}) {
  // The wider type is needed because `new` has no `id`.
  const form: Form = forms[kind]
  const { goods = { 青麦湾特一粉: 40 }, factory = form.factory, now, faults = {}, before } = options
  // If the balances are set to fail, the rebates can't appear, so the wait for them is skipped by
  // default.
  const { lacksRebates = balancePath in faults } = options
  // Emptied in place, since the stubs go on writing to this same array.
  reloaded.length = 0
  const standin = await openScreen(
    list,
    {},
    { factory, now, before, adjust: ({ dealer }) => (dealer.factoryAndSale![0].saleType = 1) },
  )
  // These faults begin after the app has started. A request made during the start has to be caught
  // through `before` instead.
  for (const [path, fault] of Object.entries(faults)) standin.fail(path, fault)

  const { dealer, goods: sold } = standin.world
  const [seller] = dealer.factoryAndSale!
  // Goods are looked up by factory as well as name, so a name that the factory doesn't sell makes
  // the test fail here.
  const goodslist = Object.entries(goods).map(([name, count]) =>
    orderEntry(
      sold.find((one) => one.factoryCode === factory && one.name === name)!,
      count,
    ),
  )
  // A form for an existing order loads it by `id`; a new order receives its goods from the page
  // that opens it.
  await openPage(
    form.path,
    form.id
      ? { id: form.id, factorycode: factory, factoryname: seller.name }
      : { goodslist, factoryCode: factory, factoryName: seller.name },
  )
  // The submit button refuses taps until the rebates are there, so most tests start from this
  // point.
  if (!lacksRebates) await expect.element(page.getByText('使用返利金额支付')).toBeVisible()
  // The pending order already has all its details. A modified order keeps its arrival time but
  // needs a vehicle, and only a new order needs the transport chosen as well.
  if (kind !== 'edit' && !options.isEmpty) {
    await pick('历史车牌')
    if (kind !== 'modify') await pick('到厂时间')
    if (kind === 'new') await pick('运输方式')
  }
  return standin
}

/** Where the dealer is: `stays` on the form, `back` at the list below, or the state whose orders a new list shows. */
function landing() {
  // More than one page means that the form is still open. The first list was opened without a
  // query, so a missing `typeSelected` means that the dealer returned to it, not to a new list.
  if (stack().length > 1) return 'stays'
  return (topPage.value?.query.typeSelected as '0' | '2' | undefined) ?? 'back'
}

/**
 * Undefined as long as no total is shown, which lets `expect.poll` go on waiting.
 */
const total = () => /总金额¥([\d.]+)/.exec(text())?.[1]

/**
 * Taps the button that submits the form, and waits for the question. The form accepts the tap only a second after the
 * rebates have come.
 */
async function askToSubmit(kind: Kind) {
  // Without this step the tap would be answered with a notice instead of the question, because the
  // simulated clock has to be moved past that second.
  moveClock(1000)
  await button(forms[kind].button).click()
  await expect.poll(question).toMatch(/^确定要/)
}

async function submit(kind: Kind) {
  await askToSubmit(kind)
  await button('确定').click()
}

/**
 * Reads what was sent, in the order of sending, also for requests that were made to fail.
 */
const posts = (standin: Standin, kind: Kind) =>
  standin.asked(forms[kind].save).map(({ body }) => body as Record<string, string>)

test('a new order is saved with the sums and the rebates that the dealer saw', async () => {
  // The third quantity is raised from 7 to 9 on the form below, so the saved order must follow the
  // form and not the list it was opened with.
  const goods = { 青麦湾特精粉: 2, '小麦麸皮 大片': 3, 青麦湾清水挂面: 7, 青麦湾面包预拌粉: 2 }
  const standin = await openForm('new', { goods })
  const { orders } = standin.world
  const before = orders.length
  await page.getByRole('article', { name: '清水挂面' }).getByRole('textbox').fill('9')
  const amounts = () =>
    [...document.querySelectorAll<HTMLInputElement>('.rebates input')].map(({ value }) => value)
  // These are the amounts that the form proposes. Two of them are then typed over, and the rest
  // must be saved as proposed.
  await expect.poll(amounts).toEqual(['1606.85', '91.20', '181.80', '120', '75.5'])
  await page.getByLabelText('面粉销售折扣').fill('400.55')
  await page.getByLabelText('集团一部挂面基金').fill('99')
  await page.getByRole('textbox', { name: '税票信息' }).fill('粮油批发')
  await submit('new')
  await expect.poll(question).toContain('提交订单成功')

  expect(orders).toHaveLength(before + 1)
  // The newest order stands first in `orders`.
  expect(orders[0].order).toMatchObject({
    totalPrice: '7712.50',
    num: 4,
    totalWeight: '2.230',
    factory: '10021',
    invoice: '粮油批发',
    carNo: '冀E5T678',
    transport: '2',
    arriveDate: day(),
    arriveTime: '08:00-09:00',
  })
  expect(posts(standin, 'new')[0]).toMatchObject({ customerPK: 'pk-0881230300' })
  // The first goods are counted in pallets on the form, so 2 is saved as 80 units; the others keep
  // their number.
  expect(orders[0].items.map(({ assistNum }) => assistNum)).toEqual([80, 3, 9, 2])
  // Rebates are saved as negative prices, hence the change of sign before their sum is compared
  // with the fields on screen.
  expect(sumYuan(orders[0].rebates.map(({ price }) => -price))).toBe(sumYuan(amounts()))
  await button('稍后生成').click()
  await expect.poll(landing).toBe('2')
})

const saved = { ncOrderCode: '30100006', factory: '10021', customerName: '裕丰', state: 2 }
/**
 * State '0' sends the dealer to the list of orders under review, where `landing` gives '0'; a
 * plain success leads to '2'.
 */
const inReview = { ...saved, state: '0' }
/**
 * Shown when a new or copied order gets no answer or a 504: it may exist already, so the dealer is
 * sent to look instead of trying again. A change to an existing order gets the shorter 请求超时.
 */
const maybeSaved = '请求超时，订单可能已提交，请先查看待审核和待发货'

// Each row: the form, the server's answer, what the dealer reads, and where he is then, as `landing` tells it.
test.each<[Kind, Fault, string, ReturnType<typeof landing>]>([
  ['new', { code: 7, msg: '' }, '请求出错', 'stays'],
  ['new', { code: 3, msg: '账户已冻结' }, '账户已冻结', '0'],
  ['new', { network: true }, maybeSaved, '2'],
  ['new', { code: 0, res: { order: inReview } }, '下单成功，订单请联系业务员审核', '0'],
  ['new', { code: 0 }, '下单成功', '2'],
  ['copy', { code: '8', msg: '库存不足' }, '库存不足', 'stays'],
  ['copy', { status: 500 }, '下单失败', '0'],
  ['copy', { status: 504 }, maybeSaved, '2'],
  ['copy', { code: 0, res: { order: inReview } }, '下单成功，订单请联系业务员审核', '0'],
  ['copy', { code: 0 }, '下单成功', '2'],
  ['modify', { code: 9, msg: '有赠品' }, '有赠品', 'stays'],
  ['modify', { network: true }, '请求超时', 'stays'],
  ['modify', { code: 0 }, '修改成功', '0'],
  ['edit', { code: 6, msg: '余额不足' }, '余额不足', 'stays'],
  ['edit', { network: true }, '请求超时', 'back'],
])('%s form, answer %j', async (kind, fault, message, end) => {
  const standin = await openForm(kind)
  // Set after the form has opened, so that only the save is affected.
  standin.fail(forms[kind].save, fault)
  await submit(kind)
  await expect.poll(notice).toBe(message)
  // Where the dealer stays, he must be able to try again. Where he is about to leave, the button
  // stays off while the message shows, so that no second order can go out.
  if (end === 'stays') await expect.element(button(forms[kind].button)).toBeEnabled()
  else await expect.element(button(forms[kind].button)).toBeDisabled()
  // The long message stays for up to 4 seconds, the others for up to 2, before the page changes.
  moveClock(message === maybeSaved ? 4000 : 2000)
  await expect.poll(landing).toBe(end)
  // Only a return to the list below reloads it; a list opened anew loads its orders by itself.
  expect(reloaded).toEqual(end === 'back' ? [list] : [])
  // A lost answer must not lead to a second post, since the first may have been carried out.
  expect(posts(standin, kind)).toHaveLength(1)
})

test('a pending order that the server refuses is explained, and the list is read afresh', async () => {
  const standin = await openForm('edit')
  standin.fail(forms.edit.save, { code: -2, msg: '订单已审核' })
  await submit('edit')
  await expect.poll(question).toBe('订单已审核')
  await button('确定').click()
  await expect.poll(stack).toEqual([list])
  expect(reloaded).toEqual([list])
})

test('an order is changed as its own factory sells, whichever has become the current one above the list', async () => {
  const standin = await openScreen(list, {}, { factory: '88888' })
  // Takes the factory from a fresh sample world and copies it, so the running world isn't touched.
  const makeCurrent = (code: string) =>
    (globalData.factory = { ...sampleWorld().dealer.factoryAndSale!.find((one) => one.code === code)! })
  // The current factory differs from the order's own both when the form opens and, after the
  // second call, while it is in use. Code that reads the global value at either time would send a
  // wrong code.
  makeCurrent('10021')
  // Drops the requests of the start, so that only those of the form are judged.
  standin.requests.length = 0
  await openPage(forms.modify.path, { id: '200201', factorycode: '88888', factoryname: '石家庄' })
  await button(/^点击加入/)
    .first()
    .click()
  makeCurrent('10035')
  await pick('历史车牌', '冀A12345')
  await pick('运输方式')
  await submit('modify')
  await expect.poll(notice).toBe('修改成功')

  const told = (names: string[]) => {
    const fields = standin.requests.flatMap(({ query, body }) => [query, body as Record<string, unknown>])
    // Gathers the named fields from the queries and bodies of all requests and leaves out absent
    // ones. A set with one member then proves that no other factory was named anywhere.
    return new Set(fields.flatMap((one) => names.map((name) => one[name]).filter(Boolean)).map(String))
  }
  expect(told(['factoryCode', 'corpCode'])).toEqual(new Set(['88888']))
  expect(told(['saleType'])).toEqual(new Set(['1']))
})

test('a pending order keeps all but its lines and rebates', async () => {
  const standin = await openForm('edit')
  const [stored] = standin.world.orders
  // A deep copy, because saving changes the stored order itself and `stored` would then be
  // compared with itself.
  const { order: before } = JSON.parse(JSON.stringify(stored))
  await button('增加').first().click()
  await submit('edit')
  await expect.poll(question).toContain('提交订单成功')
  const { arriveDate, arriveTime, carNo, invoice, memo, customerCode } = before
  expect(stored.order).toMatchObject({ arriveDate, arriveTime, carNo, invoice, memo, customerCode })
  expect(stored.order.totalPrice).toBe('13786.00')
  // The edit form neither asks for the transport nor adds it to an order that has none.
  expect(stored.order).not.toHaveProperty('transport')
  expect(JSON.parse(posts(standin, 'edit')[0].orderJson)).not.toHaveProperty('isSubmitAddPriceFlag')
})

test('an order that the server asks about goes out again unchanged until it is saved, and the list opens where it waits', async () => {
  const standin = await openForm('copy')
  // The fault set last answers first: code 9 asks whether to go on, code 2 asks to wait, and after
  // these single uses the lasting answer saves the order for review.
  standin.fail(forms.copy.save, { code: 0, res: { order: inReview } })
  standin.fail(forms.copy.save, { code: 2, msg: '请稍后', times: 1 })
  standin.fail(forms.copy.save, { code: 9, msg: '是否继续？', times: 1 })
  await submit('copy')
  await expect.poll(question).toBe('是否继续？')
  await button('确定').click()
  await expect.poll(notice).toBe('请稍后')
  // The question is still open after 请稍后, so the same button sends the order again.
  await button('确定').click()
  await expect.poll(question).toContain('提交订单成功')
  const [first, ...more] = posts(standin, 'copy')
  expect(first).not.toHaveProperty('canBuy')
  // Apart from `canBuy`, which marks the consent, the repeated posts must equal the first one.
  expect(more).toEqual([
    { ...first, canBuy: 'true' },
    { ...first, canBuy: 'true' },
  ])
  await button('稍后生成').click()
  await expect.poll(landing).toBe('0')
})

test('nothing that the dealer does while his order is out posts it twice', async () => {
  const standin = await openForm('new')
  const before = standin.world.orders.length
  // The answer is kept back until `arrive` is called, which leaves time to try everything that
  // might send the order again.
  const arrive = holdAnswer(standin, forms.new.save)
  moveClock(1000)
  // Two quick taps must open one question, not two.
  await button('提交订单').dblClick()
  await expect.poll(question).toMatch(/^确定要/)
  await button('确定').click()
  await expect.poll(() => posts(standin, 'new')).toHaveLength(1)

  // Clicks through the DOM, because the mask covers the page and a real pointer click would wait
  // for the button to be reachable.
  const tap = (name: string) => (button(name).element() as HTMLElement).click()
  toast('请求超时')
  emitPhone('back')
  tap('返回')
  emitPhone('hide')
  emitPhone('show')
  // Toasts, the back key and a change of app must neither remove the mask nor add another.
  expect(feedback.masks).toHaveLength(1)
  // Covering the form with another page and coming back must not enable the button either.
  await openPage(vehiclePage)
  closePage()
  await expect.element(button('提交订单')).toBeDisabled()
  // Kept as an element, so its state can be read directly while the success question lies above
  // it.
  const submitButton = button('提交订单').element() as HTMLButtonElement
  submitButton.click()
  expect(feedback.questions).toEqual([])

  await arrive()
  await expect.poll(question).toContain('提交订单成功')
  expect(submitButton.disabled).toBe(true)
  emitPhone('back')
  await expect.poll(stack).toEqual([list])
  expect(posts(standin, 'new')).toHaveLength(1)
  expect(standin.world.orders).toHaveLength(before + 1)
})

test('who is in another app when his order is refused reads it at his return', async () => {
  const standin = await openForm('new')
  standin.fail(forms.new.save, { code: 3, msg: '账户已冻结' })
  const arrive = holdAnswer(standin, forms.new.save)
  await submit('new')
  await expect.poll(() => posts(standin, 'new')).toHaveLength(1)
  emitPhone('hide')
  await arrive()
  moveClock(5000)
  // While the app is hidden, no time may be used up: the message isn't shown yet, the page doesn't
  // change and `isOrderOut` stays set, although 5 seconds have passed.
  expect([notice(), landing(), store.get('isOrderOut')]).toEqual([undefined, 'stays', true])
  emitPhone('show')
  await expect.poll(notice).toBe('账户已冻结')
  // The flag is cleared once the dealer has been shown the answer.
  expect(store.get('isOrderOut')).toBeUndefined()
})

test('gifts can be looked at and left; the order is saved once, with them, at its own factory', async () => {
  const standin = await openForm('new')
  // The current factory changes after the form has opened; the order must still go to 10021.
  globalData.factory = { code: '99999', name: '河北', saleType: 1 }
  const before = standin.world.orders.length
  // Without a plate, the field takes a phone number, which is saved as `tel`.
  await pick('省份', '无牌')
  await page.getByRole('textbox', { name: '车牌号码' }).fill('13812345678')
  await button(/^订单备注/).click()
  // A word that the dealer is still composing on a Chinese keyboard counts, too.
  const memo = page.getByRole('textbox', { name: '订单备注' }).element() as HTMLTextAreaElement
  memo.value = '赠品🎁'
  memo.dispatchEvent(new InputEvent('input', { isComposing: true }))
  await button('完成').click()
  await submit('new')
  await expect.element(button('确认')).toBeVisible()
  // Leaving the gifts without confirming saves nothing, and the form can be submitted again.
  closePage()
  await expect.element(button('提交订单')).toBeEnabled()
  expect(standin.world.orders).toHaveLength(before)

  await submit('new')
  await button('确认').click()
  await button('稍后生成').click()
  await expect.poll(stack).toEqual([list])
  expect(standin.world.orders).toHaveLength(before + 1)
  // The emoji is removed from the memo, and the three gifts are saved with the order.
  expect(standin.world.orders[0]).toMatchObject({
    factory: '10021',
    order: { memo: '赠品', tel: '13812345678' },
    gifts: [{}, {}, {}],
  })
})

test('a pending order that earns gifts is changed, not doubled', async () => {
  const standin = await openForm('edit')
  const { orders, gifts: benefitInfo } = standin.world
  const before = orders.length
  // The first save is answered with gifts and the second, after the dealer confirms them, goes
  // through. Both must carry the `orderId`, or the second would create another order.
  standin.fail(forms.edit.save, { code: 0, res: { benefitInfo }, times: 1 })
  await submit('edit')
  await button('确认').click()
  await expect.poll(notice).toBe('提交成功')
  expect(posts(standin, 'edit').map(({ orderId }) => orderId)).toEqual(['100005', '100005'])
  expect(orders).toHaveLength(before)
})

test('an accepted surcharge follows the day and the lines, as the rebates do, and the total stays right', async () => {
  const standin = await openForm('copy')
  const remove = (name: string) => button(`删除 ${name}`).click()
  const flour = page.getByLabelText('面粉销售折扣')
  await flour.fill('7.5')
  // The server asks for 0.05 more per kilogram, once. The dealer's consent changes the prices but
  // doesn't send the order; he has to submit again.
  standin.fail(forms.copy.save, { code: -2, msg: '加价', res: { perkilogramAddPrice: '0.05' }, times: 1 })
  await submit('copy')
  await expect.poll(question).toBe('加价')
  await button('确定').click()
  await expect.poll(notice).toBe('请核对价格，再次提交订单')
  await expect.poll(total).toBe('6750.00')
  // A surcharge leaves the typed amount as it is. When goods are added further below, it is
  // replaced by a new proposal, 32.40.
  await expect.element(flour).toHaveValue('7.5')
  await remove('青麦湾特一粉')
  await expect.element(flour).not.toBeInTheDocument()
  await expect.poll(total).toBe('1890.00')

  // The surcharge counts for today only. Moving the order to tomorrow takes off 50.00, which is
  // 0.05 on 1000 kg, and moving it back adds it again.
  await pick('到厂日期', day(1))
  await expect.poll(total).toBe('1840.00')
  await pick('到厂日期', day())
  await expect.poll(total).toBe('1890.00')
  await button('点击加入 青麦湾特一粉').click()
  await expect.poll(total).toBe('1921.00')
  await flour.fill('7.50')
  // As long as the "+1" of the last tap is flying, another tap adds nothing.
  moveClock(1000)
  await button('点击加入 青麦湾清水挂面').click()
  await expect.element(flour).toHaveValue('32.40')
  await remove('青麦湾清水挂面')
  await remove('青麦湾特一粉')
  // One more unit adds 75.60 to 1890.00, so the surcharge also applies to units added after it was
  // accepted.
  await button('增加').click()
  await expect.poll(total).toBe('1965.60')

  // The time is picked again because the day was changed after `openForm` had filled it in.
  await pick('到厂时间')
  await submit('copy')
  await expect.poll(question).toContain('提交订单成功')
  expect(standin.world.orders[0].order.totalPrice).toBe('1965.60')
})

test('rebates are those of the company shown, and no order goes out before they have come', async () => {
  // Placeholders until `before` runs. Both requests leave while the form opens, so they must be
  // held before the app starts.
  let [arriveCompanies, arrive] = Array(2).fill(async () => {})
  const standin = await openForm('new', {
    goods: { 青麦湾清水挂面: 40 },
    before(one) {
      arriveCompanies = holdAnswer(one, `${orderPath}form`)
      arrive = holdAnswer(one, balancePath)
    },
    lacksRebates: true,
  })
  // The clock hasn't moved and the balances are held, so the tap gets a notice and no question.
  await button('提交订单').click()
  await expect.poll(notice).toBe('正在计算返利，请稍后提交')
  await arriveCompanies()
  moveClock(1500)
  // Choosing the second company sends a second request for balances. It isn't held, so it
  // overtakes the first.
  await pick('开票单位', '石家庄裕丰食品经营部')
  await button('提交订单').click()
  await expect.poll(notice).toBe('正在计算返利，请稍后提交')
  const amount = page.getByLabelText('挂面+面片销售折扣')
  await expect.element(amount).toHaveValue('64.6')
  expect(standin.asked(balancePath)[1].body).toMatchObject({ pkCustomerCode: 'pk-0881230301' })
  // The rebates of the first company come late, and must not replace those of the chosen company.
  await arrive()
  await expect.element(amount).toHaveValue('64.6')

  // If a reload fails, the old rebates stay. They go as soon as the dealer chooses another company.
  standin.fail(balancePath, { network: true, times: 2 })
  emitPhone('network', { connected: true, networkType: 'wifi' })
  await expect.poll(() => standin.asked(balancePath)).toHaveLength(3)
  moveClock(1000)
  await expect.element(amount).toHaveValue('64.6')
  await pick('开票单位', '石家庄裕丰粮油商行')
  await expect.element(amount).not.toBeInTheDocument()
  await expect.poll(() => standin.asked(balancePath)).toHaveLength(4)
  moveClock(1000)
  await retry()
  await expect.element(amount).toHaveValue('281.05')

  // The dealer chooses a company, and then another before the discount materials have come. The last choice counts.
  globalData.rebateMaterialMap = {}
  arrive = holdAnswer(standin, materialPath)
  await pick('开票单位', '石家庄裕丰食品经营部')
  await expect.poll(() => standin.asked(materialPath)).toHaveLength(2)
  await pick('开票单位', '石家庄裕丰粮油商行')
  await expect.element(amount).toHaveValue('281.05')
  // The late materials belong to the company given up, and must not bring back its 64.6.
  await arrive()
  await expect.element(amount).toHaveValue('281.05')
})

test('rebates that were used elsewhere meanwhile are proposed anew after the refusal', async () => {
  const standin = await openForm('new', { goods: { 青麦湾特一粉: 80 } })
  const { book } = standin.world
  const amount = page.getByLabelText('面粉销售折扣')
  await expect.element(amount).toHaveValue('1606.85')
  const open = openRebates(book, '0881230300')['type-flour']
  // A rebate with more than 100 left, so that the whole deduction below fits into one.
  const { rebateId } = open.find(({ remain }) => Number(remain) > 100)!
  // Books another order past the open form, which still offers 1606.85 although 1506.85 is left.
  bookOrder(book, 'DD1', '500.00', [{ rebateId, price: -100 } as RebateLine])
  await askToSubmit('new')
  // A phone that comes online loads the rebates again. But while the question is open, the order must stay as the
  // dealer has read it.
  emitPhone('network', { connected: true, networkType: 'wifi' })
  await button('确定').click()
  await expect.poll(notice).toBe('返利余额不足')
  await expect.element(amount).toHaveValue('1506.85')

  // From now on a larger share of each order must be paid in money. An open form doesn't know this yet.
  standin.world.orderMinPay = 0.9
  // Holds the request for the share, so the form learns of the refusal before it knows the new
  // limit.
  const arrive = holdAnswer(standin, sharePath)
  await submit('new')
  await expect.poll(notice).toBe('返利金额超过可用比例')
  // The new share comes while the dealer reads the question again. The balances that are asked for then get lost.
  await askToSubmit('new')
  await arrive()
  standin.fail(balancePath, { network: true, times: 2 })
  await button('确定').click()
  // The new share must lower the amount even though the balances were lost. Otherwise the next
  // submission would be refused again.
  await expect.element(amount).not.toHaveValue('1506.85')
  await submit('new')
  await expect.poll(question).toContain('提交订单成功')
})

test('a form that the dealer has left tells him nothing of its rebates', async () => {
  const standin = await openForm('new')
  await page.getByLabelText('面粉销售折扣').fill('900')
  // The answer leaves 5 where 900 was typed, a difference that an open form might have to report.
  // It is held until the form is closed.
  standin.fail(balancePath, {
    code: 0,
    res: { 'type-flour': { sumMoney: 5, list: [{ rebateId: 'r', remain: 5 }] } },
  })
  const arrive = holdAnswer(standin, balancePath)
  emitPhone('network', { connected: true, networkType: 'wifi' })
  await expect.poll(() => standin.asked(balancePath)).toHaveLength(2)
  closePage()
  await expect.poll(stack).toEqual([list])
  await arrive()
  expect(question()).toBeUndefined()
})

test('discount materials that never came are asked for again: what is shown is deducted', async () => {
  const standin = await openForm('copy', {
    // Set before the start, when the app first asks for both. After two failures the share falls
    // back to 0.6, and submitting asks for the materials a third time.
    before: ({ fail }) =>
      [materialPath, sharePath].forEach((path) => fail(path, { network: true, times: 2 })),
  })
  expect(globalData.orderMinPay).toBe(0.6)
  // With the flour rebate emptied, the one left on screen is the 500 that must be deducted.
  await page.getByLabelText('面粉销售折扣').fill('')
  await submit('copy')
  await expect.poll(question).toContain('提交订单成功')
  expect(standin.asked(materialPath)).toHaveLength(3)
  expect(standin.world.orders[0].rebates.map(({ code, price }) => [code, price])).toEqual([['9903', -500]])
})

test('an amount that the dealer typed is deducted, though the balances and a discount material come after it', async () => {
  const noodles = '1001DS1000000000FKRI'
  const standin = await openForm('new', { goods: { 青麦湾特一粉: 40, 青麦湾清水挂面: 7 } })
  const [flour, sheets] = ['面粉销售折扣', '挂面+面片销售折扣'].map((name) => page.getByLabelText(name))
  await flour.fill('45')
  // Removes one material as if it had never come, so the reload caused by the network event has to
  // ask for it.
  delete globalData.rebateMaterialMap[noodles]
  const arrive = holdAnswer(standin, materialPath)
  emitPhone('network', { connected: true, networkType: 'wifi' })
  await expect.poll(() => standin.asked(materialPath)).toHaveLength(2)
  // Typed while the material is still missing. Its arrival must neither replace the amount nor
  // keep it from being deducted.
  await sheets.fill('20')
  await arrive()
  await expect.poll(() => globalData.rebateMaterialMap).toHaveProperty(noodles)
  await expect.element(sheets).toHaveValue('20')
  await submit('new')
  await expect.poll(question).toContain('提交订单成功')
  expect(standin.world.orders[0].rebates.map(({ price }) => price)).toEqual([-45, -20])
})

test('an order that is changed past its arrival day is not sent', async () => {
  // Months count from zero, so this is 1 March 2027, 23:50. The vehicle comes on 2 March, and 24.5
  // hours later it is 3 March, 00:20.
  const standin = await openForm('modify', { now: new Date(2027, 2, 1, 23, 50) })
  await askToSubmit('modify')
  // The vehicle was to come on the next day. The clock moves on to the day after.
  moveClock(24.5 * 3600_000)
  // The question was asked while the day was still valid, so the date has to be checked again on
  // confirmation.
  await button('确定').click()
  await expect.poll(notice).toBe('到厂日期已过，不能再修改')
  expect(posts(standin, 'modify')).toEqual([])
})

test('a refused order leads to the row that is missing, also to one that appears while he confirms', async () => {
  let arrive = () => {}
  const standin = await openForm('new', {
    goods: { 青麦湾面包预拌粉: 1 },
    isEmpty: true,
    // Until this answer comes, the form has no row for the transport. Holding it makes the row
    // appear at the worst moment, while the question is open.
    before: (one) => (arrive = holdAnswer(one, '/AssistantToOrder/v1/isInnerCustomer')),
  })
  const faulty = () => document.querySelector<HTMLElement>('[data-faulty]')?.dataset.row
  // The notice names the problem and `data-faulty` marks the row; both must agree.
  const refused = async (text: string, row: string) => {
    await button('提交订单').click()
    await expect.poll(notice).toBe(text)
    expect(faulty()).toBe(row)
  }
  // The checks run in a fixed order: time, vehicle, then the limit on rebates. Each step below
  // mends one and meets the next.
  moveClock(1000)
  await refused('请选择到厂时间', '到厂时间')
  await pick('到厂时间')
  // Filling in the row removes its mark at once, without another submission.
  expect(faulty()).toBeUndefined()
  await refused('请填写车牌信息', '车牌号')
  await pick('历史车牌')
  await refused('您的集团一部挂面基金+集团一部面粉基金最多使用95元', '集团一部挂面基金')
  await page.getByLabelText('集团一部挂面基金').fill('19.5')

  await askToSubmit('new')
  arrive()
  await expect.element(button(/^运输方式/)).toBeInTheDocument()
  // Confirming checks the rows again, so an order that was complete when the question came up is
  // still stopped.
  await button('确定').click()
  await expect.poll(notice).toBe('请选择运输方式')
  expect([faulty(), posts(standin, 'new')]).toEqual(['运输方式', []])
})

test.each([
  ['copy', `${orderPath}copy`, retry],
  ['new', `${orderPath}form`, () => pick('开票单位')],
] as const)('a %s order whose data did not come gets them at a tap', async (kind, path, tap) => {
  const { factory } = forms[kind]
  // Opened without `openForm`, which would wait for rebates that can't come. The factory is passed
  // under both spellings, so one query serves both forms.
  const standin = await openScreen(
    forms[kind].path,
    { id: '100003', factorycode: factory, factoryCode: factory, goodslist: [] },
    { before: ({ fail }) => fail(path, { network: true, times: 1 }), dealer: { isShowPrice: '0' } },
  )
  await expect.poll(notice).toBe('请求超时')
  await tap()
  // The balances are asked for only after the order's data is there, so this shows that the tap
  // fetched it.
  await expect.poll(() => standin.asked(balancePath)).not.toHaveLength(0)
  await expect.poll(text).not.toContain('正在玩命加载')
  // This dealer may not see prices, so no currency sign may appear, not even after the recovery.
  expect(text()).not.toMatch(/[¥￥]/)
})

test.each([forms.new.path, 'pages/order/nonlocalconfirm/nonlocalconfirm'])(
  '%s: who taps while his companies are on their way gets them',
  async (path) => {
    let arrive = async () => {}
    const standin = await openScreen(
      path,
      { goodslist: [], factoryCode: '10021' },
      { before: (one) => (arrive = holdAnswer(one, `${orderPath}form`)) },
    )
    await expect.poll(() => standin.asked(`${orderPath}form`)).toHaveLength(1)
    // The first request is already on its way and stays good; any further one would fail. The list
    // can therefore open only if the tap waits for the first answer.
    standin.fail(`${orderPath}form`, { network: true })
    await button(/^开票单位/).click()
    await arrive()
    await expect.element(button('石家庄裕丰食品经营部')).toBeVisible()
  },
)

test('a local customer who waits past 17:00 must choose another day', async () => {
  const standin = await openForm('new', { factory: '99999', now: new Date(2027, 2, 1, 16, 50) })
  // Before 17:00 the next day is still offered.
  await expect.element(button(/^到厂日期/)).toHaveTextContent('2027-03-02')
  // Ten minutes later it is 17:00. The form is still open with a day that is no longer allowed, so
  // submitting has to check it against the clock.
  moveClock(10 * 60_000)
  await button('提交订单').click()
  await expect.poll(notice).toBe('到厂日期只能选择后天及以后日期')
  await pick('到厂日期', '2027-03-03')
  await pick('到厂时间')
  await submit('new')
  await expect.poll(() => standin.world.orders[0].order.arriveDate).toBe('2027-03-03')
})

test('a vehicle without data on file is stopped before the order, and one just filed is taken', async () => {
  const standin = await openForm('new')
  await button('字母').click()
  await page.getByRole('dialog').getByText('B', { exact: true }).click()
  await button('确定').click()
  const rest = page.getByRole('textbox', { name: '车牌号码' })
  // A new letter empties the rest of the plate, which belonged to the vehicle picked before.
  await expect.element(rest).toHaveValue('')
  await rest.fill('55555')
  moveClock(1000)
  // The check of the vehicle fails once. The order must not go out unchecked, and the next tap
  // checks again.
  standin.fail('/driver/carno/detection', { network: true, times: 1 })
  await button('提交订单').click()
  await expect.poll(notice).toBe('请求超时')
  await button('提交订单').click()
  await expect.poll(question).toContain('邢台厂区没有维护车辆档案')
  expect(feedback.questions).toHaveLength(1)
  await button('前往添加').click()
  await expect.poll(() => topPage.value?.route.path).toBe(vehiclePage)

  standin.world.vehicles.push({ ...standin.world.vehicles[0], vehicleNo: '冀B66666' })
  // The page for a new vehicle is a stub, so the test leaves the plate in the store itself, where
  // the form looks for it on return.
  store.set('carNo', '冀B66666')
  closePage()
  await expect.element(rest).toHaveValue('66666')
  await submit('new')
  await expect.poll(() => standin.world.orders[0].order.carNo).toBe('冀B66666')
  // Once used, the plate is cleared, so that it isn't put into a later order.
  expect(store.get('carNo')).toBe('')
})

test('a dealer with three-wheelers takes one of them, also when their list comes late', async () => {
  const { fail } = await openScreen(list, {}, { adjust: (world) => (world.hasTricycle = true) })
  // The form must open after the app knows about the three-wheelers, so the test waits for this
  // flag.
  await expect.poll(() => globalData.fetchesByTricycle).toBe(true)
  fail('/certificate/querySanLunCarListFromApp', { network: true, times: 1 })
  await openPage(forms.new.path, { goodslist: [], factoryCode: '10021' })
  const rest = page.getByRole('textbox', { name: '车牌号码' })
  // The plate has to come from the list, so typing stays off even when the list failed to load.
  // The tap below loads it again and takes a vehicle from it.
  await expect.element(rest).toBeDisabled()
  await button('历史车牌').click()
  await expect.element(rest).toHaveValue('30011')
})

test('a tap on the ball, not a drag, leads back to the top of a long order', async () => {
  await openForm('copy')
  const scroller = screen().element().querySelector('.page-scroll')!
  scroller.scrollTop = 900
  const ball = button('回到顶部')
  await userEvent.dragAndDrop(ball, screen(), { targetPosition: { x: 200, y: 300 } })
  // Dragging may shift the page a little, so the test asks only that it stays near 900. The tap
  // must then reach exactly 0.
  expect(scroller.scrollTop).toBeGreaterThan(800)
  await ball.click()
  expect(scroller.scrollTop).toBe(0)
})
