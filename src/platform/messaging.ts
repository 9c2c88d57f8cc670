export interface ImConversation {
  key: string
  /** 3: a single chat, with `username`; 4: a group, with `gid`. */
  type: number
  username?: string
  gid?: string
  nickName: string
  unread_msg_count: number
  msg_text: string
}

/** The client of the messaging service. */
export interface MessagingClient {
  /** Signs in; the calls that follow act for this account. */
  config(username: string, password: string, nickname: string): void | Promise<void>
  /** A text instead of a list means that there is no conversation. */
  getConversation(): Promise<ImConversation[] | string>
  /** Sends a text to one person; `extras` make a card of it. */
  sendMsg(username: string, nickName: string, text: string, extras?: object): Promise<unknown>
  /** The same to a group. */
  sendGroupMsg(gid: string, text: string, extras?: object): Promise<unknown>
  updateSelfAvatar(path: string): Promise<unknown>
  loginOut(): void | Promise<void>
}

/** Stands in for the service until the native client is installed: an account with a few conversations. */
class SampleMessaging implements MessagingClient {
  private isSignedIn = false
  /** What was sent, the latest last. */
  readonly sent: unknown[][] = []

  config() {
    this.isSignedIn = true
  }
  async getConversation(): Promise<ImConversation[] | string> {
    if (!this.isSignedIn) throw new Error('Not signed in to the messaging service')
    return [
      {
        key: 'c1',
        type: 3,
        username: 'salesman01',
        nickName: '李业务',
        unread_msg_count: 2,
        msg_text: '王总，新品到货了',
      },
      {
        key: 'c2',
        type: 4,
        gid: 'g100',
        nickName: '麦湾经销商交流群',
        unread_msg_count: 1,
        msg_text: '[图片]',
      },
      {
        key: 'c3',
        type: 3,
        username: 'service01',
        nickName: '客服小麦',
        unread_msg_count: 0,
        msg_text: '不客气',
      },
    ]
  }
  async sendMsg(...message: unknown[]) {
    this.sent.push(message)
  }
  async sendGroupMsg(...message: unknown[]) {
    this.sent.push(message)
  }
  async updateSelfAvatar() {}
  loginOut() {
    this.isSignedIn = false
  }
}

export let jjim: MessagingClient = new SampleMessaging()

export function installMessaging(client: MessagingClient = new SampleMessaging()) {
  jjim = client
}
