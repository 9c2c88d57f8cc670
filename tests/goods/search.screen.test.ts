/*
 * Follows the search page from its text box, its earlier searches and the scanner to the goods
 * list that opens with the text. `openSearch` starts the app with one factory, waits for the home
 * page, empties the request log and opens the search, so the logged actions are those of the test.
 * Each way in has its own name in that log.
 */
import { sampleWorld } from '@standin/world'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { nextTick } from 'vue'
import { feedback } from '@/platform/feedback'
import { closePage, openPage, topPage } from '@/platform/pages'
import type { Phone } from '@/platform/phone'
import { screen, startApp } from '../support/startApp'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const searchBox = () => page.getByPlaceholder('商品名称/条形码').last()
const searches = () => [...screen().element().querySelectorAll('li')].map((one) => one.textContent!.trim())
const opened = () => [topPage.value!.route.path.split('/').pop(), topPage.value!.query.keyword]

/**
 * Vue renders after the current turn, so the page beneath can be used only after the tick.
 */
async function back() {
  closePage()
  await nextTick()
}

async function openSearch(phone: Partial<Phone> = {}) {
  const world = { ...sampleWorld(), notice: undefined }
  const standin = await startApp({
    world,
    dealer: { factoryAndSale: world.dealer.factoryAndSale!.slice(0, 1) },
    phone,
  })
  // The goods of the home page are there by now, so their request falls before the log is emptied
  // and cannot be taken for a search.
  await expect.element(page.getByRole('heading', { name: '新品推荐' })).toBeVisible()
  standin.requests.length = 0
  await openPage('pages/goods/goodssearch/goodssearch')
  await expect.poll(searches).toEqual(['特精粉', '鸡蛋挂面', '麸皮'])
  const logged = () =>
    standin
      .asked('/operation/log/insert')
      .map(({ body }) => body as Record<string, string>)
      .filter(({ clickName }) => clickName === '产品查询')
      .map(({ pageName }) => pageName)
  return { standin, logged }
}

test('a text, an earlier search and a scan open the results with exactly that text', async () => {
  const { standin, logged } = await openSearch({ scanCode: async () => '2000201019901' })
  // The keystrokes below go to whatever has the focus, so typing works only because the box has it
  // on opening.
  expect(document.activeElement).toBe(searchBox().element())
  // Both % and & have a meaning in a query string. Unencoded, the text would be cut at & or fail
  // to decode at %.
  const odd = '100%全麦粉&麦'
  await userEvent.keyboard(odd)
  await userEvent.keyboard('{Enter}')
  await expect.poll(opened).toEqual(['goodslist', odd])
  await expect.element(button('青麦湾100%全麦粉&麦胚').first()).toBeVisible()
  expect(standin.asked('/product/v1/newgoods/list')[0].query.keyword).toBe(odd)

  await searchBox().click()
  // The box of the results leads back to the search page, with the newest search on top and its
  // text kept, but this time without the focus.
  await expect.poll(searches).toEqual([odd, '特精粉', '鸡蛋挂面', '麸皮'])
  await expect.element(searchBox()).toHaveValue(odd)
  expect(document.activeElement).not.toBe(searchBox().element())

  await button('麸皮').click()
  await expect.poll(opened).toEqual(['goodslist', '麸皮'])
  await back()
  await button('扫一扫').click()
  await expect.poll(opened).toEqual(['goodslist', '2000201019901'])
  await back()
  await button('清空').click()
  await button('搜索').click()
  await expect.poll(opened).toEqual(['goodslist', ''])
  // Enter is reported like a tap on the search button, so the first and the last entry are equal.
  await expect.poll(logged).toEqual(['点击搜索按钮', '点击历史搜索信息', '扫描按钮点击事件', '点击搜索按钮'])
})

test('the earlier searches stay until the server has dropped them', async () => {
  const { standin, logged } = await openSearch()
  standin.fail('/product/v1/goods/delete', { code: 1, msg: '清除失败', times: 1 })
  await button('清除').click()
  await expect.poll(() => feedback.notice?.text).toBe('清除失败')
  // The refusal leaves all three searches on the screen; the second attempt, which succeeds,
  // empties the list.
  expect(searches()).toHaveLength(3)
  await button('清除').click()
  await expect.poll(searches).toEqual([])

  await button('商品').click()
  await button('服务').click()
  // 服务 was tapped last, yet 商品 stays the pressed one. Both taps are reported all the same, as is
  // the removal that failed.
  await expect.element(button('商品')).toHaveAttribute('aria-pressed', 'true')
  await expect.poll(logged).toEqual(['删除搜索历史', '删除搜索历史', '切换历史搜索类型', '切换历史搜索类型'])
})
