/*
 * Drives the forms for a new, a copied and an edited delivered order in a browser, with the
 * standin answering as the server. openForm lays a form over the order list with its faults
 * already armed; fillIn, send and submit then act as the dealer does, and posts reads back what
 * was sent to the save path of that form. The standin's world is live: tests change it in mid-run
 * to see how the form reacts, and look in it afterwards for the stored order. Midnight and the
 * delays before a page closes are reached with moveClock instead of real waiting.
 */
import { factories } from '@standin/factories'
import type { Fault, Standin } from '@standin/index'
import { sampleWorld } from '@standin/world'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { noteChange } from '@/app/changes'
import { globalData } from '@/app/globalData'
import { loginPath } from '@/features/signin/login'
import { nextMonth } from '@/features/orders/delivered/deliveryDays'
import { openOrderForm, orderEntry } from '@/features/orders/orderEntryList'
import { emitPhone } from '@/platform/browserPhone'
import { moveClock } from '@/platform/clock'
import { closePage, openPage, topPage } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import {
  button,
  notice,
  openScreen,
  pick,
  question,
  retry,
  retryButton,
  stack,
  text,
} from '../support/openScreen'
import { startApp } from '../support/startApp'
import { stubPages } from '../support/stubPages'

const list = 'pages/order/orderlist/orderlist'
const newGoods = 'pages/order/newgoods/newgoods'
const editNewGoods = 'pages/order/editnewgoods/editnewgoods'
const addressBook = 'secondPages/deliveryAddress/addressList'
const orderPath = '/AssistantToOrder/v1/order/'
// The list beneath the forms is the one page that gets a stub. The address book and the pages that
// ask about new goods stay real, because tests tap through them.
stubPages((path) => path === list)

/**
 * A new and a copied order share a save path, while an edit has its own. That is why posts needs
 * the kind of form to find the right requests.
 */
const forms = {
  new: { path: 'pages/order/nonlocalconfirm/nonlocalconfirm', save: `${orderPath}save` },
  copy: { path: 'pages/order/copyorder/copyorder', save: `${orderPath}save` },
  edit: { path: 'secondPages/order/editorder/editorder', save: `${orderPath}updateDpbill` },
}
type Kind = keyof typeof forms

interface Options {
  /** The goods of a new order: their names and quantities. */
  goods?: Record<string, number>
  /**
   * Keyed by request path. They are armed after the list has opened and before the form does, so
   * the first requests of the form already meet them.
   */
  faults?: Record<string, Fault>
  factory?: string
  now?: Date
}

/** Opens a form over the list of the dealer's orders. */
async function openForm(kind: Kind, options: Options = {}) {
  const { goods = { 青麦湾特一粉: 2 }, faults = {}, factory = '99999', now } = options
  const standin = await openScreen(list, {}, { factory, now })
  for (const [path, fault] of Object.entries(faults)) standin.fail(path, fault)
  // Goods are looked up by factory and exact name together. A name that this factory does not sell
  // yields undefined, which the `!` hides from the type checker.
  const { goods: sold } = standin.world
  const goodslist = Object.entries(goods).map(([name, count]) =>
    orderEntry(
      sold.find((one) => one.factoryCode === factory && one.name === name)!,
      count,
    ),
  )
  // A new order is handed its lines, while a copy and an edit are handed the id of a stored order.
  // For those two the goods option therefore has no effect.
  await openPage(forms[kind].path, kind === 'new' ? { goodslist } : { id: '100001', code: 'DD100001' })
  return standin
}

const stock = page.getByRole('textbox', { name: '客户库存' })
/**
 * Gives undefined until a total is on the page, so it can be polled. The amount stays text, which
 * means that the two decimals are compared as well.
 */
const total = () => /总金额¥([\d.]+)/.exec(text())?.[1]

/** Fills in the fields that every order needs, and that a copied order leaves empty. */
async function fillIn(custStock = '12.34567') {
  // The default has more decimals than an order keeps: 12.34567 is saved as 12.346.
  await stock.fill(custStock)
  // The button's name also holds the chosen day, hence the pattern for its beginning. The dialog
  // is confirmed as it opens, which takes the first day on offer.
  await button(/^预发货日期/).click()
  await button('确定', page.getByRole('dialog')).click()
}

