import { eachOnce, isRecord, listOf, textsOf } from '@/app/records'
import { jsonType } from '@/app/servers'
import { settings } from '@/settings'

export interface PatrolComment {
  id?: number | string
  userName?: string
  userPhone?: string
  userId?: string
  /** Whom the comment answers. */
  toUserName?: string
  remark?: string
}

/** The likes and comments of a record. The server sends all of them again after each like or comment. */
export interface PatrolReactions {
  comments_list: PatrolComment[]
  users_like_comments_list: { userName?: string }[]
  /** Whether the dealer likes the record. */
  not_or_like: boolean
}

/** What a salesman has recorded in a shop. The sample records for an empty list have no id. */
export interface PatrolRecord extends PatrolReactions {
  id?: number | string
  type: number | string
  customer_id?: string
  customer_name?: string
  customer_photo?: string
  date?: string
  remark?: string
  imgs: string[]
  /** How long the salesman stayed in the shop. Only set on the record that he makes when he leaves. */
  data_t?: string
  competing_name?: string
  competing_stand?: string
  competing_price?: string | number
  user_id?: string
  user_name?: string
  user_photo?: string
}

export interface PatrolDay {
  year: string
  month: string
  day: string
  data: PatrolRecord[]
}

export const readReactions = (raw: Partial<Record<keyof PatrolReactions, unknown>>): PatrolReactions => ({
  comments_list: listOf(raw.comments_list),
  users_like_comments_list: listOf(raw.users_like_comments_list),
  not_or_like: raw.not_or_like === true || Number(raw.not_or_like) === 1,
})

/**
 * Reads the records of an answer. If the list has a record already, its object stays and gets the new values: the
 * answer to a like or a comment may still be on its way, and will change this object.
 */
export function readRecords(value: unknown, known: PatrolRecord[] = []): PatrolRecord[] {
  const knownById = new Map(known.filter((one) => !isExample(one)).map((one) => [String(one.id), one]))
  return listOf<Record<string, unknown>>(value).map((raw) =>
    Object.assign(knownById.get(String(raw.id)) ?? {}, {
      ...(raw as unknown as PatrolRecord),
      imgs: textsOf(raw.imgs),
      ...readReactions(raw),
    }),
  )
}

export const readDays = (value: unknown): PatrolDay[] =>
  listOf<PatrolDay>(value).map((group) => ({ ...group, data: readRecords(group.data) }))

/** Leaves out records that came twice, then days without records. */
export function daysOnce(days: PatrolDay[]): PatrolDay[] {
  const seen = new Set<string>()
  return days.map((day) => ({ ...day, data: eachOnce(day.data, seen) })).filter(({ data }) => data.length)
}

export const isExample = ({ id }: PatrolRecord) => id === undefined

const tags = new Map([
  [0, '签到'],
  [2, '陈列'],
  [3, '签退'],
  [4, '竞品'],
  [5, '备注'],
])
const SIGN_OUT = 3
const COMPETITOR = 4
const PRIVATE = 6

export const tagOf = ({ type }: PatrolRecord) => tags.get(Number(type)) ?? ''
export const isCompetitor = ({ type }: PatrolRecord) => Number(type) === COMPETITOR
export const showsShop = ({ type }: PatrolRecord) => Number(type) !== PRIVATE

export const textOf = ({ type, remark, data_t }: PatrolRecord) =>
  (remark ?? '') + (Number(type) === SIGN_OUT && data_t ? `,在店时长:${data_t}` : '')

export function competitorRows(record: PatrolRecord) {
  const price = String(record.competing_price ?? '').trim()
  return [
    { label: '竞品品牌：', value: record.competing_name ?? '' },
    { label: '竞品规格：', value: record.competing_stand ?? '' },
    { label: '竞品价格：', value: price ? `${price}元` : '' },
  ]
}

/**
 * Where the pages with patrol records differ. Most members are texts for the operation log: an action without a text
 * isn't logged.
 */
