/*
 * Checks the app's own page stack: opening, closing and replacing pages, tabs, the back key, and
 * the hooks that pages hear. The pages are small components that write their hooks into `events`,
 * and `PageHost` draws them in a real browser. Before each test the app is mounted anew with
 * `home` open and `events` emptied, so a test sees just what it caused. `holdCode` delays the
 * loading of a page, which lets a test act while the page is on its way.
 */
import { page as browser, userEvent } from 'vitest/browser'
import { createApp, defineComponent, h, ref, type App } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import { moveClock, resetClock } from '@/platform/clock'
import { feedback } from '@/platform/feedback'
import PageHost from '@/platform/PageHost.vue'
import {
  closePage,
  goBack,
  installPages,
  onHide,
  onLoad,
  onReachBottom,
  onShow,
  onUnload,
  openAnywhere,
  openPage,
  openPages,
  openRouteText,
  pagesToBackground,
  pagesToForeground,
  relaunch,
  replacePage,
  switchTab,
  topPage,
  usePage,
} from '@/platform/pages'
import '@/styles/app.css'

let events: string[] = []
let queries: Record<string, unknown> = {}
/**
 * What `usePage` returned for each page, kept so that tests can act in the name of a page, even
 * one that is no longer on top.
 */
let pages: Record<string, ReturnType<typeof usePage>> = {}
const isLayerOpen = ref(false)
let app: App | undefined
let codeIsHere: Promise<void> | undefined

/** Holds back the code of all pages that are asked for next, until the returned function is called. */
function holdCode() {
  let arrive = () => {}
  // The function given to a promise runs at once, so `arrive` is already the real one when it is
  // returned.
  codeIsHere = new Promise((resolve) => (arrive = resolve))
  return arrive
}

/** A page that writes its events into `events`. */
const screen = (name: string) =>
  defineComponent(() => {
    pages[name] = usePage()
    // Only page `a` can have a layer. The first function tells whether it is open, the second
    // closes it.
    pages[name].layer(
      () => name === 'a' && isLayerOpen.value,
      () => (isLayerOpen.value = false),
    )
    onLoad((query) => {
      queries[name] = query
      events.push(`${name} load`)
    })
    onShow(() => events.push(`${name} show`))
    onHide(() => events.push(`${name} hide`))
    onUnload(() => events.push(`${name} unload`))
    onReachBottom(() => events.push(`${name} bottom`))
    // Taller than the window, so that there is something to scroll and a bottom to reach.
    return () => h('div', { style: 'height: 2000px' }, h('h1', name))
  })

const screens: Record<string, ReturnType<typeof screen>> = Object.fromEntries(
  ['home', 'cart', 'a', 'b'].map((name) => [name, screen(name)]),
)

beforeEach(async () => {
  // The app of the test before must go first, or two hosts would draw the same stack.
  app?.unmount()
  document.body.innerHTML = '<div id="app"></div>'
  resetClock()
  codeIsHere = undefined
  isLayerOpen.value = false
  queries = {}
  pages = {}
  installPages({
    routes: [
      { path: 'home', isTab: true },
      { path: 'cart', isTab: true },
      { path: 'a' },
      { path: 'b', opensFromOutside: true },
      { path: 'faulty' },
    ],
    async load(path) {
      // Read when a page is asked for: a load that has begun keeps waiting for its own promise,
      // even if the variable is cleared meanwhile.
      await codeIsHere
      // Looked up at loading time, so the last test can still add the screen for `faulty`, which
      // has a route but none here.
      return { default: screens[path] }
    },
  })
  app = createApp(PageHost)
  app.mount('#app')
  await relaunch('home')
  // Waits for the hooks of `home`, which would otherwise land in the emptied list.
  await expect.poll(() => events).toContain('home show')
  events = []
})

const top = () => topPage.value?.route.path

