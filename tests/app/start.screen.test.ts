/*
 * Starts the whole app and checks what a dealer meets first: the tabs, the reference data, the
 * switch to the fallback server, the warning about an order left open, and sharing. Failures and
 * stored values are set up in `before`, so that they hold for the very first requests. Data that
 * loads after the first screen is polled for.
 */
import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { globalData } from '@/app/globalData'
import { store } from '@/app/storage'
import { emitPhone, phoneCalls, scriptPhone } from '@/platform/browserPhone'
import { settings } from '@/settings'
import { startApp } from '../support/startApp'

test('the app starts with its five tabs and the reference data', async () => {
  await startApp()
  await expect.element(page.getByRole('heading', { name: '青麦湾ruva' })).toBeVisible()
  const tabs = page.getByRole('navigation').getByRole('button').elements()
  // Digits and spaces are taken out because a tab can carry a count beside its name.
  expect(tabs.map((tab) => tab.textContent?.replace(/[\s\d]/g, ''))).toEqual([
    '首页',
    '消息',
    '家人',
    '购物车',
    '我的',
  ])

  await expect.poll(() => globalData.orderMinPay).toBe(0.6)
  await expect.poll(() => globalData.seaStations[0]?.defdocId).toBe('sea-01')
  await expect.poll(() => globalData.rebateMaterialMap['pk-discount-flour']?.code).toBe('9901')
})

test('with the main server down, the app goes on with the fallback server', async () => {
  const standin = await startApp({
    before: ({ fail }) => {
      // One request finds no connection and the other gets status 500. Both kinds of failure have
      // to lead to the fallback.
      fail('/product/v1/getMaterialDiscount', { server: 'main', network: true })
      fail('/orderAssistant/v1/balance/getRailroadInfo', { server: 'main', status: 500 })
    },
  })
  await expect.poll(() => globalData.seaStations[0]?.defdocId).toBe('sea-01')
  await expect.poll(() => globalData.rebateMaterialMap['pk-discount-flour']?.code).toBe('9901')
  // The switch is kept in the settings, so later requests go to the fallback without trying the
  // main server first.
  expect(settings.reqUrl).toBe(settings.reqUrlRight)
  expect(standin.asked('/product/v1/getMaterialDiscount').map(({ server }) => server)).toEqual([
    'main',
    'fallback',
  ])
})

test('who ended the app while an order was out is told once that it may be saved', async () => {
  // The mark must be in the store before the start, as if the app had ended between sending the
  // order and getting its answer.
  await startApp({ before: () => store.set('isOrderOut', true) })
  await expect.element(page.getByText('上次提交的订单可能已保存，请先查看订单')).toBeVisible()
  // The mark is removed once the dealer has been told, or the warning would return at every start.
  expect(store.get('isOrderOut')).toBeUndefined()
})

test("the phone's own share button sends the page that is open", async () => {
  await startApp()
  await expect.element(page.getByRole('heading', { name: '青麦湾ruva' })).toBeVisible()
  emitPhone('share')
  await expect.element(page.getByText('转发成功')).toBeVisible()
  const [{ args }] = phoneCalls.filter(({ name }) => name === 'shareCard')
  expect(args).toEqual([expect.objectContaining({ path: '/pages/indexproduct/indexproduct' })])

  // From here on the phone rejects the sharing, and the app has to report that instead of leaving
  // the rejection unhandled.
  scriptPhone({ shareCard: () => Promise.reject(new Error('No chat app')) })
  emitPhone('share')
  await expect.element(page.getByText('转发失败')).toBeVisible()
})
