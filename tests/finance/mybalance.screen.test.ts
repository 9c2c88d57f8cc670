/*
 * Drives the balance screen through its first load, its filters and two failures. The recorded
 * requests show what was asked, and the page text shows what the dealer sees. Amounts end in 元, so
 * a text without it shows no balance, which must hold both while an answer is awaited and after a
 * failure.
 */
import { expect, test } from 'vitest'
import { holdAnswer } from '../support/holdAnswer'
import { button, openScreen, pick, retry, retryButton, text } from '../support/openScreen'

const path = 'firstPages/my/mybalance/mybalance'
const query = '/orderAssistant/v1/balance/query'
/**
 * Months count from 0, so this is 10 December, yet the screen opens on November.
 */
const december = { now: new Date(2026, 11, 10) }

test('the balance opens on the new month of the first company, and follows each choice', async () => {
  const standin = await openScreen(path, {}, december)
  // These log entries carry the screen in clickName and the action in pageName.
  const logged = () =>
    standin
      .asked('/operation/log/insert')
      .map(({ body }) => body as Record<string, string>)
      .filter(({ clickName }) => clickName === '我的余额')
      .map(({ pageName }) => pageName)
  const asked = () => standin.asked(query).map(({ body }) => body)

  // The figures add up: 12600.50 + 44800.00 - 48000.00 = 9400.50.
  await expect
    .poll(text)
    .toContain('上月余额：12600.50元本月上账金额：44800.00元本月使用金额：48000.00元本月余额：9400.50元')
  const first = { customerCodes: '', month: '2026-11', customerCode: '0881230300', corpCode: '88888' }
  expect(asked()).toEqual([first])
  expect(text()).toContain('月份2026-11')

  // Holds back the answer for the company alone, so that the later answer for company and unit
  // overtakes it.
  const arrive = holdAnswer(standin, query)
  await pick('公司', '河北青麦湾面业')
  expect(text()).not.toContain('元')
  await pick('开票方', '正定县裕丰粮油门市部')
  await expect.poll(text).toContain('本月余额：0.00元')
  expect(asked().slice(1)).toEqual([
    { ...first, corpCode: '99999' },
    { ...first, corpCode: '99999', customerCodes: '0881230302' },
  ])
  // The balance of all units comes late, and must not replace that of the chosen unit.
  await arrive()
  expect(text()).not.toContain('石家庄')
  await expect.poll(logged).toEqual(['查询', '切换公司', '查询', '切换开票单位', '查询'])

  await button('正定县裕丰粮油门市部').click()
  await expect.poll(text).toContain('期初:')
  await expect.poll(logged).toContain('查看余额详情')
})

test('what could not be loaded is asked for again, and never reads as no balance', async () => {
  const factories = '/product/v1/get/factorysNew'
  const standin = await openScreen(
    path,
    {},
    {
      ...december,
      before: (server) => server.fail(factories, { network: true, times: 1 }),
    },
  )
  await retry()
  await expect.poll(text).toContain('本月余额：9400.50元')

  standin.fail(query, { status: 500, times: 1 })
  await button('查询').click()
  await expect.element(retryButton()).toBeVisible()
  expect(text()).not.toContain('元')
  expect(text()).not.toContain('暂无')
})
