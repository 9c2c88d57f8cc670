/*
 * Drives the three goods lists in a browser against a sample server and compares what the screen
 * shows with the requests that server has recorded. `openList` starts the app, discards the
 * requests of the start and opens one list, so a test counts from the list's own first request.
 * The small helpers look at the page or the log anew at each call, which is why they are handed to
 * `expect.poll`. A failure or a held answer has to be set up before the scroll, tap or typing that
 * sends the request it is meant for.
 */
import { sampleWorld, type World } from '@standin/world'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { globalData } from '@/app/globalData'
import { moveClock } from '@/platform/clock'
import { feedback } from '@/platform/feedback'
import { closePage, openPage, topPage, type PageQuery } from '@/platform/pages'
import type { Phone } from '@/platform/phone'
import { holdAnswer } from '../support/holdAnswer'
import { screen, startApp } from '../support/startApp'

const goodsPath = '/product/v1/newgoods/list'
const orderedPath = '/product/v1/goods/historynew'
const cartPath = '/orderAssistant/v1//cart/insert'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const searchBox = () => page.getByPlaceholder('商品名称/条形码').last()
const text = () => screen().element().textContent!
const notice = () => feedback.notice?.text
const scroller = () => screen().element().querySelector('.page-scroll')!
/**
 * Gives back the assigned position, so it can stand in a comma expression that scrolls and then
 * reads on each round of a poll.
 */
const toBottom = () => (scroller().scrollTop = scroller().scrollHeight)
/** Scrolls to the bottom and to the top in turn. A list asks for more rows only when its bottom is reached anew. */
const upAndDown = () => (scroller().scrollTop ? (scroller().scrollTop = 0) : toBottom())
const names = () => [...screen().element().querySelectorAll('h3')].map((name) => name.textContent!.trim())

/** Waits for the "+1" that shows after goods were put into the cart, and lets it fly to its end. */
async function markFlies() {
  const mark = () => document.querySelector('.cart-mark')
  // The mark must have come before the clock moves. Otherwise the last poll could pass at once, on
  // a mark that is yet to appear.
  await expect.poll(mark).not.toBeNull()
  moveClock(720)
  await expect.poll(mark).toBeNull()
}

interface Options {
  query?: PageQuery
  world?: Partial<World>
  phone?: Partial<Phone>
}

/**
 * Serves as the pattern for long made-up lists. Goods spread from it differ in name but share its
 * code.
 */
const flour = sampleWorld().goods.find(({ code }) => code === '0201019901')!

/** Opens one of the goods lists for a dealer with a single factory, and waits for the first goods. */
async function openList(name: string, { query, world, phone }: Options = {}) {
  // `world` is spread last, so a test can replace the goods or even put a notice back. The sample
  // notice is taken out because its dialog would lie over the app.
  const sample: World = { ...sampleWorld(), notice: undefined, ...world }
  const [factory] = sample.dealer.factoryAndSale!
  const standin = await startApp({ world: sample, dealer: { factoryAndSale: [factory] }, phone })
  // The start itself asks for the goods ordered before, on the same path as goodshistory. Waiting
  // for that request before the log is emptied keeps it from being counted as the list's first
  // one.
  await expect.poll(() => standin.asked(orderedPath)).toHaveLength(1)
  standin.requests.length = 0
  await openPage(`pages/goods/${name}/${name}`, query)
  // Needs a world and a query that yield at least one goods item. With an empty result this poll
  // would time out.
  await expect.poll(names).not.toHaveLength(0)
  const queries = (path = goodsPath) => standin.asked(path).map((one) => one.query)
  // Read once, while the list is on top. `logged` keeps filtering by this title after other pages
  // have been opened.
  const title = screen().element().querySelector('h1')!.textContent
  const logged = () =>
    standin
      .asked('/operation/log/insert')
      .map(({ body }) => body as Record<string, string>)
      .filter(({ clickName }) => clickName === title)
      .map(({ pageName }) => pageName)
  return { standin, queries, logged }
}

