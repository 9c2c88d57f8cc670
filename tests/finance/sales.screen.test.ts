/*
 * Covers two sales pages: months compared with those of the year before, and goods ranked by their
 * share. Choices in the pickers take effect when 查询 or another class is tapped, so the tests count
 * the requests to see what was really asked. Both pages must drop their old figures as soon as
 * these no longer match the choice, also when a request is refused, fails or answers late.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, pick, retry, retryButton, text } from '../support/openScreen'

const sameMonths = 'firstPages/my/proportionSales/proportionSales'
const itemSales = 'firstPages/my/itemSales/itemSales'
const monthsPath = '/salesman/getCustomerMonthSalesVolume'
const itemsPath = '/salesman/getCustomerSixMonthSalesVolumn'
const partiesPath = '/finance/getCustomerMasterAndSlave'
/**
 * The last day of a month is a hard case for counting back: going from 31 March to February by
 * changing only the month would land in March again.
 */
const now = new Date(2027, 2, 31, 10)

const allUnits = '0881230300,0881230301,0881230302'
const chart = page.getByRole('img', { name: '去年、今年' })

/** Opens the picker that shows the month `shown`, and picks another month of the same year. */
async function pickMonth(shown: string, month: string) {
  await button(shown).click()
  const sheet = page.getByRole('dialog')
  // `exact` keeps 2月 from matching 12月 as well.
  await sheet.getByText(month, { exact: true }).first().click()
  await button('确定', sheet).click()
  await expect.element(sheet).not.toBeInTheDocument()
}

test('months beside those of the year before: of a grade, of a party, of noodles or flour', async () => {
  const { asked } = await openScreen('pages/user/user', {}, { now })
  await button('同期销量').click()
  await expect.element(chart).toBeVisible()
  await expect
    .poll(() => asked('/operation/log/insert').pop()!.body)
    .toMatchObject({
      clickName: '我的',
      pageName: '同比例月份销量',
    })
  await pick('类', '精粉')
  await pick('开票方', '正定县裕丰粮油门市部')
  await button('查询').click()
  await expect.poll(() => page.getByRole('heading', { level: 2 }).element().textContent).toBe('精粉')
  await button('面粉').click()
  // Opening the page, the query and the change to flour send one request each. The two picks
  // before the query send none.
  await expect.poll(() => asked(monthsPath).length).toBe(3)

  const first = {
    materialCodes: ['020201', '020202', '020203'],
    customerCode: allUnits,
    beginDate: '2026-10',
    endDate: '2027-03',
  }
  // The party stays chosen when the class changes to flour, but the grade does not: the last
  // request asks for another material than the one picked as 精粉.
  const store = { ...first, customerCode: '0881230302' }
  expect(asked(monthsPath).map(({ body }) => body)).toEqual([
    first,
    { ...store, materialCodes: ['020203'] },
    { ...store, materialCodes: ['020102'] },
  ])
})

test('more than six months are refused, and no chart of others stays', async () => {
  const { asked } = await openScreen(sameMonths, {}, { now })
  await expect.element(chart).toBeVisible()
  // September to March makes seven months. The pick alone leaves the chart in place; the tap on 面粉
  // is refused and removes it, as it would show noodles under flour.
  await pickMonth('2026-10', '9月')
  await expect.element(chart).toBeVisible()
  await button('面粉').click()
  expect(notice()).toBe('时间间隔不能超过6个月')
  await expect.element(chart).not.toBeInTheDocument()

  // September to February is six months again. The two requests are the first one and this one, so
  // the refused range was never sent.
  await pickMonth('2027-03', '2月')
  await button('查询').click()
  await expect.element(chart).toBeVisible()
  expect(asked(monthsPath)).toHaveLength(2)
})

test('goods are ranked; what failed, or comes late, shows under no other class', async () => {
  // The parties are asked for first, because the request for goods needs their codes. If that
  // fails, no goods may be requested.
  const standin = await openScreen(
    itemSales,
    {},
    { now, before: (one) => one.fail(partiesPath, { code: 1, times: 1 }) },
  )
  await expect.poll(notice).toBe('数据请求失败！')
  expect(standin.asked(itemsPath)).toEqual([])
  await retry()
  await expect.poll(text).toMatch(/占比1青麦湾.*挂面.*%2/)
  expect(standin.asked(itemsPath)[0].body).toEqual({
    ...{ customerCode: allUnits, materialDocCode: '0202' },
    ...{ beginDate: '2026-10', endDate: '2027-03' },
  })

  const arrive = holdAnswer(standin, itemsPath)
  await pick('分', '面粉')
  await button('查询').click()
  expect(text()).not.toContain('%')
  // Waits until the request for flour is on its way. Otherwise the fault registered next could hit
  // it instead of the request for 面片.
  await expect.poll(() => standin.asked(itemsPath)).toHaveLength(2)
  // An answer with `code` 0 but without data counts as failed, so the page offers a retry and does
  // not claim that there are no sales.
  standin.fail(itemsPath, { code: 0, times: 1 })
  await pick('分', '面片')
  await button('查询').click()
  await expect.element(retryButton()).toBeVisible()
  // The flour answer comes after the choice of 面片 and must not replace the retry with figures of
  // another class.
  await arrive()
  expect(text()).not.toMatch(/%|暂无数据/)
  await retry()
  await expect.poll(text).toContain('1青麦湾手擀宽面片')
})