async function send() {
  await button('提交订单').click()
  // The date dialog has a button 确定 too. Waiting for the question makes sure that the next tap
  // answers this one.
  await expect.poll(question).toBe('确定要提交订单吗？')
  await button('确定').click()
}

async function submit(kind: Kind) {
  // An edit opens with the stock and the date of the stored order, so filling them in would hide
  // whether they were kept.
  if (kind !== 'edit') await fillIn()
  await send()
}

/**
 * Returns the bodies in the order of sending. Tests check the length of this list to prove that an
 * order went out once.
 */
const posts = (standin: Standin, kind: Kind) =>
  standin.asked(forms[kind].save).map(({ body }) => body as Record<string, string>)

test('a new order is saved with what the dealer saw and filled in', async () => {
  const goods = { 青麦湾特一粉: 2, 青麦湾购物袋: 50, 青麦湾龙须挂面: 3 }
  const standin = await openForm('new', { goods })
  await button(/王裕丰/).click()
  await button(/正定门市部/).click()
  await pick('开票单位', '石家庄裕丰食品经营部')
  await pick('发票类型', '增值税普通发票')
  await page.getByRole('textbox', { name: '超三个月库存' }).fill('0.5吨饺子粉')
  await page.getByRole('checkbox', { name: /发海运/ }).click()
  await page.getByRole('radio', { name: '广州南沙港' }).click()
  // Takes the flour from 2 pallets to 3. A pallet holds 40 bags of 25 kilograms, so the order has
  // 120 bags and 3000 kilograms of it.
  await button('增加').first().click()
  await page.getByRole('article', { name: '龙须挂面' }).getByRole('textbox').fill('2.5')
  // 120 bags at 82 are 9840.00, 50 shopping bags at 2.2 are 110.00 and 2.5 boxes at 65.52 are
  // 163.80, together 10113.80. Waiting for this sum also ensures that the typed 2.5 has been taken
  // in before the order is sent.
  await expect.poll(total).toBe('10113.80')
  await submit('new')
  await expect.poll(notice).toBe('提交成功')

  // The order travels as JSON text inside one field of the body, so it is split off and parsed
  // separately. The remaining fields are compared with toEqual, which lets no additional field
  // slip in.
  const [{ orderJson, ...fields }] = posts(standin, 'new')
  expect(fields).toEqual({
    customerCode: '0881230300',
    staffUser: '13912345678',
    orderSource: '5',
    canBuy: 'false',
    saleType: '0',
    factoryCode: '99999',
  })
  const { order, items } = JSON.parse(orderJson)
  // Some names occur both here and in the body around it, with different values: orderSource is 3
  // here and 5 outside, and customerCode follows the chosen 开票单位 here but not outside. num counts
  // the three lines, not the units. The weight is 3000 kilograms of flour and 30 of noodles,
  // written in tonnes once as text and once as a number; the shopping bags add nothing.
  expect(order).toEqual({
    orderSource: '3',
    address: '石家庄市正定县燕赵南大街206号 裕丰粮油',
    tel: 13712345678,
    totalPrice: '10113.80',
    num: 3,
    customerName: '石家庄裕丰食品经营部',
    customerCode: '0881230301',
    receiptDate: nextMonth().start,
    custStock: '12.346',
    custExpiredProd: '0.5吨饺子粉',
    memo: '',
    totalWeight: '3.030',
    weight: 3.03,
    transport: 'sea-02',
    invoiceType: 0,
    orderType: '2',
  })
  // Pallets do not appear in the saved lines. assistNum counts bags, 3 times 40 for the flour, and
  // half a box of noodles stays a fraction.
  expect(items).toMatchObject([
    {
      pkMaterial: 'pk-0201019901',
      code: '0201019901',
      paper: '1',
      price: 82,
      masterUnitName: '公斤',
      masterNum: '3000.000',
      assistUnitName: '袋',
      measRate: 25,
      assistNum: 120,
    },
    { paper: '0', price: 2.2, assistNum: 50 },
    { paper: '0', price: 65.52, masterNum: '30.000', assistNum: 2.5 },
  ])
})

