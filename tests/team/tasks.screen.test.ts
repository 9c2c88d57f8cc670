/*
 * Follows the dealer's monthly task, its details over several months, and the coins of a salesman
 * through their screens. The tests compare the text of the whole page, so a figure left over from
 * another group or period would show up. Single answers are made to fail, to come empty or to come
 * late, and the next choice or retry has to put the page right again.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, pick, retry, stack, text } from '../support/openScreen'
import { screen } from '../support/startApp'

/** The dealer's name is left empty. As a watermark it would stand among the texts that the tests read. */
const may = { now: new Date(2027, 4, 20), dealer: { loginUserName: '' } }
const task = '/salesman/customerTask'
const flourTask = '/salesman/customerFlourBigAndSmallSalesTask'

test('the task of the month opens on noodles; no figure of one group stands under another', async () => {
  const standin = await openScreen('firstPages/my/dealertask/dealertask', {}, may)
  await expect.poll(text).toContain('完成7.2未完成4.8挂面总任务：12吨')
  // Month 4 of the Date is May, hence 2027-05. The pie's two parts make up the task: 7.2 + 4.8 =
  // 12.
  expect(standin.asked(task)[0].body).toMatchObject({ proType: ['挂面'], queryDate: '2027-05' })

  standin.fail(flourTask, { code: 1, msg: '系统繁忙', times: 1 })
  await button('面粉').click()
  await expect.poll(notice).toBe('经销商任务获取异常')
  expect(text()).not.toContain('吨')
  await retry()
  await expect.poll(text).toMatch(/大包装面粉总任务：20吨.*小包装面粉总任务：10吨/)

  // Zero tonnes against a zero task count as no data. Sales without any task, as in the next
  // answer, still show as plain sales, but without the part called 完成.
  standin.fail(task, { code: 0, res: [{ month: '2027-05', task: [{ ordered: 0, quota: 0 }] }], times: 1 })
  await button('面片').click()
  await expect.poll(text).toContain('暂无数据')
  standin.fail(task, { code: 0, res: [{ month: '2027-05', task: [{ ordered: 3.5 }] }], times: 1 })
  await button('挂面').click()
  await expect.poll(text).toContain('挂面销量：3.5吨')
  expect(text()).not.toContain('完成')
})

test('the months of the details stay in order, and only the newest choice shows', async () => {
  const standin = await openScreen('firstPages/my/dealertaskdetail/dealertaskdetail', {}, may)
  const noodles = () => /挂面详情》总任务:([\d.]+)吨/.exec(text())?.[1]
  await expect.poll(noodles).toBe('12.00')

  const arrive = holdAnswer(standin, task)
  await pick('结束月', '2027-03')
  // The start month was later than the chosen end, so it moves back to March with it.
  expect(text()).toContain('开始月2027-03结束月2027-03')
  expect(noodles()).toBeUndefined()
  await pick('开始月', '2027-02')
  // Each month has 12 tonnes of noodles here, so February and March make 24.
  await expect.poll(noodles).toBe('24.00')
  // The answer for March alone comes last, and must not replace the 24 tonnes of the newer choice.
  await arrive()
  expect(noodles()).toBe('24.00')
  expect(text()).toMatch(/2027年02月.*2027年03月/)

  standin.fail(flourTask, { network: true, times: 1 })
  await pick('开始月', '2027-01')
  // The noodles of three months show although the flour failed. After the retry its big packs
  // follow with 3 × 20 = 60 tonnes.
  await expect.poll(noodles).toBe('36.00')
  expect(text()).not.toMatch(/装面粉总任务/)
  await retry()
  await expect.poll(text).toContain('大包装面粉总任务:60.00吨')

  await button('详情》').click()
  await expect.poll(text).toMatch(/原味类：16.50吨宽面：7.20吨细面：9.30吨.*杂粮类：0.80吨/)
})

test('a salesman leads to his coins, page by page', async () => {
  const standin = await openScreen('firstPages/my/inspire/rankmai/rankmai', {}, may)
  await expect.poll(text).toMatch(/^李建国260金麦子.*4刘洋40金麦子5陈立新0金麦子$/)
  await button(/李建国/).click()
  const coins = () => page.getByRole('article').elements().length
  await expect.poll(coins).toBe(10)
  expect(text()).toMatch(/上拉加载更多$/)
  const scroller = screen().element().querySelector('.page-scroll')!
  scroller.scrollTop = scroller.scrollHeight
  await expect.poll(coins).toBe(13)
  expect(text()).toContain('----已无更多数据----')
  const pages = standin.asked('/dev/erp/v1/bossdata/performance/maiCoin').map(({ query }) => query)
  // Pages count from 0. The first is full with 10 coins and the second brings the remaining 3.
  expect(pages).toEqual(['0', '1'].map((pageNo) => ({ userId: 'sales-1', pageNo, pageSize: '10' })))
  expect(stack()).toHaveLength(2)
})
