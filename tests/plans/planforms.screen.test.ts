/*
 * Drives three forms that send a plan (new, copied, confirmed) in a browser against the `standin`
 * server. The tests check both what the dealer reads on the page and what reaches the save path.
 * `openForm` puts a form over the calendar, `send` fills in what that form still needs and submits
 * it, and `posts` reads back the saved bodies. The app's clock is moved by hand, so notices and
 * delayed closings follow `moveClock`. The tests share `forms`, so one that changes it has to put
 * it back.
 */
import type { Fault, Standin } from '@standin/index'
import type { World } from '@standin/world'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { globalData } from '@/app/globalData'
import { emitPhone } from '@/platform/browserPhone'
import { moveClock } from '@/platform/clock'
import { closePage, openPage } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, question, retry, retryButton, stack, text } from '../support/openScreen'

/**
 * The page that lies under the forms. The checks of `stack` use it to tell whether a form has
 * closed.
 */
const calendar = 'secondPages/fuProductReport/fuReportIndex'
const savePath = '/AssistantToOrder/v1/order/save'
const sitePath = '/customersite/v1/siteprice/list'
/**
 * `Date` counts months from 0, so this is 10 March 2027, 10:00 local time.
 */
const now = new Date(2027, 2, 10, 10)

/**
 * The code carries `pk-` here, while the new plan is expected to go out with plain `0881230301`.
 */
const unit = { customerCode: 'pk-0881230301', customerName: '石家庄裕丰食品经营部' }
/**
 * Keyed by kind, so that `openForm`, `send` and the table of failures name a form in the same way.
 * `month` holds a full day: 2027-04-20 comes back as the `receiptDate` of the new plan.
 */
const forms = {
  new: { path: 'secondPages/fuProductReport/addReport', query: { month: '2027-04-20', ...unit } },
  copy: { path: 'secondPages/fuProductReport/fuCopyOrder', query: { id: '300003' } },
  confirm: {
    path: 'pages/order/fuconfirm/fuconfirm',
    query: {
      id: '300005',
      factory: '99999',
      ordercode: 'DD300005',
      receiptdate: '2027-03-15',
      plandate: '2027-03-14',
      saleType: 2,
    },
  },
}
type Kind = keyof typeof forms

/** Opens a form over the plan calendar, for one of its companies. The form must work without a current factory. */
async function openForm(kind: Kind, code = '99999', options = {}) {
  // `options` is spread last, so a caller can replace the factory or the time as well as add
  // `adjust`.
  const standin = await openScreen(calendar, {}, { factory: '99999', now, ...options })
  // The calendar has to show its totals before the factory is cleared, so that only the form has
  // to do without one.
  await expect.poll(text).toContain('合计共')
  globalData.factory = null
  const seller = { code, name: '河北青麦湾集团', saleType: 2 }
  await openPage(forms[kind].path, { ...forms[kind].query, seller })
  await expect.poll(total).not.toBe('0.00')
  return standin
}

/**
 * Gives the digits as text, such as '62440.00', or `undefined` while the page shows no total.
 */
const total = () => /总金额¥([\d.]+)/.exec(text())?.[1]
/**
 * Pairs of name and count in page order. Counts are strings, because they are read from the
 * inputs.
 */
const counts = () =>
  [...document.querySelectorAll('.line-card')].map((card) => [
    card.querySelector('h3')!.textContent,
    card.querySelector('input')!.value,
  ])
/**
 * In the order of sending. `orderJson` inside a body is JSON text of its own, which the tests
 * parse a second time.
 */
const posts = ({ asked }: Standin) => asked(savePath).map(({ body }) => body as Record<string, string>)

async function send(kind: Kind) {
  // The confirm form refuses to submit without a way of transport. The other two get a customer
  // stock, and the 8 goes out as '8.000'.
  if (kind === 'confirm') await page.getByRole('checkbox', { name: '汽运' }).click()
  else await page.getByRole('textbox', { name: '客户库存' }).fill('8')
  if (kind === 'copy') {
    // Opens the date picker and takes the day it offers. For the copy that becomes 2027-04-01.
    await button(/^预发货日期/).click()
    await button('确定', page.getByRole('dialog')).click()
  }
  await button('提交订单').click()
  await expect.poll(question).toBe('确定要提交订单吗？')
  // Returns without waiting for the answer, so that callers can hold it back or let it fail and
  // then check the outcome themselves.
  await button('确定').click()
}

