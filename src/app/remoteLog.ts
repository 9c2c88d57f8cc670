import { toValue, type MaybeRefOrGetter } from 'vue'
import { globalData } from '@/app/globalData'
import { formType, mainServer } from '@/app/servers'
import type { UserProfile } from '@/app/types'
import { now } from '@/platform/clock'
import { TIMEOUT } from '@/platform/http'

/** Tells the operation log where the app runs: "app" stands for a phone. */
export const client = { signType: 'wexin' }

/** How long a log record may keep the next one waiting. */
const PATIENCE = 10_000

let lastRecord = Promise.resolve()

/**
 * Sends a record to the server's operation log. A lost record isn't sent again. The records go out one by one, since a
 * web view has few connections to a server, and a slow log would take them all. A record that has waited too long is
 * dropped.
 */
export function insertLogInfo(clickName: string, pageName?: string, hasSignType = true) {
  const { dealerUser, openIdCode, phoneModel } = globalData
  const record = {
    customerCode: dealerUser.code,
    openIdCode,
    clickName,
    pageName,
    source: '1',
    signType: hasSignType ? client.signType : undefined,
    phoneVersions: phoneModel,
    wechatId: dealerUser.wechatId,
  }
  const since = now()
  lastRecord = lastRecord.then(async () => {
    if (now() - since >= TIMEOUT) return
    await mainServer.postForm('/operation/log/insert', record, { timeout: PATIENCE })
  })
}

/**
 * Gives a page its `log`, which reports the dealer's actions under the page's label; an action without a text isn't
 * logged. `form` is for pages whose records have no `signType`, or name the action before the page.
 */
export const usePageLog =
  (label: MaybeRefOrGetter<string>, form?: 'noSignType' | 'actionFirst') => (action?: string) => {
    if (!action) return
    const page = toValue(label)
    const [clickName, pageName] = form === 'actionFirst' ? [action, page] : [page, action]
    insertLogInfo(clickName, pageName, form !== 'noSignType')
  }

/** Sends the server the dealer's profile on the chat platform, with his phone number. */
export function recordUserInfo(profile: UserProfile) {
  void mainServer.get('/orderAssistant/v1/recorduserinfo', profile, formType)
}

/** Tells the server that the dealer shares a poster. */
export function reportSharing() {
  void mainServer.get('/poster/publish/userinfo', undefined, formType)
}
