import { isRecord } from '@/app/records'
import { ARTICLE, isMakersOwn, POST, VIDEO, type ContentItem } from '@/features/content/content'
import type { ContentPage } from '@/features/content/contentPages'
import type { SharedLink } from '@/platform/phone'
import { settings } from '@/settings'

const SUMMARY = '我正在zuz学习优秀经验，赶紧跟我一起学习吧！'
const LONGEST_TITLE = 30

/** An item as text within a link. The author's id and the likers are left out, since the ids are phone numbers. */
function itemText(item: ContentItem): string {
  const text = JSON.stringify({ ...item, userId: undefined, praisePeople: undefined })
  // `encodeURI` leaves & and # as they are, but both would cut the link off.
  return encodeURI(text).replace(/&/g, '%26').replace(/#/g, '%23')
}

function routeTo(item: ContentItem, page: ContentPage): string {
  const type = Number(item.contentType)
  if (type === VIDEO) {
    return `/firstPages/content/videoinfo/videoinfo?videoInfo=${itemText(item)}${page.linkEnd}`
  }
  if (type === ARTICLE) return `/firstPages/content/imageText/imageText?contentid=${item.id}&isShareIn=1`
  if (type === POST) return `/firstPages/content/contentinfo/contentinfo?contentid=${item.id}&isShareIn=1`
  return ''
}

function summaryOf({ contentType, contentTotal, userId }: ContentItem, page: ContentPage): string {
  const hasOwn = page.sharesTitles && Number(contentType) === POST && isMakersOwn(userId)
  if (!hasOwn) return SUMMARY
  const title = contentTotal ?? ''
  return title.length > LONGEST_TITLE ? `${title.slice(0, LONGEST_TITLE)}......` : title
}

/** The link to an item, and what a chat shows of it when the dealer shares the item there. */
export const linkTo = (item: ContentItem, page: ContentPage): SharedLink => ({
  url: `${settings.reqUrl}/appjump.html?${routeTo(item, page)}`,
  title: 'zuz',
  summary: summaryOf(item, page),
  picture: `${settings.imgUrlPrefix}zovover.png`,
})

/** Reads only the item's id from a link. The rest of the link can't be trusted, since anybody can write one. */
export function readLinkedItem(text: string): string {
  try {
    const item: unknown = JSON.parse(text)
    return isRecord(item) && item.id ? String(item.id) : ''
  } catch {
    return ''
  }
}
