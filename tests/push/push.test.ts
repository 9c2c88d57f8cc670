/*
 * Emits phone events and looks at which pages end up open. An event passes through the handlers
 * that startPush registers, may wait for whatever covers the page, and then changes the page stack
 * that opened() reads. Phone, clock, globalData and pages are shared by the tests and set up again
 * before each one; a test that changes other state has to clear it itself. Pages open
 * asynchronously, so a check of the stack comes after settle().
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'
import { followLink } from '@/app/deepLink'
import { dealerDefaults, globalData } from '@/app/globalData'
import { messages } from '@/app/messages'
import { startPush } from '@/app/push'
import { endSession } from '@/app/session'
import { usePosterNotices } from '@/features/goods/posterNotices'
import { emitPhone, phoneCalls, resetPhone, scriptPhone } from '@/platform/browserPhone'
import { moveClock, resetClock } from '@/platform/clock'
import { ask, feedback } from '@/platform/feedback'
import { setTransport } from '@/platform/http'
import { closePage, goBack, installPages, openPage, openPages, relaunch, topPage } from '@/platform/pages'
import { homePage } from '@/settings/pages'
import { routes } from '@/settings/routes'

/**
 * Collects the pageName field of the requests sent, with '' for a request that has none, so an
 * unexpected request shows up too.
 */
const logs: string[] = []
const opened = () => openPages.value.map(({ route }) => route.path.split('/').pop())
/**
 * Opening a page runs through several promises; without this pause the stack might be read too
 * early, and a test that expects no page would prove nothing.
 */
const settle = () => new Promise((done) => setTimeout(done, 20))

beforeEach(async () => {
  logs.length = 0
  setTransport(async (_, init) => {
    logs.push(new URLSearchParams(String(init.body)).get('pageName') ?? '')
    return Response.json({ code: 0 })
  })
  resetPhone()
  resetClock()
  // Assigns into the existing object, since the app's modules import that same object. The user is
  // set after the defaults so that they cannot overwrite it; staffUser is the alias to which the
  // phone gets bound.
  Object.assign(globalData, dealerDefaults(), { system: 'android' })
  globalData.dealerUser = { code: '0881', staffUser: '13912345678' }
  installPages({ routes, load: async () => ({ default: {} }) })
  await relaunch(homePage)
})

/**
 * An undefined parameter is dropped by JSON.stringify, so push(2) gives {"num":2}.
 */
const push = (num: number | string, parameter?: unknown) => JSON.stringify({ num, parameter })

test('Android: however often the home tab starts it, a push is logged once and opens one page', async () => {
  startPush()
  startPush()
  await settle()
  expect(phoneCalls.filter(({ name }) => name === 'bindPushAlias').pop()?.args).toEqual([
    '13912345678',
    'browser',
  ])
  // The content is longer than the log takes: of 1500 characters the first 1000 are logged.
  const notice = { content: '单'.repeat(1500), payload: push(3, 'D001') }
  emitPhone('pushReceive', notice)
  await settle()
  expect(opened()).toEqual(['indexproduct', 'orderdetail'])
  expect(logs).toEqual(['单'.repeat(1000)])

  // From here to the next settle() nothing is awaited, so the page on which this push arrived is
  // closed before the push can open its own. One check at the end covers this whole group of
  // events.
  emitPhone('pushReceive', { payload: push(3, 'D002') })
  closePage()
  // With this number noted as the last opened order, the same notice opens no page again, although
  // its page is closed by now.
  globalData.lastOpenedOrder = 'D001'
  emitPhone('pushReceive', notice)
  // These are text that is no JSON, JSON that is no object, an object without a number, and a
  // number that leads nowhere. None may throw or open a page.
  for (const payload of ['no JSON', '"text"', '7', 'null', '{}', push(20)])
    emitPhone('pushReceive', { payload })
  // No push with this number was received before, and the tap opens nothing. In the tests where a
  // tap on Android does open a page, the same payload was received first.
  emitPhone('pushTap', { payload: push(2) })
  await settle()
  expect(opened()).toEqual(['indexproduct'])
})

