import { expect, test } from 'vitest'
import { globalData } from '@/app/globalData'
import { topPage } from '@/platform/pages'
import { button, notice, openScreen, retry, text } from '../support/openScreen'
import { stubPages } from '../support/stubPages'

const detail = 'pages/order/orderdetail/orderdetail'
const infoPath = '/AssistantToOrder/v1/order/info'
const reportPage = 'secondPages/goodsLicence/report'

stubPages((path) => path === reportPage)

const open = (query = {}, options: Parameters<typeof openScreen>[2] = {}) =>
  openScreen(detail, { orderCode: 'DD200101', ...query }, { factory: '99999', ...options })

test('a shipped order with its discounts, its sums and its waybill', async () => {
  const now = new Date(2027, 2, 10, 10)
  const { asked } = await open({ orderState: '3', orderType: '0', yh: 1 }, { now })
  await expect.poll(text).toContain('石家庄裕丰粮油商行DD200101石家庄市长安区粮食市场12号')
  expect(asked(infoPath)[0].query).toEqual({
    customerCode: '0881230300',
    orderCode: 'DD200101',
    saleType: '2',
  })
  // 40 bags at 93.50 make 3740.00. The old 94.25 is 0.75 more a bag, or 0.03 for each of its 25
  // kg, and 40 × 0.75 is the 30.00 taken off the total. Freight is 86.5 × 1.144 = 98.956, shown as
  // 98.96.
  for (const part of [
    '金额:￥3740.00重量:1000.000公斤',
    '￥93.50/袋x40原价：￥94.25/袋优惠：-￥0.75/袋（-￥0.03/公斤）',
    '面粉1.000吨挂面0.144吨',
    '种类2种重量1.144吨总金额¥4526.24元',
    '商品总额：￥4556.24优惠：-￥30.00订单金额¥4526.24',
    '物流信息运费单价(吨)86.5元总运费98.96元',
    '发货时间2027-03-0807:40:00预计到达时间2027-03-0915:00:00车号冀A88F21司机赵师傅电话13613211234',
  ])
    expect(text()).toContain(part)
})

// Type 2 in state -2 hides money even if the dealer's isShowPrice is '1', and a dealer with '0'
// sees none in state 3 either.
test.each([
  [{ orderType: '2', orderState: '-2' }, '1', false],
  [{ orderType: '2', orderState: 2 }, '1', true],
  [{}, '1', true],
  [{ orderState: '3' }, '0', false],
])(
  'opened with %o by a dealer with isShowPrice "%s", money shows: %s',
  async (query, isShowPrice, isShown) => {
    await open(query, { dealer: { isShowPrice } })
    await expect.poll(text).toContain('种类2种')
    // The waybill is cut off first, so that freight doesn't count as money of the order.
    expect(/[￥¥]/.test(text().replace(/物流信息.*/, ''))).toBe(isShown)
    expect(text().includes('以上为参考价格')).toBe(isShown)
    expect(text()).not.toContain('优惠')
  },
)

test('a detail that did not come is asked for again; an order number from a push is kept as a text', async () => {
  await open(
    { orderCode: 30200101 },
    { before: ({ fail }) => fail(infoPath, { code: 1, msg: '系统繁忙', times: 1 }) },
  )
  await expect.poll(notice).toBe('系统繁忙')
  await retry()
  await expect.poll(text).toContain('DD200101')
  expect(globalData.lastOpenedOrder).toBe('30200101')
})

test('the quality report of a line is asked for its goods, if they are still sold', async () => {
  // Taking the noodles out of the goods leaves the order line in place, so its report button is
  // still there but leads to a refusal.
  await open(
    {},
    { adjust: (world) => (world.goods = world.goods.filter(({ name }) => name !== '青麦湾龙须挂面')) },
  )
  const report = button('质检报告')
  await report.nth(1).click()
  await expect.poll(notice).toContain('此单品已不进行售卖')
  await report.first().click()
  await expect.poll(() => topPage.value?.route.path).toBe(reportPage)
  expect(topPage.value?.query).toMatchObject({
    goods: { materialName: '青麦湾饺子专用粉', materialCode: '0201029911', materialSpec: '25kg/袋' },
  })
})
