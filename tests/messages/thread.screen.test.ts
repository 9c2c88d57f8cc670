/*
 * Checks the page with one sender's messages, which shows the newest 8 at first, the last of them
 * at the bottom. Pulling down at the top asks for older ones, and the reading place must hold
 * still while they come in above; reaching the bottom returns to the newest. After a scroll,
 * `settled` gives the page time to take note of it before the next step relies on the new
 * position.
 */
import { expect, test } from 'vitest'
import { messages } from '@/app/messages'
import { moveClock } from '@/platform/clock'
import { tabBar } from '@/platform/tabBar'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, retry, retryButton, stack, text } from '../support/openScreen'
import { screen } from '../support/startApp'

const path = 'firstPages/messageinfo/messageinfo'
const details = '/msg/getMsgDetails'
const system = { code: 'message-1', text: '10000', name: '系统消息' }

const scroller = () => screen().element().querySelector<HTMLElement>('.page-scroll')!
const below = () => scroller().scrollHeight - scroller().clientHeight - scroller().scrollTop
const titles = () => [...scroller().querySelectorAll('h3')].map((title) => title.textContent!)
/** Waits until the browser has sent its scroll events. */
const settled = () => new Promise((done) => setTimeout(done, 100))

/**
 * Drags one finger down by 60 pixels, starting 120 below the top of the scroller. On `touchend`
 * the finger has left `touches` and stands in `changedTouches` alone, as with a real touch.
 * Without messages the state block takes the touch.
 */
function pull() {
  const list = scroller().querySelector('article, .state-block')!
  const top = scroller().getBoundingClientRect().top + 120
  const touch = (type: string, clientY: number) => {
    const finger = new Touch({ identifier: 1, target: list, clientX: 100, clientY })
    const touches = type === 'touchend' ? [] : [finger]
    list.dispatchEvent(new TouchEvent(type, { bubbles: true, touches, changedTouches: [finger] }))
  }
  touch('touchstart', top)
  touch('touchmove', top + 60)
  touch('touchend', top + 60)
}

test('older messages come in above what the dealer reads, and the bottom brings back the newest', async () => {
  const standin = await openScreen(path, system)
  const asked = () => standin.asked(details).map(({ query }) => query.page)
  await expect.poll(() => titles().length).toBe(8)
  expect(titles()[7]).toContain('（20）')
  await expect.poll(below).toBe(0)
  await settled()
  expect(asked()).toEqual([undefined])
  expect(messages.seen).toEqual(['message-1'])
  // The messages tab was never open. Its mark still counts three unread chat messages and one sender with unread ones.
  await expect.poll(() => tabBar.marks[1]).toBe('4')

  // Each row: the `page` of the request, how many messages show then, and how far the dealer has scrolled meanwhile.
  for (const [page, count, away] of [
    [8, 16, 0],
    [16, 20, 30],
  ]) {
    scroller().scrollTop = 0
    await settled()
    const [first] = scroller().querySelectorAll('article')
    const place = () => first.getBoundingClientRect().top
    // Holding back the answer leaves time to scroll on after the pull. The article that was first
    // until then is the fixed point: the 30 pixels scrolled in the second row must survive the
    // insertion.
    const arrive = holdAnswer(standin, details)
    pull()
    scroller().scrollTop = away
    await settled()
    const before = place()
    arrive()
    await expect.poll(() => titles().length).toBe(count)
    await expect.poll(text).toContain('已为您加载完成')
    await settled()
    expect(Math.abs(place() - before)).toBeLessThan(2)
    // `page` is the number of messages already shown, not a page count: 8, then 16.
    expect(asked().pop()).toBe(String(page))
    moveClock(1000)
  }

  scroller().scrollTop = 0
  await settled()
  pull()
  await expect.poll(text).toContain('已为您加载完成')
  // All 20 are there, so the pull reports success without a fourth request.
  expect(asked()).toHaveLength(3)

  scroller().scrollTop = scroller().scrollHeight
  await expect.poll(() => titles().length).toBe(8)
  await settled()
  // At the bottom the page asks from 0 again and drops the 12 older messages.
  expect(asked().slice(3)).toEqual(['0'])
})

test('what did not come is asked for again, and never reads as done or as nothing', async () => {
  const standin = await openScreen(path, system, {
    before: (server) => server.fail(details, { network: true, times: 1 }),
  })
  await retry()
  await expect.poll(() => titles().length).toBe(8)

  standin.fail(details, { status: 500, times: 1 })
  scroller().scrollTop = 0
  await settled()
  pull()
  await expect.element(retryButton()).toBeInTheDocument()
  expect(text()).not.toContain('已为您加载完成')
  await retry()
  await expect.poll(() => titles().length).toBe(16)
})

test('a link opens what messages may lead to, never a chat', async () => {
  await openScreen(path, system, {
    adjust({ threads: [{ messages }] }) {
      // Keeps the last 2 of the 20 messages.
      messages.splice(0, 18)
      messages[0].toPageUrl = '/pages/tabMessage/chatpage/chatpage?info=%7B%7D'
      messages[1].toPageUrl = '/firstPages/my/mycheck/mycheck'
      // The entities must show as characters, not as their source text.
      messages[1].msgDesc = '余额&nbsp;&gt;&nbsp;0'
    },
  })
  await expect.poll(text).toContain('余额>0')
  // The two messages fit on the screen, so there is nothing to scroll.
  expect(scroller().scrollHeight).toBe(scroller().clientHeight)
  await button('点击进入').first().click()
  await expect.poll(notice).toBe('该功能正在建设中，敬请期待')
  await button('点击进入').last().click()
  await expect.poll(() => stack()).toEqual([path, 'firstPages/my/mycheck/mycheck'])
})
