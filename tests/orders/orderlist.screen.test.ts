import { sampleWorld } from '@standin/world'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { noteChange } from '@/app/changes'
import { globalData } from '@/app/globalData'
import { phoneCalls } from '@/platform/browserPhone'
import { openPage, topPage } from '@/platform/pages'
import { button, notice, openScreen, question, retry, stack, text } from '../support/openScreen'
import { stubPages } from '../support/stubPages'

const list = 'pages/order/orderlist/orderlist'
const ordersPath = '/AssistantToOrder/v1/order/all'
const cancelPath = '/AssistantToOrder/v1/order/cancel'

// The pages that open from the list. They are stubs here.
const next = [
  'pages/order/fuconfirm/fuconfirm',
  'pages/order/copyorder/copyorder',
  'firstPages/evaluation/evaluation',
]
stubPages((path) => next.includes(path))

/**
 * Months count from zero, so this is 10 March 2027. The days allowed for shipping, the choice of
 * today in the calendar and the order created at 09:59 are all set against it.
 */
const now = new Date(2027, 2, 10, 10)
const card = (code: string) => page.getByRole('article').filter({ hasText: code })
const open = async (typeSelected?: string | number, options = {}) => {
  const standin = await openScreen(list, { typeSelected }, { factory: '99999', now, ...options })
  await expect.poll(text).toContain('单号')
  return standin
}
const opened = () => [topPage.value!.route.path, topPage.value!.query]
/**
 * The first button of a card is left out, because it carries the order number and opens the
 * detail. The rest are the actions.
 */
const buttons = (code: string) =>
  card(code)
    .getByRole('button')
    .elements()
    .slice(1)
    .map((one) => one.textContent!.trim())

test('each state has its orders, with the money and the buttons that belong to it', async () => {
  const { asked } = await open()
  expect(text()).toContain('单号:DD100001下单人:王裕丰下单日期:2027-03-0909:26:40')
  expect(text()).toContain('订货厂家:河北青麦湾面业有限公司重量(吨):2.500')
  await button('已审核').click()
  await expect.element(card('DD200001')).toBeVisible()
  // The card of a plan order has no money yet, but a button with which the dealer decides whether it ships.
  expect(card('DD200001').element().textContent).not.toContain('总金额')
  expect(buttons('DD200001')).toEqual(['确认订单', '复制订单'])
  expect(card('DD200004').element().textContent).toMatch(/海运站点:\s*天津港.*总金额：\s*¥ 20840.00/)
  await button('已发货').click()
  await expect.element(card('DD200101')).toBeVisible()
  expect(buttons('DD200101')).toEqual(['运输协议', '签收', '复制订单'])

  expect(asked(ordersPath).map(({ query }) => query.state)).toEqual(['0', '-2', '3'])
  expect(asked(ordersPath)[0].query).toEqual({
    customerCode: '0881230300',
    month: '',
    state: '0',
    pageNo: '1',
    pageSize: '10',
    saleType: '2',
  })
  // The tap is logged by a request of its own, which may come later than the rows, so the newest
  // entry is polled for.
  await expect
    .poll(() => asked('/operation/log/insert').pop()!.body)
    .toEqual({
      ...{ clickName: '我的订单', pageName: '状态-已发货', source: '1' },
      ...{ customerCode: '0881230300', openIdCode: globalData.openIdCode },
      ...{ phoneVersions: 'Browser', wechatId: 'wx-0001' },
    })
  await button(/DD200101/).click()
  await expect.poll(text).toContain('商品总额：￥4556.24优惠：-￥30.00')
})

