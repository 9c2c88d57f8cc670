import { after, now } from '@/platform/clock'
import type { ImConversation, ImMessage, MessagingClient } from '@/platform/messaging'

type Kind = ImMessage['content']['msg_type']
type Body = ImMessage['content']['msg_body']

interface Chat {
  name: string
  avatar?: string
  unread: number
  messages: ImMessage[]
}

const images = '/sample/images'
const SALESMAN = '60021'
const GROUP = 'g100'
const orderCard = { type: 'order', 单号: 'DD100001', '重量(吨)': '32.5', 备注: '' }

/** The sample messages, the oldest first, a minute apart. Where `from` is empty, the dealer wrote the message. */
const sampleMessages: [chat: string, from: string, body: Body, kind?: Kind][] = [
  ['service01', '', { text: '谢谢' }],
  ['service01', 'service01', { text: '不客气' }],
  [GROUP, 'dealer02', { text: '大家的荞麦挂面卖得怎么样？' }],
  [GROUP, 'dealer02', { media_id: `${images}/banner/noodles.png` }, 'image'],
  [SALESMAN, SALESMAN, { text: '订单', extras: orderCard }],
  [SALESMAN, SALESMAN, { text: '打卡消息', extras: { type: 1 } }],
  [SALESMAN, SALESMAN, {}, 'file'],
  [SALESMAN, SALESMAN, {}, 'video'],
  [SALESMAN, SALESMAN, { media_id: `${images}/banner/flour.png` }, 'image'],
  [SALESMAN, SALESMAN, { text: '王总，新品到货了' }],
]

const sampleChats = (): Record<string, Chat> => ({
  [SALESMAN]: { name: '李业务', avatar: `${images}/nouser.png`, unread: 2, messages: [] },
  [GROUP]: { name: '麦湾经销商交流群', avatar: `${images}/logo.png`, unread: 1, messages: [] },
  service01: { name: '客服小麦', avatar: `${images}/assistant/topImg.png`, unread: 0, messages: [] },
  dealer02: { name: '保定老张', unread: 0, messages: [] },
})

/** A sample messaging service with a few chats and all kinds of messages. The salesman answers the dealer. */
export class SampleMessaging implements MessagingClient {
  private own = ''
  private isSignedIn = false
  private chats: Record<string, Chat> = {}
  private avatar = ''
  private readonly listeners = new Set<(messages: ImMessage[]) => void>()

  config(username: string) {
    if (username !== this.own) {
      Object.assign(this, { own: username, avatar: '', chats: sampleChats() })
      const start = now() - sampleMessages.length * 60_000
      sampleMessages.forEach(([chat, from, body, kind], at) =>
        this.write(chat, from, body, kind, start + at * 60_000),
      )
    }
    this.isSignedIn = true
  }
  loginOut() {
    this.isSignedIn = false
  }
  async updateSelfAvatar(path: string) {
    this.avatar = path
  }

  private write(chat: string, from: string, msg_body: Body, msg_type: Kind = 'text', at = now()) {
    const isGroup = chat === GROUP
    const { name, messages } = (this.chats[chat] ??= { name: chat, unread: 0, messages: [] })
    const message: ImMessage = {
      key: `chat-${chat}`,
      msg_id: `${chat}-${messages.length + 1}`,
      ctime_ms: at,
      time: new Date(at).toTimeString().slice(0, 5),
      from_gid: isGroup ? chat : undefined,
      content: {
        from_id: from || this.own,
        from_name: this.chats[from]?.name,
        target_type: isGroup ? 'group' : 'single',
        target_id: isGroup || !from ? chat : this.own,
        target_name: isGroup || !from ? name : undefined,
        msg_type,
        msg_body,
      },
    }
    messages.push(message)
    return message
  }

  private needSession() {
    if (!this.isSignedIn) throw new Error('Not signed in to the messaging service')
  }

  async getConversation(): Promise<ImConversation[] | string> {
    this.needSession()
    const texts = { text: '', image: '[图片]', video: '[视频]', file: '[文件]' }
    const last = ({ messages }: Chat) => messages[messages.length - 1]
    return Object.entries(this.chats)
      .filter(([, chat]) => chat.messages.length)
      .sort(([, one], [, other]) => last(other).ctime_ms - last(one).ctime_ms)
      .map(([id, chat]) => {
        const { key, time, content } = last(chat)
        const partner =
          id === GROUP ? { type: 4, name: chat.name, gid: id } : { type: 3, name: id, username: id }
        return {
          ...partner,
          key,
          nickName: chat.name,
          avatar: chat.avatar,
          time,
          unread_msg_count: chat.unread,
          msg_text: content.msg_body.text ?? texts[content.msg_type],
        }
      })
  }
  async getMsgs(target: string) {
    this.needSession()
    return [...(this.chats[target]?.messages ?? [])]
  }
  async resetUnreadCount(_: boolean, target: string) {
    if (this.chats[target]) this.chats[target].unread = 0
  }

  private async send(chat: string, body: Body, kind?: Kind) {
    this.needSession()
    if (chat === SALESMAN) after(1500, () => this.answer())
    return this.write(chat, '', body, kind)
  }
  private answer() {
    const message = this.write(SALESMAN, SALESMAN, { text: '收到，马上给您安排' })
    this.chats[SALESMAN].unread++
    if (this.isSignedIn) this.listeners.forEach((listener) => listener([message]))
  }
  sendMsg = (username: string, _: string, text: string, extras?: object) =>
    this.send(username, { text, extras })
  sendGroupMsg = (gid: string, text: string, extras?: object) => this.send(gid, { text, extras })
  sendPic = (username: string, _: string, path: string) => this.sendGroupPic(username, path)
  async sendGroupPic(gid: string, path: string) {
    const file = await (await fetch(path)).blob()
    return this.send(gid, { media_id: URL.createObjectURL(file) }, 'image')
  }

  async getUserInfo(username: string) {
    if (username === this.own) return { avatar: this.avatar }
    const { name, avatar } = this.chats[username] ?? {}
    return { nickname: name, avatar }
  }
  async getGroupInfo(gid: string) {
    const { name, avatar } = this.chats[gid] ?? {}
    return { group_info: { name, avatar } }
  }
  getResurce = async (mediaId: string) => ({ url: mediaId })

  onSyncConversation = () => () => {}
  onMessages(listener: (messages: ImMessage[]) => void) {
    this.listeners.add(listener)
    return () => void this.listeners.delete(listener)
  }
}
