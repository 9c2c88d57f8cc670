import type { Fault } from '@standin/index'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { FirstPurchaseHandover } from '@/features/orders/save'
import { moveClock } from '@/platform/clock'
import { openPage } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import { notice, openScreen, stack } from '../support/openScreen'
import { stubPages } from '../support/stubPages'

const savePath = '/AssistantToOrder/v1/order/save'
const updatePath = '/AssistantToOrder/v1/order/updateDpbill'
const newPage = 'pages/order/newgoods/newgoods'
const editPage = 'pages/order/editnewgoods/editnewgoods'
const list = 'pages/order/orderlist/orderlist'
const detail = 'pages/order/orderdetail/orderdetail'
const plan = 'secondPages/fuProductReport/fuReportIndex'

const { reloaded } = stubPages((path) => [list, detail, plan].includes(path))

const handover: FirstPurchaseHandover = {
  orderJson: { order: { memo: '50% & "a=b"#', address: '粮食市场12号' }, items: [] },
  seller: { code: '99999', name: '河北青麦湾面业有限公司', saleType: 2 },
  showGifts: [{ name: '雪花粉', materialSpec: '25kg/袋', assistNum: 40 }],
}

const confirm = page.getByRole('button', { name: '确认', exact: true })

async function openOver(under: string, path: string, query: object = {}) {
  // The stubs fill the one array that stubPages returned, so it is emptied in place.
  reloaded.length = 0
  const standin = await openScreen(under, {}, { factory: '99999' })
  await openPage(path, { ...handover, ...query })
  return standin
}

// The seller's sale type 2 goes out as '0', while 1 stays '1'. The memo in the handover has %, &,
// = and #, which must reach the server unchanged inside the JSON text.
test.each([
  [newPage, {}, savePath, { factoryCode: '99999', saleType: '0' }],
  [
    newPage,
    { seller: { code: '10035', name: '', saleType: 1 } },
    savePath,
    { factoryCode: '10035', saleType: '1' },
  ],
  [editPage, { orderid: '100001' }, updatePath, { factoryCode: '99999', saleType: '0', orderId: '100001' }],
])('%s with %o posts the order as it came to %s', async (path, query, target, fields) => {
  const standin = await openOver(detail, path, query)
  standin.fail(target, { code: 0 })
  const arrive = holdAnswer(standin, target)
  await expect.element(page.getByText('以下商品您半年内第一次购买，确定要购买吗?')).toBeVisible()
  await expect.element(page.getByText('× 40')).toBeVisible()
  // The answer is held back until arrive, so both taps fall while the first post is open. The
  // single body expected below shows that the second tap sends nothing.
  await confirm.dblClick()
  await arrive()
  await expect.poll(notice).toBe('提交成功')
  expect(standin.asked(target).map(({ body }) => body)).toEqual([
    {
      customerCode: '0881230300',
      orderJson: JSON.stringify(handover.orderJson),
      staffUser: '13912345678',
      canBuy: 'true',
      orderSource: '5',
      ...fields,
    },
  ])
})

const saved = { code: 0 }
const priceFault = { code: 7 }
const refused = { code: 3, msg: '余额不足' }
const lost = { network: true } as const
// Code 7 ends the edit page, but the new page allows another try, as the next test shows. A lost
// answer to a new order may hide a saved one, so that notice sends the dealer to look first.
test.each<[string, string, Fault, string, string[], orderid?: string]>([
  [newPage, detail, saved, '提交成功', [detail, list]],
  [newPage, plan, saved, '提交成功', [plan]],
  [newPage, plan, refused, '余额不足', [plan]],
  [newPage, detail, { code: 6 }, '下单失败', [detail, list]],
  [newPage, detail, lost, '请求超时，订单可能已提交，请先查看订单', [detail, list]],
  [editPage, detail, lost, '请求超时', [detail, list], '100001'],
  [editPage, detail, saved, '提交成功', [detail, list]],
  [editPage, plan, saved, '提交成功', [plan]],
  [editPage, detail, priceFault, '下单失败', [detail, list]],
  [newPage, plan, lost, '请求超时，订单可能已提交，请先查看计划', [plan]],
])('%s over %s: %o says %s and leads to %j', async (path, under, fault, text, landing, orderid) => {
  const standin = await openOver(under, path, { orderid })
  standin.fail(orderid ? updatePath : savePath, fault)
  await confirm.click()
  await expect.poll(notice).toBe(text)
  await expect.element(confirm).toBeDisabled()
  moveClock(4000)
  await expect.poll(stack).toEqual(landing)
  // Over the plan, the page closes and the plan reloads. Over the detail, the list opens on top
  // and nothing reloads.
  expect(reloaded).toEqual(landing.length === 1 ? landing : [])
})

test.each<[string, Fault, string]>([
  [newPage, { code: 2, msg: '库存不足' }, '库存不足'],
  [newPage, priceFault, '商品价格有误不允许购买，请联系业务员！'],
  [editPage, { code: '2', msg: '失败', res: { msg: '雪花粉库存不足' } }, '雪花粉库存不足'],
])('%s: after %o the dealer can try again', async (path, fault, text) => {
  const standin = await openOver(detail, path)
  // The lasting success is set first and the fault for one request on top of it, so the first tap
  // fails and the second gets code 0.
  standin.fail(savePath, saved)
  standin.fail(savePath, { ...fault, times: 1 })
  await confirm.click()
  await expect.poll(notice).toBe(text)
  moveClock(5000)
  expect(stack()).toEqual([detail, path])
  await confirm.click()
  await expect.poll(() => standin.asked(savePath)).toHaveLength(2)
})
