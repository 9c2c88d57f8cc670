/*
 * Exercises the step between a pickup order's form and its saving, where the dealer picks a gift.
 * The form hands over the finished order, its rebates and the gift groups; the gift page adds the
 * chosen gifts and their weight and sends everything, a new order to savePath and an edited one to
 * updatePath. Each test opens the pages with openGifts, arms an answer, confirms, and then looks
 * at the request, the notice and the stack of pages. The closing delays are passed with moveClock.
 */
import type { Fault } from '@standin/index'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { RebateLine } from '@/features/orders/pickup/rebates'
import type { GiftHandover } from '@/features/orders/pickup/usePickupSave'
import { emitPhone } from '@/platform/browserPhone'
import { moveClock } from '@/platform/clock'
import { feedback } from '@/platform/feedback'
import { closePage, openPage, topPage } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, question, stack } from '../support/openScreen'
import { stubPages } from '../support/stubPages'

const savePath = '/AssistantToOrder/v1/order/save'
const updatePath = '/AssistantToOrder/v1/order/update'
const codePath = '/pickup/code'
const list = 'pages/order/orderlistlocal/orderlistlocal'
const newForm = 'pages/order/confirmorder/confirmorder'
const copyForm = 'pages/order/copyorderlocal/copyorderlocal'
const giftPage = 'pages/order/freegift/freegift'
const editGiftPage = 'pages/order/editfreegift/editfreegift'

// The gift pages are real. All other order pages are stubs.
const { reloaded } = stubPages((path) => path.includes('/order/') && !path.includes('freegift'))

/**
 * measRate says how many master units are in one assist unit. Four bags of flour are 10 kilograms
 * and two packs of noodles 40, while the basin is counted in pieces and adds no weight.
 */
const flour = { code: '01', name: '家用粉', masterUnitName: '公斤', assistUnitName: '袋', measRate: 2.5 }
const basin = { code: '08', name: '和面盆', masterUnitName: '个', assistUnitName: '个', measRate: 1 }
const noodles = { code: '02', name: '挂面', masterUnitName: '公斤', assistUnitName: '把', measRate: 20 }
const gift = (goods: typeof flour, assistNum: number) => ({
  ...goods,
  pkMaterial: `pk-${goods.code}`,
  paper: '0',
  assistNum,
})

const rebate = { code: '9903', rebateId: 'r1', price: -120.5 } as RebateLine
/**
 * The seller differs from the current factory 99999, so a mix-up of the two shows. The memo holds
 * characters with a meaning in form bodies and in JSON and must arrive unchanged. The second gift
 * group is empty and must not block the order.
 */
const handover: GiftHandover = {
  seller: { code: '10021', name: '邢台', saleType: 1 },
  rebateList: [rebate],
  orderJson: {
    order: { totalWeight: '12.500', memo: '50% & "a=b"#' },
    items: [],
    isSubmitAddPriceFlag: true,
  },
  selectGifts: [{ goods: [gift(flour, 4), gift(basin, 1)] }, { goods: [] }],
  showGifts: [gift(noodles, 2)],
  activityIds: ['a1', '12'],
}
const order = { ncOrderCode: '30100006', factory: '10021', customerName: '裕丰', state: 2 }

async function openGifts(under: string[], path = giftPage, query: object = handover) {
  // The list of reloaded pages is shared by all tests here and has to start empty for each
  // opening.
  reloaded.length = 0
  const [first, ...others] = under
  const standin = await openScreen(first, {}, { factory: '99999' })
  for (const one of others) await openPage(one)
  // The page gets a copy, so the shared handover is not itself passed on.
  await openPage(path, { ...query })
  return standin
}
const openEdit = () => openGifts([list], editGiftPage, { ...handover, orderId: '100005' })