test('a push waits while an order is out, and opens nothing for the next dealer', async () => {
  startPush()
  // The layer stands for an order being sent; calling the returned function removes it.
  const endOrder = topPage.value!.layers.add({})
  emitPhone('pushReceive', { payload: push(2) })
  await settle()
  expect(opened()).toEqual(['indexproduct'])
  endOrder()
  // For one tick there is neither the layer nor the question. The push must not slip in through
  // this gap and cover the question that follows.
  await nextTick()
  const question = ask({ content: '提交订单成功，是否立即生成提货码？' })
  await settle()
  expect(opened()).toEqual(['indexproduct'])
  goBack()
  await question
  await settle()
  expect(opened()).toEqual(['indexproduct', 'mycheck'])

  // This push leads to a tab, so it opens nothing: a change of the tab would close the page that is open.
  emitPhone('pushReceive', { payload: push(1) })
  await settle()
  const endNext = topPage.value!.layers.add({})
  emitPhone('pushReceive', { payload: push(4) })
  endSession()
  // Has to come right after endSession(), because it takes the last phone call. The alias released
  // is the one that was bound.
  expect(phoneCalls.pop()).toEqual({ name: 'unbindPushAlias', args: ['13912345678'] })
  // One push was already waiting when the session ended, and this one comes after it. Neither may
  // open once the layer is gone.
  emitPhone('pushReceive', { payload: push(6) })
  endNext()
  await settle()
  expect(opened()).toEqual(['indexproduct', 'mycheck'])
})

const slowPage = 'firstPages/my/mycheck/mycheck'

// The last column lists the pages expected above the home page. Going back removes confirmorder
// and also drops the push, so nothing is left there.
test.each<[string, () => unknown, string[]]>([
  ['who waits sees it in the end', () => {}, ['confirmorder', 'mycheck']],
  ['who goes back is left alone', closePage, []],
  ['the next dealer too', endSession, ['confirmorder']],
])('a push whose page is slow shows no sign; %s', async (_, meanwhile, then) => {
  let arrive = () => {}
  // The promise runs its callback at once, so arrive is the real resolver before anything can call
  // it.
  const code = new Promise<void>((resolve) => (arrive = resolve))
  installPages({
    routes,
    async load(path) {
      if (path === slowPage) await code
      return { default: {} }
    },
  })
  // The pages were installed anew with the slow loader, so the start from the home page in
  // beforeEach has to be repeated.
  await relaunch(homePage)
  await openPage('pages/order/confirmorder/confirmorder')
  startPush()
  emitPhone('pushReceive', { payload: push(2) })
  moveClock(10_000)
  // Even after ten seconds on the app's clock no loading mask is shown, as the user did not ask
  // for this page.
  expect(feedback.masks).toEqual([])
  meanwhile()
  arrive()
  await settle()
  expect(opened()).toEqual(['indexproduct', ...then])
})

test('Android: a notice covers no question on which an order depends, and closes no form, but a tap opens its page', async () => {
  startPush()
  await openPage('pages/order/confirmorder/confirmorder')
  await openPage('pages/order/freegift/freegift')
  const receive = async (num: number) => {
    emitPhone('pushReceive', { payload: push(num) })
    await settle()
  }
  const tap = async (num: number) => {
    // The content is null here, which the type does not allow, hence the cast; the tap has to work
    // all the same.
    emitPhone('pushTap', { content: null, payload: push(num) } as never)
    await settle()
  }
  await receive(1)
  await receive(4)
  // Number 1 leads to a tab, so even a tap opens nothing while the form is open.
  await tap(1)
  expect(opened()).toEqual(['indexproduct', 'confirmorder', 'freegift'])
  await tap(4)
  expect(opened()).toEqual(['indexproduct', 'confirmorder', 'freegift', 'reportinventory'])
})

test('iOS: a tap opens the page and has the badge cleared; a second one for the same page does not', async () => {
  globalData.system = 'ios'
  startPush()
  // On iOS a received payload is an object instead of JSON text, and receiving it opens nothing. A
  // tap carries the JSON text in its parameter field.
  emitPhone('pushReceive', { payload: { num: 2 } })
  await settle()
  expect(opened()).toEqual(['indexproduct'])

  const tap = (num: number) => emitPhone('pushTap', { payload: { parameter: push(num) } })
  tap(2)
  await settle()
  expect(opened()).toEqual(['indexproduct', 'mycheck'])
  expect([globalData.wasPushTapped, globalData.pushAlias]).toEqual([true, '13912345678'])
  closePage()
  // The page has been closed, so it is not an open page that holds this tap back but the repeated
  // number. Number 4 afterwards works again.
  tap(2)
  tap(0)
  await settle()
  expect(opened()).toEqual(['indexproduct'])
  tap(4)
  await settle()
  expect(opened()).toEqual(['indexproduct', 'reportinventory'])
})

