import { watch } from 'vue'
import { nowText } from '@/app/dates'
import { globalData, isIos, isSignedIn } from '@/app/globalData'
import { insertLogInfo } from '@/app/remoteLog'
import { mainServer, onceMoreOnFallback, switchToFallback, type Answer, type Refusal } from '@/app/servers'
import { signIn } from '@/app/session'
import { clearAll, store } from '@/app/storage'
import type { DealerUser } from '@/app/types'
import { authorise, type Authorisation, type AuthorisationStep } from '@/features/signin/chatPlatform'
import {
  askForDealer,
  askToBind,
  isBindingAsked,
  keptOpenId,
  loginPath,
  MUST_AUTHORISE,
  MUST_BIND,
  type LoginParam,
} from '@/features/signin/login'
import { loginTrace } from '@/features/signin/loginTrace'
import { after, now } from '@/platform/clock'
import { loading, tell } from '@/platform/feedback'
import { relaunch } from '@/platform/pages'
import { phone } from '@/platform/phone'
import { settings } from '@/settings'

export const LOGIN_TIMEOUT = 40_000
const LOGIN_AGE = 30 * 24 * 3600_000

/** The names of two functions of the phone, as they stand in the login's trace. */
const queryCall = 'getProvider'
const signInCall = 'weixinLogin'

/** What the server learns of a login that failed. */
const emptyReport = () => ({
  loginTime: undefined as number | undefined,
  userName: '',
  userWxCode: '',
  userPhone: '',
  ip: '',
  osName: '',
  loginType: '',
  versionNumber: '',
  customerCode: '',
  customerName: '',
  machineType: '',
  failInfo: '',
  failDetail: '',
  userUniqueFlag: '',
  userUniqueFlagType: '' as number | '',
  className: '',
  remarks: '',
})

type Outcome = 'answered' | 'status' | 'network'

/** For each login that is under way, the function that ends it. */
const underWay = new Set<() => void>()
export const isLoginUnderWay = () => underWay.size > 0

/**
 * Ends the logins that are under way. For pages that anybody may read: the login page must not open over them. When the
 * home tab shows, it begins a new login.
 */
export const postponeLogin = () => underWay.forEach((end) => end())

/**
 * Signs the dealer in without any input: with the openId kept on the phone, or a fresh authorisation of the chat
 * platform. It keeps taps off the app, and ends in exactly one of three ways: `onSignedIn`, the phone-binding page or
 * the login page. The returned function ends the login without any of these.
 */