const dealer = {
  customerCode: '0881230300',
  factoryCode: '99999',
  saleType: '2',
  pageSize: '10',
  keyword: '',
}
/**
 * The two lists on `goodsPath` send these two fields more than goodshistory, which sends `pkOrg`
 * instead.
 */
const asDealer = { ...dealer, custFlag: '1', phone: '13912345678' }

// `waysToDetail` is the number of buttons that bear exactly the name of the goods: two where both
// parts of a row lead to the details, one in goodsnew.
test.each([
  {
    name: 'goodslist',
    path: goodsPath,
    asked: asDealer,
    logs: ['重新加载新品列表', '历史滚动到底时', '加载新品列表'],
    end: '---- 已无更多商品 ----',
    shown: '新￥3.28/公斤￥82/袋200',
    waysToDetail: 2,
  },
  {
    name: 'goodsnew',
    path: goodsPath,
    asked: { ...asDealer, newest: '1' },
    logs: ['滚动到底端时触发'],
    end: '---- 已无更多内容 ----',
    shown: '袋￥3.28/公斤￥82/袋200',
    waysToDetail: 1,
  },
  {
    name: 'goodshistory',
    path: orderedPath,
    asked: { ...dealer, pkOrg: 'org-99999' },
    logs: ['历史滚动到底时'],
    end: '---- 已无更多商品 ----',
    shown: '新￥3.28/公斤￥82/袋涨价￥0.04/公斤200',
    waysToDetail: 2,
  },
])('$name has its own request, texts and reports', async (one) => {
  // With a page size of 10, 14 goods make two pages, of 10 and 4 rows. The price difference of
  // 0.04 is expected in the text of goodshistory alone, and the mark 新 in two of the three lists.
  const goods = Array.from({ length: 14 }, (_, row) => ({
    ...flour,
    name: `第${row + 1}种`,
    newest: 1,
    listingPriceDiff: 0.04,
  }))
  const { queries, logged } = await openList(one.name, { world: { goods } })
  // Scrolls again on each round, because the second page is asked for by reaching the bottom and
  // the closing text follows it.
  await expect.poll(() => (toBottom(), text())).toContain(one.end)
  expect(names()).toEqual(goods.map(({ name }) => name))
  // Compares whole queries, so an additional parameter fails here just as a lacking one does, and
  // so does a third request.
  expect(queries(one.path)).toEqual(['1', '2'].map((pageNo) => ({ ...one.asked, pageNo })))
  // Sets leave order and repetition out of account: one scroll to the end may be reported more
  // than once.
  await expect.poll(() => new Set(logged())).toEqual(new Set(one.logs))
  expect(text()).toContain(one.shown)
  expect(button('第1种').elements()).toHaveLength(one.waysToDetail)

  ;(button('加购物车 第1种').element() as HTMLElement).click()
  await markFlies()

  await button('第2种').first().click()
  // The second row has its own name but the code of `flour`, hence the code expected here.
  await expect
    .poll(() => topPage.value!.query)
    .toMatchObject({ goodsCode: flour.code, seller: { code: '99999' } })
})

test('a failed page is asked for again: every goods item comes once', async () => {
  const { standin, queries } = await openList('goodslist', { query: { keyword: '青麦湾' } })
  // Refuses the next answer alone, which is that for page 2, since page 1 is already on the
  // screen.
  standin.fail(goodsPath, { code: 1, msg: '系统繁忙', times: 1 })
  toBottom()
  await expect.poll(notice).toBe('系统繁忙')
  // The view may already stand at the bottom after the failure, and going there again would not
  // reach it anew. So the poll moves up and down in turn.
  await expect.poll(() => (upAndDown(), text())).toContain('---- 已无更多商品 ----')
  const sold = standin.world.goods.filter(
    ({ factoryCode, name }) => factoryCode === '99999' && name.includes('青麦湾'),
  )
  // Equal arrays rule out a row that is doubled, lost or out of place after the second attempt.
  expect(names()).toEqual(sold.map(({ name }) => name))
  // Page number and keyword are joined into one text, such as "2青麦湾". Page 2 stands there twice,
  // first refused and then answered, and no page is skipped.
  expect(queries().map(({ pageNo, keyword }) => pageNo + keyword)).toEqual(
    [1, 2, 2, 3, 4].map((pageNo) => `${pageNo}青麦湾`),
  )
})

