/*
 * Walks through the rebate pages from the balances over the months to the single bookings, and
 * checks that the amounts on each level add up to those on the level above. The amounts are read
 * from the visible text by their labels. Further tests change the kind or the unit while answers
 * are late or fail, and make sure that no figure appears under a choice it does not belong to. The
 * clock is fixed to December 2026, since the months on offer and the periods requested depend on
 * it.
 */
import { expect, test } from 'vitest'
import { cents, yuan } from '@/app/money'
import { feedback } from '@/platform/feedback'
import { goBack } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, pick, retry, retryButton, stack, text } from '../support/openScreen'
import { screen } from '../support/startApp'

const folder = 'secondPages/rebatePages/myNewRebate/'
const december = { now: new Date(2026, 11, 10) }
const [mainUnit, shop, stall] = ['石家庄裕丰粮油商行', '石家庄裕丰食品经营部', '正定县裕丰粮油门市部']
const totals = '/orderAssistant/v1/balance/getRebatesTotal'

/**
 * A page can show several cards for the same unit, such as one for a month and one for the total.
 * The first is taken.
 */
const card = () => button(mainUnit, screen()).first()
/** The amounts on the screen that stand after one of these labels. The labels are separated by "|". */
const amounts = (labels: string) =>
  [...text().matchAll(new RegExp(`(?:${labels})[:：](-?[\\d.]+)元`, 'g'))].map(([, amount]) => amount)
/**
 * Adds in cents, because sums of decimal fractions drift: 0.1 + 0.2 is not exactly 0.3.
 */
const sum = (labels: string) => yuan(amounts(labels).reduce((all, amount) => all + cents(amount), 0))

// Each case gives the kind, the label of its balance, the labels that make up a month, those of
// its bookings, and a text expected on the page of months. For flour 冻结金额 is shown but is not
// among the parts, so the 50.00 does not enter the sum.
test.each([
  [
    '基金返利',
    '基金余额',
    '基金金额|基金奖励|基金调整|发票占用',
    '收入|支出',
    '基金金额：340.00元基金奖励：35.00元基金调整：12.40元',
  ],
  [
    '面粉返利',
    '返利余额',
    '销售折扣金额|调整金额|解冻金额|发票占用',
    '收入|支出',
    '销售折扣金额：926.35元调整金额：-20.50元冻结金额：50.00元',
  ],
  ['副产品返利', '返利余额', '返利金额|调整金额|发票占用', '交易金额', '返利金额：800.00元调整金额：15.00元'],
  ['玉米返利', '返利余额', '返利余额|调整金额|发票占用', '交易金额', '返利余额：148.00元调整金额：0.00元'],
])(
  '%s: a balance is the sum of its months, and a month that of its bookings',
  async (kind, balance, parts, booked, earned) => {
    await openScreen(`${folder}newRebateIndex`, {}, december)
    await pick('返利类型', kind)
    await expect.poll(() => amounts(balance).length).toBeGreaterThan(0)
    const [remains] = amounts(balance)

    await card().click()
    await expect.poll(text).toContain('合计')
    expect(text()).toContain(earned)
    const month = sum(parts)
    await card().click()
    await expect.poll(() => amounts(booked).length).toBeGreaterThan(1)
    // The page before showed a single month, and the same amounts again as the total. So `month` counts them twice.
    expect(cents(sum(booked)) * 2).toBe(cents(month))
    // Only the kinds that book income and expense show a running balance. After the last booking
    // it must equal the balance from the first page.
    if (booked === '收入|支出') expect(amounts('余额').pop()).toBe(remains)
    goBack()

    await expect.poll(text).not.toMatch(booked)
    await button(/^月份/, screen()).click()
    // The balance covers more than the current month, so the older months are added to 2026-12,
    // which is already chosen. Leaving out one with bookings would break the sum.
    for (const one of [
      '2026-11',
      '2026-10',
      '2026-09',
      '2026-08',
      '2026-07',
      '2020-06',
      '2020-02',
      '2019-06',
    ])
      await button(one).click()
    await button('确定').click()
    await expect.poll(text).toContain('查询2019-06')
    // The total repeats the amounts of all the months, so the sum on the page is twice the
    // balance.
    expect(cents(sum(parts))).toBe(cents(remains) * 2)
  },
)

