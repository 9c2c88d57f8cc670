import { isRecord, listOf, textsOf } from '@/app/records'
import { settings } from '@/settings'

export interface ContentLiker {
  id?: string
  userId?: string
  userName?: string
}

/** A video, an article or a picture post of the feed. */
export interface ContentItem {
  id: string | number
  contentType: number | string
  contentTag?: number | string
  /** The title. */
  contentTotal?: string
  /** HTML in an article, plain text elsewhere. */
  contentDesc?: string
  contentPath?: string
  contentPaths: string[]
  coverPath?: string
  /** The phone number with which the author signs in. */
  userId?: string
  userType?: number | string
  userName?: string
  avatar?: string
  /** A badge for the author's picture. */
  labelPath?: string | null
  createTime?: string
  /** 0: not reviewed yet, 1: approved, 2: refused. */
  status?: number | string
  islike: boolean
  likeCounts: number
  commentsCounts: number
  shareCounts: number
  lookCounts: number
  /** "0" until the dealer has opened the item. */
  read?: string | number
  praisePeople: ContentLiker[]
  goodsCode?: string
  videoHeight?: number | string
  videoWidth?: number | string
  videoSeconds?: number | string

  // Only notices have these three: the attachment; "否" if the dealer needn't sign but only confirm; the address of his
  // signature, or "否" once he has confirmed.
  fileUrl?: string
  signflag?: string
  signUrl?: string
}

export interface ContentComment {
  id: string
  fromUserId?: string
  userName?: string
  avatar?: string
  labelPath?: string | null
  comment?: string
  /** The comment that this one answers, and its writer. */
  fatherCommentId?: string
  toUserName?: string
  createTime?: string
}

export const VIDEO = 1
export const ARTICLE = 2
export const POST = 3

const NOTICE = 8

export const isNotice = ({ contentTag }: Pick<ContentItem, 'contentTag'>) => Number(contentTag) === NOTICE

export const isUnread = ({ read }: ContentItem) => String(read) === '0'

interface Author {
  name: string
  avatar?: string
  labelPath?: string | null
}

/** Who wrote an item. The maker and its assistant have their own names and pictures. */
export function authorOf({ userType, userName, avatar, labelPath }: ContentItem): Author {
  const type = Number(userType)
  if (type === 2) return { name: '青麦湾集团', avatar: `${settings.imgUrlPrefix}logo.png` }
  if (type === 3) return { name: '小麦', avatar: `${settings.imgUrlPrefix}topImg.png` }
  return { name: userName ?? '', avatar, labelPath }
}

/** Reads an item from an answer. The server writes a like as 1 or true, and may leave out lists and counts. */
export function readItem(raw: unknown): ContentItem | undefined {
  if (!isRecord(raw) || !raw.id) return undefined
  const count = (name: string) => Number(raw[name]) || 0
  return {
    ...(raw as unknown as ContentItem),
    contentPaths: textsOf(raw.contentPaths),
    praisePeople: listOf(raw.praisePeople),
    islike: raw.islike === true || Number(raw.islike) === 1,
    likeCounts: count('likeCounts'),
    commentsCounts: count('commentsCounts'),
    shareCounts: count('shareCounts'),
    lookCounts: count('lookCounts'),
  }
}

export const readItems = (value: unknown) =>
  listOf(value)
    .map(readItem)
    .filter((item) => item !== undefined)

/** The members of an item that can change on its own page. The list that opened the page gets their new values. */
export type ContentChange = Pick<
  ContentItem,
  'id' | 'islike' | 'likeCounts' | 'commentsCounts' | 'shareCounts'
>

export const changeOf = ({
  id,
  islike,
  likeCounts,
  commentsCounts,
  shareCounts,
}: ContentItem): ContentChange => ({ id, islike, likeCounts, commentsCounts, shareCounts })

/** Brings the row of the changed item up to date, and returns this row. */
export function takeChange(rows: ContentItem[], change: ContentChange): ContentItem | undefined {
  const row = rows.find(({ id }) => String(id) === String(change.id))
  return row && Object.assign(row, change)
}

/** Whether the author with this id is the maker. */
export const isMakersOwn = (userId: unknown) =>
  userId !== undefined && userId !== null && settings.publishingAccount.includes(String(userId))
