import { expect, test } from 'vitest'
import { phoneCalls } from '@/platform/browserPhone'
import { moveClock } from '@/platform/clock'
import { goBack } from '@/platform/pages'
import { screen } from '../support/startApp'
import { button, notice, openScreen, pick, retry, stack, text } from '../support/openScreen'

const manage = 'firstPages/my/myclientmanage/myclientmanage'
const orders = 'firstPages/my/myclientorder/myclientorder'
const goods = 'firstPages/my/myactivitygoods/myactivitygoods'
const history = '/storeorder/buyhistory'
/**
 * Months count from 0, so this is 9 March 2025. The orders asked for below therefore run from
 * 2025-03-01 to 2025-03-09.
 */
const now = new Date(2025, 2, 9, 10)
const phone = { openDocument: async () => {}, call() {} }

const cards = () => screen().element().querySelectorAll('article').length
const toBottom = () => {
  const scroller = screen().element().querySelector('.page-scroll')!
  scroller.scrollTop = scroller.scrollHeight
}
const called = (name: string) => phoneCalls.filter((one) => one.name === name)

test('each figure of a shop opens what it is made of, under the key that the server knows there', async () => {
  const standin = await openScreen(manage, {}, { now, phone })
  await expect.poll(cards).toBe(15)
  // The scroll is repeated at each poll, because the list grows after a page has come and its old
  // bottom is then no longer the end.
  await expect.poll(() => (toBottom(), cards())).toBe(18)
  await button(/^成交单数/)
    .last()
    .click()
  await expect.poll(stack).toEqual([manage, orders])
  await expect.poll(() => standin.asked(history)[0]?.query.myserStoresId).toBe('818')
  goBack()

  await button('潜在门店').click()
  await expect.poll(text).toContain('最大意向商品')
  moveClock(1000)
  await button(/^浏览次数/)
    .first()
    .click()
  await expect.poll(text).toMatch(/^浏览商品记录.*2025-03-09浏览/)
  const [{ query }] = standin.asked('/storeorder/browsebytime')
  // Visits are asked for by openId, while the orders above went by myserStoresId. A userId sent
  // along would mean that the keys were mixed up.
  expect(query).toMatchObject({ openId: 'shop-openid-819', pageSize: '15' })
  expect(query).not.toHaveProperty('userId')
})

test('the totals of a shop never stand beside another one', async () => {
  const shop = { userId: 801, name: '老李便民超市', tel: '13803112200', address: '中山路12号' }
  const standin = await openScreen(orders, shop, { now, phone })
  await expect
    .poll(text)
    .toContain(
      '金额:￥425.002025-03-09订购青麦湾富强粉25kg/袋￥85.00/袋x5老李便民超市/13803112200石家庄市长安区中山路12号',
    )
  expect(text()).toContain('合计金额:2162.50合计数量:54')
  expect(standin.asked(history)[0].query).toMatchObject({
    ...{ startDate: '2025-03-01', endDate: '2025-03-09', myserStoresId: '801', pageNo: '1' },
  })
  await expect.poll(() => (toBottom(), cards())).toBe(9)

  await pick('门店', '红梅粮油店/13803112207')
  expect(text()).toContain('电话：13803112207')
  // The totals must go as soon as another shop is chosen, not only when its orders have come.
  expect(text()).not.toContain('合计')
  // The sheet is that of the chosen shop, even if the orders on the page still belong to another one.
  const exportButton = button('导出表格')
  standin.fail('/poster/exportPosterInfoStore', { code: 1, msg: '导出失败', times: 1 })
  await exportButton.click()
  await expect.poll(notice).toBe('导出失败')
  await expect.element(exportButton).toBeDisabled()
  moveClock(1500)

  // A null list with code 0 is an answer and reads as no orders. The status 500 after it is a
  // failure and must offer a retry instead.
  standin.fail(history, { code: 0, res: { orderList: null }, times: 1 })
  await button('查询').click()
  await expect.poll(text).toContain('您还没有门店订单')
  standin.fail(history, { status: 500, times: 1 })
  await button('查询').click()
  await retry()
  // The \D keeps a longer number that begins with 2, such as 25, from passing.
  await expect.poll(text).toMatch(/合计数量:2\D/)
  expect(cards()).toBe(1)

  await exportButton.click()
  await expect.poll(() => called('openDocument')).toHaveLength(1)
  const sheet = { pageSize: '3000', myserStoresId: '802', storeName: '红梅粮油店', storeTel: '13803112207' }
  // Both the refused export and the later one carry the newly chosen shop, 802.
  expect(standin.asked('/poster/exportPosterInfoStore').map(({ body }) => body)).toMatchObject([sheet, sheet])
  await button(/^合计金额/).click()
  expect(called('call')[0].args).toEqual(['13803112207'])
})

test('a dealer without activity goods reads so, and no orders are asked for', async () => {
  const standin = await openScreen(
    goods,
    {},
    {
      ...{ now, phone },
      adjust: ({ retail }) => (retail.orders = []),
    },
  )
  await expect.poll(text).toContain('您还没有活动商品哦')
  await button('查询').click()
  // Even a press on 查询 sends nothing, as there are no goods whose orders could be asked for.
  expect(standin.asked(history)).toEqual([])
})

test('activity goods that did not come are asked for again, and an order calls its shop', async () => {
  const { asked } = await openScreen(
    goods,
    {},
    {
      ...{ now, phone },
      before: ({ fail }) => fail('/storeorder/goods', { network: true, times: 1 }),
    },
  )
  await retry()
  await button(/^老李便民超市/)
    .first()
    .click()
  expect(called('call')[0].args).toEqual(['13803112200'])
  // The orders were asked for once over both tries, so the failed load of the goods led to no
  // request of its own.
  expect(asked(history)).toHaveLength(1)
})