test.each<Kind>(['new', 'copy', 'edit'])(
  'the %s order stays at its factory, though another has become the current one above it',
  async (kind) => {
    const standin = await openForm(kind)
    // The form must have finished loading before the current factory changes. Otherwise the test
    // could not tell a late read of globalData from a slow start.
    await expect.poll(total).toBeTruthy()
    globalData.factory = { code: '10035', name: '满洲里麦湾粮油有限公司', saleType: 0 }
    await submit(kind)
    await expect.poll(notice).toBe('提交成功')
    // A form that looked up the current factory when saving would send 10035 here.
    const [{ factoryCode, orderJson }] = posts(standin, kind)
    expect([factoryCode, JSON.parse(orderJson).order.orderType]).toEqual(['99999', '2'])
  },
)

test('goods are ordered from the factory that sells them, whichever is the current one', async () => {
  const standin = await openScreen(list, {}, { factory: '10035' })
  const { goods, dealer } = sampleWorld()
  const seller = dealer.factoryAndSale!.find(({ code }) => code === '99999')!
  // The seller is passed along explicitly, while the current factory is 10035. The call is not
  // awaited; the locators in submit wait until the form is there.
  openOrderForm(
    [
      orderEntry(
        goods.find(({ factoryCode }) => factoryCode === '99999')!,
        2,
      ),
    ],
    seller,
  )
  await submit('new')
  await expect.poll(notice).toBe('提交成功')
  // The seller's sale type 2 goes into the request for the form's data, yet the order itself is
  // saved with sale type 0.
  expect(standin.asked(`${orderPath}form`)[0].body).toMatchObject({ saleType: 2 })
  expect(standin.asked('/orderAssistant/v1/balance/query')[0].body).toMatchObject({ corpCode: '99999' })
  const [saved] = posts(standin, 'new')
  expect(saved).toMatchObject({ factoryCode: '99999', saleType: '0' })
  // No invoice type was picked here, so the key is left out. The choice in the first test is sent
  // as the number 0, which must not be mistaken for a missing one.
  expect(JSON.parse(saved.orderJson).order).not.toHaveProperty('invoiceType')
})

test.each([
  // The first factory delivers by the plan of a month, the second on days that the server names.
  ['99999', '青麦湾特一粉', '2027-02-01', '2027-03-01'],
  ['10035', '麦湾草原雪花粉', '2027-02-02', '2027-02-03'],
])(
  'at %s, a day that is no longer offered after midnight is asked for again',
  async (factory, name, ...days) => {
    // Months count from 0, so this is 31 January, ten minutes before midnight. Twenty minutes
    // later it is 00:10 on 1 February: the next month is then March, and 2027-02-01 drops out of
    // the plan.
    const now = new Date(2027, 0, 31, 23, 50)
    const standin = await openForm('new', { factory, goods: { [name]: 2 }, now })
    // The address shows that the form's data has arrived.
    await expect.element(button(/王裕丰/)).toBeVisible()
    await fillIn()
    await expect.poll(text).toContain(`预发货日期*${days[0]}`)
    moveClock(20 * 60_000)
    // This notice comes from the passing of midnight alone, before the dealer taps anything.
    await expect.poll(notice).toBe('预发货日期超出可选范围')
    await button('提交订单').click()
    // The day was not just reported but also removed, so the form now treats it as missing.
    await expect.poll(notice).toBe('请输入预发货日期')
    await submit('new')
    await expect.poll(notice).toBe('提交成功')
    // A newly saved order stands first in the world's orders.
    expect(standin.world.orders[0].order).toMatchObject({ receiptDate: days[1] })
  },
)

