/*
 * Feeds made-up touch and pointer events to the pull-down list and to the long press, and checks
 * when they act and when they must stay still. `swipe` plays a finger on the list and leaves the
 * lifting to its caller, so a test can look at the page while the finger is down. Waiting times
 * pass through `moveClock`, not in real time.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { defineComponent, h, ref } from 'vue'
import PullDown from '@/components/PullDown.vue'
import { useLongPress } from '@/components/useLongPress'
import { moveClock } from '@/platform/clock'
import { showInPage } from '../support/showInPage'

const text = (words: string) => page.getByText(words, { exact: true })

/** Moves a finger from one height to another. The returned function lifts the finger. */
function swipe(element: Element, from: number, to: number) {
  const touch = (type: string, clientY: number) => {
    const finger = new Touch({ identifier: 1, target: element, clientX: 100, clientY })
    // Once the finger is lifted it is no longer among `touches`, but it is still named in
    // `changedTouches`.
    const touches = type === 'touchend' ? [] : [finger]
    element.dispatchEvent(new TouchEvent(type, { bubbles: true, touches, changedTouches: [finger] }))
  }
  touch('touchstart', from)
  touch('touchmove', to)
  return () => touch('touchend', to)
}

test('a list is pulled only from its top, far enough, and tells only what is true', async () => {
  const answers: ((hasCome: boolean) => void)[] = []
  // Every reload waits until the test settles it through `answers`, so the busy text can be seen
  // before the result.
  const reload = vi.fn(() => new Promise<boolean>((resolve) => answers.push(resolve)))
  const texts = { reload, hint: '松开刷新', busyText: '正在刷新', doneText: '已刷新' }
  await showInPage(() => h(PullDown, texts, () => h('ul', { style: 'height: 3000px' }, '列表')))
  const list = text('列表').element()

  // Three pulls that must not reload: one of 40 pixels, one of 100 that starts as low as 320, and
  // one of 100 while the list is scrolled down by 200.
  swipe(list, 100, 140)()
  swipe(list, 320, 420)()
  list.closest('.page-scroll')!.scrollTop = 200
  swipe(list, 100, 200)()
  expect(reload).not.toHaveBeenCalled()

  list.closest('.page-scroll')!.scrollTop = 0
  const letGo = swipe(list, 100, 160)
  await expect.element(text('松开刷新')).toBeVisible()
  letGo()
  await expect.element(text('正在刷新')).toBeVisible()
  // An answer of false takes away the busy text and shows a failure. The text for success must not
  // appear.
  answers[0](false)
  await expect.element(text('正在刷新')).not.toBeInTheDocument()
  await expect.element(text('加载失败')).toBeVisible()

  swipe(list, 100, 160)()
  answers[1](true)
  await expect.element(text('已刷新')).toBeVisible()
  moveClock(1000)
  await expect.element(text('已刷新')).not.toBeInTheDocument()
})

test('a finger that rests does one thing, and no tap follows, not even on what opened under it', async () => {
  const done = ref<string[]>([])
  const Row = defineComponent(() => {
    const press = useLongPress((name: string) => void done.value.push(`长按${name}`))
    return () => [
      h('button', press('甲'), '甲'),
      h('button', { onClick: () => done.value.push('点击') }, '菜单'),
    ]
  })
  await showInPage(Row)
  const row = text('甲').element()
  const menu = text('菜单').element()
  const point = (type: string, clientY: number) =>
    row.dispatchEvent(new PointerEvent(type, { bubbles: true, isPrimary: true, clientY }))

  point('pointerdown', 10)
  // Half a second of the test's clock turns the resting finger into a long press.
  moveClock(500)
  point('pointerup', 10)
  // The click goes to another element than the press did, as when a menu opens under the finger.
  // It has to be swallowed there too.
  menu.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  expect(done.value).toEqual(['长按甲'])
  const canSelect = () => menu.dispatchEvent(new Event('selectstart', { bubbles: true, cancelable: true }))
  // `dispatchEvent` gives false when a listener has prevented the event, so text selection is
  // blocked here. The next press frees it again.
  expect(canSelect()).toBe(false)

  point('pointerdown', 10)
  expect(canSelect()).toBe(true)
  // Moving by 30 pixels ends the press. The half second that follows does nothing, and the click
  // gets through.
  point('pointermove', 40)
  moveClock(500)
  menu.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  expect(done.value).toEqual(['长按甲', '点击'])
})
