/*
 * Checks the page with the classes of goods: choosing classes and tags, searching, scanning,
 * loading page by page and changing the factory. openCategories starts the app, clears the
 * requests made by the start and opens the page, so the recorded queries belong to this page
 * alone. The tests then compare the queries in their order with what is visible. Answers can be
 * held or made to fail, which shows how the page treats late and lost ones.
 */
import { sampleWorld, type World } from '@standin/world'
import type { Standin } from '@standin/index'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { globalData } from '@/app/globalData'
import type { DealerUser } from '@/app/types'
import { feedback } from '@/platform/feedback'
import type { Phone } from '@/platform/phone'
import { closePage, openPage, topPage } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import { screen, startApp } from '../support/startApp'

const listPath = '/product/v1/newgoods/list'
const tagPath = '/product/v1/goods/tag/list'
const secondPath = '/product/v1/classify/secondLevelNew'

// The tab bar under the page may have a button of the same name. The page's own button is the last one.
const button = (name: string) => page.getByRole('button', { name, exact: true }).last()
const text = () => screen().element().textContent!
const notice = () => feedback.notice?.text
const goodsArea = () => document.querySelector('.page-scroll .scroll-area')!
/**
 * Moving the scroll position is what makes the page load more, so tests call this again and again
 * while polling.
 */
const toBottom = () => (goodsArea().scrollTop = goodsArea().scrollHeight)
const secondLevels = () =>
  [...document.querySelectorAll('.choice-row.tabs button')].map((one) => one.textContent!.trim())

interface Options {
  world?: Partial<World>
  dealer?: Partial<DealerUser>
  phone?: Partial<Phone>
  before?: (standin: Standin) => unknown
}

/** Opens the page with the classes of goods, for a dealer with a single factory. */
async function openCategories({ world, dealer, phone, before }: Options = {}) {
  const sample: World = { ...sampleWorld(), notice: undefined, ...world }
  // With one factory the app picks it without asking the dealer.
  const factoryAndSale = sample.dealer.factoryAndSale!.slice(0, 1)
  const standin = await startApp({ world: sample, dealer: { factoryAndSale, ...dealer }, phone })
  await expect.poll(() => globalData.factory?.code).toBe('99999')
  // The start of the app asks for this list too. Its request has to be in before the records are
  // cleared, or it would count among those of the page.
  await expect.poll(() => standin.asked(listPath)).toHaveLength(1)
  standin.requests.length = 0
  // Runs between the start and the opening of the page, so a failure set here hits the page's own
  // first requests.
  await before?.(standin)
  await openPage('pages/goods/goodstype/goodstype')
  await expect.poll(() => standin.asked('/product/v1/classify/firstLevelNew')).toHaveLength(1)
  // Query values arrive as texts, so a page number is compared as '1'.
  const queries = (path = listPath) => standin.asked(path).map(({ query }) => query)
  const logged = () =>
    standin
      .asked('/operation/log/insert')
      .map(({ body }) => body as Record<string, string>)
      .filter(({ clickName }) => clickName === '产品分类')
      .map(({ pageName }) => pageName)
  return { standin, queries, logged }
}

test('the goods follow the chosen class, and flour has its packages as classes', async () => {
  const { queries, logged } = await openCategories()
  await expect.poll(secondLevels).toEqual(['全部', '通用粉', '专用粉', '全麦杂粮粉', '大包装', '小包装'])
  await expect.element(button('青麦湾特一粉')).toBeVisible()

  await button('大包装').click()
  // Another first class resets the second one to 全部: the query goes back to the short code 0202
  // and carries no category.
  await button('挂面').click()
  await expect.poll(secondLevels).toEqual(['全部', '原味挂面', '鸡蛋挂面', '杂粮挂面'])
  await button('鸡蛋挂面').click()
  await expect.element(button('青麦湾鸡蛋挂面 宽面')).toBeVisible()
  expect(text()).toContain('返点 4%返后单价 6.096/公斤')
  expect(queries().map(({ pkMarbasclassCode, category }) => [pkMarbasclassCode, category])).toEqual([
    ['0201', undefined],
    ['020198', '大包装面粉'],
    ['0202', undefined],
    ['020202', undefined],
  ])
  // The list that loads at the opening is not logged, just the three choices.
  await expect.poll(logged).toEqual(['面粉-大包装', '挂面-全部', '挂面-鸡蛋挂面'])

  await button('放大青麦湾鸡蛋挂面 宽面').click()
  await page.getByRole('button', { name: '关闭' }).click()
  await button('青麦湾鸡蛋挂面 宽面').click()
  await expect.poll(() => topPage.value!.query).toMatchObject({ goodsCode: expect.stringMatching(/^020202/) })
  await expect.poll(() => logged().slice(3)).toEqual(['放大图', '进入详情页面'])
})

