import { globalData } from '@/app/globalData'
import { formType, mainServer, switchToFallback } from '@/app/servers'
import { protectedStore } from '@/app/storage'
import type { DealerUser } from '@/app/types'
import { now } from '@/platform/clock'
import { ask } from '@/platform/feedback'
import { phone } from '@/platform/phone'

/** The openId with where it came from (0: kept on the phone, 1: a fresh authorisation), or with a phone just bound. */
export interface LoginParam {
  openId: string
  openIdType?: 0 | 1
  mobile?: string
}

/** Codes of a refused login: a phone must be bound first; the chat platform must authorise again. */
export const mustBind = '1'
export const mustAuthorise = '6'

export const loginPath = '/orderAssistant/v1/appNewloginByOpenidAndCusCenter'

export const askForDealer = (param: LoginParam) =>
  mainServer.get<DealerUser | null>(loginPath, { ...param }, formType)

/** The login with an account. It goes to the fallback server when the main one fails, not when none is reached. */
export async function askByPassword(loginName: string, psw: string) {
  const request = () =>
    mainServer.postForm<DealerUser | null>('/orderAssistant/v1/login/wechart', { loginName, psw, code: '' })
  const answer = await request()
  if (answer.ok || answer.why !== 'status') return answer
  switchToFallback()
  return request()
}

/** The openId of the last sign-in, empty without one. `forget` does away with one that is older than `age`. */
export async function keptOpenId(age: number, forget: () => Promise<void>): Promise<string> {
  try {
    const kept = await protectedStore.get('openid')
    if (kept?.value && now() - kept.time <= age) return kept.value
    if (kept?.value) await forget()
  } catch (error) {
    console.warn('The kept openId could not be read', error)
  }
  return ''
}

let isAsking = false
export const isBindingAsked = () => isAsking

/** Asks whether to bind a phone now. Nothing comes of a second question while the first is on screen. */
export async function askToBind(msg: string): Promise<boolean | undefined> {
  if (isAsking) return undefined
  isAsking = true
  try {
    return await ask({ title: '温馨提示', content: msg })
  } finally {
    isAsking = false
  }
}

const digitsOf = (version: string) => version.replace(/\./g, '')

/** Tells the server who has signed in, on which phone and with which version: "A" marks one who already was. */
export async function reportLogin(wasSignedIn: boolean) {
  const { name, resources } = await phone.version()
  const [installed, loaded] = [digitsOf(name), digitsOf(resources)]
  const version = `v${[...(installed > loaded ? installed : loaded)].join('.')}`
  const { dealerUser, phoneVersions } = globalData
  void mainServer.get('/orderAssistant/v1/saveUserLoginInfoAfterAuthenticated', {
    phoneModel: phoneVersions,
    username: dealerUser.staffUser,
    customerName: dealerUser.name,
    staffName: dealerUser.loginUserName,
    customerCode: dealerUser.code,
    customerPk: dealerUser.pkCustomer,
    isApp: true,
    version: wasSignedIn ? `A${version}` : version,
  })
}
