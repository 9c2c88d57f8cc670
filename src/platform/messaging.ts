import { SampleMessaging } from '@/platform/sampleMessaging'

export interface ImConversation {
  /** Empty until the service knows the conversation. */
  key: string
  /** 3: a single chat, with `username`; 4: a group, with `gid`. */
  type: number
  /** The group's name, or the partner's user name. */
  name?: string
  username?: string
  gid?: string
  /** The partner's display name. */
  nickName: string
  appkey?: string
  /** The media id of the picture that shows beside the conversation. */
  avatar?: string
  time?: string
  unread_msg_count: number
  msg_text: string
}

export interface ImMessage {
  /** The key of the conversation. */
  key: string
  msg_id: string
  ctime_ms: number
  time: string
  from_gid?: string
  content: {
    from_id: string
    from_name?: string
    target_type: 'single' | 'group'
    /** The user name of the receiver, or the id of the group. */
    target_id: string
    target_name?: string
    msg_type: 'text' | 'image' | 'video' | 'file'
    /** A text with `extras` shows as a card. */
    msg_body: { text?: string; media_id?: string; extras?: object }
  }
}

/** What has been written in one conversation, the latest last. */
export interface SyncedMessages {
  from_gid?: string
  from_username?: string
  msgs: ImMessage[]
}

export interface ImUser {
  nickname?: string
  avatar?: string
  appkey?: string
}

/** The messaging service, as the app uses it. In a browser a sample answers, on a phone the native client. */
export interface MessagingClient {
  /** Signs in. All later calls act for this account. */
  config(username: string, password: string, nickname: string): void | Promise<void>
  loginOut(): void | Promise<void>
  updateSelfAvatar(path: string): Promise<unknown>

  /** A text instead of a list means that there is no conversation. */
  getConversation(): Promise<ImConversation[] | string>
  /** The messages of a partner (type 3) or a group (type 4). */
  getMsgs(target: string, type: number): Promise<ImMessage[]>
  resetUnreadCount(isGroup: boolean, target: string): Promise<unknown>

  /** Sends a text to one person. With `extras` it shows as a card. */
  sendMsg(username: string, nickName: string, text: string, extras?: object): Promise<ImMessage>
  /** Sends a text to a group. With `extras` it shows as a card. */
  sendGroupMsg(gid: string, text: string, extras?: object): Promise<ImMessage>
  sendPic(username: string, name: string, path: string): Promise<ImMessage>
  sendGroupPic(gid: string, path: string): Promise<ImMessage>

  getUserInfo(username: string, appkey?: string): Promise<ImUser>
  getGroupInfo(gid: string): Promise<{ group_info: { name?: string; avatar?: string; appkey?: string } }>
  /** Gives the address of the picture with this media id. */
  getResurce(mediaId: string): Promise<{ url: string }>

  /** `onSyncConversation` and `onMessages` return a function that stops the listening. */
  onSyncConversation(listener: (synced: SyncedMessages[]) => void): () => void
  onMessages(listener: (messages: ImMessage[]) => void): () => void
}

/** The client that the app uses: the sample, until `installMessaging` puts another one in its place. */
export let jjim: MessagingClient = new SampleMessaging()

export function installMessaging(client: MessagingClient = new SampleMessaging()) {
  jjim = client
}
