import { nowText } from '@/app/dates'
import { globalData } from '@/app/globalData'
import { clearAll, store } from '@/app/storage'
import { now } from '@/platform/clock'

/**
 * The beginning and the end of an openId, enough to recognise it. A whole openId could sign the dealer in, so no text
 * of a trace or log has it.
 */
const shortened = (openId: string) => `${openId.slice(0, 4)}…${openId.slice(-4)}`

let entries = 0
let openId = ''

const hidden = (text: string) => (openId ? text.split(openId).join(shortened(openId)) : text)

/** The step-by-step trace of a login, which the trouble report sends. */
export const loginTrace = {
  start(version: string) {
    entries = 1
    globalData.loginLog = `版本:${version},1. app登陆开始(${nowText()})->\n`
  },
  /** From here on this openId stands shortened in every entry. */
  hide(secret: string) {
    openId = secret
  },
  /** An entry ends with its time, unless another ending is given. */
  add(text: string, ending = `(${nowText()}),`) {
    globalData.loginLog += hidden(`${++entries}. ${text}${ending}\n`)
  },
  hidden,
}

const TRACE_AGE = 8 * 3600_000

/**
 * Adds the trace to the earlier ones on the phone. Once the first of these is eight hours old, they are deleted, and
 * with them everything else that the app has stored.
 */
export function keepLoginTrace() {
  let kept = store.get('loginlog')
  if (kept && now() - kept.time > TRACE_AGE) {
    void clearAll()
    kept = undefined
  }
  // The login page may open again without a login in between: then the trace already begins with the kept ones.
  if (kept && !globalData.loginLog.startsWith(kept.text)) {
    globalData.loginLog = `${kept.text}----------\n${globalData.loginLog}`
  }
  store.set('loginlog', { time: kept?.time ?? now(), text: globalData.loginLog })
}
