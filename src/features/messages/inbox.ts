import { timeText } from '@/app/dates'
import { globalData } from '@/app/globalData'
import { connect, messages } from '@/app/messages'
import { isSame, withMessage, withSynced } from '@/features/messages/conversations'
import { today } from '@/platform/clock'
import { jjim, type ImConversation, type ImMessage, type SyncedMessages } from '@/platform/messaging'
import { settings } from '@/settings'

/** The messages that the service synchronised before the list of conversations had loaded. */
let early: SyncedMessages[] | undefined

const merge = (synced: SyncedMessages[]) =>
  void (messages.conversations = withSynced(messages.conversations, synced))

function listen() {
  early = []
  const ends = [
    jjim.onMessages((arrived) => arrived.forEach((message) => noteMessage(message))),
    jjim.onSyncConversation((synced) => {
      if (early) early = synced
      else merge(synced)
    }),
  ]
  return () => ends.forEach((end) => end())
}

/** Keeps the dealer's conversations up to date from now on. Gives false if the messaging service can't be reached. */
export async function openInbox(): Promise<boolean> {
  if (!(await connect(listen))) return false
  if (early) merge(early)
  early = undefined
  if (!messages.conversations.length && globalData.salesmanChat.username)
    messages.conversations = [offeredChat()]
  return true
}

/** The conversation with the dealer's salesman. It is offered to a dealer who has no conversation yet. */
function offeredChat(): ImConversation {
  const { key = '', username, nickName = '' } = globalData.salesmanChat
  return {
    key,
    type: 3,
    name: username,
    username,
    nickName,
    appkey: settings.appkeyYW,
    time: timeText(today()).slice(11, 16),
    unread_msg_count: 0,
    msg_text: '',
  }
}

/**
 * Puts a message into the list of conversations. If the dealer sees the message, its whole conversation counts as read.
 */
export function noteMessage(message: ImMessage, isSeen = false) {
  const before = messages.conversations
  const [first, ...others] = withMessage(before, message, globalData.msgUser.name ?? '')
  messages.conversations = [isSeen ? { ...first, unread_msg_count: 0 } : first, ...others]
  if (others.length === before.length) void describe(first)
}

/**
 * Adds the name and the picture of a new conversation, since its first message may lack them. If that fails, the
 * conversation stays as it is.
 */
async function describe(conversation: ImConversation) {
  const details = await (
    conversation.gid ? groupOf(conversation.gid) : partnerOf(conversation.username!)
  ).catch((error) => console.warn('A conversation could not be looked up', error))
  messages.conversations = messages.conversations.map((one) =>
    isSame(one, conversation) ? { ...one, ...details } : one,
  )
}

async function groupOf(gid: string) {
  const { name, avatar, appkey } = (await jjim.getGroupInfo(gid)).group_info
  return { ...(name && { name }), avatar, appkey }
}

async function partnerOf(username: string) {
  const { nickname, avatar, appkey } = await jjim.getUserInfo(username)
  return { ...(nickname && { nickName: nickname }), avatar, appkey }
}
