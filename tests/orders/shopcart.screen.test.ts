/*
 * Drives the cart page in a browser against a simulated server, from loading and editing to
 * deleting and ordering. openCart starts the app and opens the cart tab; the tests then act as the
 * dealer and compare the page, the requests sent and the cart held by the server. Many of them
 * hold back an answer with holdAnswer, act while it is under way, and then release it, to show
 * that late answers do not undo newer actions. Order forms are stubs that record the parameters
 * they were opened with.
 */
import type { Fault } from '@standin/index'
import { sampleWorld, type CartLine } from '@standin/world'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { noteChange } from '@/app/changes'
import { globalData } from '@/app/globalData'
import type { DealerUser, Factory } from '@/app/types'
import { feedback } from '@/platform/feedback'
import { closePage, switchTab, topPage } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import { screen, startApp } from '../support/startApp'
import { stubPages } from '../support/stubPages'
import { retry } from '../support/openScreen'

/**
 * On the page these four are found as 特一粉, 雪花粉, 全麦粉 (part of a longer name) and 自发粉. The names in
 * the tests must match the codes here.
 */
const inPallets = '0201019901'
const inBags = '0201019903'
const withPercentSign = '0201039916'
const ofOtherFactory = '0201012104'

const loadPath = '/orderAssistant/v1/cart/cartIntems'
const editPath = '/orderAssistant/v1/cart/editGoodsNum'
const deletePath = '/orderAssistant/v1/cart/deletes'
const homePath = 'pages/indexproduct/indexproduct'
const cartPath = 'pages/shopcart/shopcart'

/** The order forms that were opened from the cart. They are stubs here. */
const { opened } = stubPages((path) => path.startsWith('pages/order/'))

const factories = sampleWorld().dealer.factoryAndSale!
const [factory, otherFactory] = factories
/**
 * The codes begin with 0, so they do not count as array indexes and Object.entries keeps them in
 * the order written. Tests rely on this when they read cart[0] and cart[1].
 */
const cartOf = (counts: Record<string, number>, { code } = factory): CartLine[] =>
  Object.entries(counts).map(([goodsCode, goodsNum]) => ({ goodsCode, goodsNum, factoryCode: String(code) }))

interface Options {
  cart?: CartLine[]
  dealer?: Partial<DealerUser>
  faults?: Record<string, Fault>
}

/** Opens the cart for a dealer with a single factory. */
async function openCart({
  cart = cartOf({ [inPallets]: 2, [inBags]: 3 }),
  dealer,
  faults = {},
}: Options = {}) {
  const world = { ...sampleWorld(), notice: undefined, cart }
  // The array is shared by all tests of the file and is filled by the stubs, so it is emptied in
  // place, not replaced.
  opened.length = 0
  const standin = await startApp({ world, dealer: { factoryAndSale: [factory], ...dealer } })
  await expect.poll(() => globalData.factory?.code).toBe(factory.code)
  // Faults are set after the start and before the cart opens, so that they strike the requests of
  // the cart and not those of the start.
  for (const [path, fault] of Object.entries(faults)) standin.fail(path, fault)
  await switchTab(cartPath)
  await expect.poll(() => standin.asked(loadPath)).toHaveLength(1)
  // A cart that is not empty must contain inPallets, or this wait fails.
  if (cart.length && !faults[loadPath]) await expect.element(line('特一粉')).toBeVisible()
  // The counts in the order in which they were sent, so a test can tell how many requests a series
  // of taps caused.
  const counts = () => standin.asked(editPath).map(({ body }) => (body as { goodsNum: unknown }).goodsNum)
  return { standin, counts }
}

const text = () => screen().element().textContent!.replace(/\s+/g, ' ')
const notice = () => feedback.notice?.text
const line = (name: string) => page.getByRole('article', { name })
const button = (name: string, where: Pick<typeof page, 'getByRole'> = page) =>
  where.getByRole('button', { name })
const quantity = (name: string) => line(name).getByRole('textbox')
/**
 * Gives undefined if the bar is missing. Spaces are removed, so the expected texts do not depend
 * on the layout.
 */
const sumBar = () => /已选.*吨/.exec(text())?.[0].replace(/\s/g, '')

/**
 * The factory is changed while another tab is shown, so the cart has to notice the change when it
 * comes back.
 */
const chooseFactory = async (chosen: Factory) => {
  await switchTab(homePath)
  globalData.factory = chosen
  await switchTab(cartPath)
}