test('an address that was deleted above the form gets no order; one that was corrected counts as it is now', async () => {
  const standin = await openForm('new')
  const { addresses } = standin.world
  // Imitates a visit to the address book. The change is made and announced while the form is
  // covered, so what the form shows after closePage has to come from reading the addresses again.
  const comeBackFrom = async (change: () => void) => {
    await openPage(addressBook)
    change()
    noteChange('addresses')
    closePage()
  }
  await expect.element(button(/王裕丰/)).toBeVisible()
  // The chosen address stays chosen and takes on the new number.
  await comeBackFrom(() => (addresses[0].tel = 13900000000))
  await expect.element(button(/王裕丰 13900000000/)).toBeVisible()

  // The request that follows the deletion is lost once. The form must not fall back on the deleted
  // address, and the retry has to reveal that it is gone.
  standin.fail(`${orderPath}form`, { network: true, times: 1 })
  await comeBackFrom(() => addresses.shift())
  await fillIn()
  await retry()
  // The next address in the book is not chosen silently in its place.
  await expect.element(button('请选择送货地址')).toBeVisible()
  await button('提交订单').click()
  await expect.poll(notice).toBe('请选择送货地址')
  await button('请选择送货地址').click()
  await button(/李建国/).click()
  // Uses send, not submit: the stock and the date were filled in before the retry and must have
  // survived it.
  await send()
  await expect.poll(notice).toBe('提交成功')
  expect(standin.world.orders[0].order).toMatchObject({ tel: 13612345678 })
})

test('a dealer without an address is led to where he adds one', async () => {
  // The empty answer is given once, so the second request finds the addresses of the world.
  const standin = await openForm('new', { faults: { [`${orderPath}form`]: { code: 0, res: {}, times: 1 } } })
  await button('暂无收货地址').click()
  await expect.poll(stack).toEqual([list, forms.new.path, addressBook])
  noteChange('addresses')
  closePage()
  await expect.element(button(/王裕丰/)).toBeVisible()
  // One request at the opening and one after the announced change, and no more.
  expect(standin.asked(`${orderPath}form`)).toHaveLength(2)
})

// Each row: the form, the server's answer, what the dealer reads, and where he is then. `stays` means on the form,
// `back` at the list below, `list` at a new list.
test.each<[Kind, Fault, string, 'stays' | 'back' | 'list']>([
  ['new', { code: 0, res: { benefitInfo: { showGifts: [{}] } } }, '提交成功', 'list'],
  ['new', { code: 2, msg: '超出计划', res: { msg: '内部' } }, '超出计划', 'stays'],
  ['new', { code: 7 }, '商品价格有误不允许购买，请联系业务员！', 'stays'],
  ['new', { code: 3 }, '下单失败', 'stays'],
  ['new', { code: 4, msg: '账户已冻结' }, '账户已冻结', 'list'],
  ['new', { network: true }, '请求超时，订单可能已提交，请先查看订单', 'list'],
  ['copy', { code: 0 }, '提交成功', 'list'],
  ['copy', { code: 2, msg: '失败', res: { msg: '库存不足' } }, '库存不足', 'stays'],
  ['copy', { status: 500 }, '下单失败', 'list'],
  ['edit', { code: 0 }, '提交成功', 'back'],
  ['edit', { code: 4 }, '请求出错', 'stays'],
  ['edit', { code: 3 }, '商品价格有误不允许购买，请联系业务员！', 'stays'],
  ['edit', { code: 2, msg: '订单已审核' }, '订单已审核', 'stays'],
  ['edit', { network: true }, '请求超时', 'list'],
])('%s order, answer %j', async (kind, fault, message, end) => {
  const standin = await openForm(kind)
  // The same code leads to different ends. Code 4 takes a new order away to a new list but leaves
  // an edit on its form, and code 3 is a plain failure for a new order but a wrong price for an
  // edit. The wording differs too: with code 2 a copy prefers the inner res.msg, while a new order
  // shows the outer msg.
  standin.fail(forms[kind].save, fault)
  // Has to be set before the order is sent. The answer then waits until arrive is called, which
  // opens a gap in which the back key can be tried.
  const arrive = holdAnswer(standin, forms[kind].save)
  await submit(kind)
  // Back is pressed only once the request is out; the later checks of the notice and the stack
  // show that it was ignored.
  await expect.poll(() => posts(standin, kind)).toHaveLength(1)
  emitPhone('back')
  await arrive()
  await expect.poll(notice).toBe(message)
  // When the page is about to close, the button stays disabled during the delay as well, so the
  // same order cannot be sent twice.
  if (end === 'stays') await expect.element(button('提交订单')).toBeEnabled()
  else await expect.element(button('提交订单')).toBeDisabled()
  // Long enough for every row that leaves. For the rows that stay, it proves that no closing is
  // still pending.
  moveClock(4000)
  await expect.poll(stack).toEqual(end === 'stays' ? [list, forms[kind].path] : [list])
  // A new list opens with the orders that wait for review.
  if (end !== 'stays') expect(topPage.value?.query).toEqual(end === 'list' ? { typeSelected: '0' } : {})
  expect(posts(standin, kind)).toHaveLength(1)
  // After a refusal the dealer is still on the form. Now that the answer has come, he can leave it.
  if (end !== 'stays') return
  emitPhone('back')
  await expect.poll(stack).toEqual([list])
})

