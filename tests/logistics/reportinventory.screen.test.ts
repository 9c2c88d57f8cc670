import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { emitPhone } from '@/platform/browserPhone'
import { moveClock } from '@/platform/clock'
import { jjim } from '@/platform/messaging'
import { closePage, openPage } from '@/platform/pages'
import { holdAnswer, loseAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, question, retry, tapIn, text } from '../support/openScreen'
import { screen } from '../support/startApp'

const path = 'firstPages/service/reportinventory/reportinventory'
const inventory = '/miniprogram/v1/inventory'
const reportPath = `${inventory}/getQueryInventoryByDate`
const savePath = `${inventory}/getSaveInventory`
const restPath = `${inventory}/saveInventoryReportingBreak`
const marksPath = `${inventory}/getMonthReportCustomerList`

/** Thursday, 16 December. In the sample data the dealer rested on the 13th, reported the 14th and missed the 15th. */
const now = new Date(2027, 11, 16, 10)
const sold = page.getByLabelText('挂面销售 今日总销售：')
const resting = page.getByLabelText('今日休息')
/**
 * Months count from 1 here, as in the labels of the page, while the Date above takes 11 for
 * December.
 */
const day = (date: number, month = 12) => button(`2027年${month}月${date}日`)

/**
 * Waits until the form stands and no notice is left from loading, so that a later check of the
 * notice can't meet an old one.
 */
async function open(query = {}) {
  const standin = await openScreen(path, { serveName: '库存上报', ...query }, { now })
  await expect.element(sold).toBeVisible()
  await expect.poll(notice).toBeUndefined()
  return standin
}

test('the dealer reports his day, is asked of what is unusual, and changes the report later', async () => {
  const info = { type: 3, username: '60021', nickName: '李业务' }
  const { asked } = await open({ info })
  const sendMsg = vi.spyOn(jjim, 'sendMsg')
  // With its letter the entry has eight characters and without it seven, so it breaks the limit of
  // six either way.
  await sold.fill('1a234.56')
  await button('提交').click()
  expect(notice()).toBe('输入长度不超过6位')
  // The element is looked up once and without waiting, so the field must already be marked when
  // the notice shows.
  await expect
    .element(page.elementLocator(document.querySelector('[data-faulty]')!))
    .toHaveTextContent('今日总销售')

  await sold.fill('99')
  await button('提交').click()
  await expect.element(page.getByText(/^您近三次上报挂面平均销量为/)).toBeVisible()
  // This answer only leads back to the form. The save comes after a second submit whose question
  // is answered with 已确认.
  await button('前去确认').click()
  expect(asked(savePath)).toHaveLength(0)
  await button('提交').click()
  await button('已确认').click()

  await expect.element(button('修改')).toBeVisible()
  expect(text()).toContain('今日总销售：99吨')
  // The body holds five entries although only one field was filled in.
  expect(asked(savePath)[0].body).toHaveLength(5)
  // One request for the marks of the month belongs to the opening, the other follows the save.
  await expect.poll(() => asked(marksPath)).toHaveLength(2)
  expect(sendMsg).toHaveBeenCalledExactlyOnceWith('60021', '李业务', '打卡消息', { type: 1 })

  await button('修改').click()
  await sold.fill('12')
  await button('提交').click()
  await expect.poll(() => asked(savePath)).toHaveLength(2)
  // The id makes this a change of the stored entry instead of a second report. An empty object
  // matches any entry, but the number of entries has to be five.
  expect(asked(savePath)[1].body).toMatchObject([{ id: 'noodles-1', daySale: '12' }, {}, {}, {}, {}])
})

test('a refused report stays to be sent again, and nobody hears of it; one that got lost is not filed twice', async () => {
  const standin = await open({ info: { type: 3, username: '60021' } })
  const sendMsg = vi.spyOn(jjim, 'sendMsg')
  await sold.fill('9')
  standin.fail(savePath, { code: 1, msg: '系统繁忙', times: 1 })
  await button('提交').click()
  // The page shows its own words here, not the 系统繁忙 that the server sent along.
  await expect.poll(notice).toBe('保存上报库存异常')

  // The server takes this report in, but the page never hears so. To the dealer it looks like a
  // failure, and he submits again.
  loseAnswer(standin, savePath)
  await button('提交').click()
  await expect.poll(notice).toBe('请求超时')
  await expect.element(sold).toHaveValue('9')
  // After one refusal and one timeout the message may not have gone out. It goes once, with the
  // save that is confirmed.
  expect(sendMsg).not.toHaveBeenCalled()

  await button('提交').click()
  await expect.element(button('修改')).toBeVisible()
  expect(sendMsg).toHaveBeenCalledOnce()
  // The third request carries the id of the entry stored by the second one, so the lost report is
  // changed and not filed again.
  expect(standin.asked(savePath)[2].body).toMatchObject([{ id: 'noodles-1' }, {}, {}, {}, {}])
})

test('whoever looks at another day during a save finds his report, not an empty form', async () => {
  const standin = await open()
  const { answer } = standin
  let arrive = () => {}
  const isOut = new Promise<void>((resolve) => (arrive = resolve))
  // The save waits before it reaches the usual answer function. Until arrive is called the server
  // therefore knows nothing of the report, and a look at the 16th rightly finds an empty form.
  standin.answer = async (request) => {
    if (request.url.includes(savePath)) await isOut
    return answer(request)
  }
  await sold.fill('9')
  await button('提交').click()
  await day(15).click()
  await day(16).click()
  await expect.element(sold).toHaveValue('')
  arrive()
  // The dealer has come back to the 16th before the save is through, so the page must replace the
  // empty form by itself.
  await expect.element(button('修改')).toBeVisible()
  expect(text()).toContain('今日总销售：9吨')
})