test('a push names its state by a number; a month is chosen, and its orders come page by page', async () => {
  const { asked } = await open(-2)
  await button('已发货').click()
  await expect.element(card('DD200110')).toBeInTheDocument()
  const scroller = [...document.querySelectorAll('.page-scroll')].pop()!
  // Every poll scrolls to the bottom again, since the rows of a new page move the bottom down.
  // This goes on until the closing text appears.
  await expect
    .poll(() => ((scroller.scrollTop = scroller.scrollHeight), text()))
    .toContain('----已无更多订单----')

  await button('全部').click()
  await page.getByRole('dialog').getByText('2027-02').click()
  await button('确定', page.getByRole('dialog')).click()
  await expect.element(button('2027-02')).toBeVisible()
  // Seven characters of the date are its year and month, so this checks that three rows are left
  // and that all are from February.
  await expect.poll(() => text().match(/下单日期:[\d-]{7}/g)).toEqual(Array(3).fill('下单日期:2027-02'))
  const queries = asked(ordersPath).map(({ query }) => [query.state, query.pageNo, query.month].join(' '))
  // Each entry is state, page and month. A chosen month starts again at page 1, while the tab
  // stays at 3.
  expect(queries).toEqual(['-2 1 ', '3 1 ', '3 2 ', '3 3 ', '3 1 2027-02'])
})

test('a dealer who looks for days picks one, today too, and can clear it', async () => {
  const { asked } = await openScreen(list, {}, { factory: '99999', now, dealer: { code: '0901230300' } })
  const days = () => asked(ordersPath).map(({ query }) => [query.month, query.billDate])
  // The button is labelled with the day chosen so far, so the name given here also checks the
  // choice before it: after 10 March it must be called 2027-03-10.
  const openCalendar = async (name: string) => {
    await button(name).click()
    return page.getByRole('dialog')
  }
  await button('2027年3月10日', await openCalendar('请选择日期')).click()
  await button('2027年3月9日', await openCalendar('2027-03-10')).click()
  await button('清除', await openCalendar('2027-03-09')).click()
  await expect.element(button('请选择日期')).toBeVisible()
  expect(days()).toEqual([
    ['', ''],
    ['', '2027-03-10'],
    ['', '2027-03-09'],
    ['', ''],
  ])
})

test('a plan order ships when it can be paid, within the days that the server gives', async () => {
  const { fail, asked } = await open('-2')
  const decide = (code: string) => button('确认订单', card(code)).click()
  await decide('DD200003')
  await expect.poll(notice).toBe('只能提前1~5天确认订单哟~')
  await decide('DD200002')
  await button('确定发货').click()
  await expect.poll(notice).toBe('目前您所在公司的货款不够,需要您联系业务员处理')

  await decide('DD200001')
  // A lost answer must leave the dialog open, because the next tap uses the same button without
  // choosing the order again.
  fail('/AssistantToOrder/v1/judgeCustomerBalancesIsAble', { network: true, times: 1 })
  await button('确定发货').click()
  await expect.poll(notice).toBe('请求超时')
  await button('确定发货').click()
  // The plan date is three days after 10 March and the receipt date four, both within the 1 to 5
  // days of the notice above.
  await expect.poll(opened).toEqual([
    next[0],
    {
      ...{ id: '200001', factory: '99999', ordercode: 'DD200001', customername: '石家庄裕丰粮油商行' },
      ...{ address: '石家庄市长安区粮食市场12号', receiptdate: '2027-03-14', plandate: '2027-03-13' },
      saleType: 2,
    },
  ])
  expect(asked(cancelPath)).toEqual([])
})