test('the order is saved with its rebates, the chosen gifts, those that come anyway, and their weight', async () => {
  const standin = await openGifts([newForm])
  standin.fail(savePath, { code: 0, res: { order } })
  // The flour is chosen from the start: 12.500 tonnes plus 10 kilograms of flour and 40 of
  // noodles. With the basin instead, only the noodles are added, which gives 12.540.
  await expect.element(page.getByText('12.550吨')).toBeVisible()
  await page.getByRole('radio', { name: '和面盆' }).click()
  await expect.element(page.getByText('12.540吨')).toBeVisible()
  // The second click of the pair must not send a second order.
  await button('确认').dblClick()
  await expect.poll(question).toBeTruthy()

  const saved = standin.asked(savePath).map(({ body }) => body as Record<string, string>)
  expect(saved).toHaveLength(1)
  const { orderJson, gifts, ...fields } = saved[0]
  expect(JSON.parse(orderJson)).toEqual({
    ...handover.orderJson,
    order: { ...handover.orderJson.order, totalWeight: '12.540' },
  })
  const common = { paper: '0', price: 0 }
  // Gifts are sent without their name, at price 0, and with masterNum worked out: 1 times 1 for
  // the basin, 2 times 20 for the noodles. The chosen gift precedes the one that comes anyway.
  const { name: _, ...sentBasin } = gift(basin, 1)
  const { name: __, ...sentNoodles } = gift(noodles, 2)
  expect(JSON.parse(gifts)).toEqual([
    { ...sentBasin, ...common, masterNum: 1 },
    { ...sentNoodles, ...common, masterNum: 40 },
  ])
  expect(fields).toEqual({
    customerCode: '0881230300',
    factoryCode: '10021',
    canBuy: 'true',
    staffUser: '13912345678',
    rebateList: JSON.stringify([rebate]),
    activityIds: 'a1,12',
    orderSource: '5',
    // The sale type of the order's factory, not of the current one.
    saleType: '1',
  })
})

const waiting = { code: 0, res: { order: { ...order, state: '0' } } }
/**
 * Each row gives the answer, the notice and the tab that the list opens on. A lost answer leads to
 * tab 2, because the order may have been saved after all.
 */
const outcomes: [string, Fault, string, string][] = [
  ['waits for review', waiting, '下单成功，订单请联系业务员审核', '0'],
  ['has no number yet', { code: '0' }, '下单成功', '2'],
  ['is refused', { code: 5, msg: '车辆不符' }, '车辆不符', '0'],
  ['meets a broken server', { status: 500 }, '下单失败', '0'],
  ['gets no answer', { network: true }, '请求超时，订单可能已提交，请先查看待审核和待发货', '2'],
]

test.each(outcomes)('an order that %s takes the form away with it', async (_, fault, text, typeSelected) => {
  // With or without a list below, the dealer must end on one list that opens at the right tab, and
  // the form must be gone.
  for (const under of [[newForm], [list, copyForm]]) {
    const standin = await openGifts(under)
    standin.fail(savePath, fault)
    await button('确认').click()
    await expect.poll(notice).toBe(text)
    await expect.element(button('确认')).toBeDisabled()
    // Back does nothing during the delay, so the dealer cannot return to a form whose order has
    // already been sent.
    emitPhone('back')
    expect(stack()).toEqual([...under, giftPage])
    // The longer notice about a missing answer stays for 4000 milliseconds, the others for 2000.
    moveClock(fault.network ? 4000 : 2000)
    await expect.poll(stack).toEqual([list])
    expect(topPage.value?.query).toEqual({ typeSelected })
  }
})

test('the saved order leaves nothing behind, whatever comes of its pickup code', async () => {
  const standin = await openGifts([newForm])
  standin.fail(savePath, { code: 0, res: { order } })
  await button('确认').click()
  await button('稍后生成').click()
  await expect.poll(stack).toEqual([list])
  // Putting the code off must send no request for it.
  expect(standin.asked(codePath)).toEqual([])
})

