import { shallowReactive } from 'vue'
import { globalData, isSignedIn, thisDealerOnly } from '@/app/globalData'
import { listOf } from '@/app/records'
import { protectedStore, type MessagingIdentity } from '@/app/storage'
import { download } from '@/platform/http'
import { jjim, type ImConversation } from '@/platform/messaging'

/** Somebody of the maker who has written to the dealer. */
export interface MakerSender {
  id: number | string
  countNum?: number | string
}

const nothing = () => ({
  /** The dealer's account of the messaging service, to which the conversations belong. */
  account: '',
  conversations: [] as ImConversation[],
  senders: undefined as MakerSender[] | undefined,
  /**
   * Senders with unread messages, which the home tab loads. They count only until the messages tab has loaded all
   * `senders`.
   */
  newsFrom: [] as MakerSender[],
  /** The ids of senders whose messages the dealer has seen. */
  seen: [] as string[],
  /** Texts that couldn't be sent, by partner or group, until their chat shows them again. */
  unsent: {} as Record<string, string>,
})

/** The one store of the dealer's chats and of what he hasn't read. */
export const messages = shallowReactive(nothing())

/** Notes that the dealer has seen a sender's messages: from then on they count as read. */
export const markSeen = (id: MakerSender['id']) => void (messages.seen = [...messages.seen, String(id)])

export const unreadOf = ({ id, countNum }: MakerSender) =>
  messages.seen.includes(String(id)) ? 0 : Number(countNum) || 0

const sum = (counts: number[]) => counts.reduce((total, count) => total + count, 0)

const countNews = () => messages.newsFrom.filter(({ id }) => !messages.seen.includes(String(id))).length

/** The number of unread messages. Until the maker's `senders` are known, each of `newsFrom` counts as one message. */
export const countUnread = () =>
  sum(messages.conversations.map((one) => Number(one.unread_msg_count) || 0)) +
  (messages.senders ? sum(messages.senders.map(unreadOf)) : countNews())

/**
 * A new object for each dealer. If it has changed when an answer comes, the answer was meant for an earlier dealer, and
 * is dropped.
 */
let session = {}
let counting: Promise<void> | undefined
let connection: Promise<boolean> | undefined
let signingOut: Promise<void> | undefined
let stopListening = () => {}

async function leave() {
  try {
    await jjim.loginOut()
  } catch (error) {
    console.warn('The messaging service could not be left', error)
  }
}

function thisSessionOnly() {
  const mine = session
  return () => mine === session
}

async function readConversations(
  { username, password, nickname }: MessagingIdentity['userInfo'],
  isCurrent: () => boolean,
  signedIn = () => {},
) {
  messages.account = username
  await signingOut
  await jjim.config(username, password, nickname)
  if (!isCurrent()) return
  signedIn()
  const conversations = listOf<ImConversation>(await jjim.getConversation())
  if (!isCurrent()) return
  const { salesmanChat } = globalData
  salesmanChat.key ||= conversations.find(
    (one) => one.username && one.username === salesmanChat.username,
  )?.key
  messages.conversations = conversations
  globalData.areChatsCounted = true
}

async function sendAvatar(isCurrent: () => boolean) {
  const { avatarUrl } = globalData.userInfo
  if (!avatarUrl) return
  const picture = await download(avatarUrl)
  if (picture.lost || picture.statusCode !== 200 || !isCurrent()) return
  await jjim.updateSelfAvatar(picture.path).catch(() => {})
}

/**
 * Signs in to the messaging service, once, and stays signed in until the dealer signs out. `listen` is called after the
 * sign-in and gives the function that ends the listening. Answers false after a failure: the next call then tries
 * again.
 */
export const connect = (listen: () => () => void) => (connection ??= stayConnected(listen))

async function stayConnected(listen: () => () => void) {
  const isCurrent = thisSessionOnly()
  const { name: username = '', password = '' } = globalData.msgUser
  const account = { username, password, nickname: globalData.dealerUser.loginUserName ?? '' }
  try {
    await readConversations(account, isCurrent, () => {
      stopListening()
      stopListening = listen()
    })
    void sendAvatar(isCurrent)
  } catch (error) {
    console.warn('The messaging service could not be reached', error)
    if (isCurrent()) connection = undefined
    return false
  }
  return isCurrent()
}

/**
 * Does something for which the dealer must be signed in to the messaging service. If it fails, the service may have
 * ended his session, for instance because he has signed in on another phone. So the next `connect` signs him in again.
 */
export async function whileConnected<Result>(work: () => Promise<Result>): Promise<Result> {
  const mine = connection
  try {
    return await work()
  } catch (error) {
    if (connection === mine) connection = undefined
    throw error
  }
}

/**
 * Signs in to the messaging service only to count the unread messages, once for each dealer. A call that comes during a
 * count waits for it, and counts again only if it has failed.
 */
export async function countUnreadOnce({ userInfo }: Pick<MessagingIdentity, 'userInfo'>) {
  const isSameDealer = thisDealerOnly()
  while (counting) await counting
  if (globalData.areChatsCounted || connection || !isSameDealer()) return
  counting = count(userInfo)
  await counting
}

async function count(userInfo: MessagingIdentity['userInfo']) {
  const isCurrent = thisSessionOnly()
  try {
    await readConversations(userInfo, isCurrent)
    void sendAvatar(isCurrent).then(() => {
      if (isCurrent() && !connection) signingOut = leave()
    })
  } catch (error) {
    console.warn('The messages could not be counted', error)
  }
  if (isCurrent()) counting = undefined
}

/**
 * Counts the unread messages with the messaging account that the phone has stored, unless it belongs to another dealer.
 */
export async function countWithStoredIdentity() {
  if (globalData.areChatsCounted || counting) return
  const identity = await protectedStore.get('jjimInfo')
  if (!identity?.userInfo?.username || !identity.salesman?.username) return
  const isHis = !isSignedIn() || identity.userInfo.username === globalData.msgUser.name
  if (!isHis || globalData.areChatsCounted || counting) return
  globalData.salesmanChat = identity.salesman
  await countUnreadOnce(identity)
}

/**
 * For a dealer who signs out: forgets his messages, takes no new ones, and drops answers that are still on their way.
 */
export function forgetMessages() {
  stopListening()
  stopListening = () => {}
  connection = undefined
  if (messages.account) signingOut = leave()
  session = {}
  counting = undefined
  Object.assign(messages, nothing())
}