test('whoever fills his day in again before he sees that it is saved does not file it twice', async () => {
  const standin = await open()
  await sold.fill('9')
  const arrive = holdAnswer(standin, savePath)
  // One question about a day's report is answered with nothing. The 15th uses up no such answer,
  // since the page doesn't ask for a missed day, so it is left for the return to the 16th.
  standin.fail(reportPath, { code: 0, res: {}, times: 1 })
  await button('提交').click()
  await day(15).click()
  await day(16).click()
  await expect.element(sold).toHaveValue('')
  // From here the day's report is held back as well. The save gets its answer first, the dealer
  // types 12, and only then the page can learn what is stored.
  const arriveReport = holdAnswer(standin, reportPath)
  await arrive()
  await sold.fill('12')
  await arriveReport()
  await button('提交').click()
  await expect.poll(() => standin.asked(savePath)).toHaveLength(2)
  // What he typed wins, but it goes out under the id of the first report.
  expect(standin.asked(savePath)[1].body).toMatchObject([{ id: 'noodles-1', daySale: '12' }, {}, {}, {}, {}])
})

test('a day of rest is marked and taken back, also before its mark is known', async () => {
  const standin = await open()
  standin.fail(restPath, { code: 1, times: 1 })
  await resting.click()
  await expect.poll(notice).toBe('查询上报库存异常')
  await expect.element(resting).not.toBeChecked()

  // With the day's report held back, the page can't take the new mark of rest from that answer.
  const arrive = holdAnswer(standin, reportPath)
  await resting.click()
  await expect.poll(() => standin.asked(marksPath)).toHaveLength(2)
  await expect.element(sold).not.toBeInTheDocument()
  await expect.poll(notice).toBeUndefined()
  await resting.click()
  await expect.poll(() => standin.asked(restPath)).toHaveLength(3)
  // The requests are the refused one, the one that set the mark and this one, which takes it back
  // and has to name the id of the mark.
  expect(standin.asked(restPath)[2].body).toMatchObject({
    customerCode: '0881230300',
    id: 'rest-today-1',
    reportedTel: '13912345678',
  })
  // The late answer may not turn the day into a day of rest again: the form has to show.
  arrive()
  await expect.element(sold).toBeVisible()
})

test('a mark of rest that was set without an answer is not set again', async () => {
  const standin = await open()
  loseAnswer(standin, restPath)
  await resting.click()
  await expect.poll(notice).toBe('请求超时')
  await expect.element(resting).not.toBeChecked()
  await resting.click()
  await expect.element(resting).toBeChecked()
  await expect.poll(() => standin.asked(marksPath)).toHaveLength(2)
  // The second tap ends with the box checked but without another request, because the mark is
  // already on the server.
  expect(standin.asked(restPath)).toHaveLength(1)
})

test('each day shows what belongs to it', async () => {
  const standin = await open()
  const { asked, fail } = standin
  await day(15).click()
  await expect.poll(text).toContain('暂无数据')
  // The page says 暂无数据 for the missed day without having asked for its report.
  expect(asked(reportPath)).not.toContainEqual(
    expect.objectContaining({ body: expect.objectContaining({ createDate: '2027-12-15' }) }),
  )

  // The answer for the 14th is still out when the dealer moves on to the 13th, which must show its
  // own content.
  const arrive = holdAnswer(standin, reportPath)
  await day(14).click()
  await day(13).click()
  await expect.poll(text).toContain('2027-12-13今日休息')
  arrive()
  await day(14).click()
  await expect.poll(text).toContain('今日总销售：12吨')
  // The 14th is reported but past, so it can be read and not changed.
  expect(text()).not.toContain('修改')

  // For another month, the marks of its days are loaded. If this fails, the dealer can try again.
  fail(marksPath, { network: true, times: 1 })
  await button('上个月').click()
  await retry()
  // The day of the month is kept: from 14 December the button leads to 14 November.
  await expect.poll(text).toContain('2027-11-14挂面销售')
  await expect.poll(() => asked(marksPath).pop()!.body).toMatchObject({ date: '2027-11' })
})

test('what the dealer types outlives late answers, but not midnight', async () => {
  const standin = await open()
  await sold.fill('8')
  // The app goes to the background and comes back, which may not overwrite the typed number.
  emitPhone('hide')
  emitPhone('show')
  await expect.element(sold).toHaveValue('8')

  // At midnight the open form is emptied, since what the dealer sends from now on counts for the new day.
  moveClock(15 * 3600_000)
  // Fifteen hours after ten o'clock on the 16th it is one o'clock on the 17th.
  await expect.poll(text).toContain('2027-12-17')
  await expect.poll(question).toBe('已过零点，请上报今天的数据')
  await expect.element(sold).toHaveValue('')
  await expect.poll(() => standin.asked(reportPath).pop()!.body).toMatchObject({ createDate: '2027-12-17' })
})

test('the list of services opens the report for any dealer', async () => {
  const list = 'firstPages/service/servicelist/servicelist'
  const { fail } = await openScreen(list, {}, { now, dealer: { isAbleHtml: false, showHtml: '' } })
  // The button is looked for only on this page, since the home tab has an entry of the same name.
  await tapIn(() => screen().element(), '库存上报')
  await expect.element(sold).toBeVisible()
  // Two pages lie above the tab, the list and the report opened from it.
  closePage(2)
  // Despite its name, fail can also set an ordinary answer: code 0 with an empty list means that
  // there are no services.
  fail('/miniprogram/v1/inventory/getServe', { code: 0, res: [] })
  await openPage(list)
  await expect.poll(text).toContain('暂无服务')
})