test.each<[Kind, string, object]>([
  ['new', newGoods, { saleType: '0' }],
  ['copy', editNewGoods, { saleType: '0' }],
  ['edit', editNewGoods, { orderId: '100001' }],
])(
  'goods that are new to the dealer: the %s order goes out again once he agrees',
  async (kind, asking, fields) => {
    const standin = await openForm(kind)
    // Compared twice: the first request must store nothing, and an edit must not add an order even
    // when it goes through.
    const before = standin.world.orders.length
    await button(/^订单备注/).click()
    // The order is stored with 首购 alone as its remark, without the emoji.
    await page.getByRole('textbox', { name: '订单备注' }).fill('首购🎁')
    await button('完成').click()
    // On a page above the form, the dealer has changed the current factory.
    globalData.factory = { code: '10035', name: '', saleType: 0 }
    await submit(kind)
    // The page that asks has replaced the form and does not lie on top of it, so the list comes
    // next once the order is through.
    await expect.poll(stack).toEqual([list, asking])
    expect(standin.world.orders).toHaveLength(before)
    await button('确认').click()
    await expect.poll(notice).toBe('提交成功')
    const [first, second] = posts(standin, kind)
    // The second request repeats the first and differs in canBuy and the listed fields. Its
    // factoryCode must therefore still be that of the form, although globalData now names another
    // factory.
    expect(second).toMatchObject({ ...first, ...fields, canBuy: 'true' })
    expect(standin.world.orders).toHaveLength(kind === 'edit' ? before : before + 1)
    expect(standin.world.orders.find(({ order }) => order.memo === '首购')).toBeDefined()
    moveClock(1500)
    await expect.poll(stack).toEqual([list])
    expect(topPage.value?.query).toEqual(kind === 'edit' ? {} : { typeSelected: '0' })
  },
)

test('an order goes by sea from one of the first stations, and only while that is offered', async () => {
  // With times set to 1 the request is lost once and the retry succeeds. It is used for the volume
  // first and for the stations later.
  const lost: Fault = { network: true, times: 1 }
  const standin = await openForm('new', {
    goods: { 青麦湾特一粉: 2, 青麦湾购物袋: 50 },
    faults: { [`${orderPath}getUnitvolume`]: lost },
  })
  await retry()
  // Armed only now, because the stations are requested when the box is ticked.
  standin.fail('/orderAssistant/v1/balance/getRailroadInfo', lost)
  const sea = page.getByRole('checkbox', { name: /发海运 你当前货物的体积3.128立方米/ })
  await sea.click()
  await retry()
  await page.getByRole('radio', { name: '汕头广澳港' }).click()
  await fillIn('0')
  await button('提交订单').click()
  // The tap on 汕头广澳港 did not count as a choice, so the order is refused as if no station had been
  // picked.
  await expect.poll(notice).toBe('请选择发海运方式')
  await page.getByRole('radio', { name: '宁波北仑港' }).click()
  // Without the flour the offer of sea transport disappears, although a station is already chosen.
  await button('删除 青麦湾特一粉').click()
  await expect.element(sea).not.toBeInTheDocument()
  await send()
  await expect.poll(notice).toBe('提交成功')
  // The station chosen earlier must not be sent along once the offer is gone, so transport is
  // empty. A stock of 0 is a real entry and becomes 0.000.
  expect(standin.world.orders[0].order).toMatchObject({
    transport: '',
    custStock: '0.000',
    custExpiredProd: '',
  })
})