export function automaticLogin(onSignedIn: () => void): () => void {
  underWay.add(end)
  const sign = loading('登录中')
  const report = emptyReport()
  let param: LoginParam = { openId: '' }
  let version = ''
  let isReported = false
  let isEnded = false
  let isLate = false
  let hasAuthorisedAgain = false
  /** The step that was started last. After the timeout only a request is sent again, not an authorisation. */
  let stage: '' | 'authorisation' | 'request' = ''

  const nobody = globalData.dealerUser
  /**
   * Whether somebody has signed in since this login began, even if he has signed out again. Then no answer to this
   * login counts any more.
   */
  const isOvertaken = () => globalData.dealerUser !== nobody

  const {
    userName = '',
    userPhone = '',
    customerCode = '',
    customerName = '',
  } = store.get('storageUser') ?? {}
  Object.assign(report, { userName, userPhone, customerCode, customerName })

  const cancelTimer = after(LOGIN_TIMEOUT, () => void timeOut())
  // Another page may sign the dealer in first, such as one that a shared link has opened over the home tab.
  const stopWatching = watch(isSignedIn, (isIn) => {
    if (!isIn) return
    end()
    onSignedIn()
  })

  async function start() {
    version = (await phone.version()).resources.replace(/\./g, '')
    loginTrace.start(version)
    const openId = await keptOpenId(LOGIN_AGE, clearAll)
    if (openId) {
      use(openId, 0)
      loginTrace.add('缓存中获取openId结果为', `(${nowText()}):${JSON.stringify(openId)},`)
      return request()
    }
    loginTrace.add('缓存中不存在openId')
    const authorisation = await authoriseNow({
      listed: `${queryCall}方法返回`,
      started: `${signInCall}方法开始`,
      notInstalled: '手机没有安装微信',
      queried: `完成${signInCall}方法`,
    })
    if (authorisation.ok) {
      use(authorisation.openId, 1)
      loginTrace.add(`app登陆${signInCall}返回结果`, ',')
      return request()
    }
    if (authorisation.why === 'notInstalled') report.failInfo = '手机没有安装微信'
    if (authorisation.why === 'failed') {
      fail(`app（${isIos() ? 'IOS' : '安卓'}）登录${signInCall}失败(${authorisation.detail})`, ',')
    }
    toLogin(authorisation.why === 'failed')
  }

  function authoriseNow(steps: Partial<Record<AuthorisationStep, string>>): Promise<Authorisation> {
    stage = 'authorisation'
    report.className = signInCall
    return authorise((step) => {
      const text = steps[step]
      if (text) loginTrace.add(text)
    })
  }

  function use(openId: string, openIdType: 0 | 1) {
    loginTrace.hide(openId)
    param = { openId, openIdType }
    report.userUniqueFlag = openId
    report.userUniqueFlagType = 1
  }

  /** Notes why a step has failed: in the trace, and in the report that the server gets if the whole login fails. */
  function fail(text: string, ending?: string) {
    loginTrace.add(text, ending)
    report.failInfo = loginTrace.hidden(text)
  }

  /** Sends the login request. If the main server fails, the fallback server gets the request, too. */
  async function request() {
    const answer = await onceMoreOnFallback(send, (failure) => {
      noteFailure(failure)
      const reason = failure.why === 'network' ? JSON.stringify({ type: 'fail' }) : ''
      loginTrace.add(`替换域名，重新走登录接口${reason}`)
    })
    if ((await handle(answer)) === 'network') toLogin(true)
  }

  function send() {
    stage = 'request'
    report.className = settings.reqUrl + loginPath
    loginTrace.add('获取用户信息参数为', `(${nowText()}):${JSON.stringify(param)},`)
    return askForDealer(param)
  }

  function noteFailure(failure: Refusal) {
    if (failure.why === 'network') fail(`获取用户信息失败，登录接口fail,${JSON.stringify(failure.body)}`)
    else fail(`登录接口返回结果为：${JSON.stringify(failure.body)}`)
  }

  async function handle(answer: Answer<DealerUser>): Promise<Outcome> {
    if (isOvertaken()) return 'answered'
    if (answer.ok && answer.res) {
      // Signs in even if the login page has opened meanwhile: that page looks whether somebody is signed in.
      signIn(answer.res, 'automatic')
      insertLogInfo(`用户App登录${version}`, loginTrace.hidden(`登录成功,${JSON.stringify(param)}`))
      return 'answered'
    }
    if (isEnded) return 'answered'
    if (!answer.ok && answer.why !== 'refused') {
      noteFailure(answer)
      return answer.why
    }
    const code = answer.ok ? '0' : answer.code
    if (code === MUST_AUTHORISE) await authoriseAgain()
    else if (code === MUST_BIND) void bind(answer.msg)
    else await refuse(code, answer.msg)
    return 'answered'
  }

  async function authoriseAgain() {
    if (isIos()) {
      fail('APP(IOS)端获取用户信息失败,返回错误码6')
      return toLogin()
    }
    // Once is enough: a server that goes on refusing fresh openIds would keep the dealer waiting for ever.
    if (hasAuthorisedAgain || isLate) return toLogin(isLate)
    hasAuthorisedAgain = true
    const before = '登录返回错误码6后->'
    loginTrace.add(`${before}${queryCall}开始`)
    const authorisation = await authoriseNow({
      listed: `${before}${queryCall}返回`,
      started: `${before}${signInCall}方法开始`,
    })
    if (authorisation.ok) {
      use(authorisation.openId, 1)
      loginTrace.add(`${before}${signInCall}返回结果`, ',')
      await handle(await send())
    } else if (authorisation.why === 'failed') {
      fail(`${before}app（安卓）登录${signInCall}失败(${authorisation.detail})`, ',')
      toLogin(true)
    }
  }

  async function bind(msg: string) {
    sign.close()
    const isAgreed = await askToBind(msg)
    if (isAgreed === undefined || isEnded) return
    if (!isAgreed) return toLogin(false, true)
    end()
    void relaunch('pages/bindphone/bindphone', { openId: param.openId })
  }

  async function refuse(code: string, msg: string) {
    if (isReported) return
    fail(`获取用户信息失败,错误码：${code},返回信息为：${msg}`)
    report.loginTime = now()
    sendReport()
    sign.close()
    cancelTimer()
    if (!isIos()) await tell('温馨提示', msg || '登录失败')
    toLogin()
  }

  /**
   * After 40 seconds a login request without an answer is sent once more, to the fallback server. If that fails too, or
   * if the chat platform hasn't authorised the dealer yet, the login page opens.
   */
  async function timeOut() {
    if (isOvertaken() || isEnded || isLate) return
    isLate = true
    if (stage !== 'request') {
      fail('40秒后登录超时')
      return toLogin(true)
    }
    loginTrace.add('40秒后登录超时后替换域名，重新走登录接口')
    switchToFallback()
    await handle(await send())
    toLogin(true)
  }

  /**
   * Opens the login page, but only once, and not while the dealer is asked whether to bind his phone. With
   * `isUnreached` the login page warns at once that the network is weak, except on iPhones.
   */
  function toLogin(isUnreached = false, isHidePhone = false) {
    if (isOvertaken() || isEnded || isBindingAsked()) return
    if (!isReported) sendReport()
    end()
    void relaunch('pages/login/login', {
      flag: isUnreached ? 'true' : '',
      ...(isHidePhone && { isHidePhone: 'true' }),
    })
  }

  function sendReport() {
    isReported = true
    report.loginTime ??= now()
    report.machineType = globalData.phoneModel
    report.osName = isIos() ? 'IOS' : 'Android'
    report.failDetail = globalData.loginLog
    report.versionNumber = version
    report.loginType = 'APP'
    void mainServer.postJson('/loginFail/addUserLoginFailInfo', report)
  }

  function end() {
    underWay.delete(end)
    isEnded = true
    sign.close()
    cancelTimer()
    stopWatching()
  }

  void start()
  return end
}