test('fast taps go out one after the other, the newest count last', async () => {
  const { standin, counts } = await openCart()
  const arrive = holdAnswer(standin, editPath)
  expect(sumBar()).toBe('已选(2)合计:6831.50元2.075吨')
  // Clicks by script follow each other at once, without the waiting of a simulated user. The first
  // sends 3; the other four fall into the time in which that answer is held, and must end in a
  // single request for 7.
  for (let tap = 0; tap < 5; tap++) (button('增加', line('特一粉')).element() as HTMLElement).click()
  await expect.poll(counts).toEqual([3])
  await expect.element(quantity('特一粉')).toHaveValue('7')
  await arrive()
  expect(line('特一粉').element().textContent).toMatch(/￥22960.00 元.*重量: 7000.000公斤.*280袋/s)
  // Five more units at 3280.00 yuan and 1000 kg each: 6831.50 + 16400 = 23231.50, and 2.075 + 5 =
  // 7.075 tonnes.
  expect(sumBar()).toBe('已选(2)合计:23231.50元7.075吨')
  await expect.poll(() => standin.world.cart[0].goodsNum).toBe(7)
  expect(counts()).toEqual([3, 7])
  expect(standin.asked(editPath)[1].body).toEqual({
    customerCode: '0881230300',
    factoryCode: '99999',
    goodsCode: inPallets,
    goodsNum: 7,
    paper: '1',
    pageNo: 1,
    pageSize: -1,
  })
})

test('a field left untouched keeps its count, what is typed takes its place, and nothing clears the server', async () => {
  const { standin, counts } = await openCart()
  const field = quantity('雪花粉')
  await field.click()
  ;(field.element() as HTMLElement).blur()
  await expect.element(field).toHaveValue('3')
  // Entering and leaving the field is no change: nothing is sent and no warning appears.
  expect([counts(), notice()]).toEqual([[], undefined])

  await field.click()
  // The old 3 has to give way; if the text were appended, the server would get 340.
  await userEvent.keyboard('40')
  await expect.poll(() => standin.world.cart[1].goodsNum).toBe(40)
  // A click by script leaves the focus in the field, as some taps do.
  ;(button('增加', line('雪花粉')).element() as HTMLElement).click()
  await expect.element(field).toHaveValue('41')

  await field.fill('0.')
  await expect.element(field).toHaveValue('0.')
  // An unfinished '0.' stays in the field so that typing can go on, but it counts as zero: just
  // the 6560.00 yuan and 2 tonnes of the other line remain.
  expect(sumBar()).toBe('已选(2)合计:6560.00元2.000吨')
  await button('下单').click()
  expect(notice()).toBe('商品数量不允许为0')
  expect(line('雪花粉').element()).toHaveAttribute('data-faulty')
  await field.fill('0.5')
  await expect.poll(() => standin.world.cart[1].goodsNum).toBe(0.5)
  // Half a unit costs 45.25 and weighs 12.5 kg, so 2.0125 tonnes show as 2.013.
  expect(sumBar()).toBe('已选(2)合计:6605.25元2.013吨')

  await field.fill('abc')
  ;(field.element() as HTMLElement).blur()
  await expect.element(field).toHaveValue('')
  expect(notice()).toBe('请输入有效购物数量')
  // Text that is no number empties the field, but the server keeps the last valid count.
  expect(standin.world.cart[1].goodsNum).toBe(0.5)
})

test.each<[Fault, string]>([
  [{ code: 1, msg: '超出可售数量' }, '超出可售数量'],
  [{ network: true }, '请求超时'],
])(
  'a count that the server does not take (%j) is told, and the sums are those of the lines',
  async (fault, told) => {
    const { standin } = await openCart({ faults: { [editPath]: fault } })
    await button('增加', line('雪花粉')).click()
    await expect.poll(notice).toBe(told)
    // The refused count of 4 stays on the page, and the sum goes with it: 6831.50 + 90.50 =
    // 6922.00. Coming back to the tab brings the 3 of the server.
    expect(sumBar()).toBe('已选(2)合计:6922.00元2.100吨')
    await switchTab(homePath)
    await switchTab(cartPath)
    await expect.element(quantity('雪花粉')).toHaveValue('3')
    expect(standin.world.cart[1].goodsNum).toBe(3)
  },
)