test('a copy takes over where the order went, not when, and favourites join it at the top', async () => {
  const standin = await openForm('copy')
  const rows = () =>
    page
      .getByRole('article')
      .elements()
      .map((row) => row.getAttribute('aria-label'))
  // The copied order has a single line worth 8950.00. The favourite adds one pallet, 40 bags at 82
  // or 3280.00, which makes 12230.00.
  await expect.poll(total).toBe('8950.00')
  expect(text()).toContain('发票类型增值税专用发票')
  // The invoice type came along with the copy, but the stock describes the day of the old order
  // and has to be entered afresh.
  await expect.element(stock).toHaveValue('')
  await button('点击加入 青麦湾特一粉').click()
  await expect.poll(total).toBe('12230.00')
  expect(rows().slice(0, 2)).toEqual(['青麦湾特一粉', '青麦湾高筋特精粉'])
  await button('删除 青麦湾特一粉').click()
  await button('删除 青麦湾高筋特精粉').click()
  await button('提交订单').click()
  await expect.poll(notice).toBe('请选择下单商品')
  // An order without lines is refused before anything is sent.
  expect(posts(standin, 'copy')).toEqual([])
})

test('a change of an order whose address is gone asks for another one', async () => {
  const { world } = await openScreen(list, {}, { factory: '99999' })
  // The order holds its address as text, and this text matches no entry of the address book. It
  // has to be changed before the form opens, which is why openForm is not used here.
  world.orders.find(({ id }) => id === '100001')!.order.address = '石家庄市长安区粮食市场3号'
  await openPage(forms.edit.path, { id: '100001', code: 'DD100001' })
  await button('提交订单').click()
  await expect.poll(notice).toBe('请选择送货地址')
})

test('a change begins with all that the order says, and replaces it', async () => {
  const standin = await openForm('edit')
  const { orders } = standin.world
  const stored = orders.find(({ id }) => id === '100001')!
  // The spread keeps the old values even if the save writes into the same object.
  const before = { ...stored.order }
  await button('增加').click()
  await submit('edit')
  await expect.poll(notice).toBe('提交成功')
  expect(posts(standin, 'edit')[0]).toMatchObject({ orderId: '100001', factoryCode: '99999' })
  // Unlike a new order, an edit names the order by its id and sends no sale type.
  expect(posts(standin, 'edit')[0]).not.toHaveProperty('saleType')
  const { receiptDate, custStock, custExpiredProd, memo, invoiceType, address } = before
  // One more unit at 89.50 raises the total from 8950.00 to 9039.50. All the other listed fields
  // must come through the edit untouched, and the same code shows that the order was replaced.
  expect(stored.order).toMatchObject({
    ...{ receiptDate, custStock, custExpiredProd, memo, invoiceType, address },
    totalPrice: '9039.50',
    code: 'DD100001',
  })
})

test('a refused order leads to what is missing, and a stock that is no number empties its field', async () => {
  await openForm('new', { faults: { [`${orderPath}form`]: { network: true, times: 1 } } })
  // The parameter text is the expected notice and hides the imported helper of that name. The
  // first row marked as faulty must be the one that the notice speaks of.
  const refused = async (text: string, row: string) => {
    await button('提交订单').click()
    await expect.poll(notice).toBe(text)
    expect(document.querySelector<HTMLElement>('[data-faulty]')?.dataset.row).toBe(row)
  }
  // The lost form request leaves no address. The checks go on in a fixed order, first the address,
  // then the stock, then the day, so each step below mends one thing and meets the next.
  await refused('请选择送货地址', '送货地址')
  await retryButton().first().click()
  await expect.element(button(/王裕丰/)).toBeVisible()
  await stock.fill('十吨')
  await refused('请正确输入客户库存', '客户库存')
  await expect.element(stock).toHaveValue('')
  // Zero passes as a stock, so the refusal moves on to the date.
  await stock.fill('0')
  await refused('请输入预发货日期', '预发货日期')
})