test('a new plan begins with what was ordered before, for the day and the unit of the calendar', async () => {
  const standin = await openForm('new')
  const [first, second] = counts()
  expect([first, second]).toEqual([
    ['青麦湾特一粉', '2'],
    ['青麦湾特精粉', '10'],
  ])
  // A tap on suggested goods adds one to their line. Goods that have no line yet get one at the end.
  await button('点击加入 青麦湾特一粉').click()
  moveClock(1000)
  await button('点此查看更多 ==》').click()
  await button('挂面').click()
  await button('点击加入 青麦湾龙须挂面').click()
  closePage()
  await expect.poll(() => counts().pop()).toEqual(['青麦湾龙须挂面', '1'])
  // The line began with 2, and the single tap made it 3 without adding a second line.
  expect(counts()[0]).toEqual(['青麦湾特一粉', '3'])

  const field = page.getByRole('article', { name: '青麦湾龙须挂面' }).getByRole('textbox')
  await field.fill('0')
  await expect.poll(notice).toBe('请输入有效商品数量')
  // Decimals are cut off, not rounded: 4.9 goes out as `assistNum` 4.
  await field.fill('4.9')
  await send('new')
  await expect.poll(notice).toBe('提交成功')
  // Splits the order from the plain form fields around it, whose values are strings, even 'false'.
  const [{ orderJson, ...fields }] = posts(standin)
  expect(fields).toMatchObject({ saleType: '0', factoryCode: '99999', canBuy: 'false' })
  const { order, items } = JSON.parse(orderJson)
  expect(order).toMatchObject({
    ...{ customerCode: '0881230301', receiptDate: '2027-04-20', custStock: '8.000', orderType: '2' },
    totalPrice: total(),
  })
  // `toMatchObject` passes over extra properties, so the absence of this one needs its own check.
  expect(order).not.toHaveProperty('custExpiredProd')
  // The goods added last are the last item. 4 pieces make a `masterNum` of 48.00, which is 12 for
  // each piece.
  expect(items.pop()).toMatchObject({ assistNum: 4, masterNum: '48.00', price: 65.52 })
  // The form closes itself some time after the success notice, which leaves the calendar alone on
  // the stack.
  moveClock(1500)
  await expect.poll(stack).toEqual([calendar])
  // One request came from opening the calendar. The second shows that it loads its days again
  // after a plan was sent.
  await expect
    .poll(() => standin.asked('/AssistantToOrder/v1/getOrderAndActualOrderOfEveryDay'))
    .toHaveLength(2)
})

test('what was added before the earlier goods came stays', async () => {
  const standin = await openScreen(calendar, {}, { factory: '99999', now })
  // Only the first request fails, so the form stands without the earlier goods when the tap adds a
  // line, and `retry` then brings them.
  standin.fail('/product/v1/goods/getOrderGoodsByHistory', { network: true, times: 1 })
  await openPage(forms.new.path, forms.new.query)
  await button('点击加入 青麦湾特精粉').click()
  await retry()
  await expect.poll(counts).toHaveLength(5)
  // The tapped goods keep their place at the end and their count of 1, although the list has come
  // in before them.
  expect(counts().pop()).toEqual(['青麦湾特精粉', '1'])
})

