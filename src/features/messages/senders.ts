import { settings } from '@/settings'

/** The sender of a message from the maker. The server gives the type as a number or as a text. */
export interface SentRow {
  msgType?: number | string
  fromUserName?: string | null
  fromUserPhoto?: string | null
}

interface Sender {
  picture: string
  /** The name in the list of messages. The tag stands beside it. */
  name: string
  tag?: string
  /** The name on the page with the sender's messages: in its title, and over each message. */
  threadName: string
}

/**
 * The picture and the names with which a sender is shown. If the picture can't be loaded, pages show
 * `settings.defaultUserImg`.
 */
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