test('the goods scroll by themselves: every page comes once, and another class starts at the top', async () => {
  const { goods, ...world } = sampleWorld()
  const flour = goods.find(({ code }) => code === '0201019901')!
  // 95 goods make nine full pages of ten and a last one of five. That short page ends the list, so
  // there is no request for page 11.
  const many = Array.from({ length: 95 }, (_, row) => ({ ...flour, name: `第${row + 1}种` }))
  const others = goods.filter(({ code }) => !code.startsWith('0201'))
  const { queries } = await openCategories({ world: { ...world, goods: [...many, ...others] } })
  await expect.element(button('第1种')).toBeVisible()

  // Each poll scrolls down first and reads the text afterwards, since the bottom moves away with
  // every page that arrives.
  await expect.poll(() => (toBottom(), text())).toContain('---- 已无更多商品 ----')
  await expect.poll(() => (toBottom(), text())).toContain('第95种')
  // Fewer rows are in the document than were loaded: those far from the visible part are left out.
  expect(document.querySelectorAll('.goods-row').length).toBeLessThan(70)
  expect(queries().map(({ pageNo }) => Number(pageNo))).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10])

  await button('挂面').click()
  await expect.element(button('青麦湾原味挂面 宽面')).toBeVisible()
  expect(goodsArea().scrollTop).toBe(0)
})

test('answers for a class that is no longer chosen are dropped', async () => {
  const { standin } = await openCategories()
  await expect.element(button('青麦湾特一粉')).toBeVisible()
  // The held answers are those for 挂面, the next class tapped. The ones for 副产品 arrive normally,
  // and the old ones come after them.
  const late = [listPath, secondPath].map((path) => holdAnswer(standin, path))
  await button('挂面').click()
  await button('副产品').click()
  await expect.element(button('小麦次粉')).toBeVisible()
  for (const arrive of late) await arrive()
  // The late classes and the late goods must both be ignored. Otherwise the page would show 挂面
  // under the chosen 副产品.
  expect(secondLevels()).toEqual(['全部', '麸皮', '次粉', '特制粉'])
  expect(text()).not.toContain('青麦湾原味挂面')
})

test('a tag narrows the goods until it is tapped again', async () => {
  const { queries, logged } = await openCategories()
  await button('买过的').click()
  await expect.poll(() => queries(tagPath)).toMatchObject([{ type: 'history_material', pageSize: '100' }])
  await expect.poll(() => (toBottom(), text())).toContain('---- 已无更多商品 ----')
  // The goods already ordered come as one page of up to 100, so reaching the bottom asks for
  // nothing more.
  expect(queries(tagPath)).toHaveLength(1)

  await button('高筋').click()
  await expect.poll(() => queries(tagPath)[1]).toMatchObject({ keyword: '高筋', fieldMatching: 'like' })
  // The second tap removes the tag, and the page goes back to the plain list: its second request
  // there after the one at the opening.
  await button('高筋').click()
  await expect.poll(() => queries()).toHaveLength(2)
  await expect.poll(logged).toEqual(['面粉-全部-买过的', '面粉-全部-高筋', '面粉-全部'])

  await button('副产品').click()
  await expect.element(button('买过的')).not.toBeInTheDocument()
})

test('the search asks for a keyword, stays in the class and can be cleared', async () => {
  const { queries } = await openCategories()
  await button('搜索').click()
  await expect.poll(notice).toBe('请先输入关键字')
  await page.getByPlaceholder('商品名称/条形码').fill('没有的')
  await button('搜索').click()
  await expect.element(page.getByText('暂无商品')).toBeVisible()
  await button('清空').click()
  await expect.element(button('青麦湾特一粉')).toBeVisible()
  // The search without a keyword sent nothing. Clearing the field asks again with an empty
  // keyword.
  expect(queries().map(({ keyword }) => keyword)).toEqual(['', '没有的', ''])
  expect(queries().every(({ pkMarbasclassCode }) => pkMarbasclassCode === '0201')).toBe(true)
})

