import { computed, onScopeDispose, reactive, shallowReactive, watch } from 'vue'
import { globalData, thisDealerOnly } from '@/app/globalData'
import { messages, whileConnected } from '@/app/messages'
import { listOf, recordOf } from '@/app/records'
import { visitServer } from '@/app/servers'
import type { ChatCard } from '@/features/messages/chatCard'
import { conversationOf, isSame, withMessages } from '@/features/messages/conversations'
import { noteMessage, openInbox } from '@/features/messages/inbox'
import { mediaUrl } from '@/features/messages/media'
import { jjim, type ImConversation, type ImMessage, type ImUser } from '@/platform/messaging'

/** One conversation of the dealer: loads its messages, adds new ones as they come, and sends the dealer's own. */
export function useChat() {
  const isSameDealer = thisDealerOnly()
  const ownName = globalData.msgUser.name ?? ''
  const chat = shallowReactive({
    info: {} as Partial<ImConversation>,
    messages: [] as ImMessage[],
    isLoaded: false,
    isFailed: false,
  })
  const isGroup = computed(() => Number(chat.info.type) === 4)
  const partner = computed(() => chat.info.username || chat.info.name || '')
  const target = computed(() => (isGroup.value ? (chat.info.gid ?? '') : partner.value))

  /** The people who have written in this chat, by user name. */
  const people = reactive<Record<string, ImUser>>({})
  const lookups = new Map<string, Promise<ImUser | undefined>>()

  function lookUp(username: string) {
    const asked =
      lookups.get(username) ??
      jjim.getUserInfo(username).then(
        (user) => (people[username] = user),
        (error) => {
          console.warn('A partner could not be looked up', error)
          lookups.delete(username)
          return undefined
        },
      )
    lookups.set(username, asked)
    return asked
  }

  function add(added: ImMessage[]) {
    chat.messages = withMessages(chat.messages, added)
    for (const { content } of added) void lookUp(content.from_id)
  }

  /**
   * Sends a copy of a message to the visit server. This is done only for messages that are written while the chat is
   * open.
   */
  async function copyToVisitServer({ msg_id: msgId, content }: ImMessage) {
    const { from_id: fromId, msg_type: msgType, msg_body, target_type, target_id } = content
    const sender = await lookUp(fromId)
    const avatar = sender?.avatar && (await mediaUrl(sender.avatar))
    if (!avatar || !isSameDealer()) return
    const { type, username, name = username } = chat.info
    await visitServer.postJson('/dev/my/data/v1/merchant/wechat/messaging/getSingleChat', {
      fromId,
      fromName: sender.nickname,
      msgType,
      text: msg_body.text,
      avatar,
      ...(target_type === 'group' ? { gid: target_id } : { targetId: username }),
      targetName: name,
      msgId,
      type,
    })
  }

  const stopListening = jjim.onMessages((arrived) => {
    const added = arrived.filter((message) => isSame(chat.info, conversationOf(message, ownName)))
    if (!added.length) return
    add(added)
    for (const message of added) if (message.content.from_id !== ownName) void copyToVisitServer(message)
  })
  onScopeDispose(stopListening)

  /** Sets the conversation, which the page gets in its query. */
  const open = (info: unknown) => void (chat.info = recordOf(info))

  async function load() {
    const type = Number(chat.info.type)
    chat.isFailed = false
    try {
      const isOpen = await openInbox()
      if (!isOpen) throw new Error('Not signed in')
      add(
        [3, 4].includes(type) && target.value
          ? listOf<ImMessage>(await whileConnected(() => jjim.getMsgs(target.value, type)))
          : [],
      )
      chat.isLoaded = true
    } catch (error) {
      console.warn('The messages could not be read', error)
      chat.isFailed = !chat.isLoaded
    }
  }

  /** The number of unread messages in this chat. */
  const unread = () => messages.conversations.find((one) => isSame(one, chat.info))?.unread_msg_count
  // While the chat is open, all its messages are marked as read, also new ones.
  watch([() => chat.messages, () => chat.isLoaded, unread], () => {
    const last = chat.messages[chat.messages.length - 1]
    if (!chat.isLoaded || !last || !isSameDealer()) return
    noteMessage(last, true)
    jjim
      .resetUnreadCount(isGroup.value, target.value)
      .catch((error) => console.warn('The count could not be cleared', error))
  })

  /**
   * Sends a message, and tells whether that worked. The message goes out even if the dealer leaves the chat meanwhile.
   */
  async function send(work: () => Promise<ImMessage>): Promise<boolean> {
    try {
      if (!target.value || !(await openInbox())) return false
      const sent = await whileConnected(work)
      if (!isSameDealer()) return true
      noteMessage(sent, true)
      add([sent])
      void copyToVisitServer(sent)
      return true
    } catch (error) {
      console.warn('A message could not be sent', error)
      return false
    }
  }

  const sendText = (text: string, card?: ChatCard) =>
    send(() => {
      const extras = card ? [card] : []
      return isGroup.value
        ? jjim.sendGroupMsg(target.value, text, ...extras)
        : jjim.sendMsg(partner.value, chat.info.nickName ?? '', text, ...extras)
    })

  async function sendPicture(file: Blob) {
    const path = URL.createObjectURL(file)
    const isSent = await send(() =>
      isGroup.value
        ? jjim.sendGroupPic(target.value, path)
        : jjim.sendPic(partner.value, chat.info.name ?? partner.value, path),
    )
    URL.revokeObjectURL(path)
    return isSent
  }

  /**
   * Keeps a text that wasn't sent. The chat's field then shows it again, at once or when the dealer opens the chat
   * next.
   */
  function giveBack(text: string) {
    if (!isSameDealer()) return
    const { [target.value]: earlier = '' } = messages.unsent
    messages.unsent = { ...messages.unsent, [target.value]: earlier + text }
  }

  /** Calls `take` with each text that wasn't sent, also with one from an earlier visit. */
  function onGivenBack(take: (text: string) => void) {
    watch(
      () => messages.unsent[target.value],
      (text) => {
        if (!text) return
        messages.unsent = { ...messages.unsent, [target.value]: '' }
        take(text)
      },
      { immediate: true },
    )
  }

  return { chat, ownName, isGroup, people, open, load, sendText, sendPicture, giveBack, onGivenBack }
}
