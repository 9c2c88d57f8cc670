/*
 * Runs the automatic login with a scripted phone, a movable clock and a standin server, and checks
 * where the dealer ends up: signed in, in front of a question, or on another page. Each test calls
 * `start`, which resets the shared state, begins the login and returns functions that read what
 * the server was asked. The test then moves the clock, answers a question or lets a held answer
 * through, and reads `topPage`, `feedback` and the session. The login goes on in the background,
 * so expectations poll until it has got that far, and `settled` comes before checks that something
 * did not happen.
 */
import { createStandin, type Fault } from '@standin/index'
import { afterEach, expect, test, vi } from 'vitest'
import { automaticLogin, LOGIN_TIMEOUT } from '@/features/signin/automaticLogin'
import { globalData, isSignedIn } from '@/app/globalData'
import { loginPath } from '@/features/signin/login'
import { signIn, signOut } from '@/app/session'
import { protectedStore, store } from '@/app/storage'
import { resetPhone, scriptPhone } from '@/platform/browserPhone'
import { moveClock, now, resetClock } from '@/platform/clock'
import { feedback } from '@/platform/feedback'
import { setTransport } from '@/platform/http'
import { installPages, topPage } from '@/platform/pages'
import type { Phone } from '@/platform/phone'
import { settings } from '@/settings'
import { holdAnswer } from '../support/holdAnswer'

const knownOpenId = 'sample-openid-of-wang-yufeng'
const reportPath = '/loginFail/addUserLoginFailInfo'
/**
 * A copy from before the first test, from which `start` restores the settings. A mere reference
 * would change together with `settings`.
 */
const deployment = { ...settings }
/**
 * As `chatSignIn` this keeps an authorisation pending for good. A login that still succeeds has
 * therefore managed without one.
 */
const never = () => new Promise<never>(() => {})
const refuses = () => Promise.reject(new Error('cancelled'))

interface Start {
  phone?: Partial<Phone>
  system?: 'ios' | 'android'
  /** How the login requests fail: the first entry is for the first request. */
  faults?: Fault[]
  /** The first answer to a login request stays on its way until `arrive` is called. */
  isLate?: true
  /** For how many days the phone has kept the openId of the last sign-in. */
  keptFor?: number
}

/**
 * Keeps what the latest `start` got from `automaticLogin`, so that `afterEach` can call it even
 * when the test has failed. Until a login has begun it does nothing.
 */
let endLogin = () => {}
afterEach(() => endLogin())

/**
 * The system, the transport, the faults, the phone and the kept openId are in place before
 * `automaticLogin` is called, because the login may read them from then on. `sent` and `reports`
 * are functions rather than lists, so that a poll reads the requests anew each time.
 */
async function start({ phone = {}, system = 'android', faults = [], isLate, keptFor }: Start = {}) {
  resetPhone()
  resetClock()
  await signOut()
  Object.assign(settings, deployment)
  installPages({
    routes: [{ path: 'pages/login/login' }, { path: 'pages/bindphone/bindphone' }],
    load: async () => ({ default: {} }),
  })
  globalData.system = system
  const standin = createStandin()
  setTransport((url, init) => standin.answer(new Request(new URL(url, location.href), init)))
  // The fault registered last is used first, hence the reversed order. For status 500 once and
  // then no network, the network fault is registered first and the 500 on top of it, so the first
  // request gets the 500. The spread matters because `reverse` works in place and would turn round
  // the array of the caller.
  for (const fault of [...faults].reverse()) standin.fail(loginPath, fault)
  const arrive = isLate ? holdAnswer(standin, loginPath) : async () => {}
  scriptPhone(phone)
  if (keptFor !== undefined) {
    // Dates the record back on the same clock that the login reads. With `keptFor` 31 that is 31 ×
    // 24 × 3,600,000 = 2,678,400,000 ms before now.
    await protectedStore.set('openid', { value: knownOpenId, time: now() - keptFor * 24 * 3600_000 })
  }
  const onSignedIn = vi.fn()
  endLogin = automaticLogin(onSignedIn)
  const sent = () => standin.asked(loginPath).map(({ server, query }) => [server, query.openId])
  const reports = () => standin.asked(reportPath).map(({ body }) => body as Record<string, unknown>)
  return { standin, onSignedIn, sent, reports, arrive }
}

