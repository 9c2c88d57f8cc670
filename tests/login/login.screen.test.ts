/*
 * Plays the login page as a dealer uses it: signing in by password, by the chat platform or by
 * Apple, and sending a trouble report when that fails. `openSignedOut` brings up the page with a
 * query and a phone script, and both decide what is offered: the trouble report, the network
 * overlay or the iOS buttons. The helpers `enter` and `report` fill in and send the two forms. The
 * tests then compare the page with the requests that the standin recorded and with what is left in
 * the storage.
 */
import type { Fault } from '@standin/index'
import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { globalData, isSignedIn } from '@/app/globalData'
import { loginPath } from '@/features/signin/login'
import { keepLoginTrace } from '@/features/signin/loginTrace'
import { protectedStore, store } from '@/app/storage'
import { emitPhone, scriptPhone } from '@/platform/browserPhone'
import { moveClock, now } from '@/platform/clock'
import { feedback } from '@/platform/feedback'
import { relaunch, topPage } from '@/platform/pages'
import type { Phone } from '@/platform/phone'
import { holdAnswer } from '../support/holdAnswer'
import { iPhone, openSignedOut } from '../support/openSignedOut'

const loginPage = 'pages/login/login'
const homePage = 'pages/indexproduct/indexproduct'
const passwordPath = '/orderAssistant/v1/login/wechart'
const reportPath = '/orderAssistant/v1/checkLoginNew/13912345678'
const MINUTE = 60_000

/**
 * `isHidePhone` keeps the trouble report closed at first. Tests that start with the open report
 * call `openSignedOut` without it.
 */
