/*
 * Sends clicks with a chosen place, time and click count at a small page, and checks which of them
 * get through while `ignoreStrayTaps` is at work. A click that gets through bubbles up to the
 * body, whose handler adds the id of its target to `taps`. The hooks start the filter and empty
 * `taps` before each test, and end the filter afterwards.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { ignoreStrayTaps, oncePerTap } from '@/platform/strayTaps'

let taps: string[] = []
let end = () => {}

beforeEach(() => {
  taps = []
  end = ignoreStrayTaps()
  document.body.innerHTML = `
    <button id="next">下一步</button><button id="other">删除</button>
    <label id="label"><span>同意</span><input id="tick" type="checkbox"></label>`
  document.body.onclick = ({ target }) => taps.push((target as Element).id)
})
afterEach(() => {
  end()
  document.body.onclick = null
})

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))
const find = (id: string) => document.getElementById(id)!

function tap(target: Element, x = 100, detail = 1, time?: number) {
  const place = { clientX: x, clientY: 100, detail }
  const event = new MouseEvent('click', { bubbles: true, cancelable: true, ...place })
  if (time) Object.defineProperty(event, 'timeStamp', { value: time })
  target.dispatchEvent(event)
}

test('the second tap of a double tap counts only where it meets the same', async () => {
  tap(find('next'))
  tap(find('next'))
  expect(taps).toEqual(['next', 'next'])
  // These two taps don't count: first another button is at the same place, then the same button says something else.
  tap(find('other'), 110)
  find('next').textContent = '确定入驻'
  tap(find('next'))
  // The button is switched on by now. A tap so soon must not switch it off again.
  find('next').textContent = '下一步'
  find('next').setAttribute('aria-pressed', 'true')
  tap(find('next'))
  expect(taps).toHaveLength(2)
  await wait(420)
  tap(find('other'))
  expect(taps).toHaveLength(3)
})

test('of quick taps none counts after the first, however many there are', () => {
  const ids = ['next', 'other', 'other', 'other']
  // The taps come at 1000, 1300, 1600 and 1900. The last is 900 ms after the one that counted, yet
  // 300 after the one before it, so a dropped tap must start the wait again.
  ids.forEach((id, at) => tap(find(id), 100, 1, 1000 + at * 300))
  expect(taps).toEqual(['next'])
})

test('a second tap that does not count leaves the focus where it is', () => {
  const press = (target: Element) => {
    // Preventing `mousedown` keeps the browser from moving the focus, and that works on a
    // cancelable event alone.
    const event = new MouseEvent('mousedown', { cancelable: true, clientX: 100, clientY: 100, detail: 1 })
    target.dispatchEvent(event)
    return event.defaultPrevented
  }
  expect(press(find('next'))).toBe(false)
  tap(find('next'))
  expect([press(find('next')), press(find('other'))]).toEqual([false, true])
})

test('what a double tap would do twice is done once', async () => {
  const done: string[] = []
  const send = oncePerTap((to: string) => done.push(to))
  send('chat')
  send('chat')
  send('album')
  await wait(420)
  send('album')
  expect(done).toEqual(['chat', 'album', 'album'])
})

test('elsewhere on the screen, or without a finger, each tap counts', () => {
  tap(find('next'))
  // 30 pixels aside is another place; the 10 pixels in the first test were not. The two taps after
  // this one have a `detail` of 0, as clicks without a pointer do.
  tap(find('other'), 130)
  find('next').click()
  tap(find('next'), 130, 0)
  expect(taps).toEqual(['next', 'other', 'next', 'next'])
})

test.each(['label', 'tick'])(
  'a double tap on the %s of a checkbox ticks it, and leaves it ticked',
  async (id) => {
    const tick = find('tick') as HTMLInputElement
    // The label is tapped on its span, and the browser then sends a click of its own to the
    // checkbox, which must not be taken for a second tap. The input has no child, so it is tapped
    // itself.
    const target = find(id).firstElementChild ?? find(id)
    tap(target)
    expect(tick.checked).toBe(true)
    tap(target)
    expect(tick.checked).toBe(true)
    await wait(420)
    tap(target)
    expect(tick.checked).toBe(false)
  },
)
