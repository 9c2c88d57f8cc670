/*
 * Takes a dealer through the binding page: asking for an SMS code, binding the phone and getting
 * signed in on the home tab. `open` puts each test on that page with the openId 'new', and `bind`
 * fills in and sends the form, as often as a test needs after a failure. The standin records the
 * requests, so the tests check what is sent, and what is not, next to what the dealer reads.
 */
import type { Fault } from '@standin/index'
import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { isSignedIn } from '@/app/globalData'
import { loginPath } from '@/features/signin/login'
import { moveClock } from '@/platform/clock'
import { feedback } from '@/platform/feedback'
import { topPage } from '@/platform/pages'
import type { Phone } from '@/platform/phone'
import { iPhone, openSignedOut } from '../support/openSignedOut'

const smsPath = '/sms_login/getCusCenterVerifySmsCode'
const bindPath = '/orderAssistant/v1/bindModilebyOpenIdOrCode'

const open = (script?: Partial<Phone>) =>
  openSignedOut('pages/bindphone/bindphone', { openId: 'new' }, script)
const route = () => topPage.value?.route.path
const button = (name: string) => page.getByRole('button', { name })

async function bind(code = '123456') {
  await page.getByLabelText('手机号').fill('13912345678')
  await page.getByLabelText('短信验证码').fill(code)
  await button('确认绑定').click()
}

test('the SMS code can be asked for again after 59 seconds', async () => {
  const standin = await open()
  await button('获取验证码').click()
  await expect.element(page.getByText('请输入正确的手机号码')).toBeVisible()
  await page.getByLabelText('手机号').fill('13912345678')

  // With `times: 1` only the next request is refused. A refusal must not start the countdown, so
  // the tap after it works at once.
  standin.fail(smsPath, { code: 1, msg: '发送过于频繁', times: 1 })
  await button('获取验证码').click()
  await expect.element(page.getByText('发送过于频繁')).toBeVisible()

  await button('获取验证码').click()
  // A tap during the countdown sends nothing. Of the four taps in this test, the one without a
  // number and this one stay on the page, which leaves the two requests counted at the end.
  await button('59s后重新发送').click()
  // 58 of the 59 seconds leave '1s' on the button, and one more second brings its first label
  // back.
  moveClock(58_000)
  await expect.element(button('1s后重新发送')).toBeVisible()
  moveClock(1000)
  await expect.element(button('获取验证码')).toBeVisible()
  expect(standin.asked(smsPath).map(({ query }) => query)).toEqual(Array(2).fill({ phone: '13912345678' }))
})

test('a phone is bound, and the home tab signs the dealer in', async () => {
  const standin = await open({ chatSignIn: async () => ({ openId: 'new' }) })
  // Five digits are turned down by the page itself, while '000000' has the right length and is
  // refused by the server. So three attempts make two binding requests.
  await bind('12345')
  await expect.element(page.getByText('验证码不正确')).toBeVisible()
  await bind('000000')
  await expect.element(page.getByText('验证码错误')).toBeVisible()
  await bind()
  await expect.element(page.getByText('绑定成功')).toBeVisible()
  // The button stays disabled after the success, so that the phone can't be bound again before the
  // page changes.
  await expect.element(button('确认绑定')).toBeDisabled()
  expect(standin.asked(bindPath).map(({ query }) => query.verifyCode)).toEqual(['000000', '123456'])
  expect(standin.asked(bindPath)[1].query).toEqual({
    mobile: '13912345678',
    verifyCode: '123456',
    openId: 'new',
    isApp: 'true',
  })
  expect(standin.asked(loginPath)[0].query).toEqual({ openId: 'new', mobile: '13912345678' })
  // The login request has been made by now, but the session does not begin here. The home tab
  // opens two seconds later and signs the dealer in.
  expect(isSignedIn()).toBe(false)
  moveClock(2000)
  await expect.poll(route).toBe('pages/indexproduct/indexproduct')
  await expect.poll(isSignedIn).toBe(true)
})

// The fault strikes either the binding or the login that follows it. As it strikes once, a second
// tap without filling in the form again must succeed.
test.each<[string, Fault, string]>([
  [bindPath, { network: true, times: 1 }, '请求超时'],
  [bindPath, { status: 500, times: 1 }, '绑定失败'],
  [loginPath, { network: true, times: 1 }, '请求超时'],
  [loginPath, { code: 3, msg: '已停用', times: 1 }, '已停用'],
])('the button works again when %s fails with %o', async (path, fault, text) => {
  const standin = await open()
  standin.fail(path, fault)
  await bind()
  await expect.poll(() => feedback.notice?.text).toBe(text)
  await button('确认绑定').click()
  await expect.element(page.getByText('绑定成功')).toBeVisible()
})

test('code 6 after the binding takes one fresh authorisation', async () => {
  const standin = await open()
  // Without `times` the fresh openId gets code 6 as well. The page then shows the message and
  // stops, rather than asking for a third login or binding the phone twice.
  standin.fail(loginPath, { code: 6, msg: '请重新授权' })
  await bind()
  await expect.element(page.getByText('请重新授权')).toBeVisible()
  expect(standin.asked(bindPath)).toHaveLength(1)
  expect(standin.asked(loginPath).map(({ query }) => query)).toEqual([
    { openId: 'new', mobile: '13912345678' },
    { openId: 'sample-openid-of-wang-yufeng', openIdType: '1' },
  ])
})

test('code 6 on iOS opens the login page', async () => {
  const standin = await open(iPhone)
  standin.fail(loginPath, { code: 6 })
  await bind()
  await expect.poll(route).toBe('pages/login/login')
})
