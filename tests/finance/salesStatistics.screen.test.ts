/*
 * Checks the page that counts sales by unit, company and period. A new choice sends a new request
 * at once and removes the old figures, so a late answer must not bring them back. A refused date
 * or companies that fail to load must leave no wrong figures either.
 */
import { expect, test } from 'vitest'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, pick, retry, text } from '../support/openScreen'

const path = 'secondPages/salesStatistics/salesStatistics'
const statistics = '/finance/getCustomerSaleStatistical'
const december = { now: new Date(2026, 11, 10) }

test('sales are counted for the first unit, the group and this month, and follow each choice', async () => {
  const standin = await openScreen(path, {}, december)
  await expect.poll(text).toContain('公司：河北青麦湾集团麸皮：2.40吨次粉：1.00吨特制粉：0.00吨合计：3.40吨')
  // The period runs from the first day of the month up to the fixed today, not to the end of the
  // month.
  const first = {
    customerCode: 'pk-0881230300',
    corpCode: '88888888',
    beginDate: '2026-12-01',
    endDate: '2026-12-10',
  }
  expect(standin.asked(statistics).map(({ body }) => body)).toEqual([first])

  // The answer for the chosen company is held while the one for the next unit arrives. It is then
  // two choices old.
  const arrive = holdAnswer(standin, statistics)
  await pick('公司', '邢台青麦湾食品有限公司')
  expect(text()).not.toContain('吨')
  await pick('开票方', '正定县裕丰粮油门市部')
  await expect.poll(text).toContain('合计：0.00吨暂无信息')
  await arrive()
  expect(text()).toContain('合计：0.00吨暂无信息')

  await button(/^日期/).click()
  // The 11th lies after the end date, the 10th. The old period stays, and no fourth request
  // follows those for the opening, the company and the unit.
  await button('2026年12月11日').click()
  await button('确定').click()
  expect(notice()).toBe('开始日期不得大于结束日期')
  expect(text()).toContain('日期2026-12-01至2026-12-10')
  expect(standin.asked(statistics)).toHaveLength(3)
})

// Without a company there is nothing to count sales for, so the retry has to load the companies
// and then the figures.
test('companies that could not be loaded are asked for again', async () => {
  const companies = '/product/v1/get/factorysNew'
  await openScreen(
    path,
    {},
    { ...december, before: (server) => server.fail(companies, { code: 1, times: 1 }) },
  )
  await expect.poll(notice).toBe('请求失败')
  expect(text()).not.toContain('吨')
  await retry()
  await expect.poll(text).toContain('合计：3.40吨')
})