test('no balance stands under a unit or a kind that it does not belong to', async () => {
  const standin = await openScreen(`${folder}newRebateIndex`, {}, december)
  const flour = '/finance/getCustomerRebateInfoByMonths'
  await expect.poll(text).toContain('公司：ruvavi产品：挂面返利余额：205.80元')
  expect(standin.asked(totals).map(({ body }) => body)).toEqual([
    { customerCodes: '0881230300', months: '2026-12' },
  ])

  const arrive = holdAnswer(standin, '/finance/getCustomerFundInfoByMonths')
  await pick('返利类型', '基金返利')
  // While the answer is held, the amounts of the noodles must be gone, or they would stand under
  // 基金返利.
  expect(text()).not.toContain('元')
  await pick('返利类型', '面粉返利')
  await expect.poll(text).toContain('产品：面粉返利余额：1606.85元')
  // For flour the request spans a long period instead of the current month, and names the unit by
  // another key than the totals above.
  const period = { beginDate: '2019-01', endDate: '2026-12', customerCode: 'pk-0881230300' }
  expect(standin.asked(flour).map(({ body }) => body)).toEqual([period])
  // The answer for the funds comes late, and must not show among the flour rebates.
  await arrive()
  expect(amounts('基金余额')).toEqual([])

  await pick('使用方', stall)
  await expect.poll(text).toContain('暂无返利信息')
  // A failure is neither a balance nor the statement that there is none. The page has to offer a
  // retry and show no figure until it succeeds.
  standin.fail(flour, { status: 500, times: 1 })
  await pick('使用方', shop)
  await expect.element(retryButton()).toBeVisible()
  expect(text()).not.toMatch(/元|暂无/)
  await retry()
  // This unit has a balance of zero, which is shown as such, unlike the unit before, which has no
  // flour rebates.
  await expect.poll(() => amounts('返利余额')).toEqual(['0.00'])

  // The chosen unit has to be carried along to the months and on to the bookings.
  await button(shop, screen()).click()
  await expect.poll(text).toContain(`面粉销售折扣返利使用方${shop}`)
  await button(shop, screen()).click()
  await expect.poll(text).toContain(`${shop}期初:`)
})

// The first request gets no answer, the second a refusal with an empty message, for which the app
// needs a text of its own.
test.each([
  [{ network: true as const }, '请求失败，请稍后重试'],
  [{ code: 1, msg: '' }, '加载失败，请稍后重试'],
])('bookings that do not come: %o', async (fault, told) => {
  const query = { selectDate: '2026-12', pageTypeName: '玉米' }
  const standin = await openScreen(`${folder}flourSalesRebate`, query, december)
  await expect.poll(text).toContain('合计')
  // Registered after the months have loaded, so that the tap on the card is what meets the fault.
  // The page of bookings must not open then.
  standin.fail('/finance/getCustomerCornInvoiceInfo', fault)
  await card().click()
  await expect.poll(notice).toBe(told)
  expect(text()).not.toContain('交易')
})

test('who leaves while bookings are on their way waits no longer', async () => {
  const query = { selectDate: '2026-12', pageTypeName: '玉米' }
  const standin = await openScreen(`${folder}flourSalesRebate`, query, december)
  await expect.poll(text).toContain('合计')
  // The answer is never released. The waiting mask therefore has to go because of the step back,
  // not because the request ended.
  holdAnswer(standin, '/finance/getCustomerCornInvoiceInfo')
  await card().click()
  await expect.poll(() => feedback.masks).toHaveLength(1)
  goBack()
  await expect.poll(() => feedback.masks).toHaveLength(0)
})

// The factory is the same in both cases, so the dealer's code alone decides which page opens.
test.each([
  ['0881230300', 'myNewRebate/newRebateIndex'],
  ['0981230300', 'myrebatefu/myrebatefu'],
])('the me tab leads dealer %s to %s', async (code, path) => {
  await openScreen('pages/user/user', {}, { factory: '99999', dealer: { code } })
  await button(/^我的返利/).click()
  await expect.poll(stack).toEqual([`secondPages/rebatePages/${path}`])
})