test.each(['ios', 'android'] as const)(
  '%s: a tapped notice leads to its own record, also from a page of the same kind',
  async (system) => {
    globalData.system = system
    startPush()
    await openPage('pages/order/orderdetail/orderdetail', { orderCode: 'A' })
    const tapNext = async (num: number, parameter: unknown) => {
      const payload = push(num, parameter)
      emitPhone('pushReceive', { payload: system === 'ios' ? JSON.parse(payload) : payload })
      await settle()
      // Counted after the push was received, so the result is what the tap alone added.
      const before = openPages.value.length
      emitPhone('pushTap', { payload: system === 'ios' ? { parameter: payload } : payload })
      await settle()
      return openPages.value.length - before
    }
    expect(await tapNext(3, 'A')).toBe(0)
    expect(await tapNext(3, 'B')).toBe(1)
    // The pages of this test are empty. The real page of an order notes the order's number here.
    globalData.lastOpenedOrder = 'B'
    closePage()
    // The noted number holds back a received push, as in the first test, but must not hold back a
    // tap.
    expect(await tapNext(3, 'B')).toBe(1)
    expect(openPages.value.map(({ query }) => query.orderCode)).toEqual([undefined, 'A', 'B'])

    // A push for the open chat opens nothing, even if the chat has a new text. A push for another chat opens that chat
    // in place of the open one.
    const [salesman, group] = [
      { type: 3, username: '60021' },
      { type: 4, gid: '7' },
    ]
    messages.conversations = [salesman, group] as never
    await openPage('pages/tabMessage/chatpage/chatpage', { info: { ...group, msg_text: '好' } })
    expect(await tapNext(12, group)).toBe(0)
    // The chat is replaced, so the stack keeps its height and the count is 0 as before; the query
    // of the top page shows the difference.
    expect(await tapNext(12, salesman)).toBe(0)
    expect(topPage.value!.query.info).toMatchObject(salesman)
    // The beforeEach above does not reset the conversations, so they would leak into later tests.
    messages.conversations = []
  },
)

test('poster notices show one after the other, each for its time after the last arrival', () => {
  startPush()
  startPush()
  const page = effectScope()
  // Outside a component the scope plays the part of the page: stopping it ends the subscription.
  const { notices } = page.run(usePosterNotices)!
  const shown = () => notices.map(({ msg }) => msg).join()
  const send = (id: number | string, countDown: number) =>
    emitPhone('pushReceive', { payload: JSON.stringify({ num: '0', id, msg: `海报${id}`, countDown }) })

  send(1, 3)
  send(2, 5)
  moveClock(2000)
  // The id is text this time but counts as the same poster, whose 3 seconds start again at 2000.
  // It is still there at 4900 and gone at 5000. Poster 2 stays, although its own 5 seconds since
  // arrival are over.
  send('1', 3)
  expect(shown()).toBe('海报1,海报2')
  moveClock(2900)
  expect(shown()).toBe('海报1,海报2')
  moveClock(100)
  expect(shown()).toBe('海报2')
  // A countDown of 0 does not run out, and poster 4 is still there behind it after a minute,
  // despite its single second.
  send(3, 0)
  send(4, 1)
  moveClock(60_000)
  expect(shown()).toBe('海报3,海报4')

  page.stop()
  send(5, 1)
  expect(shown()).toBe('海报3,海报4')
  expect(logs).toEqual([])
})

test.each([
  ['https://example.com/appjump.html?/firstPages/content/imageText/imageText?contentid=c1', 'imageText'],
  ['https://example.com/appjump.html?/firstPages/content/videoinfo/videoinfo?u=/a.html?b=1', 'videoinfo'],
  ['https://example.com/appjump.html?/pages/order/orderdetail/orderdetail?orderCode=D001', undefined],
  ['https://example.com/appjump.html?', undefined],
  ['/firstPages/content/imageText/imageText', undefined],
  [undefined as unknown as string, undefined],
])('the link %s opens %s', async (link, page) => {
  // The link is handed out once and later calls get an empty text, so the second followLink() must
  // not open the page again.
  scriptPhone({ takeLaunchArguments: vi.fn(async () => '').mockResolvedValueOnce(link) })
  await followLink()
  await followLink()
  moveClock(100)
  await settle()
  expect(opened()).toEqual(['indexproduct', ...(page ? [page] : [])])
  // The query starts at the first question mark after the path; the one inside the value stays
  // part of it.
  if (page === 'videoinfo') expect(openPages.value[1].query).toEqual({ u: '/a.html?b=1' })
})