test('what the dealer changes while the cart is being loaded stays', async () => {
  const cart = cartOf({ [inPallets]: 2, [inBags]: 3, [withPercentSign]: 1 })
  const { standin } = await openCart({ cart })
  await switchTab(homePath)
  const arrive = holdAnswer(standin, loadPath)
  await switchTab(cartPath)
  await button('增加', line('特一粉')).click()
  await line('雪花粉').getByRole('checkbox').click()
  await button('删除', line('全麦粉')).click()
  await expect.element(line('全麦粉')).not.toBeInTheDocument()
  arrive()
  // The loading text has to be gone first, otherwise the checks below could pass before the late
  // answer is applied.
  await expect.poll(text).not.toContain('正在玩命加载')
  await expect.element(quantity('特一粉')).toHaveValue('3')
  // The sum proves two changes at once: 3 x 3280.00 for the raised count, and nothing for the
  // unticked line.
  expect(sumBar()).toBe('已选(1)合计:9840.00元3.000吨')
  expect(page.getByRole('article').elements()).toHaveLength(2)
})

test('deleted lines go when the server has deleted them, each the one that was meant', async () => {
  const cart = cartOf({ [inPallets]: 2, [inBags]: 3, [withPercentSign]: 1 })
  const { standin } = await openCart({ cart })
  const arrive = holdAnswer(standin, deletePath)
  await button('删除', line('特一粉')).click()
  await button('删除', line('雪花粉')).click()
  // The second deletion is finished while the first still waits. The positions of the lines have
  // shifted by then, so the late answer must remove the goods that were meant, not a position.
  await expect.element(line('雪花粉')).not.toBeInTheDocument()
  await expect.element(button('增加', line('特一粉'))).toBeDisabled()
  // A line that is being deleted no longer counts, and its buttons are disabled. Of the three
  // lines just one is summed: 16.00 yuan and 2.5 kg, shown as 0.003 tonnes.
  expect(sumBar()).toBe('已选(1)合计:16.00元0.003吨')
  arrive()
  await expect.element(line('特一粉')).not.toBeInTheDocument()
  expect(page.getByRole('article').elements()).toHaveLength(1)

  standin.fail(deletePath, { code: 1, times: 1 })
  await button('删除', line('全麦粉')).click()
  await expect.poll(notice).toBe('请求出错')
  // After a failed deletion the line must become usable again, or the dealer could not repeat it.
  await expect.element(button('增加', line('全麦粉'))).toBeEnabled()
  await button('删除', line('全麦粉')).click()
  await expect.element(page.getByText('赶紧将喜欢的商品添加进购物车吧~')).toBeVisible()
  expect(standin.world.cart).toEqual([])
})

test('the cart is that of the factory and the dealer of now, whatever answer comes late', async () => {
  const cart = [...cartOf({ [inPallets]: 2 }), ...cartOf({ [ofOtherFactory]: 5 }, otherFactory)]
  const { standin } = await openCart({ cart, dealer: { deptType: '一部' } })
  await page.getByPlaceholder('最低价').fill('3.1234')
  await button('搜索').click()
  // The price is cut to three decimals before it is sent, and the limit left empty goes along as
  // empty text.
  await expect
    .poll(() => standin.asked(loadPath).pop()!.query)
    .toMatchObject({ lowPrice: '3.123', highPrice: '' })

  await switchTab(homePath)
  const arrive = holdAnswer(standin, loadPath)
  await switchTab(cartPath)
  await chooseFactory(otherFactory)
  // The answer for the first factory is still held here. When it arrives, it must not replace the
  // lines of the factory chosen since.
  await expect.element(quantity('自发粉')).toHaveValue('5')
  await arrive()
  await expect.element(line('特一粉')).not.toBeInTheDocument()
  await expect
    .poll(() => standin.asked(loadPath).pop()!.query)
    .toEqual({
      customerCode: '0881230300',
      factoryCode: '10021',
      pageNo: '1',
      pageSize: '-1',
    })

  globalData.dealerUser = { ...globalData.dealerUser, code: '0881230399', deptType: '' }
  // The factory stays the same, so the changed dealer alone must cause the new request.
  await chooseFactory(otherFactory)
  await expect.poll(() => standin.asked(loadPath).pop()!.query.customerCode).toBe('0881230399')
  await expect.element(page.getByPlaceholder('最低价')).not.toBeInTheDocument()
})

