import { watch } from 'vue'
import { globalData, thisDealerOnly } from '@/app/globalData'
import { countUnread, jjimLogin, messages } from '@/app/messages'
import { listOf } from '@/app/records'
import { bareJsonType, mainServer } from '@/app/servers'
import { protectedStore } from '@/app/storage'
import { markTab } from '@/platform/tabBar'

const MESSAGES_TAB = 1
const CONTENT_TAB = 2

/** Marks the content tab with the number of items that the dealer has not seen. */
export async function notRead() {
  const isSameDealer = thisDealerOnly()
  const { staffUser, code } = globalData.dealerUser
  const answer = await mainServer.get('/content/nonLookCount', { userTel: staffUser, dealerCode: code })
  if (!answer.ok || !isSameDealer()) return
  const count = Number(answer.res) || 0
  markTab(CONTENT_TAB, count > 99 ? 'dot' : count > 0 ? String(count) : '')
}

/** Marks the messages tab with all that the dealer hasn't read: nothing else does. */
export function useUnreadMessages() {
  // At once: they may have been counted before the page stood.
  watch(countUnread, (count) => markTab(MESSAGES_TAB, count > 0 ? String(count) : ''), { immediate: true })

  async function showMsgList() {
    const isSameDealer = thisDealerOnly()
    const { staffUser, code } = globalData.dealerUser
    const answer = await mainServer.get(
      '/msg/getContentNow',
      { toUser: staffUser, msgId: code, isFactoryMsg: 1 },
      bareJsonType,
    )
    if (!answer.ok || !isSameDealer()) return
    const entries = listOf<{ countNum?: number }>(answer.res)
    messages.makerCount = entries.length === 1 && !Number(entries[0].countNum) ? 0 : entries.length
  }
  return { showMsgList }
}

interface Salesman {
  userName?: string
  userId?: string
}

/** Finds out whether the dealer can chat with his salesman, and counts his unread messages. */
export async function showMessage() {
  const isSameDealer = thisDealerOnly()
  const { dealerUser, msgUser } = globalData
  const answer = await mainServer.get<Salesman | null>('/salesman/getSalesmanInformation', {
    customerCode: dealerUser.code,
  })
  if (!answer.ok || !isSameDealer()) return
  const { userId, userName = '' } = answer.res ?? {}
  globalData.isShowTabMessage = Boolean(userId)
  if (!userId) return

  const key = messages.conversations.find(({ username }) => username === userId)?.key ?? ''
  const salesman = { key, username: userId, nickName: userName, type: 3 }
  globalData.msgInfo = salesman
  const { name = '', password = '' } = msgUser
  const userInfo = { username: name, password, nickname: dealerUser.loginUserName ?? '' }
  await protectedStore.set('jjimInfo', { userInfo, salesman })
  if (isSameDealer()) await jjimLogin({ userInfo })
}