/**
 * Stays undefined until a page has been opened, which is how the tests see that the login has not
 * left the start.
 */
const opened = () => topPage.value && [topPage.value.route.path, topPage.value.query]
/** Waits until all answers have come, except for those that wait for a timer. */
const settled = () => new Promise((done) => setTimeout(done, 50))

test('a fresh authorisation signs the dealer in, and the next start needs none, until another dealer signs in', async () => {
  const { standin, onSignedIn } = await start()
  await expect.poll(() => onSignedIn.mock.calls.length).toBe(1)
  expect(globalData.dealerUser.name).toBe('石家庄裕丰粮油商行')
  expect(await protectedStore.get('openid')).toMatchObject({ value: knownOpenId })
  expect(store.get('storageUser')?.userPhone).toBe('13912345678')
  expect(feedback.masks).toEqual([])
  // The type '1' goes with an openId from a fresh authorisation, the type '0' further down with
  // the one from the storage.
  expect(standin.asked(loginPath)[0].query).toEqual({ openId: knownOpenId, openIdType: '1' })
  // The log gets only the first and the last four characters of the openId, with an ellipsis
  // between them.
  await expect.poll(() => JSON.stringify(standin.asked('/operation/log/insert'))).toContain('samp…feng')

  // After 29 days the openId is still within its 30 days. Since `chatSignIn` stays pending here,
  // the sign-in can only come from the storage.
  const next = await start({ keptFor: 29, phone: { chatSignIn: never } })
  await expect.poll(() => next.onSignedIn.mock.calls.length).toBe(1)
  expect(next.standin.asked(loginPath)[0].query).toEqual({ openId: knownOpenId, openIdType: '0' })
  // A different `staffUser` makes the kept openId belong to somebody else. If it stayed, the next
  // start would sign in the dealer from before.
  signIn({ ...next.standin.world.dealer, staffUser: '13800000000' }, 'password')
  await expect.poll(() => protectedStore.get('openid')).toBeUndefined()
})

test('an openId kept for more than 30 days empties the storage', async () => {
  // With the authorisation pending, a request could only carry the outdated openId, so an empty
  // `sent` shows that it was not used.
  const { sent } = await start({ keptFor: 31, phone: { chatSignIn: never } })
  await settled()
  expect(sent()).toEqual([])
  expect(await protectedStore.get('openid')).toBeUndefined()
})

const again: Fault = { code: 6, msg: '请重新授权' }
// The columns are the case, the options for `start`, the `flag` that the login page gets, a
// pattern for `failInfo` and the number of login requests. Code 6 costs two requests on Android,
// where a fresh authorisation is tried once, and one on iOS.
test.each<[string, Start, string, RegExp, number]>([
  ['no chat app', { phone: { hasChatApp: async () => false } }, '', /^手机没有安装微信$/, 0],
  ['no sign-in providers', { phone: { signInProviders: refuses } }, '', /^$/, 0],
  ['a cancelled authorisation', { phone: { chatSignIn: refuses } }, 'true', /安卓.*失败\(cancelled\)/, 0],
  ['no network', { faults: [{ network: true }] }, 'true', /登录接口fail/, 2],
  [
    'status 500, then no network',
    { faults: [{ status: 500, times: 1 }, { network: true }] },
    'true',
    /fail/,
    2,
  ],
  ['code 6 on iOS', { system: 'ios', faults: [again] }, '', /返回错误码6$/, 1],
  ['code 6 for every openId', { faults: [again] }, '', /^$/, 2],
  ['a refusal on iOS', { system: 'ios', faults: [{ code: 3, msg: '已停用' }] }, '', /错误码：3,.*已停用$/, 1],
])('%s opens the login page and is reported once', async (_, options, flag, failInfo, requests) => {
  const { sent, reports, onSignedIn } = await start(options)
  await expect.poll(opened).toEqual(['pages/login/login', { flag }])
  await expect.poll(reports).toHaveLength(1)
  // The login page is already open here. Passing the 40 seconds shows that the timeout then adds
  // neither a request nor a second report.
  moveClock(LOGIN_TIMEOUT)
  await settled()
  expect(sent()).toHaveLength(requests)
  expect(reports()).toHaveLength(1)
  expect(reports()[0].failInfo).toMatch(failInfo)
  // The detail describes the failure, but the openId must not leave the phone in it.
  expect(reports()[0].failDetail).not.toContain(knownOpenId)
  expect(onSignedIn).not.toHaveBeenCalled()
})

