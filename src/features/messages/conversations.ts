import type { ImConversation, ImMessage, SyncedMessages } from '@/platform/messaging'

const matches = (one?: string, other?: string) => Boolean(one) && one === other

/**
 * Whether two records belong to the same conversation. Compares their keys. If one of them has no key yet, compares the
 * partner or the group.
 */
export const isSame = (one: Partial<ImConversation>, other: Partial<ImConversation>) =>
  one.key && other.key
    ? one.key === other.key
    : matches(one.username, other.username) || matches(one.gid, other.gid)

const kinds: Record<string, string> = { image: '[图片]', video: '[视频]', file: '[文件]' }

/** The text that the list of conversations shows for a message. */
const lastText = ({ content }: ImMessage) => kinds[content.msg_type] ?? content.msg_body.text ?? ''

/** The conversation that a message belongs to, as far as the message tells it. */
export function conversationOf(message: ImMessage, ownName: string): ImConversation {
  const { from_id, from_name, target_type, target_id, target_name } = message.content
  const isOwn = from_id === ownName
  const common = {
    key: message.key,
    time: message.time,
    msg_text: lastText(message),
    unread_msg_count: isOwn ? 0 : 1,
  }
  if (target_type === 'group')
    return { ...common, type: 4, name: target_name, nickName: '', gid: message.from_gid || target_id }
  const username = isOwn ? target_id : from_id
  const nickName = (isOwn ? target_name : from_name) ?? ''
  return { ...common, type: 3, name: username, username, nickName }
}

/** The list of conversations after a new message has come. The conversation of this message comes first. */
export function withMessage(
  conversations: ImConversation[],
  message: ImMessage,
  ownName: string,
): ImConversation[] {
  const { key, time, msg_text, unread_msg_count, ...partner } = conversationOf(message, ownName)
  const known = conversations.find((one) => isSame(one, { key, ...partner }))
  const unread = (Number(known?.unread_msg_count) || 0) + unread_msg_count
  const first = { ...(known ?? partner), key, time, msg_text, unread_msg_count: unread }
  return [first, ...conversations.filter((one) => one !== known)]
}

/** Updates the last text of each conversation from the messages that the messaging service has synchronised. */
export const withSynced = (conversations: ImConversation[], synced: SyncedMessages[]) =>
  conversations.map((one) => {
    const entry = synced.find(
      ({ from_gid, from_username }) => matches(one.gid, from_gid) || matches(one.username, from_username),
    )
    if (!entry) return one
    const last = entry.msgs[entry.msgs.length - 1]
    return { ...one, msg_text: last ? lastText(last) : '暂无消息' }
  })

/** Adds messages to those of a chat. Each message is there only once, and the latest comes last. */
export function withMessages(messages: ImMessage[], added: ImMessage[]): ImMessage[] {
  const byId = new Map([...messages, ...added].map((message) => [message.msg_id, message]))
  return [...byId.values()].sort((one, other) => one.ctime_ms - other.ctime_ms)
}