test('balances that did not come are asked for at a tap; a copy shows no empty account', async () => {
  const balancePath = '/orderAssistant/v1/balance/query'
  const empty = { code: 0, res: [{ surplus: 0 }] }
  const standin = await openForm('new', { faults: { [balancePath]: { network: true, times: 1 } } })
  await expect.element(retryButton()).toBeInTheDocument()
  standin.fail(balancePath, empty)
  await retry()
  await expect.poll(text).toContain('账户余额0元')
  // This starts the app anew. The same empty balance that a new order shows as 0元 is left out of a
  // copy.
  await openForm('copy', { faults: { [balancePath]: empty } })
  // Waiting for the rebates proves that the copy has loaded; otherwise the missing 账户余额 below
  // would prove nothing.
  await expect.poll(text).toContain('返利余额挂面(销售返利)60.00元面片(销售返利)45.25元')
  expect(text()).not.toContain('账户余额')
})

test('a link opens the change of an order, which waits until the dealer is known', async () => {
  // Replaced as soon as startApp calls before. Until signIn is called, the login has no answer.
  let signIn = () => {}
  await startApp({
    adjust: (world) => (world.notice = undefined),
    before: (standin) => (signIn = holdAnswer(standin, loginPath)),
    phone: { takeLaunchArguments: async () => `/a.html?${forms.edit.path}?id=100001&code=DD100001` },
  })
  // The link opens the form as the only page, with no list beneath it, even before the login is
  // answered.
  await expect.poll(stack).toEqual([forms.edit.path])
  expect(text()).toContain('正在玩命加载')
  signIn()
  await expect.poll(total).toBe('8950.00')
})

// The rest parameter gathers each row into a list: the first gives no factory at all, the second
// one with the code -1, which counts as none.
test.each([[], [{ code: '-1', name: '', saleType: '' }]])(
  'a dealer without any factory who follows such a link is told: %j',
  async (...factoryAndSale) => {
    await startApp({
      adjust: (world) => (world.notice = undefined),
      dealer: { factoryAndSale },
      phone: { takeLaunchArguments: async () => `/a.html?${forms.edit.path}?id=100001&code=DD100001` },
    })
    await expect.poll(text).toContain('暂无可订货的厂家')
  },
)

test.each<[Fault, string]>([
  [{ code: 1, msg: '订单不存在' }, '订单不存在'],
  [
    { code: 0, res: { customerCode: '0999', subCusts: [{ code: '0881230300' }], items: [{ code: '0201' }] } },
    '此订单不属于您，不能修改',
  ],
])('what a link names may be no order of the dealer: %o', async (answer, reason) => {
  // The answer is given once, so the retry reaches the real order. In the second row the dealer's
  // own code stands among subCusts, but customerCode is another one, and that decides.
  await openForm('edit', { faults: { [`${orderPath}copy`]: { ...answer, times: 1 } } })
  await expect.poll(text).toContain(reason)
  expect(button('提交订单').elements()).toEqual([])
  await retry()
  await expect.poll(total).toBe('8950.00')
})

test('who has chosen no factory yet chooses one before his order is changed', async () => {
  const { asked } = await startApp({
    adjust(world) {
      world.notice = undefined
      world.dealer.factoryAndSale = factories.filter(({ saleType }) => saleType !== 2)
    },
    dealer: { custFlag: '' },
  })
  await openPage(forms.edit.path, { id: '200005', code: 'DD200005' })
  // Closing the chooser without a choice leaves the form waiting, and the retry brings the chooser
  // back.
  await button('关闭').click()
  await retry()
  await button('满洲里麦湾粮油有限公司').click()
  await expect.element(button('提交订单')).toBeVisible()
  // A single request, with the factory just chosen: nothing was asked for while no factory was
  // known.
  expect(asked(`${orderPath}copy`).map(({ query }) => query.factoryCode)).toEqual(['10035'])
})