test('only a clear no cancels a plan order, and the list shows it', async () => {
  const { asked, fail } = await open('-2')
  const decide = () => button('确认订单', card('DD200001')).click()
  await decide()
  // Closing the dialog, or turning back at the second question, must not count as a no.
  await button('关闭').click()
  await decide()
  await button('不发货').click()
  await button('再想想').click()
  expect(asked(cancelPath)).toEqual([])
  await decide()
  await button('不发货', page.getByRole('dialog', { name: '单号: DD200001' })).click()
  expect(question()).toBe('一旦取消发货将不可修改，您确定取消DD200001的发货吗？')
  await button('确定不发').click()
  await expect.poll(notice).toBe('取消成功')
  await expect.element(card('DD200001')).not.toBeInTheDocument()
  expect(asked(cancelPath).map(({ body }) => body)).toEqual([
    {
      orderCode: 'DD200001',
      customerCode: '0881230300',
      customerName: '王裕丰',
      pkCustomer: 'pk-0881230300',
    },
  ])

  // If the list can't be loaded again, the old rows go. From them the dealer could ship a plan a second time.
  fail(ordersPath, { network: true, times: 2 })
  noteChange('orders')
  await expect.poll(text).not.toContain('单号')
  await retry()
  await expect.poll(text).toContain('单号')
})

test('what was settled elsewhere is refused, and no longer offered', async () => {
  const { world } = await open('3')
  // The world changes but the screen doesn't, so the button is still there to be tapped. It has to
  // go once the tap has been refused.
  world.orders.find(({ id }) => id === '200101')!.wayBill!.isSigned = true
  await button('签收', card('DD200101')).click()
  await expect.poll(notice).toBe('此订单已签收')
  await expect.element(button('签收', card('DD200101'))).not.toBeInTheDocument()

  await button('已审核').click()
  await button('确认订单', card('DD200001')).click()
  // The state changes while the dialog is open, so the row was right when it was tapped and is out
  // of date when the dealer finally says no.
  world.orders.find(({ id }) => id === '200001')!.state = 2
  await button('不发货').click()
  await button('确定不发').click()
  await expect.poll(notice).toBe('订单已确认，不能取消发货')
  await expect.element(card('DD200001')).not.toBeInTheDocument()
})

test('a delivery is signed for once, and then rated', async () => {
  const { world, fail, asked } = await open('3')
  // This is looked up anew at each click, so it means whichever row is first at that moment. If a
  // failure made the list load again, the newer DD200199 could be signed for instead.
  const sign = button('签收').first()
  // Meanwhile another order has shipped. Its row must not come to the place that the dealer taps next.
  const order = world.orders.find(({ id }) => id === '200101')!
  world.orders.push({ ...order, id: '200199', createDate: '2027-03-10 09:59:00' })
  fail('/logistics/delLogistics', { code: 1, msg: '系统繁忙', times: 1 })
  await sign.click()
  await expect.poll(notice).toBe('系统繁忙')
  fail('/logistics/delLogistics', { network: true, times: 1 })
  await sign.click()
  await expect.poll(notice).toBe('请求超时')
  await sign.click()
  await expect.poll(question).toBe('签收成功是否评价')
  await expect.element(button('签收', card('DD200101'))).not.toBeInTheDocument()
  await button('确定').click()
  await expect.poll(opened).toMatchObject([next[2], { code: { orderCode: 'DD200101', carNo: '冀A88F21' } }])
  expect(asked('/logistics/delLogistics')).toHaveLength(3)
  expect(asked('/logistics/delLogistics')[0].body).toMatchObject({ custmoreCode: '0881230300' })
})

test('the transport agreement opens whatever its address ends with, from a web address alone', async () => {
  const { fail } = await open('3', { phone: { openDocument: async () => {} } })
  const agreement = button('运输协议', card('DD200101'))
  const documents = () => phoneCalls.filter(({ name }) => name === 'openDocument').map(({ args }) => args[1])
  await agreement.click()
  await expect.poll(documents).toEqual(['document.pdf'])
  // With its escapes read, this address starts with file: and three backslashes. It ends in .pdf,
  // yet it must not be opened.
  fail('/v1_gisp8q/api/assistant/viewProtocol', { code: 0, res: 'file:\\\\\\etc\\hosts.pdf', times: 1 })
  await agreement.click()
  await expect.poll(notice).toBe('文件加载失败')
  const url = new URL('/sample/images/goods/0201019901.png', location.href).href
  fail('/v1_gisp8q/api/assistant/viewProtocol', { code: 0, res: url })
  await agreement.click()
  await expect.poll(documents).toHaveLength(2)
})