// The dealer reads the message of the server if there is one. An answer with code 0 that holds no
// usable dealer counts as a failure too and gets a general text.
test.each<[string, Fault, string]>([
  ['another code', { code: 3, msg: '账号已停用' }, '账号已停用'],
  ['an answer without a dealer', { code: 0, res: { name: '?' } }, '登录失败'],
])('%s is told to the dealer before the login page opens', async (_, fault, content) => {
  const { reports } = await start({ faults: [fault] })
  await expect.poll(() => feedback.questions[0]).toMatchObject({ title: '温馨提示', content, cancel: '' })
  await expect.poll(reports).toHaveLength(1)
  expect(opened()).toBeUndefined()
  // The timeout passes while the question is still open. It must neither report again nor open the
  // page in place of the answer.
  moveClock(LOGIN_TIMEOUT)
  feedback.questions[0].answer(true)
  await expect.poll(opened).toEqual(['pages/login/login', { flag: '' }])
  expect(reports()).toHaveLength(1)
})

// Agreeing hands the openId on to the binding page. Declining leads to the login page, where
// `isHidePhone` keeps the trouble report closed.
test.each([
  [true, ['pages/bindphone/bindphone', { openId: 'unknown' }]],
  [false, ['pages/login/login', { flag: '', isHidePhone: 'true' }]],
])('an unknown openId asks once whether to bind a phone: %s', async (isAgreed, page) => {
  const { sent } = await start({ phone: { chatSignIn: async () => ({ openId: 'unknown' }) } })
  await expect.poll(() => feedback.questions.length).toBe(1)
  moveClock(LOGIN_TIMEOUT)
  // By now two requests have gone out and both found the openId unknown, yet the dealer has only
  // one question to answer.
  await expect.poll(() => sent().length).toBe(2)
  await settled()
  expect(feedback.questions).toHaveLength(1)
  feedback.questions[0].answer(isAgreed)
  await expect.poll(opened).toEqual(page)
})

test('code 6 takes a fresh authorisation', async () => {
  // The kept openId is refused once, and the second request carries a fresh one. Without `times:
  // 1` that would be refused as well, as in the row with code 6 for every openId.
  const { sent, onSignedIn } = await start({ keptFor: 1, faults: [{ ...again, times: 1 }] })
  await expect.poll(() => onSignedIn.mock.calls.length).toBe(1)
  expect(sent()).toHaveLength(2)
})

test.each<[string, Fault, boolean]>([
  ['signs in', { status: 502, times: 2 }, true],
  ['opens the login page', { status: 502 }, false],
])('after status 502 twice, the request at 40 seconds %s', async (_, fault, signsIn) => {
  const { sent, onSignedIn } = await start({ faults: [fault] })
  await expect.poll(() => sent().map(([server]) => server)).toEqual(['main', 'fallback'])
  await settled()
  // Both servers have failed, but up to one second before the timeout the dealer sees only the
  // loading notice. The third request at 40 seconds decides: a fault with `times: 2` is used up by
  // then, the one without a limit strikes again.
  moveClock(LOGIN_TIMEOUT - 1000)
  await settled()
  expect([opened(), feedback.notice?.text]).toEqual([undefined, '登录中'])
  moveClock(1000)
  await expect.poll(() => onSignedIn.mock.calls.length).toBe(signsIn ? 1 : 0)
  await expect.poll(opened).toEqual(signsIn ? undefined : ['pages/login/login', { flag: 'true' }])
  expect(sent()).toHaveLength(3)
})