test('a page opens with its query exactly as given, and the hooks run in their order', async () => {
  const goods = { name: '面粉 100% & 麸皮?', count: 3, lines: [{ code: '01' }] }
  await openPage('/a', { goods, text: '3', number: 3, percent: '%25' })
  await expect.poll(() => events).toEqual(['home hide', 'a load', 'a show'])
  expect(queries.a).toEqual({ goods, text: '3', number: 3, percent: '%25' })
  // Equal but not the same object, so a page can change its query without touching its opener's
  // data.
  expect((queries.a as { goods: object }).goods).not.toBe(goods)

  events = []
  // Closing runs its hooks at once, so no polling is needed here.
  closePage()
  expect(events).toEqual(['a unload', 'home show'])
})

test('tabs stay alive, a relaunch closes everything', async () => {
  await switchTab('cart')
  await openPage('a')
  // `home` is a tab, so `a` closes instead of getting a page on top. `cart` is only hidden and not
  // unloaded.
  await openPage('home')
  await expect
    .poll(() => events.join())
    .toBe('home hide,cart load,cart show,cart hide,a load,a show,a unload,home show')
  events = []
  await relaunch('b')
  await expect.poll(() => events.join()).toBe('cart unload,home unload,b load,b show')
  // The last page can't be closed.
  expect(closePage()).toBe(false)
  expect(browser.getByRole('navigation').elements()).toHaveLength(0)
})

test('a double tap opens one page', async () => {
  // Both calls start before either page has come, and the second must not add another.
  await Promise.all([openPage('a'), openPage('a')])
  expect(events.filter((event) => event === 'a load')).toHaveLength(1)
  closePage()
  expect(top()).toBe('home')
})

// `openPage` and `replacePage` belong to the page they were called from and lapse when it closes.
// `openAnywhere` and `relaunch` arrive all the same.
test.each([
  { name: 'openPage', open: openPage, then: 'home' },
  { name: 'replacePage', open: replacePage, then: 'home' },
  { name: 'openAnywhere', open: openAnywhere, then: 'b' },
  { name: 'relaunch', open: relaunch, then: 'b' },
])('who goes back while a page is on its way: $name', async ({ open, then }) => {
  await openPage('a')
  const arrive = holdCode()
  const opened = open('b')
  closePage()
  arrive()
  await opened
  expect(top()).toBe(then)
  // The given-up opening must leave nothing behind that blocks the next one.
  await openPage('b')
  expect(top()).toBe('b')
})

test('who goes on to another tab while a page is on its way stays there', async () => {
  await switchTab('cart')
  const arrive = holdCode()
  const opened = openPage('a')
  await switchTab('home')
  arrive()
  await opened
  expect(top()).toBe('home')
  // Going back to `cart` doesn't bring the dropped page up either: `a` has to be asked for again.
  await switchTab('cart')
  await openPage('a')
  expect(top()).toBe('a')
})

test('what is asked for while all pages are about to close opens over the new one', async () => {
  const arrive = holdCode()
  // Not awaited, so that `b` is asked for while `home` is still there. `b` must not be dropped
  // along with it.
  void relaunch('a')
  const opened = openPage('b')
  arrive()
  await opened
  expect(openPages.value.map(({ route }) => route.path)).toEqual(['a', 'b'])
})

test('code that never comes holds the dealer for a while, and he is told', async () => {
  holdCode()
  const opened = openPage('a')
  moveClock(25_000)
  expect(await opened).toBe(false)
  // After 25 seconds the mask that blocks the screen is gone and one question is open in its
  // place.
  expect([feedback.masks.length, feedback.questions.length]).toEqual([0, 1])
  feedback.questions[0].answer(false)
  codeIsHere = undefined
  await openPage('a')
  expect(top()).toBe('a')
})

test('a relaunch waits for no code that hangs', async () => {
  holdCode()
  void openPage('a')
  // Page `a` keeps waiting for its promise, which never resolves, while the code of `b` loads at
  // once.
  codeIsHere = undefined
  const opened = relaunch('b')
  // If the app still waited for page a, it would now tell the dealer that the page doesn't come.
  moveClock(25_000)
  await opened
  expect([top(), feedback.questions]).toEqual(['b', []])
})