test('a list that grows long stays where the dealer has scrolled to', async () => {
  const goods = Array.from({ length: 70 }, (_, row) => ({ ...flour, name: `第${row + 1}种` }))
  const { standin, queries } = await openList('goodslist', { world: { goods } })
  const rows = () => [...screen().element().querySelectorAll('article')]
  // Takes the first row whose lower edge lies more than 400 pixels below the top of the window, as
  // a measure of where the dealer is looking.
  const inTheMiddle = () => rows().find((row) => row.getBoundingClientRect().bottom > 400)?.textContent
  // 70 goods make seven pages of 10. Holding the seventh leaves time to note the position between
  // rows 60 and 61.
  const arrive = holdAnswer(standin, 'pageNo=7')
  await expect.poll(() => (toBottom(), queries())).toHaveLength(7)
  await expect.poll(() => (toBottom(), text())).toContain('第60种')
  // Noted after the last scroll of the test. Whatever moves the rows from here on is the work of
  // the arriving page.
  const before = inTheMiddle()
  await arrive()
  await expect.poll(text).toContain('第61种')
  expect([inTheMiddle(), queries().length]).toEqual([before, 7])
})

test('the goods ordered before follow every change of the text, and late answers are dropped', async () => {
  const { standin, queries } = await openList('goodshistory')
  // Set after the list has opened, so it catches the answer for 挂面, the first text typed, while
  // the one for 麸皮 comes through.
  const arrive = holdAnswer(standin, orderedPath)
  await searchBox().fill('挂面')
  await searchBox().fill('麸皮')
  await expect.poll(names).toEqual(['小麦麸皮 大片'])
  // The older answer now comes after the newer one. The names must stay those of the text that is
  // in the box.
  await arrive()
  expect(names()).toEqual(['小麦麸皮 大片'])
  await searchBox().fill('没有的')
  await expect.element(page.getByText('暂无商品')).toBeVisible()
  // One request for the opening and one for each of the three texts, without a tap on a button.
  expect(queries(orderedPath).map(({ keyword }) => keyword)).toEqual(['', '挂面', '麸皮', '没有的'])
})

test('new goods are searched by the button or a scan alone', async () => {
  const { queries } = await openList('goodsnew', { phone: { scanCode: async () => '面片' } })
  await button('搜索').click()
  // A search without a text ends in this notice and sends nothing, as the list of requests at the
  // end shows.
  await expect.poll(notice).toBe('请先输入关键字')
  await searchBox().fill('挂面')
  await button('搜索').click()
  await expect.poll(() => names().every((name) => name.includes('挂面'))).toBe(true)
  await button('清空').click()
  // These goods do not match 挂面, so their return proves that clearing asks again without a further
  // tap on 搜索.
  await expect.poll(names).toContain('青麦湾石磨原味粉')
  await button('扫一扫').click()
  await expect.element(searchBox()).toHaveValue('面片')
  await expect.poll(names).toEqual(['青麦湾西红柿面片'])
  expect(queries().map(({ keyword, newest }) => [keyword, newest])).toEqual(
    ['', '挂面', '', '面片'].map((keyword) => [keyword, '1']),
  )
})

