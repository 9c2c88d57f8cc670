import { globalData } from '@/app/globalData'
import { isRecord, listOf } from '@/app/records'
import { formType, mainServer, switchToFallback, type Answer } from '@/app/servers'
import { protectedStore } from '@/app/storage'
import type { DealerUser, Factory } from '@/app/types'
import { now } from '@/platform/clock'
import { ask } from '@/platform/feedback'
import { phone } from '@/platform/phone'

/**
 * What signs a dealer in. `openIdType` tells where the openId comes from: 0 from the phone's store, 1 from a new
 * authorisation. `mobile` is a phone number that the dealer has just bound to the openId.
 */
export interface LoginParam {
  openId: string
  openIdType?: 0 | 1
  mobile?: string
}

/** Codes of a refused login: a phone must be bound first; the chat platform must authorise again. */
export const MUST_BIND = '1'
export const MUST_AUTHORISE = '6'

export const loginPath = '/orderAssistant/v1/appNewloginByOpenidAndCusCenter'

/** Members of a dealer that pages compare as texts. A server may send them as numbers. */
const sentAsTexts = ['isShowPrice', 'transportType', 'custFlag', 'staffUser']

/**
 * The dealer in the answer to a login; none if the answer has no dealer code. If a gateway got no answer from the
 * server, that counts as an error of the server, so that the fallback server is asked.
 */
export function dealerOf(answer: Answer<unknown>): Answer<DealerUser> {
  if (!answer.ok) return answer.why === 'network' && answer.status ? { ...answer, why: 'status' } : answer
  const { res } = answer
  if (!isRecord(res) || !res.code) return { ...answer, res: undefined }
  const factoryAndSale = listOf<Factory>(res.factoryAndSale)
  const sentAsNumbers = sentAsTexts.filter((name) => typeof res[name] === 'number')
  const texts = Object.fromEntries(sentAsNumbers.map((name) => [name, String(res[name])]))
  return { ...answer, res: { ...res, ...texts, code: String(res.code), factoryAndSale } }
}

export const askForDealer = async (param: LoginParam) =>
  dealerOf(await mainServer.get(loginPath, { ...param }, formType))

/**
 * The login with an account and a password. The fallback server is asked only if the main one answers with an error
 * status.
 */
export async function askByPassword(loginName: string, psw: string) {
  const request = async () =>
    dealerOf(await mainServer.postForm('/orderAssistant/v1/login/wechart', { loginName, psw, code: '' }))
  const answer = await request()
  if (answer.ok || answer.why !== 'status') return answer
  switchToFallback()
  return request()
}

/** The openId that the phone has stored, or an empty text. If the openId is older than `age`, `forget` deletes it. */
export async function keptOpenId(age: number, forget: () => Promise<void>): Promise<string> {
  const kept = await protectedStore.get('openid')
  if (!kept?.value) return ''
  if (now() - kept.time <= age) return kept.value
  await forget()
  return ''
}

let isAsking = false
export const isBindingAsked = () => isAsking

/** Asks whether to bind a phone now. Answers nothing, and doesn't ask, while an earlier question is still open. */
export async function askToBind(msg: string): Promise<boolean | undefined> {
  if (isAsking) return undefined
  isAsking = true
  try {
    return await ask({ title: '温馨提示', content: msg || '请先绑定手机号' })
  } finally {
    isAsking = false
  }
}

const digitsOf = (version: string) => version.replace(/\./g, '')

/**
 * Tells the server who uses the app, on which phone and in which version. An "A" before the version means that the
 * dealer was signed in already.
 */
export async function reportLogin(wasSignedIn: boolean) {
  const { dealerUser, phoneModel } = globalData
  const { name, resources } = await phone.version()
  const [installed, loaded] = [digitsOf(name), digitsOf(resources)]
  const version = `v${[...(installed > loaded ? installed : loaded)].join('.')}`
  void mainServer.get('/orderAssistant/v1/saveUserLoginInfoAfterAuthenticated', {
    phoneModel,
    username: dealerUser.staffUser,
    customerName: dealerUser.name,
    staffName: dealerUser.loginUserName,
    customerCode: dealerUser.code,
    customerPk: dealerUser.pkCustomer,
    isApp: true,
    version: wasSignedIn ? `A${version}` : version,
  })
}
