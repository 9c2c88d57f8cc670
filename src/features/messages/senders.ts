import { settings } from '@/settings'

/** Who sent a message of the maker. The server gives the type as a number or a text. */
export interface SentRow {
  msgType?: number | string
  fromUserName?: string | null
  fromUserPhoto?: string | null
}

interface Sender {
  picture: string
  /** In the list of messages, with a tag beside it. */
  name: string
  tag?: string
  /** Over the sender's messages, and in the title of their page. */
  threadName: string
}

/** How the dealer sees a sender. A picture that doesn't load gives way to `settings.defaultUserImg`. */
export function senderOf({ msgType, fromUserName, fromUserPhoto }: SentRow): Sender {
  const { imgUrlPrefix } = settings
  const threadName = fromUserName ?? ''
  switch (String(msgType)) {
    case '1': {
      const system = '系统消息'
      return { picture: `${imgUrlPrefix}assistant/topImg.png`, name: system, tag: '系统', threadName: system }
    }
    case '3':
      return { picture: `${imgUrlPrefix}logo.png`, name: '厂家通知', threadName }
    default:
      return {
        picture: fromUserPhoto || `${imgUrlPrefix}nouser.png`,
        name: threadName,
        tag: String(msgType) === '4' ? '厂家' : undefined,
        threadName,
      }
  }
}
