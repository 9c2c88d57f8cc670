import { globalData } from '@/app/globalData'
import { mainServer } from '@/app/servers'
import { protectedStore } from '@/app/storage'
import type { DealerUser } from '@/app/types'
import { authorise } from '@/features/signin/chatPlatform'
import { dealerOf, keptOpenId } from '@/features/signin/login'
import { after } from '@/platform/clock'

const AUTHORISATION_TIMEOUT = 40_000
const OPEN_ID_AGE = 3600_000

const reinstall = '如果仍不能登录请点击左下角重新安装按钮,重新安装登录.'
const texts = {
  thanks: '报修申请成功，我们会尽快处理，谢谢合作。',
  noAuthorisation: '您的网络状态不佳,建议您稍后重试.',
  noChatApp: `您的手机没有安装微信,建议您安装后重试,${reinstall}`,
  notReached: `您的网络状态不佳,建议您稍后重试,${reinstall}`,
}

interface ReportOutcome {
  text: string
  /** The dealer, if the server knows him by his openId. */
  dealer?: DealerUser
}

const forgetOpenId = () => protectedStore.set('openid', { value: '', time: 0 })

/**
 * Reports that the dealer with this phone number can't sign in, and gives `end` the result. If the chat platform hasn't
 * authorised him after 40 seconds, he reads that his network is weak. If it does so later, the report is still sent.
 */
export async function reportTrouble(phone: string, end: (outcome: ReportOutcome) => void) {
  let openId = await keptOpenId(OPEN_ID_AGE, forgetOpenId)
  if (!openId) {
    const cancelTimer = after(AUTHORISATION_TIMEOUT, () => end({ text: texts.noAuthorisation }))
    const authorisation = await authorise()
    cancelTimer()
    if (!authorisation.ok) {
      const hasNoApp = authorisation.why === 'notInstalled'
      return end({ text: hasNoApp ? texts.noChatApp : texts.noAuthorisation })
    }
    openId = authorisation.openId
  }
  end(await send(phone, openId))
}

async function send(phone: string, openId: string): Promise<ReportOutcome> {
  const report = { loginlog: globalData.loginLog, openId }
  const answer = dealerOf(await mainServer.postJson(`/orderAssistant/v1/checkLoginNew/${phone}`, report))
  const isReceived = answer.ok || answer.why === 'refused'
  return {
    text: answer.msg || (isReceived ? texts.thanks : texts.notReached),
    dealer: answer.ok ? answer.res : undefined,
  }
}