const open = (script?: Partial<Phone>) => openSignedOut(loginPage, { isHidePhone: 'true' }, script)
const route = () => topPage.value?.route.path
/**
 * The name has to match exactly, since '登录' is also part of '微信登录', 'Apple登录' and '重新登录'.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
const dialog = () => page.getByRole('dialog', { name: '报修' })
const overlay = () => page.getByRole('button', { name: /当前网络不稳定/ })

async function enter(account: string, password: string) {
  await page.getByLabelText('账号').fill(account)
  await page.getByLabelText('密码').fill(password)
  await button('登录').click()
}

async function report(phone = '13912345678') {
  await dialog().getByLabelText('手机号').fill(phone)
  await dialog().getByRole('button', { name: '提交' }).click()
}

test('an account signs in, after a message for what is missing or wrong', async () => {
  const standin = await open()
  await expect.element(page.getByLabelText('账号')).toHaveFocus()
  await button('登录').click()
  await expect.element(page.getByText('请输入用户名密码')).toBeVisible()
  // An empty form is answered by the page and does not reach the server.
  expect(standin.asked(passwordPath)).toHaveLength(0)

  await enter('13912345678', 'wrong')
  await expect.element(page.getByText('账号或密码错误')).toBeVisible()
  // The dealer has pasted the account with a space at its end.
  await enter('13912345678 ', '123456')
  await expect.poll(route).toBe(homePage)
  // `pop` takes the latest request, as the one with the wrong password came before it. The space
  // after the account is gone in what was sent.
  expect(standin.asked(passwordPath).pop()?.body).toEqual({
    loginName: '13912345678',
    psw: '123456',
    code: '',
  })
  expect([globalData.dealerUser.code, globalData.isTestAccount]).toEqual(['0881230300', false])
  // A sign-in by password leaves no openId in the storage, so there is none for an automatic login
  // to use.
  expect(await protectedStore.get('openid')).toBeUndefined()
})

test('two taps send one login; a failing server is followed by the fallback, a lost connection by nothing', async () => {
  const standin = await open({ networkType: async () => 'none' })
  // Without a network the overlay covers the page from the start, and a tap takes it away. A lost
  // request brings it back further down.
  await overlay().click()
  standin.fail(passwordPath, { network: true, times: 1 })
  await enter('test', 'test')
  await overlay().click()
  // A lost connection is not followed by a request to the fallback; only an answer such as status
  // 502 is.
  expect(standin.asked(passwordPath)).toHaveLength(1)

  standin.fail(passwordPath, { status: 502, times: 1 })
  const arrive = holdAnswer(standin, passwordPath)
  const submit = document.querySelector<HTMLButtonElement>('form button')!
  // Two direct clicks follow each other without a pause. The awaited click of a locator would give
  // the page time to react to the first.
  submit.click()
  submit.click()
  await arrive()
  await expect.poll(route).toBe(homePage)
  // The first 'main' is the lost request from above; the second got the 502 and led to the
  // 'fallback'. If the second tap had counted, the list would be longer.
  expect(standin.asked(passwordPath).map(({ server }) => server)).toEqual(['main', 'main', 'fallback'])
  expect(globalData.isTestAccount).toBe(true)
})

test('the chat platform signs in', async () => {
  const standin = await open()
  await button('微信登录').click()
  await expect.poll(route).toBe(homePage)
  expect(standin.asked(loginPath)[0].query.openIdType).toBe('1')
  expect(isSignedIn()).toBe(true)
})

test('an openId without a dealer leads to the binding page', async () => {
  await open({ chatSignIn: async () => ({ openId: 'unknown' }) })
  await button('微信登录').click()
  // Declining keeps the dealer on the page, and the next attempt asks the same question again.
  await button('取消').click()
  expect(route()).toBe(loginPage)
  await button('微信登录').click()
  await button('确定').click()
  await expect
    .poll(() => [route(), topPage.value?.query])
    .toEqual(['pages/bindphone/bindphone', { openId: 'unknown' }])
})

test.each<[string, Partial<Phone>, Fault | undefined, boolean]>([
  [
    'a cancelled authorisation',
    { chatSignIn: () => Promise.reject(new Error('cancelled')) },
    undefined,
    true,
  ],
  ['no network', {}, { network: true }, true],
  ['a refusal', {}, { code: 6 }, false],
])('after %s the trouble report is offered, but not on iOS', async (_, script, fault, isUnreached) => {
  for (const system of [{}, iPhone]) {
    const standin = await open({ ...script, ...system })
    if (fault) standin.fail(loginPath, fault)
    await button('微信登录').click()
    // Waits until the attempt is over. Otherwise the count of 0 expected on iOS could be read
    // before anything had a chance to open.
    await expect.poll(() => feedback.notice).toBeUndefined()
    const isOffered = system !== iPhone
    await expect.poll(() => dialog().elements().length).toBe(isOffered ? 1 : 0)
    // The overlay needs an attempt that did not reach the server. A refusal did reach it, so only
    // the trouble report opens.
    await expect.poll(() => overlay().elements().length).toBe(isOffered && isUnreached ? 1 : 0)
  }
})

test('the trouble report opens by itself and signs in whom the server recognises', async () => {
  // The `flag` that the automatic login passes after a timeout or a lost connection shows the
  // overlay over the open trouble report.
  const standin = await openSignedOut(loginPage, { flag: 'true' })
  await overlay().click()
  await report('12012345678')
  await expect.element(page.getByText('请输入正确的手机号')).toBeVisible()
  // The number starting with 120 is turned down on the page, so the first report goes out with the
  // corrected one.
  expect(standin.asked(reportPath)).toHaveLength(0)
  await report()
  await expect.poll(route).toBe(homePage)
  expect(standin.asked(reportPath)[0].body).toEqual({
    loginlog: globalData.loginLog,
    openId: 'sample-openid-of-wang-yufeng',
  })
  // Unlike the sign-in by password, a report that signs the dealer in keeps the openId, which the
  // next start can use.
  expect(await protectedStore.get('openid')).toMatchObject({ value: 'sample-openid-of-wang-yufeng' })
})

const thanks = '失败原因：报修申请成功，我们会尽快处理，谢谢合作。'
// The columns are the case, the phone script, the fault of the report request and the text shown.
// A failing server and a lost connection read the same to the dealer, while a message from the
// server is passed on.
test.each<[string, Partial<Phone>, Fault, string]>([
  ['a silent answer', {}, { code: 0 }, thanks],
  ['a message', {}, { code: 1, msg: '已停用' }, '失败原因：已停用'],
  ['status 500', {}, { status: 500 }, '您的网络状态不佳,建议您稍后重试,如果'],
  ['no network', {}, { network: true }, '您的网络状态不佳,建议您稍后重试,如果'],
  ['no chat app', { hasChatApp: async () => false }, {}, '您的手机没有安装微信'],
])('a trouble report ends with its result: %s', async (_, script, fault, text) => {
  const standin = await openSignedOut(loginPage, {}, script)
  standin.fail(reportPath, fault)
  await report()
  await expect.element(dialog().getByText(text)).toBeVisible()
  await expect.element(dialog().getByRole('button', { name: '提交' })).not.toBeInTheDocument()
  expect([feedback.notice, isSignedIn()]).toEqual([undefined, false])
  await dialog().getByRole('button', { name: '关闭' }).click()
  // The button to submit goes away with the result. Opening the report again brings back the form,
  // so the dealer can send another one.
  await button('v.448 报修').click()
  await expect.element(dialog().getByRole('button', { name: '提交' })).toBeVisible()
})

test('a report without an authorisation ends after 40 seconds, and a late one still sends it', async () => {
  let authorise = (_: { openId: string }) => {}
  const chatSignIn = () => new Promise<{ openId: string }>((resolve) => (authorise = resolve))
  const standin = await openSignedOut(loginPage, {}, { chatSignIn })
  await report()
  await expect.poll(() => feedback.notice?.text).toBe('提交中')
  // It is the clock that ends the wait here; the authorisation is still pending and can come in
  // later.
  moveClock(40_000)
  await expect.element(dialog().getByText('失败原因：您的网络状态不佳,建议您稍后重试.')).toBeVisible()
  // The late openId sends the report after all, and its result replaces the message about the
  // network. The server is asked once in total.
  authorise({ openId: 'unknown' })
  await expect.element(dialog().getByText(thanks)).toBeVisible()
  expect(standin.asked(reportPath)).toHaveLength(1)
})

// The report uses a kept openId for up to an hour, much less than the 30 days of the automatic
// login. So 59 minutes still count and 61 call for a fresh authorisation.
test.each([
  [59, 'kept'],
  [61, 'fresh'],
])('an openId kept for %i minutes: the report carries the %s one', async (minutes, openId) => {
  const standin = await openSignedOut(loginPage, {}, { chatSignIn: async () => ({ openId: 'fresh' }) })
  await protectedStore.set('openid', { value: 'kept', time: now() - minutes * MINUTE })
  await report()
  await expect.element(dialog().getByText(thanks)).toBeVisible()
  expect(standin.asked(reportPath)[0].body).toMatchObject({ openId })
  expect((await protectedStore.get('openid'))?.value).toBe(openId === 'kept' ? 'kept' : '')
})

test('the login traces of eight hours stay together; an older record empties the storage', async () => {
  await open()
  const keep = (trace: string) => {
    globalData.loginLog = trace
    keepLoginTrace()
    // The second call hands over the same trace again and must add nothing: in the text expected
    // below '2' stands once.
    keepLoginTrace()
    return store.get('loginlog')
  }
  store.remove('loginlog')
  const time = keep('1\n')!.time
  // One second short of eight hours the record is continued and keeps the time of its first trace.
  // The 2000 ms that follow take it to one second past the limit, counted from that first time and
  // not from the latest addition.
  moveClock(8 * 60 * MINUTE - 1000)
  expect(keep('2\n')).toEqual({ time, text: '1\n----------\n2\n' })
  moveClock(2000)
  // An unrelated entry that shows how far the clean-up goes: the whole storage is emptied, not
  // just the traces.
  store.set('isAlter', '7')
  expect(keep('3\n')?.text).toBe('3\n')
  expect(store.get('isAlter')).toBeUndefined()
})

test('a dealer who was signed in meanwhile is sent back to the home tab', async () => {
  await open()
  // The dealer is set directly, without `signIn`, and the login page is then opened anew by way of
  // another page. It offers the way back to the home tab instead of just the form.
  globalData.dealerUser = { code: '0881230300' }
  await relaunch('pages/bindphone/bindphone')
  await relaunch(loginPage)
  await button('重新登录').click()
  await expect.poll(route).toBe(homePage)
})

test('on iOS there are the registration and the Apple sign-in instead of the trouble report', async () => {
  // On Android this flag and the missing network would bring up both the report and the overlay.
  // On iOS neither may appear at the start.
  await openSignedOut(loginPage, { flag: 'true' }, { ...iPhone, networkType: async () => 'none' })
  await expect.element(button('新用户注册')).toBeVisible()
  expect([dialog().elements(), overlay().elements()]).toEqual([[], []])
  await expect.element(page.getByText('报修')).not.toBeInTheDocument()
  await button('Apple登录').click()
  await expect.element(page.getByRole('alertdialog', { name: /您的申请已提交/ })).toBeVisible()
  await button('确定').click()

  // A cancelled Apple sign-in ends quietly: the notice goes and no question follows.
  scriptPhone({ appleSignIn: () => Promise.reject(new Error('cancelled')) })
  await button('Apple登录').click()
  await expect.poll(() => feedback.notice).toBeUndefined()
  expect(feedback.questions).toEqual([])
  // Losing the network while the page is open does show the overlay on iOS too.
  emitPhone('network', { connected: false, networkType: 'none' })
  await expect.element(overlay()).toBeVisible()
})
