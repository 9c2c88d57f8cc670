import { globalData } from '@/app/globalData'
import { listOf } from '@/app/records'
import { usePageLog } from '@/app/remoteLog'
import { mainServer } from '@/app/servers'
import { isNotice, type ContentItem, type ContentLiker } from '@/features/content/content'
import type { ContentPage } from '@/features/content/contentPages'
import { linkTo } from '@/features/content/links'
import { askToReport, sendReport } from '@/features/content/report'
import { toast } from '@/platform/feedback'
import { phone } from '@/platform/phone'
import { oncePerTap } from '@/platform/strayTaps'

/** The dealer's name and picture. They are sent with all that he does in the feed. */
export const contentUser = () => ({
  userName: globalData.dealerUser.loginUserName,
  userPhoto: globalData.userInfo.avatarUrl,
})

/** The data of an item that are sent with a like or a comment. */
export const itemFields = (item: ContentItem, page: ContentPage) => ({
  contentType: item.contentType,
  videoHeight: page.sendsVideoSize ? item.videoHeight : '',
  videoWidth: page.sendsVideoSize ? item.videoWidth : '',
  contentPath: item.contentPath,
  commentsCounts: item.commentsCounts,
})

const SHARED = 4

/** Brings the likers of an item up to date. */
export async function askForLikers(item: ContentItem) {
  const answer = await mainServer.get('/content/praises', { contentId: item.id })
  if (answer.ok) item.praisePeople = listOf<ContentLiker>(answer.res)
}

/** Items whose like is being sent. A second like would take the first one back, even if it came from another page. */
const likesOut = new Set<string>()

/**
 * Likes, shares and reports an item. The item's own record changes, so every place that shows the item is up to date.
 * `place` gives the item's index in its list. Some pages send it along with a like.
 */
export function useReactions(item: () => ContentItem, page: ContentPage, place: () => unknown = () => '') {
  const log = usePageLog(page.label, page.logForm)

  async function like() {
    const liked = item()
    const key = String(liked.id)
    if (likesOut.has(key)) return
    likesOut.add(key)
    const { islike, likeCounts } = liked
    const change = { islike: !islike, likeCounts: likeCounts + (islike ? -1 : 1) }
    log(page.log.like)
    if (page.likeShows !== 'answer') liked.islike = change.islike
    if (page.likeShows === 'heartAndCount') liked.likeCounts = change.likeCounts

    const answer = await mainServer.postJson('/content/insertlike', {
      contentId: liked.id,
      userId: globalData.dealerUser.staffUser,
      ...contentUser(),
      ...(page.likeSendsItem && {
        ...itemFields(liked, page),
        arrIndex: place(),
        toUserId: liked.userId,
      }),
    })
    likesOut.delete(key)
    // The server decides whether a like was added or taken back.
    if (answer.ok) Object.assign(liked, { islike: true, likeCounts: likeCounts + 1 })
    else if (answer.code === '2') Object.assign(liked, { islike: false, likeCounts: likeCounts - 1 })
    else Object.assign(liked, { islike, likeCounts })
    if (!page.showsLikers) return
    log('查询点赞的人')
    void askForLikers(liked)
  }

  const share = oncePerTap(async () => {
    const shared = item()
    log(page.log.share)
    if (page.shares === 'approved' && Number(shared.status) !== 1) {
      return toast('未经审核通过，不可分享', { ms: 3500 })
    }
    if (page.shares === 'notNotices' && isNotice(shared)) return toast('公告暂不支持分享')
    void countShare(shared)
    await phone
      .shareLink(linkTo(shared, page))
      .catch((error) => console.warn('The item was not shared', error))
  })

  /** Counts a share, even before the dealer has chosen to whom the item goes. */
  async function countShare(shared = item()) {
    log(page.log.shareCounted)
    if (page.recordsShare) {
      const { code } = globalData.dealerUser
      void mainServer.postJson('/content/insertshare', {
        userId: code,
        contentId: shared.id,
        ...contentUser(),
      })
    }
    const answer = await mainServer.postForm('/content/addcount', { id: shared.id, contentType: SHARED })
    if (answer.ok || answer.why === 'refused') shared.shareCounts++
  }

  async function report() {
    if (!(await askToReport())) return
    log('内容-举报')
    await sendReport('item', item().id)
  }

  return { like, share, countShare, report }
}
