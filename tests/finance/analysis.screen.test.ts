/*
 * Checks two pages of figures, the purchases by day and the policy goods, mainly for answers that
 * come late, fail or are empty. A choice of another day or product must clear the old table at
 * once, and only the answer to the latest choice may fill it again. The tests fix the date, since
 * the days that the pages offer depend on it. They tell tables apart by the text of one row, so
 * each waits for the table before it reads that row.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, retry, retryButton, stack, text } from '../support/openScreen'

const statistics = 'firstPages/my/analysis/statistics/statistics'
const policyProduct = 'firstPages/my/analysis/policyProduct/policyProduct'
/**
 * Date counts months from 0, so 11 is December and this is 10 December 2026.
 */
const now = new Date(2026, 11, 10)

/**
 * nth counts from 0, so this skips the first row of the table. Spaces are taken out so that only
 * the contents are compared. element() throws if the row isn't there yet.
 */
const firstRow = () => page.getByRole('row').nth(1).element().textContent!.replace(/\s+/g, '')

test('purchases of a day: a late answer for another day changes nothing', async () => {
  const standin = await openScreen(statistics, {}, { now })
  await expect.poll(text).toContain('合计')
  expect(text()).toMatch(/[\d.]+吨采购[\d.]+吨销售政策商品：\d+赠品种类：\d+/)
  expect(standin.asked('/spss/orderDetail')[0].body).toEqual({
    customerCode: '0881230300',
    data: '2026-12-01',
  })
  const december = firstRow()

  // Only the answer for 16 November is held back; the one for 1 November, asked later, comes
  // through first. When the older answer arrives at last, the row must stay as it is.
  const arrive = holdAnswer(standin, '/spss/orderDetail')
  await button('2026-11-16').click()
  expect(text()).not.toContain('合计')
  await button('2026-11-01').click()
  await expect.poll(text).toContain('合计')
  const november = firstRow()
  // If both days had the same first row, the comparisons after this could not notice a wrong
  // table.
  expect(november).not.toBe(december)
  await arrive()
  expect(firstRow()).toBe(november)

  standin.fail('/spss/orderDetail', { code: 1, times: 1 })
  await button('2026-12-01').click()
  await retry()
  await expect.poll(text).toContain('合计')
  expect(firstRow()).toBe(december)

  await button('查看').click()
  await expect.poll(stack).toEqual([statistics, policyProduct])
  await expect
    .poll(() => standin.asked('/operation/log/insert').pop()!.body)
    .toMatchObject({
      clickName: '统计分析',
      pageName: '查看赠品/政策商品详情',
    })
})

test('the loading sign goes as soon as the days of the purchases are lost', async () => {
  let arrive = () => {}
  const standin = await openScreen(
    statistics,
    {},
    {
      now,
      // Both are set before the page sends its first requests. One request fails for good while
      // the other hangs, so the loading sign must not wait for the second before the button to try
      // again appears.
      before(server) {
        server.fail('/spss/orderData', { network: true })
        arrive = holdAnswer(server, '/spss/businessTrend')
      },
    },
  )
  await expect.element(retryButton()).toBeVisible()
  expect(notice()).toBeUndefined()
  // Without the list of days there is no day whose details could be asked for.
  expect(standin.asked('/spss/orderDetail')).toEqual([])
  arrive()
  await expect.element(page.getByRole('img', { name: '采购、销售' })).toBeVisible()
})

test('a dealer without purchases reads sums of 0', async () => {
  const { asked } = await openScreen(statistics, {}, { now, adjust: (world) => (world.sales = []) })
  // The text runs together without spaces: 合计 and two sums of 0 read 合计00.
  await expect.poll(text).toContain('合计00')
  expect(asked('/spss/orderDetail')).toEqual([])
})

test('policy goods: each has its purchases, and none stay under another', async () => {
  const standin = await openScreen(policyProduct, {}, { now })
  const tabs = page.getByRole('group', { name: '参与政策商品' }).getByRole('button')
  await expect.poll(() => tabs.elements().length).toBeGreaterThan(5)
  await expect.poll(text).toContain('2026-12-01')
  const first = firstRow()

  standin.fail('/spss/policyShopDetails', { network: true, times: 1 })
  await tabs.nth(2).click()
  await expect.element(retryButton()).toBeVisible()
  // The table of the first product must be gone although the request for the third has failed.
  // Otherwise its figures would stand under the wrong name.
  expect(text()).not.toContain('活动日期')
  await retry()
  await expect.poll(text).toContain('活动日期')
  expect(firstRow()).not.toBe(first)
  await expect.element(tabs.nth(2)).toHaveAttribute('aria-pressed', 'true')

  const [{ code }] = standin.world.goods.filter(({ name }) => name === tabs.nth(2).element().textContent)
  await expect
    .poll(() => standin.asked('/spss/policyShopDetails').pop()!.body)
    .toMatchObject({ materialCode: code })
})

test('without policy goods there is nothing to ask for', async () => {
  const { asked } = await openScreen(policyProduct, {}, { now, adjust: (world) => (world.sales = []) })
  await expect.poll(text).toMatch(/暂无数据.*暂无数据活动日期原价活动价节省赠品信息.*暂无数据/)
  expect(asked('/spss/policyShopDetails')).toEqual([])
})
