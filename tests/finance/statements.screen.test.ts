/*
 * Covers the monthly rebate statement with its tabs and the page of noodle rebates for several
 * months. Both are read through `shown`, which sees only the chosen tab, so a text from a hidden
 * tab or page can't satisfy a check. Unit and month decide what is requested, and each change has
 * to clear the tab before new figures appear. The tests also keep apart a month without rebates, a
 * request that failed and a tab that a month does not have.
 */
import { expect, test } from 'vitest'
import { closePage, goBack } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import { button, openScreen, pick, stack, tapIn, text } from '../support/openScreen'

const balance = (request: string) => `/orderAssistant/v1/balance/${request}`
const statementPage = 'secondPages/rebatePages/myrebate/myrebate'
const noodlePage = 'secondPages/rebatePages/myNewRebate/noodleSalesRebate'
const december = { now: new Date(2026, 11, 10) }

/** The contents of the chosen tab, and their text without the watermarks. */
const area = () => document.querySelector('.page:not(.hidden) .van-swipe-item:not([aria-hidden])')!
const shown = () => area().textContent!.replace(/王裕丰|\s+/g, '')
const bodies = (standin: Awaited<ReturnType<typeof openScreen>>, request: string) =>
  standin.asked(balance(request)).map(({ body }) => body as Record<string, string>)

test('the statement opens on the second month, and follows unit and month', async () => {
  const standin = await openScreen(statementPage, {}, december)
  await expect.poll(shown).toContain('返利余额：')
  // Today is in December, yet the statement starts with November. No unit is chosen at first,
  // hence the empty `customerCodes`, while `customerCode` names the dealer himself.
  const first = { customerCodes: '', month: '2026-11', customerCode: '0881230300' }
  expect(bodies(standin, 'getRebate')).toEqual([first])
  expect(bodies(standin, 'getRebateForTen')).toEqual([first])

  // A tap on a card opens the documents that used its rebate. The request names the unit and the product of the card.
  await tapIn(area, '石家庄裕丰粮油商行')
  await expect.poll(text).toContain('单据总额使用返利河北青麦湾面业3081.60元385.20元')
  const { customerCodes, typeName } = bodies(standin, 'getRebateDetail')[0]
  expect([customerCodes, typeName]).toEqual(['0881230300', '挂面'])
  goBack()

  // After a new choice the old figures go at once. They don't come back with a late answer.
  const arrive = holdAnswer(standin, balance('getRebate'))
  await pick('使用方', '石家庄裕丰食品经营部')
  // The comparison is exact: nothing of the old statement may remain beside the loading text.
  expect(shown()).toBe('正在玩命加载ing...')
  // This second choice overtakes the held answer of the first, which has to be ignored when it
  // arrives.
  await pick('月份', '2018-12')
  await expect.poll(shown).toBe('暂无返利信息')
  await arrive()
  expect(shown()).toBe('暂无返利信息')

  standin.fail(balance('getRebate'), { status: 500, times: 1 })
  await pick('月份', '2020-06')
  await expect.poll(shown).toBe('加载失败，点此重试')
  // Without a text the tap goes to the tab itself, which repeats the failed request.
  await tapIn(area)
  await expect.poll(shown).toContain('奖励部分：330.00元')
})

test('graded rewards lead to their grades; a month without the open tab shows its overview', async () => {
  const standin = await openScreen(statementPage, {}, december)
  await button('分级奖励').click()
  await expect.poll(shown).toContain('发货总量：6.10吨奖励总金额：100.00元追回奖励总数：12.50元')
  await tapIn(area, '石家庄裕丰粮油商行')
  await expect.poll(stack).toHaveLength(2)

  await button('原味类').click()
  await expect.poll(text).toContain('一级无2.00吨0.00吨10.00元20.00元')
  // The grades are asked for with parameters in the query, unlike the other requests here, whose
  // bodies are checked.
  expect(standin.asked(balance('getRebateForTenDetail'))[0].query).toEqual({
    code: '0881230300',
    month: '2026-11',
    category: '原味类',
  })
  await button('关闭').click()
  // The grades of 原味类 have just been shown. While those of 荞麦类 are on their way, the old ones must
  // not stand under the new name.
  const arrive = holdAnswer(standin, balance('getRebateForTenDetail'))
  await button('荞麦类').click()
  expect(text()).not.toContain('一级')
  arrive()
  await expect.poll(text).toContain('一级无0.80吨')
  closePage()

  // October has no graded rewards, so the open tab disappears. The page has to fall back to the
  // overview instead of pointing to a tab that is gone.
  await pick('月份', '2026-10')
  await expect.poll(shown).toContain('返利余额：')
  expect(button('分级奖励').elements()).toHaveLength(0)

  // The statement may name a graded reward though the request for graded rewards finds none.
  standin.fail(balance('getRebateForTen'), { code: 0, res: [], times: 1 })
  await pick('月份', '2026-11')
  await tapIn(area, /^分级奖励：/)
  await expect.poll(shown).toBe('暂无返利信息')
  await button('返利情况').click()

  // Now the request fails instead of finding nothing. The tab stays reachable and offers a retry,
  // where an empty result says 暂无返利信息.
  standin.fail(balance('getRebateForTen'), { network: true, times: 1 })
  await button('查询').click()
  await button('分级奖励').click()
  await expect.poll(shown).toBe('加载失败，点此重试')

  // The same fallback for another tab: 奖励部分 exists in June 2020 but not in July 2026.
  await pick('月份', '2020-06')
  await button('奖励部分').click()
  await expect.poll(shown).toContain('库存奖励：')
  await pick('月份', '2026-07')
  await expect.poll(shown).toContain('返利余额：')
})

test('the noodle rebates open on the unit and month handed over, and show a set of months', async () => {
  // The code handed over fits no unit, so the page has to recognize the customer by `pkCustomer`.
  // The requests below carry the code 0881230301 that belongs to it.
  const customer = { code: 'old', name: '', pkCustomer: 'pk-0881230301' }
  const standin = await openScreen(noodlePage, { selectDate: '2026-12', customer }, december)
  await expect.poll(shown).toContain('2026-12石家庄裕丰食品经营部')

  await button(/^月份/).click()
  // A tap on a chosen month takes it out, so 2026-12 goes while the other two are added. They are
  // tapped with the later one first, but shown and requested in order of time.
  for (const month of ['2020-06', '2020-02', '2026-12']) await button(month).click()
  await button('确定').click()
  // A month without rebates keeps its heading and says so, instead of being left out.
  await expect.poll(shown).toMatch(/^2020-02暂无返利信息2020-06石家庄裕丰食品经营部/)
  expect(bodies(standin, 'getRebatesByMonths')[1]).toEqual({
    customerCodes: '0881230301',
    customerCode: '0881230300',
    months: '2020-02,2020-06',
  })
  // This request goes by a fixed long period and not by the chosen months.
  expect(bodies(standin, 'getRebateForTen')[1]).toEqual({
    beginDate: '2019-01',
    endDate: '2026-12',
    customerCode: 'pk-0881230301',
  })

  await tapIn(area, '石家庄裕丰食品经营部')
  await expect.poll(text).toContain('单据日期：2020-06-15')
  goBack()

  await pick('使用方', '正定县裕丰粮油门市部')
  await expect.poll(shown).toBe('暂无返利信息')
})
