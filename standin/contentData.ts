import type { ContentComment, ContentItem, ContentLiker } from '@/features/content/content'
import { settings } from '@/settings'
import { documentPath } from './documents'
import type { Goods } from './goodsData'

/** `fromUserId` is the telephone number of the comment's writer. */
interface StoredComment extends Omit<ContentComment, 'fromUserId'> {
  fromUserId: number
}

/** An item of the feed as the server stores it. Each answer adds the omitted members, worked out from the others. */
export interface StoredItem extends Omit<
  ContentItem,
  'islike' | 'likeCounts' | 'commentsCounts' | 'praisePeople' | 'read'
> {
  /**
   * The ids of the buttons above the feed under which the item shows, such as 2 for 经验. Button 1 isn't stored: it shows
   * all items except the policies.
   */
  chips: number[]
  isRead: boolean
  likers: ContentLiker[]
  comments: StoredComment[]
}

export interface Content {
  items: StoredItem[]
  searches: string[]
}

const names = ['王五粮油', '鸿运商行', '丰收粮行', '李记面业', '顺发副食', '永盛粮油', '天和超市', '老张面馆']
const picture = (number: number) => `/sample/images/content/post${number}.png`

const likersOf = (count: number): ContentLiker[] =>
  Array.from({ length: count }, (_, at) => ({
    id: `like-${at}`,
    userId: `1360000${String(at).padStart(4, '0')}`,
    userName: `${names[at % names.length]}${at < names.length ? '' : at}`,
  }))

const commentsOf = (id: string, count: number): StoredComment[] =>
  Array.from({ length: count }, (_, at) => ({
    id: `${id}-comment-${at}`,
    fromUserId: 13600000000 + at,
    userName: names[at % names.length],
    avatar: '',
    labelPath: at % 4 ? null : 'label/expert.png',
    comment: ['学习了，回去就试试', '这个陈列摆得真漂亮', '我们县城也能这样做吗？', '点赞！'][at % 4],
    fatherCommentId: at === 1 ? `${id}-comment-0` : '',
    toUserName: at === 1 ? names[0] : '',
    createTime: `2026-12-${String(28 - (at % 20)).padStart(2, '0')} 09:1${at % 10}`,
  }))

const authors: Partial<StoredItem>[] = [
  { userType: '2', userId: 'maker', userName: '青麦湾集团' },
  { userType: '1', userId: '13600000001', userName: names[1], labelPath: 'label/expert.png' },
  { userType: '3', userId: 'assistant', userName: '小麦' },
  { userType: '6', userId: '13600000002', userName: names[2], avatar: '/sample/images/salesman.png' },
  { userType: '4', userId: settings.publishingAccount, userName: '青麦湾发布' },
]

const titles = [
  '乡镇市场怎么跑？老经销商的三个办法',
  '冬季挂面堆头这样摆，单店月销翻一番',
  '新品荞麦面上市，口感和煮法一次讲清楚',
  '跟着业务员走一天：从铺货到签收的全过程，每一步都值得学习，看完你也能做到',
  '',
  '面粉受潮怎么办？仓库管理小课堂',
]

/** An article that is hard to show on a phone: a picture within a line, a wide table, a style with quotation marks. */
const article = (title: string) =>
  `<section style="width:750px"><p style="text-align:center"><strong>${title}</strong></p>` +
  '<p style="color: white; font-family: &quot;Microsoft YaHei&quot;; background-color: #157a43">三个办法</p>' +
  '<ol><li>选好位置</li><li>备足货</li><li>每周回访一次，把客户的需要记在本子上</li></ol>' +
  '<img data-src="/sample/images/content/article3.png" />' +
  '<p>店里缺货时，点<img src="/sample/images/icon/scanqr.png" style="width:1.5em;max-width:100%">扫码就能补货。</p>' +
  '<table border="1" style="white-space:nowrap"><tr><th>门店</th><th>每月回访</th><th>每月销量</th><th>现在的备货</th><th>下次补货</th></tr>' +
  '<tr><td>城东新华路粮油店</td><td>4次</td><td>3.2吨</td><td>够卖三周</td><td>1月20日</td></tr></table>' +
  '<p>做好这三件事，销量自然会来。</p></section>'

