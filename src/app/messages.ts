import { shallowReactive } from 'vue'
import { globalData } from '@/app/globalData'
import { latestOnly } from '@/app/latestOnly'
import { protectedStore, type MessagingIdentity } from '@/app/storage'
import { download } from '@/platform/http'
import { jjim, type ImConversation } from '@/platform/messaging'

/** The conversations of an account and their unread messages, as last counted. */
export const messages = shallowReactive({ account: '', conversations: [] as ImConversation[], unread: 0 })

const start = latestOnly()

/**
 * Signs in to the messaging service only to count unread messages. It runs once for a dealer; a pass that failed
 * may be repeated.
 */
export async function jjimLogin({ userInfo }: Pick<MessagingIdentity, 'userInfo'>) {
  if (globalData.isJJIMlogin) return
  globalData.isJJIMlogin = true
  messages.account = userInfo.username
  const isCurrent = start()
  try {
    await jjim.config(userInfo.username, userInfo.password, userInfo.nickname)
    const answer = await jjim.getConversation()
    if (!isCurrent()) return
    const conversations = Array.isArray(answer) ? answer : []
    const { msgInfo } = globalData
    msgInfo.key ||= conversations.find(({ username }) => username && username === msgInfo.username)?.key
    messages.conversations = conversations
    messages.unread = conversations.reduce(
      (sum, { unread_msg_count }) => sum + (Number(unread_msg_count) || 0),
      0,
    )
    void sendAvatar()
    void jjim.loginOut()
  } catch (error) {
    console.warn('The messages could not be counted', error)
    if (isCurrent()) globalData.isJJIMlogin = false
  }
}

async function sendAvatar() {
  const { avatarUrl } = globalData.userInfo
  if (!avatarUrl) return
  const picture = await download(avatarUrl)
  if (!picture.lost && picture.statusCode === 200) await jjim.updateSelfAvatar(picture.path).catch(() => {})
}

/** Counts with the identity that the last sign-in left on the phone. */
export async function countWithStoredIdentity() {
  if (globalData.isJJIMlogin) return
  const identity = await protectedStore.get('jjimInfo')
  if (!identity?.userInfo?.username || !identity.salesman?.username) return
  globalData.msgInfo = identity.salesman
  await jjimLogin(identity)
}

/** Forgets the messages of a dealer who signs out; an answer still on its way is dropped. */
export function forgetMessages() {
  start()
  Object.assign(messages, { account: '', conversations: [], unread: 0 })
}