test('earlier goods that come while the dealer is asked are no part of what he sends', async () => {
  const standin = await openScreen(calendar, {}, { factory: '99999', now })
  // Keeps the answer back until `arrive` is called, which lets the test choose the moment at which
  // the goods come in.
  const arrive = holdAnswer(standin, '/product/v1/goods/getOrderGoodsByHistory')
  await openPage(forms.new.path, forms.new.query)
  await button('点击加入 青麦湾特精粉').click()
  await page.getByRole('textbox', { name: '客户库存' }).fill('8')
  await button('提交订单').click()
  await expect.poll(question).toBe('确定要提交订单吗？')
  // The goods arrive between the question and the dealer's yes. The form then shows five lines,
  // but the order must hold just the one he was asked about.
  arrive()
  await expect.poll(counts).toHaveLength(5)
  await button('确定').click()
  await expect.poll(notice).toBe('提交成功')
  const { order, items } = JSON.parse(posts(standin)[0].orderJson)
  expect(order).toMatchObject({ num: 1, totalPrice: '3460.00' })
  expect(items).toHaveLength(1)
})

test('the copy of a plan belongs to the plan company, and new goods come first', async () => {
  // The calendar was opened for company 99999 and the form for 88888888. The requests and the
  // order below must name the second.
  const standin = await openForm('copy', '88888888')
  await expect.poll(text).toContain('当前公司河北青麦湾集团')
  // In some browsers a page jumps when it grows above the visible part. This makes the tests' browser do the same.
  document.querySelector<HTMLElement>('#app')!.style.overflowAnchor = 'none'
  await expect.element(button('点击加入 石门雪花粉')).toBeVisible()
  const add = button('点击加入 石门雪花粉').element()
  // The new line is put in above this button and would push it down. Its position is measured
  // before the tap and again after it, and the page has to scroll along so that the two differ by
  // less than 2 pixels.
  add.scrollIntoView({ block: 'center' })
  const { top } = add.getBoundingClientRect()
  await button('点击加入 石门雪花粉').click()
  expect(counts().map(([name]) => name)).toEqual(['石门雪花粉', '青麦湾馒头专用粉'])
  await expect.poll(() => Math.abs(add.getBoundingClientRect().top - top)).toBeLessThan(2)
  await button('点此查看更多 ==》').click()
  // Takes the latest request, as the list may have been asked for before.
  await expect
    .poll(() => standin.asked('/product/v1/newgoods/list').pop()?.query.factoryCode)
    .toBe('88888888')
  closePage()
  await send('copy')
  await expect.poll(notice).toBe('提交成功')
  const [{ orderJson, factoryCode }] = posts(standin)
  expect(factoryCode).toBe('88888888')
  expect(JSON.parse(orderJson).order).toMatchObject({ receiptDate: '2027-04-01', totalPrice: total() })
})