// The first entry decides, as a number or as text: 1 leads to one form, 0 and 2 to the other.
// Without an entry no form opens.
test.each([
  [[{ saleType: '1' }, { saleType: 2 }], ['pages/order/confirmorder/confirmorder']],
  [[{ saleType: 0 }], ['pages/order/nonlocalconfirm/nonlocalconfirm']],
  [[{ saleType: 2 }], ['pages/order/nonlocalconfirm/nonlocalconfirm']],
  [[], []],
  [undefined, []],
])('the ticked lines go to the form of the first way of selling: %j', async (saleInfo, paths) => {
  const cart = cartOf({ [inPallets]: 2, [withPercentSign]: 3 })
  const { standin } = await openCart({ cart, dealer: { factoryAndSale: [{ ...factory, saleInfo }] } })
  await line('特一粉').getByRole('checkbox').click()
  await button('增加', line('全麦粉')).click()
  await button('下单').click()
  // The log entry shows that the tap was handled. Without this wait, the rows that expect no form
  // would pass too early.
  await expect
    .poll(() => standin.asked('/operation/log/insert').pop()!.body)
    .toMatchObject({ pageName: '提交订单' })
  await expect.poll(() => opened.map(({ path }) => path)).toEqual(paths)
  if (!paths.length) return
  const { goodslist, ...fields } = opened[0].query
  expect(fields).toEqual(
    paths[0].includes('confirmorder')
      ? { factoryCode: factory.code, factoryName: factory.name }
      : { seller: { ...factory, saleInfo } },
  )
  // One unit more makes 4 x 16.00 = 64.00 yuan and 4 x 2.5 = 10 kg, which is 0.010 tonnes.
  expect(goodslist).toMatchObject([
    { materialCode: withPercentSign, count: 4, money: '64.00', totalMeasRate: '10.000', bigCount: '0.010' },
  ])
  // The % and & in the name must survive the way through the page parameters.
  expect(goodslist).toMatchObject([{ material: { name: '青麦湾100%全麦粉&麦胚', measRate: 2.5 } }])
  closePage()
  await expect.poll(() => standin.asked(loadPath)).toHaveLength(2)
})

test('nothing is ordered without a ticked line, with an empty count, or before the data are ready', async () => {
  await openCart({ dealer: { isShowPrice: '0' } })
  expect(text()).not.toMatch(/[¥￥]|合计|金额/)
  // All lines are ticked at first, so this click unticks them.
  await page.getByRole('checkbox', { name: '全选' }).click()
  expect(sumBar()).toBe('已选(0)0.000吨')
  await button('下单').click()
  expect(notice()).toBe('请选择下单商品')
  await quantity('雪花粉').fill('')
  await button('下单').click()
  expect(notice()).toBe('商品数量不允许为0')

  Object.assign(globalData, { isDataReady: false, preparingText: '数据初始化中' })
  await button('下单').click()
  // The count is still empty, yet this notice comes: whether the data are ready is checked first.
  expect(notice()).toBe('数据初始化中')
  expect(topPage.value?.route.path).toBe(cartPath)
})

test('a cart that can not be fetched is not called empty', async () => {
  const { standin } = await openCart({ faults: { [loadPath]: { network: true, times: 1 } } })
  await expect.poll(notice).toBe('请求超时')
  expect(text()).not.toContain('赶紧将喜欢的商品')
  await retry()
  await expect.element(line('特一粉')).toBeVisible()
  expect(standin.asked(loadPath)).toHaveLength(2)
})

test('ordered goods can not be ordered again, even if the cart can not be read after the order', async () => {
  const { standin } = await openCart()
  await switchTab(homePath)
  noteChange('orders')
  standin.fail(loadPath, { network: true, times: 1 })
  await switchTab(cartPath)
  await expect.poll(notice).toBe('请求超时')
  // Lines from before the order must not stay on the page when loading fails, since the dealer
  // could order them a second time.
  expect(page.getByRole('article').elements()).toEqual([])
  await expect.element(button('下单')).not.toBeInTheDocument()
  expect(standin.asked(loadPath)).toHaveLength(2)
})

test('who has chosen no factory yet chooses the one whose cart he sees', async () => {
  const { standin } = await openCart()
  await switchTab(homePath)
  Object.assign(globalData, { factory: null, factoryList: factories })
  await switchTab(cartPath)
  await button('河北青麦湾面业有限公司', page.getByRole('dialog')).click()
  await expect.element(line('特一粉')).toBeVisible()
  expect(standin.asked(loadPath).pop()!.query.factoryCode).toBe('99999')
})
