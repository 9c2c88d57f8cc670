import { ARTICLE, POST, VIDEO } from '@/features/content/content'

/** The differences between the pages that show items of the feed. */
export interface ContentPage {
  /** The page's name in the operation log. */
  label: string
  logForm?: 'noSignType'
  /** What the log says of the dealer's actions on the page. Actions without a text aren't logged. */
  log: {
    like: string
    share: string
    /** Logged when the app asks the server to count a share. */
    shareCounted?: string
    commentsOpened?: string
    commentsClosed?: string
    bottomReached?: string
    commentSent: string
    commentTapped?: string
    commentPressed?: string
    left?: string
  }
  /** What the log says when the dealer opens an item from the page, by the item's type. */
  itemOpened?: Record<number, string>
  logsEveryCommentPage: boolean
  /** What a tap on the heart changes at once: the heart, its count too, or nothing until the server has answered. */
  likeShows: 'heart' | 'heartAndCount' | 'answer'
  /** A like also sends data of the item, not only who likes it. */
  likeSendsItem: boolean
  /** Likes and comments send the size of the video. */
  sendsVideoSize: boolean
  showsLikers: boolean
  closingClearsComment?: true
  /** A long press on a comment opens a menu. 举报 closes the menu at once, or only after the dealer has confirmed. */
  commentMenu?: 'closes' | 'stays'
  /** Which items can be shared from the page. */
  shares: 'notNotices' | 'approved' | 'everything'
  /** The maker's own posts are shared under their own titles. */
  sharesTitles: boolean
  /** Shows the buttons for reactions and the comment field while the item is still loading. */
  opensWithComments?: true
  /** The end of the link with which a video is shared. */
  linkEnd: string
  recordsShare?: true
}

const detail = {
  log: {
    like: '评论-喜欢+1',
    share: 'APP分享',
    commentSent: '评论-添加',
    commentTapped: '评论-回复某人',
    commentPressed: '评论-操作（删除/复制）',
    left: '浏览次数+1',
  },
  logsEveryCommentPage: true,
  likeSendsItem: true,
  sendsVideoSize: false,
  showsLikers: false,
  commentMenu: 'stays',
  shares: 'notNotices',
  sharesTitles: true,
  linkEnd: '&isShareIn=1',
} as const

export const contentPages = {
  feed: {
    label: 'zuz',
    log: {
      like: '点赞',
      share: 'zuz-内容分享',
      shareCounted: '记录分享',
      commentsOpened: '评论-插入',
      commentsClosed: '评论-关闭',
      bottomReached: '加载评论下一页',
      commentSent: '评论-添加',
      commentPressed: '评论-操作删除/复制',
    },
    itemOpened: { [VIDEO]: '跳转-视频', [ARTICLE]: '跳转-富文本', [POST]: '跳转-图文' },
    logsEveryCommentPage: false,
    likeShows: 'heart',
    likeSendsItem: true,
    sendsVideoSize: true,
    showsLikers: true,
    closingClearsComment: true,
    commentMenu: 'closes',
    shares: 'notNotices',
    sharesTitles: true,
    linkEnd: '&isShareIn=1',
    recordsShare: true,
  },
  article: {
    ...detail,
    label: '富文本',
    log: { ...detail.log, shareCounted: '评论-分享+1', bottomReached: '评论-上拉获取数据' },
    likeShows: 'answer',
    opensWithComments: true,
  },
  post: {
    ...detail,
    label: '图文内容',
    log: { ...detail.log, shareCounted: '评论-分享' },
    likeShows: 'heart',
  },
  video: {
    ...detail,
    label: '视频',
    log: {
      ...detail.log,
      like: '点赞',
      shareCounted: '分享',
      commentsOpened: '查看评论',
      commentsClosed: '评论-关闭',
      bottomReached: '加载评论下一页',
      left: '播放次数+1',
    },
    likeShows: 'heartAndCount',
    sendsVideoSize: true,
    shares: 'everything',
    sharesTitles: false,
    linkEnd: '&isShareIn=1&flag=false',
  },
  harvest: {
    label: '分享&收获',
    logForm: 'noSignType',
    log: {
      like: '点赞',
      share: '分享',
      commentsOpened: '评论',
      commentsClosed: '关闭评论',
      commentSent: '插入评论',
    },
    itemOpened: { [VIDEO]: '展示视频详情', [ARTICLE]: '展示视频详情', [POST]: '展示视频详情' },
    logsEveryCommentPage: false,
    likeShows: 'heart',
    likeSendsItem: false,
    sendsVideoSize: true,
    showsLikers: true,
    shares: 'approved',
    sharesTitles: false,
    linkEnd: '&isShareIn=1',
  },
} satisfies Record<string, ContentPage>

/** The texts below the feed's lists, and for an empty list. */
export const footTexts = {
  busyText: '拼命加载中...',
  moreText: '上拉加载更多',
  endText: '然后就没有然后了...',
  emptyText: '精彩内容正在马不停蹄的赶来~',
}
