import { watch } from 'vue'
import { isSignedIn } from '@/app/globalData'
import { formType, mainServer } from '@/app/servers'
import { signIn } from '@/app/session'
import { isLoginUnderWay } from '@/features/signin/automaticLogin'
import { dealerOf } from '@/features/signin/login'
import { loading } from '@/platform/feedback'
import { relaunch } from '@/platform/pages'
import { phone } from '@/platform/phone'

const LOGIN_TIMEOUT = 15_000

/** Waits for the home tab's login. If that fails, the login page opens and closes this page. */
const joinHomeLogin = () =>
  new Promise<void>((resolve) => {
    const stop = watch(isSignedIn, (isIn) => {
      if (!isIn) return
      stop()
      resolve()
    })
  })

async function signInByCode(): Promise<boolean> {
  const sign = loading('加载中', { ms: LOGIN_TIMEOUT })
  try {
    const { code } = await phone.chatSignIn()
    if (!code) return false
    const answer = dealerOf(await mainServer.get('/orderAssistant/v1/loginNew', { code }, formType))
    if (!answer.ok || !answer.res) return false
    // Somebody may have signed in meanwhile.
    if (!isSignedIn()) signIn(answer.res, 'link')
    return true
  } catch {
    return false
  } finally {
    sign.close()
  }
}

/**
 * For pages that a link from outside may open, and that need a dealer: fulfilled once one is signed in. If the sign-in
 * fails, the login page opens instead, and the promise stays open for ever.
 */
export async function whenSignedIn(): Promise<void> {
  if (isSignedIn()) return
  if (isLoginUnderWay()) return joinHomeLogin()
  if (await signInByCode()) return
  void relaunch('pages/login/login')
  return new Promise(() => {})
}
