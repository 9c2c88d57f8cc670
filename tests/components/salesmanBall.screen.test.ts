import { createStandin } from '@standin/index'
import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { h } from 'vue'
import { dealerDefaults, globalData } from '@/app/globalData'
import SalesmanBall from '@/components/SalesmanBall.vue'
import { phoneCalls } from '@/platform/browserPhone'
import { moveClock } from '@/platform/clock'
import { setTransport } from '@/platform/http'
import { goBack } from '@/platform/pages'
import { showInPage } from '../support/showInPage'

const ball = page.getByRole('button', { name: '联系业务员' })
const dialog = page.getByRole('dialog', { name: '提示' })
let standin = createStandin()

beforeEach(() => {
  standin = createStandin()
  setTransport((url, init) => standin.answer(new Request(new URL(url, location.href), init)))
  Object.assign(globalData, dealerDefaults(), { ballPlace: { isLeft: true, bottom: 0 } })
  globalData.dealerUser = standin.world.dealer
})

const box = () => ball.element().getBoundingClientRect()
/** The whole round button. Half of it may lie outside of the page. */
const disc = () => ball.element().firstElementChild!.getBoundingClientRect()
/** The width of the button's visible part, and its distance from the left side and from the foot of the page. */
const place = () => [box().width, box().left, innerHeight - box().bottom].map(Math.round)

const dragTo = (x: number, y: number) =>
  userEvent.dragAndDrop(ball, page.elementLocator(document.querySelector('.page')!), {
    targetPosition: { x, y },
  })

test('a ball rests half out of the nearer side, a second after it was dragged, and on other pages too', async () => {
  await showInPage(() => h(SalesmanBall))
  // The stored place is 0 above the foot, but the ball is shown at 100, its lowest place. Of its
  // 48 pixels 24 can be seen, so the disc begins at -24.
  await expect.poll(place).toEqual([24, 0, 100])
  expect(disc().left).toBe(-24)

  await dragTo(300, 400)
  moveClock(500)
  // After half a second the ball is still where it was dropped. The second half brings it to the
  // side, and 300 was nearer to the right one.
  await expect.poll(() => Math.round(disc().left + disc().width / 2)).toBe(300)
  moveClock(500)
  // The ball was dropped with its middle at 400, so its lower edge is at 400 + 24 = 424 from the
  // top.
  await expect.poll(place).toEqual([24, innerWidth - 24, innerHeight - 424])
  expect(Math.round(disc().left)).toBe(innerWidth - 24)
  await expect.element(dialog).not.toBeInTheDocument()

  await dragTo(100, 2)
  // A drop at 2 would put the ball under the bars at the top, so it stops 8 pixels below them.
  await expect.poll(() => Math.round(box().top)).toBe(globalData.barsHeight + 8)
  await showInPage(() => h(SalesmanBall))
  await expect.poll(() => [box().left, Math.round(box().top)]).toEqual([0, globalData.barsHeight + 8])
  // The ball has been set up twice by now, yet the salesman was asked for once.
  expect(standin.asked('/salesman/getSalesmanNameAndTel')).toHaveLength(1)
  await dragTo(100, 843)
  expect(place()[2]).toBe(100)
})

test('a tap shows the salesman, whose number can be copied and called', async () => {
  await showInPage(() => h(SalesmanBall))
  await expect.poll(() => globalData.salesmanInfo?.salesmanCode).toBe('60021')
  // The finger trembles.
  await userEvent.dragAndDrop(ball, ball, {
    sourcePosition: { x: 10, y: 20 },
    targetPosition: { x: 10, y: 28 },
  })
  // A move of 8 pixels, from 20 to 28, still counts as a tap and opens the dialog.
  await expect.element(dialog).toHaveTextContent('李业务')
  // The list is shared with other tests. Emptying it in place lets the checks count from the first
  // call made here.
  phoneCalls.length = 0
  await page.getByRole('button', { name: '呼叫' }).click()
  expect(phoneCalls).toEqual([{ name: 'call', args: ['13711112222'] }])
  await page.getByRole('button', { name: '复制' }).click()
  expect(phoneCalls[1]).toEqual({ name: 'copyText', args: ['13711112222'] })
  goBack()
  await expect.element(dialog).not.toBeInTheDocument()
})

test('a dealer without a salesman is told so', async () => {
  // Taken away before the ball is shown, so that the server has no salesman to give when it is
  // asked.
  standin.world.salesman = undefined
  await showInPage(() => h(SalesmanBall))
  await ball.click()
  await expect.element(page.getByText('暂无业务员信息')).toBeVisible()
})