test('a hanging authorisation ends after 40 seconds; when it comes late, the login page finds the dealer', async () => {
  // Takes over `resolve` as soon as the login calls `chatSignIn`. Before that a call would have no
  // effect, so the test lets the login settle first.
  let authorise = (_: { openId: string }) => {}
  const chatSignIn = () => new Promise<{ openId: string }>((resolve) => (authorise = resolve))
  const { reports, onSignedIn } = await start({ phone: { chatSignIn } })
  await settled()
  moveClock(LOGIN_TIMEOUT)
  await expect.poll(opened).toEqual(['pages/login/login', { flag: 'true' }])
  await expect.poll(() => reports().map(({ failInfo }) => failInfo)).toEqual(['40秒后登录超时'])
  // The late openId still starts a session. `onSignedIn` stays silent, because the login has
  // already ended by opening the login page.
  authorise({ openId: knownOpenId })
  await expect.poll(isSignedIn).toBe(true)
  expect(onSignedIn).not.toHaveBeenCalled()
})

test('of a late answer and the one asked for at 40 seconds, only the first counts, even after a log-out', async () => {
  const { sent, onSignedIn, arrive } = await start({ isLate: true })
  await expect.poll(() => sent().length).toBe(1)
  moveClock(LOGIN_TIMEOUT)
  await expect.poll(() => onSignedIn.mock.calls.length).toBe(1)
  // Logging out first makes a late answer visible: if it still counted, `isSignedIn` would turn
  // true again.
  await signOut()
  await arrive()
  expect(isSignedIn()).toBe(false)
  expect(onSignedIn).toHaveBeenCalledOnce()
})

test('a page that signs the dealer in meanwhile ends the login, and the home tab is set up', async () => {
  // The automatic login is stuck in its authorisation, so `onSignedIn` can only be caused by the
  // `signIn` that follows.
  const { standin, onSignedIn } = await start({ phone: { chatSignIn: never } })
  signIn(standin.world.dealer, 'password')
  await expect.poll(() => onSignedIn.mock.calls.length).toBe(1)
  expect(feedback.masks).toEqual([])
  moveClock(LOGIN_TIMEOUT)
  await settled()
  expect([opened(), standin.asked(reportPath)]).toEqual([undefined, []])
})

test('a second refusal is neither reported nor told', async () => {
  const refusal = { code: 3, msg: '账号已停用' }
  // Both requests get the same refusal. The answer to the first is held until the one from 40
  // seconds has raised the question, so it arrives as the second refusal.
  const { sent, reports, arrive } = await start({ faults: [refusal], isLate: true })
  await expect.poll(() => sent().length).toBe(1)
  moveClock(LOGIN_TIMEOUT)
  await expect.poll(() => feedback.questions.length).toBe(1)
  await arrive()
  expect([feedback.questions.length, reports().length]).toEqual([1, 1])
  feedback.questions[0].answer(true)
})

test('a lost request does not take the page away under the binding question', async () => {
  // The first request is lost, but this becomes known only with `arrive`. The second, at 40
  // seconds, gets code 1, which raises the binding question. The third, sent after the loss is
  // known, is lost too.
  const { sent, arrive } = await start({
    faults: [{ network: true, times: 1 }, { code: 1, times: 1 }, { network: true }],
    isLate: true,
  })
  await expect.poll(() => sent().length).toBe(1)
  moveClock(LOGIN_TIMEOUT)
  await expect.poll(() => feedback.questions.length).toBe(1)
  await arrive()
  await expect.poll(() => sent().length).toBe(3)
  await settled()
  // Lost requests would otherwise open the login page, as in the row without network. The open
  // question takes precedence, and its answer still leads to the binding page.
  expect(opened()).toBeUndefined()
  feedback.questions[0].answer(true)
  await expect.poll(opened).toEqual(['pages/bindphone/bindphone', { openId: knownOpenId }])
})