test('a plan order ships by rail, at the prices of its station', async () => {
  const standin = await openForm('confirm')
  const rail = page.getByRole('checkbox', { name: '铁路' })
  const site = (name: string) => page.getByRole('radio', { name })
  await expect.poll(total).toBe('62440.00')
  await button('提交订单').click()
  await expect.poll(notice).toBe('请选择运输方式')
  await rail.click()
  await site('广州大朗站').click()
  await expect.poll(total).toBe('68480.00')

  // This station has no price for some of the goods, so nothing can be ordered.
  await site('成都青白江站').click()
  await expect.poll(notice).toBe('站点价格有误请联系业务员处理')
  // Gives the notice time to run out, so that the same words below have to come from the next tap.
  moveClock(3000)
  await button('提交订单').click()
  await expect.poll(notice).toBe('站点价格有误请联系业务员处理')
  expect(question()).toBeUndefined()
  moveClock(3000)
  // If the prices of a station don't come, it isn't chosen. The next tap asks for them again.
  standin.fail(sitePath, { network: true, times: 1 })
  await site('广州大朗站').click()
  await expect.poll(notice).toBe('价格计算错误，请稍后重试！')
  // The total is back at the list prices and no station is marked, so the failed choice has left
  // nothing behind.
  expect([total(), page.getByRole('radio', { checked: true }).elements()]).toEqual(['62440.00', []])
  moveClock(3000)
  await site('广州大朗站').click()
  await expect.poll(total).toBe('68480.00')

  // Another way of transport clears the chosen station. A double tap on a station chooses it, as a single tap does.
  await page.getByRole('checkbox', { name: '海运' }).click()
  await expect.poll(total).toBe('62440.00')
  // A second tap on the same transport takes it back, which is why submitting asks for one again.
  await page.getByRole('checkbox', { name: '海运' }).click()
  await button('提交订单').click()
  await expect.poll(notice).toBe('请选择运输方式')
  await rail.click()
  // Uses the element itself, because clicks through the locator are asynchronous and these two
  // must follow each other at once.
  const twice = site('广州大朗站').element() as HTMLElement
  twice.click()
  twice.click()
  await expect.poll(total).toBe('68480.00')
  moveClock(3000)
  // With the clock moved on, this counts as a tap of its own: it takes the chosen station back,
  // and the total returns to the list prices.
  await site('广州大朗站').click()
  await expect.element(site('无')).toBeChecked()
  expect(total()).toBe('62440.00')
  await site('石家庄南站').click()
  await expect.poll(total).toBe('63880.00')

  await button('提交订单').click()
  await button('确定').click()
  await expect.poll(notice).toBe('提交成功')
  const [{ orderJson, ...fields }] = posts(standin)
  expect(fields).toMatchObject({ saleType: '2', factoryCode: '99999', canBuy: 'false' })
  const { order, items } = JSON.parse(orderJson)
  // Compares the whole order, so a field that is added to it later has to be added here too.
  expect(order).toEqual({
    ...{ orderSource: '3', address: '石家庄市长安区粮食市场12号', tel: '13912345678' },
    ...{ customerName: '石家庄裕丰粮油商行', customerCode: '0881230300', memo: '' },
    ...{ totalPrice: '63880.00', num: 3, totalWeight: '30.000', weight: 30 },
    ...{ transport: 4, siteId: 'site-01', siteName: '石家庄南站' },
    ...{ arriveDate: '2027-03-15', planDate: '2027-03-14', factory: '99999' },
    ...{ ncOrderCode: 'DD300005', orderType: '2' },
  })
  // The station adds 0.05 to the old listing price: 1.92 becomes 1.970, and 40 times that is the
  // price of 78.800.
  expect(items[0]).toMatchObject({
    price: '78.800',
    listingPrice: '1.970',
    oldListingPrice: 1.92,
    assistNum: 600,
  })
  expect(standin.world.orders.find(({ id }) => id === '300005')!.state).toBe(2)
})

test.each([
  ['its own telephone', '13912345678', '13912345678'],
  ['that of an address on file, where its own is not told', undefined, 13712345678],
])('a plan of the group ships from its factory to an address that is gone, with %s', async (_, told, tel) => {
  // `openForm` reads this shared query when it opens the page, so the factory is changed before
  // the call and put back right after it.
  forms.confirm.query.factory = '88888888'
  const standin = await openForm('confirm', undefined, {
    adjust({ addresses, orders }: World) {
      // Takes the first address off the file, so the plan names one that can no longer be found
      // there.
      addresses.shift()
      // In the second row `told` is `undefined`, and the number has to come from an address that
      // is still on file.
      for (const { order } of orders) order.tel = told
    },
  })
  forms.confirm.query.factory = '99999'
  // The plan is read with the full code 88888888, whereas the order goes out with 88888, both
  // beside it and inside it.
  await expect
    .poll(() => standin.asked('/AssistantToOrder/v1/order/copy')[0]?.query.factoryCode)
    .toBe('88888888')
  // A refused save is enough here, since what was sent is recorded all the same. Without a message
  // from the server the form shows its own.
  standin.fail(savePath, { code: 2 })
  await send('confirm')
  await expect.poll(notice).toBe('请求出错')
  const [{ orderJson, factoryCode }] = posts(standin)
  expect(factoryCode).toBe('88888')
  expect(JSON.parse(orderJson).order).toMatchObject({
    factory: '88888',
    address: '石家庄市长安区粮食市场12号',
    tel,
  })
})

/**
 * Marks the rows in which the form remains open. Other rows give the stack of pages that is left.
 */
const stays = 'stays'
/**
 * After a lost connection nobody knows whether the plan was saved. The form closes, and the dealer
 * is sent to look at the plans first, because sending again could order twice.
 */