test.each([
  ['goodslist', goodsPath, '鸡蛋'],
  ['goodsnew', goodsPath, '鸡蛋'],
  ['goodshistory', orderedPath, ''],
])('back on %s with another factory, its goods are shown', async (name, path, keyword) => {
  const { queries } = await openList(name, { query: { keyword: '鸡蛋' } })
  // `change` runs while the details lie on top, so the list can learn of it only on its return.
  const leaveAndReturn = async (change: () => void) => {
    await openPage('pages/goods/goodsdetail/goodsdetail', { goodsCode: '0202029923' })
    change()
    closePage()
  }
  // goodslist has the text from its query; in the two others it is typed. In goodsnew it is never
  // searched for, yet the request after the change of factory must carry it.
  if (name !== 'goodslist') await searchBox().fill('鸡蛋')
  // goodshistory asks as soon as the text changes. That request must be in before the count is
  // taken, or it would pass for one caused by the return.
  if (name === 'goodshistory') await expect.poll(() => queries(path)).toHaveLength(2)
  const before = queries(path).length
  await leaveAndReturn(() => {})
  await leaveAndReturn(() => (globalData.factory = sampleWorld().dealer.factoryAndSale![1]))
  // The array must match in length too. One request after two returns means that the return
  // without a change asked for nothing.
  await expect.poll(() => queries(path).slice(before)).toMatchObject([{ factoryCode: '10021', keyword }])
  await expect.element(searchBox()).toHaveValue(keyword)
})

test('what becomes a favourite on its own page is one in the list behind', async () => {
  await openList('goodslist', { query: { keyword: '雪花粉' } })
  await button('青麦湾雪花粉').last().click()
  // The list has a button 收藏 as well, and the locator is resolved at each use. Without this wait
  // the tap could hit the list's own button.
  await expect.poll(() => topPage.value?.route.path).toBe('pages/goods/goodsdetail/goodsdetail')
  const favourite = button('收藏')
  await expect.element(favourite).toBeEnabled()
  await favourite.click()
  await expect.element(favourite).toHaveAttribute('aria-pressed', 'true')
  closePage()
  await expect.poll(() => topPage.value?.route.path).toBe('pages/goods/goodslist/goodslist')
  await expect.element(favourite).toHaveAttribute('aria-pressed', 'true')
})

test('favourites change with the answer, and taps during a flight put nothing into the cart', async () => {
  const { standin, logged } = await openList('goodslist', { query: { keyword: '雪花粉' } })
  const favourite = button('收藏')
  const [{ code }] = standin.world.goods.filter(({ name }) => name === '青麦湾雪花粉')
  const heart = favourite.element() as HTMLElement
  // Two taps in the same turn, before any answer can arrive. The second must not send a request or
  // undo the first.
  heart.click()
  heart.click()
  await expect.element(favourite).toHaveAttribute('aria-pressed', 'true')
  expect(standin.asked('/orderAssistant/v1/favorite/insert')).toHaveLength(1)
  // A refused removal leaves the heart pressed: it follows the server's answer, not the tap.
  standin.fail('/orderAssistant/v1/favorite/delete', { code: 1, msg: '收藏夹维护中', times: 1 })
  await favourite.click()
  await expect.poll(notice).toBe('收藏夹维护中')
  await expect.element(favourite).toHaveAttribute('aria-pressed', 'true')
  await favourite.click()
  await expect.element(favourite).toHaveAttribute('aria-pressed', 'false')

  const cart = button('加购物车 青麦湾雪花粉').element() as HTMLElement
  cart.click()
  cart.click()
  await expect
    .poll(() => standin.world.cart)
    .toEqual([{ goodsCode: code, factoryCode: '99999', goodsNum: 1 }])
  expect(standin.asked(cartPath)).toHaveLength(1)
  // Both taps are reported, though the second one sent nothing to the cart.
  await expect.poll(() => logged().filter((action) => action === '加入购物车')).toHaveLength(2)
  // The flight has to end first. A tap during it is dropped, and then the failure below would
  // never be asked for or told.
  await markFlies()
  standin.fail(cartPath, { status: 500 })
  cart.click()
  await expect.poll(notice).toBe('请求出错')
})
