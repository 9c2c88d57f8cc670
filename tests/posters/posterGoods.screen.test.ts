/*
 * Walks through the page where a dealer picks goods for a poster: finding them by class and
 * keyword, opening the editor, coming back with another factory and entering from the home tab.
 * `openGoods` waits for the first rows before a test goes on, since later steps work on those
 * rows. What the page does is read from the list requests, the log entries, the notices and the
 * stack of pages.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { globalData } from '@/app/globalData'
import { closePage, openPage, switchTab } from '@/platform/pages'
import { homePage } from '@/settings/pages'
import { button, notice, openScreen, retry, retryButton, stack, tapIn, text } from '../support/openScreen'

const path = 'firstPages/goods/posterGoods/posterGoods'
const listPath = '/product/v1/newgoods/list'

const rows = () => document.querySelectorAll('.class-browser .goods-row')
const goodsArea = () => document.querySelector('.class-browser .scroll-area')!
const toBottom = () => (goodsArea().scrollTop = goodsArea().scrollHeight)
const search = page.getByPlaceholder('商品名称/条形码').last()
const editor = page.getByText('点击相应信息位置即可修改')

async function openGoods() {
  const standin = await openScreen(path, {}, { factory: '99999' })
  await expect.poll(() => rows().length).toBeGreaterThan(5)
  // Entries with another `clickName` are left out, so the tests compare just the clicks logged for
  // 产品宣传.
  const logged = () =>
    standin
      .asked('/operation/log/insert')
      .map(({ body }) => body as Record<string, string>)
      .filter(({ clickName }) => clickName === '产品宣传')
      .map(({ pageName }) => pageName)
  return { standin, logged }
}

test('goods are found by class and keyword; further pages ask as the first one did', async () => {
  const { standin, logged } = await openGoods()
  // Each poll scrolls down again, because a further page of goods moves the bottom of the list.
  await expect.poll(() => (toBottom(), text())).toContain('----已无更多商品----')
  await button('大包装').click()
  await expect.poll(() => rows().length).toBeLessThan(10)

  await button('搜索').last().click()
  await expect.poll(notice).toBe('请先输入关键字')
  await search.fill('鸡蛋')
  await button('挂面').click()
  await expect.element(button('青麦湾鸡蛋挂面 宽面')).toBeVisible()
  await button('搜索').last().click()
  await button('清空').click()
  await expect.element(button('青麦湾原味挂面 宽面')).toBeVisible()

  const asked = standin
    .asked(listPath)
    .map(({ query }) => query)
    .filter(({ pkMarbasclassCode }) => pkMarbasclassCode)
  // The page number goes back to 1 with a new class or search, and the keyword outlives a change
  // of class. `saleType` comes in with the search button and stays after 清空.
  expect(
    asked.map((one) => [one.pkMarbasclassCode, one.pageNo, one.category, one.keyword, one.saleType]),
  ).toEqual([
    ['0201', '1', undefined, '', undefined],
    ['0201', '2', undefined, '', undefined],
    ['020198', '1', '大包装面粉', '', undefined],
    ['0202', '1', undefined, '鸡蛋', undefined],
    ['0202', '1', undefined, '鸡蛋', '2'],
    ['0202', '1', undefined, '', '2'],
  ])
  // The search without a keyword is logged too, though it sent no request; 清空 is not logged.
  await expect.poll(logged).toEqual(['点击右侧二级分类', '点击搜索按钮', '点击左侧一级分类', '点击搜索按钮'])
})

test('a tap on a goods item opens the editor; one on its picture picks it, ten at most', async () => {
  const { logged } = await openGoods()
  await expect.poll(() => (toBottom(), rows().length)).toBeGreaterThan(10)
  // The pictures are collected once more than ten rows are there, since the eleventh is the one
  // that must be refused.
  const pictures = [...document.querySelectorAll<HTMLElement>('.class-browser .picture')]
  for (const picture of pictures.slice(0, 10)) picture.click()
  expect(notice()).toBeUndefined()
  pictures[10].click()
  await expect.poll(notice).toBe('产品不能超过10个')
  await expect.element(editor).not.toBeInTheDocument()

  await button('宣传图 青麦湾特精粉').click()
  await expect.element(editor).toBeVisible()
  await expect.poll(logged).toEqual(['点击生成宣传图按钮-pk-0201019902'])
})

test('another factory starts with all goods of the class, and a list that failed is not called empty', async () => {
  const { standin } = await openGoods()
  await button('通用粉').click()
  await openPage('pages/goods/goodssearch/goodssearch')
  globalData.factory = { ...globalData.factory!, code: '10021', saleType: 1 }
  // With the requests emptied here, the failed one has index 0 and the retry index 1.
  standin.requests.length = 0
  standin.fail(listPath, { status: 500, times: 1 })
  await closePage()
  await expect.element(retryButton()).toBeVisible()
  expect(text()).not.toContain('暂无内容')
  await retry()
  await expect.element(button('青麦湾自发粉')).toBeVisible()
  // The class is the whole of 0201 again: the narrower 通用粉 chosen before is dropped with the old
  // factory.
  expect(standin.asked(listPath)[1].query).toMatchObject({
    factoryCode: '10021',
    pkMarbasclassCode: '0201',
    saleType: '1',
  })
})

test('the home tab leads here once the data of the dealer are ready', async () => {
  const { standin } = await openGoods()
  await closePage()
  await switchTab(homePage)
  standin.requests.length = 0
  Object.assign(globalData, { isDataReady: false, preparingText: '数据初始化中' })
  const entries = () => document.querySelector('.entries')!
  await tapIn(entries, '产品宣传')
  await expect.poll(notice).toBe('数据初始化中')
  // The refused tap opened no page. The requests were emptied before it, so the single log entry
  // expected at the end leaves no room for one from this tap.
  expect(stack()).toEqual([])

  globalData.isDataReady = true
  await tapIn(entries, '产品宣传')
  await expect.poll(stack).toEqual([path])
  await expect.poll(() => standin.asked('/operation/log/insert')).toHaveLength(1)
})