const mayBeSaved = '请求超时，订单可能已提交，请先查看计划'
// Each row: the form, the server's answer, what the dealer reads, and where he is then.
test.each<[Kind, Fault, string, string[] | typeof stays]>([
  ['new', { code: 2, msg: '超出计划' }, '超出计划', stays],
  ['new', { code: 7 }, '下单失败', [calendar]],
  ['new', { network: true }, mayBeSaved, [calendar]],
  ['copy', { code: 2, msg: '失败', res: { msg: '超出计划' } }, '超出计划', stays],
  ['copy', { code: 3, msg: '首次购买' }, '首次购买', stays],
  ['copy', { status: 500 }, '下单失败', [calendar]],
  ['confirm', { code: 2, msg: '失败' }, '请求出错', stays],
  ['confirm', { code: 3, msg: '首次购买', res: { lists: [{}] } }, '首次购买', [calendar]],
  ['confirm', { network: true }, mayBeSaved, [calendar]],
])('%s plan, answer %j', async (kind, fault, message, landing) => {
  const standin = await openForm(kind)
  standin.fail(savePath, fault)
  // Holds the answer, so that the back key can be pressed while the save is still under way.
  const arrive = holdAnswer(standin, savePath)
  await send(kind)
  await expect.poll(() => posts(standin)).toHaveLength(1)
  // Must change neither the message nor the page on which the dealer ends up.
  emitPhone('back')
  await arrive()
  await expect.poll(notice).toBe(message)
  moveClock(4000)
  // Four seconds are enough for a delayed closing to happen, so a form that is still there has
  // really stayed.
  await expect.poll(stack).toEqual(landing === stays ? [calendar, forms[kind].path] : landing)
  if (landing === stays) await expect.element(button('提交订单')).toBeEnabled()
  // Counted once more at the end: neither the failure nor the back key may have sent the plan
  // again.
  expect(posts(standin)).toHaveLength(1)
})

test('after a lost plan, those of its day read as missing until they have come', async () => {
  const standin = await openScreen(calendar, {}, { factory: '99999', now })
  const seller = { code: '99999', name: '河北青麦湾集团', saleType: 2 }
  // `customerCode` stands after the spread and so replaces the one from `unit`.
  const plans = { ...unit, customerCode: 'pk-0881230300', month: '2027-04-03', seller }
  await openPage('secondPages/fuProductReport/reportList', plans)
  await expect.poll(text).toContain('单号:DD300002')
  await openPage(forms.new.path, plans)
  await expect.poll(counts).toHaveLength(5)
  standin.fail(savePath, { network: true })
  // The list has already loaded once, so this failure hits the request it makes after the lost
  // plan.
  standin.fail('/AssistantToOrder/v1/getOrderListOfEveryDay', { network: true, times: 1 })
  await send('new')
  await expect.poll(notice).toBe(mayBeSaved)
  moveClock(4000)
  await expect.poll(stack).toHaveLength(2)
  await expect.element(retryButton()).toBeVisible()
  // The old list must not stay on view, as it could lack the plan that may have been saved.
  expect(text()).not.toContain('单号:')
  await retry()
  await expect.poll(text).toContain('单号:DD300002')
})

test('goods that are new to the dealer: the plan goes out again for its company, and he is back at the plans', async () => {
  const standin = await openForm('new')
  await button(/^订单备注/).click()
  await page.getByRole('textbox', { name: '订单备注' }).fill('首购')
  await button('完成').click()
  await send('new')
  // The page for new goods has taken the place of the form, so there is no form to return to after
  // the second sending.
  await expect.poll(stack).toEqual([calendar, 'pages/order/newgoods/newgoods'])
  await button('确认').click()
  await expect.poll(notice).toBe('提交成功')
  const [first, second] = posts(standin)
  // The repeated plan is the same down to the remark. Only `canBuy` tells the two apart.
  expect(second).toEqual({ ...first, canBuy: 'true' })
  moveClock(1500)
  await expect.poll(stack).toEqual([calendar])
})
