import { toValue, type MaybeRefOrGetter } from 'vue'
import { globalData } from '@/app/globalData'
import { formType, mainServer } from '@/app/servers'
import type { UserProfile } from '@/app/types'

/** How the app was started, as the operation log wants it: "app" on a phone. */
export const client = { signType: 'wexin' }

/** One record of the server's operation log. Nobody waits for it, and a lost one is not sent again. */
export function insertLogInfo(clickName: string, pageName?: string, hasSignType = true) {
  const { dealerUser, openIdCode, phoneVersions } = globalData
  void mainServer.postForm('/operation/log/insert', {
    customerCode: dealerUser.code,
    openIdCode,
    clickName,
    pageName,
    source: '1',
    signType: hasSignType ? client.signType : undefined,
    phoneVersions,
    wechatId: dealerUser.wechatId,
  })
}

/**
 * Gives a page its `log`, which reports the dealer's actions under the page's label; an action without a text isn't
 * logged. The records of some pages say nothing of how the app was started, those of others begin with the action.
 */
export const usePageLog =
  (label: MaybeRefOrGetter<string>, form?: 'noSignType' | 'actionFirst') => (action?: string) => {
    if (!action) return
    const page = toValue(label)
    const [clickName, pageName] = form === 'actionFirst' ? [action, page] : [page, action]
    insertLogInfo(clickName, pageName, form !== 'noSignType')
  }

/** Tells the server the chat platform's profile of the dealer, with his phone. */
export function recordUserInfo(profile: UserProfile) {
  void mainServer.get('/orderAssistant/v1/recorduserinfo', profile, formType)
}

/** Tells the server that the dealer shares a poster. */
export function reportSharing() {
  void mainServer.get('/poster/publish/userinfo', undefined, formType)
}