export interface PatrolFeed {
  label: string
  placeholder?: string
  like: string
  /** The content type of the request that takes back a like. Some pages send none. */
  unlike?: typeof jsonType
  comment?: string
  /** Without `author` or `shop` a tap on the salesman or on the shop doesn't open their records. */
  author?: string
  shop?: string
  picture?: string
  nextPage?: string
  pull?: string
  refresh?: string
  examples?: string
  /** Logged when a record is loaded again. */
  reread?: string
}

export const patrolFeeds = {
  circle: {
    label: '工作圈',
    like: '点赞',
    unlike: jsonType,
    comment: '评论',
    author: '页面跳转-业务员',
    shop: '页面跳转-店铺',
    picture: '浏览内容-查看大图',
    nextPage: '浏览内容-下一页',
    pull: '浏览内容-下拉刷新',
    examples: '浏览内容-假数据展示',
  },
  shop: {
    label: '工作圈-店铺',
    placeholder: '说些什么...',
    like: '点赞',
    unlike: jsonType,
    comment: '评论',
    author: '页面跳转-业务员',
    picture: '浏览记录-查看大图',
    nextPage: '浏览记录-下一页',
    pull: '浏览记录-下拉',
    refresh: '浏览记录-刷新',
  },
  salesman: {
    label: '工作圈-业务员',
    like: '点赞',
    comment: '评论',
    nextPage: '浏览记录-下一页',
    examples: '浏览记录-假数据',
    reread: '删除评论',
  },
  record: { label: '工作圈', placeholder: '说些什么...', like: '内容点赞', unlike: jsonType },
} satisfies Record<string, PatrolFeed>

/** Sample records, which show if there are no others. */
function examples(of: 'feed' | 'salesman'): PatrolRecord[] {
  const texts = {
    feed: {
      display: '货卖的不错,该补货了',
      note: '活动效果不错，大卖啊！',
      comments: ['销量又提高了', '加油', '真强，我要赶紧追赶了！！'],
    },
    salesman: {
      display: '货卖的不错,该补货了！',
      note: '活动做的不错，大卖啊！',
      comments: ['加油，马上你就是销售冠军了', '我要超过你', '我才是销售冠军'],
    },
  }[of]

  const record = (time: string, type: string, remark: string): PatrolRecord => ({
    type,
    date: `2019-07-01 ${time}`,
    remark,
    // No shop and no salesman has this id. Without an id, the pages behind an example would show everybody's records.
    customer_id: '-1',
    user_id: '-1',
    customer_name: '例子小店',
    user_name: '业务员',
    user_photo: settings.defaultUserImg1,
    imgs: [],
    comments_list: [],
    users_like_comments_list: [],
    not_or_like: false,
  })
  const reactions = () => ({
    users_like_comments_list: ['张三', '李四', '王五'].map((userName) => ({ userName })),
    comments_list: [
      { userName: '张三', toUserName: '李四', remark: texts.comments[0] },
      { userName: '王五', remark: texts.comments[1] },
      { userName: '孙七', toUserName: '钱八', remark: texts.comments[2] },
    ],
  })
  const competitor = { competing_name: '竞品A', competing_stand: '25kg/袋', competing_price: '50.00' }
  const picture = (name: string) => ({ imgs: [settings.imgUrlPrefix + name] })

  return [
    record('07:00', '0', '正常签到'),
    { ...record('07:10', '2', texts.display), ...picture('a.jpg'), ...reactions() },
    { ...record('07:20', '4', '这是一个竞品信息'), ...competitor, ...reactions() },
    { ...record('07:25', '5', texts.note), ...picture('c.jpg'), ...reactions() },
    { ...record('07:30', '3', '正常签退'), data_t: '0时30分' },
  ]
}

export const exampleRecords = () => examples('feed')
export const exampleDays = (): PatrolDay[] => [
  { year: '2019', month: '07', day: '01', data: examples('salesman') },
]

/** Sales in tonnes. */
export interface SalesSummary {
  lastMonth?: string | null
  thisMonth?: string | null
  /** 1: up, 2: down. */
  trend?: number
}
export const exampleSales: SalesSummary = { lastMonth: '1000.00', thisMonth: '1500.00', trend: 1 }

export const readSales = (value: unknown): SalesSummary | undefined =>
  isRecord(value) ? (value as unknown as SalesSummary) : undefined