test('a page hands a value back to its opener', async () => {
  const received: unknown[] = []
  await openPage('a', {}, { addGoods: (goods: unknown) => received.push(goods) })
  await replacePage('b')
  // Page `a` has been replaced by now, but what it hands back still reaches the page that opened
  // it.
  pages.a.handBack('addGoods', { code: '01' })
  // A name for which the opener gave no function is passed over without an error.
  pages.a.handBack('unknown')
  expect(received).toEqual([{ code: '01' }])
  expect(closePage()).toBe(true)
  expect(top()).toBe('home')
})

test('the back key closes a layer, then the page, then leaves the app', async () => {
  await openPage('a')
  isLayerOpen.value = true
  expect(goBack()).toBe(true)
  expect([isLayerOpen.value, top()]).toEqual([false, 'a'])
  expect(goBack()).toBe(true)
  expect(top()).toBe('home')
  // `false` means that no page was left to close, so the phone may leave the app.
  expect(goBack()).toBe(false)
})

test('a page that is to leave does so when it shows again, if another lies over it by then', async () => {
  await openPage('a')
  pages.a.leaveAfter(2000, closePage)
  await openPage('b')
  moveClock(2000)
  // The time is up, but closing now would hit `b`, which lies on top. The leaving is remembered
  // until `a` shows again.
  expect([top(), pages.a.isLeaving()]).toEqual(['b', true])
  closePage()
  expect(top()).toBe('home')
})

test('the page on top hears that the app leaves the foreground and comes back', async () => {
  pagesToBackground()
  pagesToForeground()
  expect(events).toEqual(['home hide', 'home show'])
})

test('a text from outside opens only the pages meant for it', async () => {
  // `a` has a route but isn't marked `opensFromOutside`, and the second path has no route at all.
  expect(await openRouteText('/a?x=1')).toBe(false)
  expect(await openRouteText('/nowhere')).toBe(false)
  expect(await openRouteText('/b?info=%7B%22id%22%3A%221%3D1%22%7D&share=1&bad=%E4')).toBe(true)
  // Values stay text, even where they hold JSON, and an encoded `=` doesn't split them. `%E4`
  // alone is not valid UTF-8 and is kept as it came.
  await expect.poll(() => queries.b).toEqual({ info: '{"id":"1=1"}', share: '1', bad: '%E4' })
})

test('a covered page keeps its scroll position and hears of its bottom once', async () => {
  const scroller = document.querySelector('.page-scroll')!
  // The browser stops at the real bottom, so the position is read back before it is compared.
  scroller.scrollTop = 5000
  await expect.poll(() => events).toEqual(['home bottom'])
  const position = scroller.scrollTop
  await openPage('a')
  await userEvent.click(browser.getByRole('heading', { name: 'a' }))
  closePage()
  await expect.element(browser.getByRole('heading', { name: 'home' })).toBeInTheDocument()
  expect(scroller.scrollTop).toBe(position)
})

test("an error in a tap leaves the page as it is; a page that can't be drawn leads back", async () => {
  const fail = () => {
    throw new Error('A fault of the page')
  }
  // Lets the page draw properly at first and throw on its next drawing, once this turns `false`.
  const isDrawn = ref(true)
  screens.faulty = defineComponent(
    () => () => (isDrawn.value ? h('button', { onClick: fail }, '保存') : fail()),
  )
  // Without a handler, Vitest would count the error of the tap as a fault of this test.
  app!.config.errorHandler = () => {}
  await openPage('faulty')
  const save = browser.getByRole('button', { name: '保存' })
  await save.click()
  await expect.element(save).toBeVisible()

  isDrawn.value = false
  // The button takes the place of the page that failed to draw.
  await browser.getByRole('button', { name: '返回' }).click()
  expect(top()).toBe('home')
})
