/*
 * Drives the account statement in three ways: opened from the balance screen, with given
 * parameters, and without any. The days of the month are asked for first and the statement of
 * those days second, so a failure of the first request must hold back the second. A failed
 * statement must leave no amounts of the previous choice on the screen.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { button, openScreen, pick, retry, retryButton, text } from '../support/openScreen'

const path = 'firstPages/my/mycheck/mycheck'
const statement = '/orderAssistant/v1/balance/getBalanceDetail'
const period = '/orderAssistant/v1/balance/wemallBalanceDetail'
const december = { now: new Date(2026, 11, 10) }
const fromBalance = { month: '2026-11', cusCode: '0881230300', corpCode: '88888' }

test('the statement of a month ends with its balance, follows each choice, and can be kept as a picture', async () => {
  const standin = await openScreen('firstPages/my/mybalance/mybalance', {}, december)
  await expect.poll(text).toContain('本月余额：9400.50元')
  await button(/裕丰粮油商行/)
    .first()
    .click()

  await expect.poll(text).toContain('余额:9400.50元')
  expect(text()).toContain('期初:12600.50元')
  expect(text()).toMatch(
    /日期:2026-11-02交易类型:上账收入:44800\.00元.*日期:2026-11-15交易类型:发票占用支出:28800\.00元/,
  )
  const asked = () => standin.asked(statement).map(({ body }) => body)
  const first = {
    customerCodes: '0881230300',
    beginDate: '2026-11-01',
    endDate: '2026-11-30',
    customerCode: '0881230300',
    corpCode: '88888',
  }
  expect(asked()).toEqual([first])

  standin.fail(statement, { status: 500, times: 1 })
  await pick('公司', '邢台青麦湾食品有限公司')
  await expect.element(retryButton()).toBeVisible()
  expect(text()).not.toContain('元')
  // Without a statement there is nothing to export, so the button goes too.
  expect(button('导出数据').query()).toBeNull()
  await button('查询').click()
  await expect.poll(text).toContain('余额:9400.50元')
  // Index 2 is the third request: after the first load and the failed one for the new company
  // comes its repeat.
  expect(asked()[2]).toEqual({ ...first, corpCode: '10021' })

  await button('导出数据').click()
  await expect.element(page.getByRole('button', { name: /保存/ })).toBeVisible()
})

test('amounts stand under the unit that they belong to, and wait for the days of the month', async () => {
  const standin = await openScreen(
    path,
    { ...fromBalance, cusCode: '0999999999' },
    { ...december, before: (server) => server.fail(period, { network: true, times: 1 }) },
  )
  await expect.element(retryButton()).toBeVisible()
  expect(standin.asked(statement)).toEqual([])
  await retry()
  await expect.poll(text).toContain('余额:')
  expect(text()).toContain('开票方石家庄裕丰粮油商行')
  expect(standin.asked(statement)[0].body).toMatchObject({
    customerCodes: '0881230300',
    endDate: '2026-11-30',
  })
})

test('without a month the statement is that of this month so far', async () => {
  const standin = await openScreen(path, {}, december)
  await expect.poll(text).toContain('余额:')
  // A past month runs to its last day, as 2026-11-30 above, but the current one ends today.
  expect(standin.asked(statement)[0].body).toMatchObject({ beginDate: '2026-12-01', endDate: '2026-12-10' })
})
