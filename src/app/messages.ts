import { shallowReactive } from 'vue'
import { globalData, isSignedIn, thisDealerOnly } from '@/app/globalData'
import { latestOnly } from '@/app/latestOnly'
import { listOf } from '@/app/records'
import { protectedStore, type MessagingIdentity } from '@/app/storage'
import { download } from '@/platform/http'
import { jjim, type ImConversation } from '@/platform/messaging'

/** The conversations of an account and their unread messages, as last counted. */
export const messages = shallowReactive({ account: '', conversations: [] as ImConversation[], unread: 0 })

const start = latestOnly()
let counting: Promise<void> | undefined

/**
 * Signs in to the messaging service only to count unread messages, once for a dealer. Whoever asks while a count is
 * under way waits for it, and counts again if it fails.
 */
export async function jjimLogin({ userInfo }: Pick<MessagingIdentity, 'userInfo'>) {
  const isSameDealer = thisDealerOnly()
  while (counting) await counting
  if (globalData.isJJIMlogin || !isSameDealer()) return
  messages.account = userInfo.username
  counting = count(userInfo)
  await counting
}

async function count({ username, password, nickname }: MessagingIdentity['userInfo']) {
  const isCurrent = start()
  try {
    await jjim.config(username, password, nickname)
    const conversations = listOf<ImConversation>(await jjim.getConversation())
    if (!isCurrent()) return
    const { msgInfo } = globalData
    msgInfo.key ||= conversations.find((one) => one.username && one.username === msgInfo.username)?.key
    messages.conversations = conversations
    messages.unread = conversations.reduce((sum, one) => sum + (Number(one.unread_msg_count) || 0), 0)
    globalData.isJJIMlogin = true
    void sendAvatar(isCurrent)
    void jjim.loginOut()
  } catch (error) {
    console.warn('The messages could not be counted', error)
  }
  if (isCurrent()) counting = undefined
}

async function sendAvatar(isCurrent: () => boolean) {
  const { avatarUrl } = globalData.userInfo
  if (!avatarUrl) return
  const picture = await download(avatarUrl)
  if (picture.lost || picture.statusCode !== 200 || !isCurrent()) return
  await jjim.updateSelfAvatar(picture.path).catch(() => {})
}

/** Counts with the identity that the last sign-in left on the phone, unless it is another dealer's. */
export async function countWithStoredIdentity() {
  if (globalData.isJJIMlogin || counting) return
  const identity = await protectedStore.get('jjimInfo')
  if (!identity?.userInfo?.username || !identity.salesman?.username) return
  const isHis = !isSignedIn() || identity.userInfo.username === globalData.msgUser.name
  if (!isHis || globalData.isJJIMlogin || counting) return
  globalData.msgInfo = identity.salesman
  await jjimLogin(identity)
}

/** Forgets the messages of a dealer who signs out; an answer still on its way is dropped. */
export function forgetMessages() {
  start()
  counting = undefined
  Object.assign(messages, { account: '', conversations: [], unread: 0 })
}