test('a pickup code stays until there is another one; its number may come from the contacts', async () => {
  const standin = await openGifts([newForm])
  standin.fail(savePath, { code: 0, res: { order } })
  await button('确认').click()
  await button('立即生成').click()
  // The country code and the spaces are dropped: the request carries 13812345678.
  await page.getByRole('textbox', { name: '司机手机号' }).fill('+86 138 1234 5678')
  // Success without a number counts as an error and shows no code. In the last row the request
  // fails, and the code from the row before stays on screen.
  for (const [fault, told, code] of [
    [{ code: 0 }, '请求出错', undefined],
    [{ code: 0, res: 482913 }, undefined, '482913'],
    [{ code: 1, msg: '请稍后' }, '请稍后', '482913'],
  ] as const) {
    // Old notices are cleared so that undefined in the second row really means that nothing was
    // said.
    feedback.notices = []
    standin.fail(codePath, fault)
    await button('生成提货码').click()
    await expect.poll(notice).toBe(told)
    const shown = () => /提货码：(\d+)/.exec(page.getByRole('dialog').element().textContent!)?.[1]
    await expect.poll(shown).toBe(code)
  }
  emitPhone('back')
  await expect.poll(stack).toEqual([list])
  const asked = { code: '30100006', tel: '13812345678', corpCode: '10021', custName: '裕丰' }
  expect(standin.asked(codePath).map(({ body }) => body)).toEqual([asked, asked, asked])
})

test.each([giftPage, editGiftPage])('%s: after these refusals the dealer can save again', async (path) => {
  const standin = await openGifts([newForm], path)
  // The code may be a number or text, and an empty message falls back to a general one. None of
  // these refusals closes the page.
  for (const [code, msg, text] of [
    [2, '库存不足', '库存不足'],
    [6, '', '请求出错'],
    ['9', '赠品已领完', '赠品已领完'],
  ] as const) {
    feedback.notices = []
    standin.fail(path === giftPage ? savePath : updatePath, { code, msg, times: 1 })
    await button('确认').click()
    await expect.poll(notice).toBe(text)
    await expect.element(button('确认')).toBeEnabled()
  }
  expect(stack()).toEqual([newForm, path])
})

test('nothing leads away while the order is out; a page that is covered by then goes at the return', async () => {
  const standin = await openGifts([newForm])
  standin.fail(savePath, waiting)
  const arrive = holdAnswer(standin, savePath)
  await button('确认').click()
  emitPhone('back')
  expect(stack()).toEqual([newForm, giftPage])
  // Back is blocked while the order is out, but another page can still be opened over this one.
  await openPage('pages/order/orderdetail/orderdetail')
  await arrive()
  await expect.poll(notice).toContain('下单成功')
  moveClock(2000)
  // The delay has passed, yet the covered page waits. It leaves only when closePage uncovers it.
  expect(stack()).toHaveLength(3)
  closePage()
  await expect.poll(stack).toEqual([list])
  expect(standin.asked(savePath)).toHaveLength(1)
})

test('an edited order is updated, and the dealer is back at his orders', async () => {
  const standin = await openEdit()
  standin.fail(updatePath, { code: 0, res: { order } })
  await button('确认').click()
  await expect.poll(notice).toBe('提交成功')
  expect(standin.asked(updatePath)[0].body).toMatchObject({ orderId: '100005', canBuy: 'true' })
  // As with delivered orders, an edit sends no sale type.
  expect(standin.asked(updatePath)[0].body).not.toHaveProperty('saleType')
  moveClock(1500)
  await expect.poll(stack).toEqual([list])
  // The list that was already below is shown again and reloaded, not opened a second time.
  expect(reloaded).toEqual([list])
})

test('an edited order that is refused says why; without an answer the list is read afresh', async () => {
  let standin = await openEdit()
  standin.fail(updatePath, { code: 1, msg: '订单已审核' })
  await button('确认').click()
  // This refusal is a question that waits for the dealer's tap, so no clock has to be moved.
  await expect.poll(() => question()).toBe('订单已审核')
  await button('确定').click()
  await expect.poll(stack).toEqual([list])
  expect(reloaded).toEqual([list])

  standin = await openEdit()
  standin.fail(updatePath, { network: true })
  await button('确认').click()
  await expect.poll(notice).toBe('请求超时')
  moveClock(1500)
  // Whether the edit was stored is unknown, so a new list with its own query replaces the old one.
  await expect.poll(() => topPage.value?.query).toEqual({ typeSelected: '0' })
  expect(stack()).toEqual([list])
})