test('the first department searches by price, but a scan goes through everything on all its pages', async () => {
  const { queries } = await openCategories({
    dealer: { deptType: '一部' },
    phone: { scanCode: async () => '青麦湾' },
  })
  await expect.element(button('搜索')).toBeVisible()
  await button('搜索').click()
  await expect.poll(notice).toBe('请先输入关键字或价格区间')
  const low = page.getByLabelText('最低价')
  await low.fill('5.1234')
  await expect.element(low).toHaveValue('5.123')
  await button('搜索').click()
  // Index 1 is the first search that was sent; the one with empty fields ended in a notice. The
  // price was cut to three decimals while typing.
  await expect.poll(() => queries()[1]).toMatchObject({ lowPrice: '5.123', highPrice: '' })

  await button('扫一扫').click()
  await expect.element(button('青麦湾特一粉')).toBeVisible()
  await expect.poll(() => (toBottom(), queries().length)).toBeGreaterThan(3)
  // The first two queries are the opening and the price search; the scan begins after them. Its
  // second page must repeat the conditions of the first, without falling back to the chosen class
  // or the price.
  const [first, second] = queries().slice(2)
  expect(first).toMatchObject({ keyword: '青麦湾', pageNo: '1' })
  expect(first).not.toHaveProperty('lowPrice')
  expect(first).not.toHaveProperty('pkMarbasclassCode')
  expect(second).toEqual({ ...first, pageNo: '2' })
})

test('the service class holds the stock report, for dealers of that level, and the certificates', async () => {
  const { logged } = await openCategories()
  await button('服务类').click()
  await expect.element(button('厂家证照')).toBeVisible()
  expect(secondLevels()).toEqual(['全部'])
  // Both entries come from choosing the class, before any of its services is tapped.
  await expect.poll(logged).toEqual(['服务', '查询库存上报日期'])

  // Changed while the page is open: the level is checked at the tap.
  globalData.dealerUser.isAbleHtml = ''
  await button('库存上报').click()
  await expect.poll(notice).toBe('当前等级不够，请联系业务员处理')

  await button('面粉').click()
  await expect.element(button('青麦湾特一粉')).toBeVisible()
  await expect.element(button('厂家证照')).not.toBeInTheDocument()
})

test('a factory without classes has services alone', async () => {
  const { queries } = await openCategories({
    // Emptied after the start of the app, so the page finds no classes. Without a class it must
    // not ask for goods at all.
    before: (standin) => (standin.world.goods.length = 0),
  })
  await expect.element(page.getByText('暂无商品')).toBeVisible()
  await expect.element(button('服务类')).toBeVisible()
  expect(queries()).toEqual([])
})

test('a refused request tells why, and a lost page is asked for again', async () => {
  const { standin, queries } = await openCategories({
    before: (standin) => standin.fail(secondPath, { code: 1, msg: '分类维护中', times: 1 }),
  })
  await expect.poll(notice).toBe('分类维护中')
  // When the second level fails, 全部 remains, and the goods of the whole class still load.
  expect(secondLevels()).toEqual(['全部'])
  await expect.element(button('青麦湾特一粉')).toBeVisible()

  standin.fail(listPath, { status: 500, times: 1 })
  toBottom()
  await expect.poll(notice).toBe('请求出错')
  // The list is at its bottom already, and setting the same position again would cause no scroll
  // event. Going up and down in turn does.
  const upAndDown = () => (goodsArea().scrollTop ? (goodsArea().scrollTop = 0) : toBottom())
  await expect.poll(() => (upAndDown(), queries().length)).toBe(3)
  // The lost page 2 is asked for again, and page 3 is not asked for in its place.
  expect(queries().map(({ pageNo }) => pageNo)).toEqual(['1', '2', '2'])
})

test('back on the page with another factory, its goods are shown', async () => {
  const { queries } = await openCategories()
  await button('通用粉').click()
  await openPage('pages/goods/goodssearch/goodssearch')
  // The factory changes while another page lies on top. On the return the second class is reset to
  // 全部, so the query has 0201 and not the code of 通用粉.
  globalData.factory = { code: '10021', name: '邢台青麦湾食品有限公司', saleType: 1 }
  closePage()
  await expect.element(button('青麦湾自发粉')).toBeVisible()
  expect(queries().pop()).toMatchObject({ factoryCode: '10021', pkMarbasclassCode: '0201' })
  await expect.element(button('全部')).toHaveAttribute('aria-pressed', 'true')

  // Services are the same at every factory. But a search among them finds goods, which belong to one factory.
  await button('服务类').click()
  await page.getByPlaceholder('商品名称/条形码').fill('青麦湾')
  await button('搜索').click()
  await openPage('pages/goods/goodssearch/goodssearch')
  globalData.factory = { code: '99999', name: '河北青麦湾面业有限公司', saleType: 2 }
  closePage()
  await expect.poll(() => queries().pop()).toMatchObject({ factoryCode: '99999', keyword: '青麦湾' })
})