function item(at: number, goodsCode = ''): StoredItem {
  const id = `content-${at + 1}`
  const contentType = (at % 3) + 1
  const title = titles[at % titles.length]
  const pictures = contentType === 3 ? [0, 1, 2, 4, 3][Math.floor(at / 3) % 5] : 1
  return {
    id,
    contentType: String(contentType),
    contentTag: at === 3 ? 5 : at === 4 ? 6 : 1,
    contentTotal: title,
    contentDesc:
      contentType === 2 ? article(title || '好方法') : `${title || '今天的陈列'}，欢迎大家一起交流。`,
    contentPath: contentType === 1 ? `/sample/videos/${id}.webm` : '',
    contentPaths:
      contentType === 1 ? [] : Array.from({ length: pictures }, (_, one) => picture((at + one) % 6)),
    coverPath: contentType === 1 ? picture(at % 6) : '',
    videoWidth: contentType === 1 ? 360 : '',
    videoHeight: contentType === 1 ? 640 : '',
    videoSeconds: contentType === 1 ? 4 : '',
    createTime: `2026-12-${String(31 - at).padStart(2, '0')} 10:20`,
    status: 1,
    shareCounts: at % 5,
    lookCounts: 120 - at,
    goodsCode: at === 1 || at === 3 ? goodsCode : '',
    ...authors[at % authors.length],
    chips: [at % 2 ? 2 : 3],
    isRead: at >= 5,
    likers: likersOf(at === 0 ? 31 : at % 4),
    comments: commentsOf(id, at === 1 ? 14 : at % 3),
  }
}

const notice = (id: string | number, given: Partial<StoredItem>): StoredItem => ({
  ...item(1),
  id,
  contentTag: 8,
  goodsCode: '',
  ...authors[0],
  labelPath: null,
  signUrl: '',
  likers: [],
  comments: [],
  ...given,
})

/** The home tab shows this notice until the dealer confirms it. */
export const holidayNotice = {
  id: 'notice-1',
  contentType: 2,
  contentDesc:
    '<p><strong>春节期间发货安排</strong></p><p>各位经销商：2月1日至2月7日工厂放假，请提前备货，最后一批订单截止到1月28日。</p><img src="/sample/images/content/article3.png" />',
  signflag: '否',
}

/** One of the dealer's own three posts, each in another state of the review. */
const own = (at: number): StoredItem => ({
  ...item(2),
  id: `own-${at}`,
  userType: '1',
  userId: '13912345678',
  userName: '王裕丰',
  contentTotal: ['店里的新堆头，大家看看怎么样', '周末活动现场', '今天到货的挂面'][at],
  contentPaths: Array.from({ length: 3 - at }, (_, one) => picture(one + at)),
  status: [1, 0, 2][at],
  chips: [],
  isRead: true,
  likers: likersOf(at ? 0 : 2),
  comments: commentsOf(`own-${at}`, at ? 0 : 1),
})

/** A post that the dealer has just published. The maker hasn't reviewed it yet. */
export const newPost = (id: string, given: Partial<StoredItem>): StoredItem => ({
  id,
  contentType: 3,
  contentPaths: [],
  createTime: '刚刚',
  status: 0,
  shareCounts: 0,
  lookCounts: 0,
  chips: [],
  isRead: true,
  likers: [],
  comments: [],
  ...given,
})

/** Three pages of the feed, the maker's policies and notices, and what the sample dealer has published. */
export const sampleContent = ([{ code }]: Goods[]): Content => ({
  items: [
    notice(1002, {
      contentTotal: '关于新春价格政策的通知，请签字确认',
      fileUrl: documentPath('新春价格政策'),
      contentDesc: '<p>各位经销商：新春价格政策已经发布，请仔细阅读附件，并在下方签字。</p>',
    }),
    ...Array.from({ length: 27 }, (_, at) => item(at, code)),
    notice(holidayNotice.id, { contentTotal: '春节期间发货安排', ...holidayNotice }),
    ...Array.from({ length: 9 }, (_, at) => ({
      ...item(at * 3),
      id: `policy-${at + 1}`,
      contentTotal: `${12 - at}月份政策解读`,
      isRead: at > 0,
      chips: [12],
    })),
    ...[0, 1, 2].map(own),
  ],
  searches: ['堆头', '新品', '面粉'],
})
