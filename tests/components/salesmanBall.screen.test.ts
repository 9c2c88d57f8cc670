import { createStandin } from '@standin/index'
import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { h } from 'vue'
import { dealerDefaults, globalData } from '@/app/globalData'
import SalesmanBall from '@/components/SalesmanBall.vue'
import { phoneCalls } from '@/platform/browserPhone'
import { moveClock } from '@/platform/clock'
import { useTransport } from '@/platform/http'
import { goBack } from '@/platform/pages'
import { showInPage } from '../support/showInPage'

const ball = page.getByRole('button', { name: '联系业务员' })
const dialog = page.getByRole('dialog', { name: '提示' })
let standin = createStandin()

beforeEach(() => {
  standin = createStandin()
  useTransport((url, init) => standin.answer(new Request(new URL(url, location.href), init)))
  Object.assign(globalData, dealerDefaults(), { salesmanPosition: { bottom: '', right: '' } })
  globalData.dealerUser = standin.world.dealer
})

const box = () => ball.element().getBoundingClientRect()
const centre = () => [box().left + box().width / 2, box().top + box().height / 2].map(Math.round)
/** Distances from the right and the bottom edge of the page. */
const place = () => [innerWidth - box().right, innerHeight - box().bottom].map(Math.round)

const dragTo = (x: number, y: number) =>
  userEvent.dragAndDrop(ball, page.elementLocator(document.querySelector('.page')!), {
    targetPosition: { x, y },
  })

test('a dragged ball snaps to the nearer side after a second, and other pages take its place over', async () => {
  await showInPage(() => h(SalesmanBall))
  await expect.poll(place).toEqual([20, 44])

  await dragTo(150, 400)
  moveClock(500)
  await expect.poll(centre).toEqual([150, 400])
  moveClock(500)
  await expect.poll(() => Math.round(box().left)).toBe(20)
  expect(centre()[1]).toBe(400)

  await dragTo(300, 2)
  await expect.poll(() => Math.round(box().top)).toBe(globalData.barsHeight)
  await dragTo(300, 843)
  moveClock(1000)
  await expect.poll(place).toEqual([20, 0])
  await expect.element(dialog).not.toBeInTheDocument()

  await showInPage(() => h(SalesmanBall))
  await expect.poll(place).toEqual([20, 0])
  expect(standin.asked('/salesman/getSalesmanNameAndTel')).toHaveLength(1)
  await showInPage(() => h(SalesmanBall, { dragable: false, position: { x: 30, y: 90 } }))
  await expect.poll(place).toEqual([30, 90])
  await dragTo(100, 300)
  expect(place()).toEqual([30, 90])
})

test('a tap shows the salesman, whose number can be copied and called', async () => {
  await showInPage(() => h(SalesmanBall))
  await expect.poll(() => globalData.salesmanInfo?.salesmanCode).toBe('60021')
  await ball.click()
  await expect.element(dialog).toHaveTextContent('李业务')
  phoneCalls.length = 0
  await page.getByRole('button', { name: '呼叫' }).click()
  expect(phoneCalls).toEqual([{ name: 'call', args: ['13711112222'] }])
  await page.getByRole('button', { name: '复制' }).click()
  expect(phoneCalls[1]).toEqual({ name: 'copyText', args: ['13711112222'] })
  goBack()
  await expect.element(dialog).not.toBeInTheDocument()
})

test('a dealer without a salesman is told so', async () => {
  standin.world.salesman = undefined
  await showInPage(() => h(SalesmanBall))
  await ball.click()
  await expect.element(page.getByText('暂无业务员信息')).toBeVisible()
})
