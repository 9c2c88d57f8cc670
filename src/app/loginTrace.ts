import { getTime } from '@/app/dates'
import { globalData } from '@/app/globalData'

/** Enough of an openId to recognise it. The whole one signs the dealer in, so free texts never hold it. */
export const shortened = (openId: string) => `${openId.slice(0, 4)}…${openId.slice(-4)}`

let entries = 0
let openId = ''

const hidden = (text: string) => (openId ? text.split(openId).join(shortened(openId)) : text)

/** The step-by-step trace of a login, which the trouble report sends. */
export const loginTrace = {
  start(version: string) {
    entries = 1
    globalData.loginlog = `版本:${version},1. app登陆开始(${getTime()})->\n`
  },
  /** From here on this openId stands shortened in every entry. */
  hide(secret: string) {
    openId = secret
  },
  /** An entry ends with its time, unless another ending is given. */
  add(text: string, ending = `(${getTime()}),`) {
    globalData.loginlog += hidden(`${++entries}. ${text}${ending}\n`)
  },
  hidden,
}