const factories = sampleWorld().dealer.factoryAndSale!
const all = factories.map(({ code }) => String(code))
const missing = '该销售公司未维护！'
const changed = '此公司销售模式已更改，暂不允许切换'

// Each row gives the current factory, the dealer's factories, the sale type asked for, the order,
// the factory named in the question, the refusal and the factory afterwards. The third and fourth
// rows show the choice: from 99999, DD200101 leads to 88888888 if the dealer has it, and is
// otherwise copied at 99999 without a question.
test.each([
  ['88888888', all, '2', 'DD200101', '', '', '88888888'],
  ['10035', all, '0', 'DD200005', '', '', '10035'],
  ['99999', all, '2', 'DD200101', '河北青麦湾集团', '', '88888888'],
  ['99999', ['99999'], '2', 'DD200101', '', '', '99999'],
  ['99999', all, '2', 'DD200005', '满洲里麦湾粮油有限公司', changed, '99999'],
  ['10021', ['10021', '99999'], '2', 'DD200005', '满洲里麦湾粮油有限公司', missing, '10021'],
  // A dealer who fetches his goods now, or has chosen no factory yet, can still copy his delivered orders.
  ['10021', all, '2', 'DD200101', '河北青麦湾集团', '', '88888888'],
  ['', ['10021', '10035'], '0', 'DD200005', '满洲里麦湾粮油有限公司', '', '10035'],
])('at "%s" of %j, sale type %s, a copy of %s asks for "%s" and says "%s"', async (...given) => {
  const [current, own, saleType, code, name, refusal, after] = given
  const { asked } = await openScreen(list, {}, { factory: '99999', now })
  globalData.factory = factories.find((one) => one.code === current) ?? null
  globalData.factoryList = factories.filter((one) => own.includes(String(one.code)))
  // The list is opened a second time so that it starts with the factory set just above. The sale
  // type of its newest request shows that it did.
  await openPage(list, { typeSelected: code === 'DD200005' ? '2' : '3' })
  await expect.poll(() => asked(ordersPath).pop()?.query.saleType).toBe(saleType)
  // Kept as text, since a reference would change together with the list and hide a change made in
  // place.
  const before = JSON.stringify(globalData.factoryList)
  const saved = () => asked('/product/v1/set/factorycode').map(({ query }) => query.factoryCode)
  // Opening the list may already have saved a factory, so later checks look just at the saves
  // after this count.
  const savedBefore = saved().length

  await button('复制订单', card(code)).click()
  if (name) {
    await expect.poll(question).toBe(`复制订单将会切换订货厂家为“${name}”,确认复制吗？`)
    await button('确定').click()
  }
  // A refused copy stays on the list and keeps the factory, so nothing is saved either.
  if (refusal) await expect.poll(notice).toBe(refusal)
  else await expect.poll(opened).toMatchObject([next[1], { id: code.slice(2), seller: { code: after } }])
  expect(stack().pop()).toBe(refusal ? list : next[1])
  expect(globalData.factory?.code).toBe(after)
  await expect.poll(() => saved().slice(savedBefore)).toEqual(after === current ? [] : [after])
  // The list of factories stays the same when another one becomes the current one.
  expect(JSON.stringify(globalData.factoryList)).toBe(before)
})

test('what the server refuses to list is never called an empty list, and the dealer can try again', async () => {
  const { fail } = await open()
  // The failure lasts for one request, so the retry gets the real rows. Until then the page
  // doesn't know whether there are orders, and must not say that there are none.
  fail(ordersPath, { code: 1, msg: '系统繁忙', times: 1 })
  await button('待发货').click()
  await expect.poll(notice).toBe('系统繁忙')
  expect(text()).not.toContain('暂无订单')
  await retry()
  await expect.element(card('DD200006')).toBeVisible()
})
