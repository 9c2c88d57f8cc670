/*
 * Answers requests about shop visits, likes, comments, rewards and medals from lists kept in
 * memory. samplePatrolWorld builds the starting lists with dates counted back from today, and
 * patrolRoutes registers handlers that read and change them through the shared `world` object, so
 * a change shows in later answers. A like or comment puts a new list on the found record, and
 * reactionsOf then works out the reply from that record. The visit history is filtered, cut to one
 * page and, for the boss view, grouped by day, in that order.
 */
import type { MedalGrant, RewardMsg } from '@/features/team/medals'
import type { PatrolComment, PatrolReactions, PatrolRecord } from '@/features/team/patrol'
import { addDays, dayText } from '@/app/dates'
import { today } from '@/platform/clock'
import { ok, refuse } from './answers'
import type { Servers } from './servers'
import type { World } from './world'

/**
 * The telephone is a number here but text in a query, so the two are compared through isBy.
 */
interface Person {
  userName: string
  userPhone: number
  userId: string
}

/**
 * PatrolComment's own userPhone is taken out first, so that the number from Person is the only
 * type left for it.
 */
type StoredComment = Omit<PatrolComment, 'userPhone'> & Person

/** What a salesman has recorded in a shop. The telephones of the `likers` tell whether the dealer is one of them. */
interface StoredRecord extends Omit<PatrolRecord, keyof PatrolReactions> {
  likers: Person[]
  comments_list: StoredComment[]
}

/**
 * `id` names the grant and `medal_id` the medal, by which saveMedalUser finds the entry. `date` is
 * filled together with is_grant '1'.
 */
interface StoredMedal {
  id: string
  user_id: string
  user_name: string
  medal_id: string
  last: string
  now: string
  is_grant: string
  date?: string
  create_date: string
}

export interface PatrolWorld {
  patrols: StoredRecord[]
  rewards: RewardMsg[]
  medals: StoredMedal[]
}

/**
 * The order counts: the sample records, comments, rewards and medals pick people by index.
 */
const people: Person[] = [
  { userName: '周小宁', userPhone: 13600000001, userId: 'salesman-1' },
  { userName: '欧阳立业', userPhone: 13600000002, userId: 'salesman-2' },
  { userName: '赵经理', userPhone: 13600000009, userId: 'manager-1' },
]
const dealer: Person = { userName: '王裕丰', userPhone: 13912345678, userId: 'u-0001' }

const shops = ['惠民粮油店', '老李手工面馆', '万家福超市建设大街店', '兴隆粮行'].map((name, at) => ({
  customer_id: `shop-${at + 1}`,
  customer_name: name,
  customer_photo: at === 3 ? '' : `/sample/images/content/post${at + 1}.png`,
}))

const picture = (number: number) => `/sample/images/content/post${number % 6}.png`
/**
 * Numbers wrap at six, so pictures(3, 5) gives post3, post4, post5, post0 and post1. A count of 0
 * gives an empty list.
 */
const pictures = (first: number, count: number) =>
  Array.from({ length: count }, (_, at) => picture(first + at))

const visits = [
  { type: 2, remark: '挂面陈列在第二层，已补货两箱', imgs: pictures(1, 3) },
  {
    type: '4',
    imgs: pictures(2, 1),
    competing_name: '金穗挂面',
    competing_stand: '1kg*12',
    competing_price: '58.00',
  },
  { type: 5, remark: '老板想试一试荞麦挂面，周五再来一趟', imgs: [] },
  { type: 2, remark: '端架做了面粉堆头，客流不错', imgs: pictures(3, 5) },
  { type: '6', remark: '今天在仓库盘点，明天恢复拜访', imgs: pictures(0, 1) },
  { type: '4', imgs: [], competing_name: '白鸽面粉', competing_stand: '25kg/袋', competing_price: ' ' },
]

const words = ['辛苦了', '这个位置好', '下次多带两箱过去', '收到', '价格要盯紧', '照片拍得很清楚']

const comment = (at: number, by: Person, remark: string, to?: Person): StoredComment => ({
  id: `comment-${at}`,
  ...by,
  toUserName: to?.userName,
  remark,
})

/** Nine comments: one is the dealer's own, another one is too long to be shown whole. */
const manyComments = [
  comment(
    1,
    people[2],
    '这家店的陈列可以做成样板，请大家周末都去看一看，拍照发到群里，下周例会上一起说说各自的想法',
  ),
  comment(2, people[0], '好的，周六上午我带大家过去', people[2]),
  comment(3, dealer, '做得好，继续保持'),
  ...words.map((text, at) =>
    comment(at + 4, people[at % 3], text, at % 2 ? people[(at + 1) % 3] : undefined),
  ),
]

/** Records of thirty days: every fifth day those of the second salesman, on all other days those of the first. */
function samplePatrols(): StoredRecord[] {
  const days = Array.from({ length: 30 }, (_, back) => back)
  const records = days.flatMap((back) => {
    // Days 3, 8, 13 and so on, counted back from 0, belong to the second salesman.
    const person = people[back % 5 === 3 ? 1 : 0]
    const shop = shops[back % shops.length]
    // Day 0 is yesterday, so no sample record bears today's date.
    const day = dayText(addDays(today(), -back - 1))
    const by = {
      ...shop,
      user_id: person.userId,
      user_name: person.userName,
      user_photo: person === people[0] ? '/sample/images/salesman.png' : '',
    }
    // Leaving comes before the visit and arrival, so the whole list runs from newest to oldest.
    // PatrolHistory doesn't sort and relies on this order.
    return [
      { ...by, type: '3', date: `${day} 10:05`, remark: '正常签退', imgs: [], data_t: '0时35分' },
      { ...by, ...visits[back % visits.length], date: `${day} 09:48` },
      { ...by, type: 0, date: `${day} 09:30`, remark: '正常签到', imgs: pictures(back, back % 2) },
    ]
  })
  // Ids are given after the days are joined, so they run from 1 to 90 without repeats. `at % 3 ===
  // 1` picks the visit of each day: index 1 gets two likers, index 4 one. Yesterday's visit, id 2,
  // carries the comments.
  return records.map((record, at) => ({
    ...record,
    id: at + 1,
    likers: at % 3 === 1 ? people.slice(0, 1 + (at % 2)) : [],
    comments_list: at === 1 ? manyComments : [],
  }))
}

/**
 * `at` serves as number and as age: medal 3 is created four days back and, being granted, dated
 * three days back.
 */
const medal = (at: number, person: Person, last: string, now: string, is_grant: string): StoredMedal => ({
  id: `grant-${at}`,
  user_id: person.userId,
  user_name: person.userName,
  medal_id: `medal-${at}`,
  last,
  now,
  is_grant,
  date: is_grant === '1' ? dayText(addDays(today(), -at)) : undefined,
  create_date: dayText(addDays(today(), -at - 1)),
})

/**
 * Counts from 0, so reward(0) belongs to medal-1 and grant-1. Amounts exist for 0 and 1 only.
 */
export const reward = (at: number): RewardMsg => ({
  medalId: `medal-${at + 1}`,
  patrolCustomerId: `grant-${at + 1}`,
  userId: people[at].userId,
  userNames: people[at].userName,
  userImg: at ? '' : '/sample/images/salesman.png',
  medalImg: '/sample/images/medal.png',
  sumMoney: ['12860.50', '9750.00'][at],
})

/**
 * Each call makes new outer lists, but manyComments is shared between worlds, so handlers must
 * replace a comment list and not push to it. The medals cover a rise, an equal amount and a fall
 * to zero; '9.50' and '10.20' would compare the wrong way round as text.
 */
export const samplePatrolWorld = (): PatrolWorld => ({
  patrols: samplePatrols(),
  rewards: [reward(0)],
  medals: [
    medal(1, people[0], '9850.00', '12860.50', '0'),
    medal(2, people[1], '9.50', '10.20', '0'),
    medal(3, people[2], '8000.00', '8000.00', '1'),
    medal(4, { ...people[2], userName: '冯远' }, '7600.00', '0.00', ''),
  ],
})

const isBy = (phone: string, { userPhone }: Person) => String(userPhone) === phone

/** What salesmen recorded in the shops, with likes, comments and medals. Requests name the dealer by his telephone. */
export function patrolRoutes({ main, wenque }: Servers, world: World) {
  // Ids are stored as numbers and arrive as text, so both sides become text. The result is the
  // stored record itself, and assigning to it changes the world.
  const find = (id: unknown) => world.patrols.find((one) => String(one.id) === String(id))
  // Likers are cut down to their names; their telephones serve only to work out not_or_like. Call
  // it after a change, because it reads the lists at that moment.
  const reactionsOf = ({ likers, comments_list }: StoredRecord, phone: string) => ({
    comments_list,
    users_like_comments_list: likers.map(({ userName }) => ({ userName })),
    not_or_like: likers.some((one) => isBy(phone, one)),
  })
  const shown = (record: StoredRecord, phone: string) => {
    const { likers: _, ...rest } = record
    return { ...rest, ...reactionsOf(record, phone) }
  }

  wenque.get('/patrol/PatrolHistory', (context) => {
    const { page_no, page_size, user_phone, user_id, customer_id, view } = context.req.query()
    // An empty filter lets every record pass. Pages count from 1: page 2 of size 10 is slice(10,
    // 20), and a page past the end is empty.
    const records = world.patrols
      .filter(
        (one) => (!user_id || one.user_id === user_id) && (!customer_id || one.customer_id === customer_id),
      )
      .map((one) => shown(one, user_phone))
      .slice((+page_no - 1) * +page_size, +page_no * +page_size)
    // Grouping follows paging, so a day can be split: with three records a day and pages of ten,
    // the fourth day begins on page 1 and goes on on page 2.
    return ok(context, view === 'boss' ? byDay(records) : records)
  })

  wenque.get('/sales/countSingle', (context) => {
    const { t_user_id, t_customer_id } = context.req.query()
    // The shop is tested first, so it decides when both ids are sent. Trend 2 goes with a fall, 1
    // with a rise.
    if (t_customer_id) return ok(context, { lastMonth: '3.20', thisMonth: '2.75', trend: 2 })
    if (t_user_id) return ok(context, { lastMonth: '28.60', thisMonth: '31.45', trend: 1 })
    return ok(context, { lastMonth: '86.50', thisMonth: '92.30', trend: 1 })
  })

  wenque.post('/giveLike', async (context) => {
    const { content_id, user_phone, user_name } = await context.req.json()
    const record = find(content_id)
    if (!record) return refuse(context, '记录不存在', 'code_error')
    // Taking out an earlier like first keeps one entry per telephone, however often the request is
    // repeated.
    record.likers = [
      ...record.likers.filter((one) => !isBy(user_phone, one)),
      { userName: user_name, userPhone: Number(user_phone), userId: dealer.userId },
    ]
    return ok(context, reactionsOf(record, user_phone))
  })
  wenque.get('/delete/giveLike', (context) => {
    const { content_id, user_phone } = context.req.query()
    const record = find(content_id)
    if (!record) return refuse(context, '记录不存在', 'code_error')
    record.likers = record.likers.filter((one) => !isBy(user_phone, one))
    return ok(context, reactionsOf(record, user_phone))
  })
  wenque.get('/select/comments/like', (context) => {
    const { content_id, user_phone } = context.req.query()
    const record = find(content_id)
    return record ? ok(context, reactionsOf(record, user_phone)) : refuse(context, '记录不存在', 'code_error')
  })

  // Starts above the sample ids: the first added comment is comment-101, while the samples end at
  // comment-9.
  let comments = 100
  wenque.post('/comment', async (context) => {
    const { content_id, remark, to_user_name, user_name, user_phone } = await context.req.json()
    const record = find(content_id)
    if (!record) return refuse(context, '记录不存在', 'code_error')
    const by = { userName: user_name, userPhone: Number(user_phone), userId: dealer.userId }
    // The request gives only the name of the person answered, not a Person, so it's set over the
    // undefined one from comment().
    const added = { ...comment(++comments, by, remark), toUserName: to_user_name }
    record.comments_list = [...record.comments_list, added]
    return ok(context, reactionsOf(record, user_phone))
  })
  wenque.get('/delete/comment', (context) => {
    const { comment_id, user_phone } = context.req.query()
    // Both id and telephone must match, so somebody else's comment is refused just like an unknown
    // id.
    const isOwn = (one: StoredComment) => one.id === comment_id && isBy(user_phone, one)
    const record = world.patrols.find((one) => one.comments_list.some(isOwn))
    if (!record) return refuse(context, '只能删除自己的评论', 'code_error')
    record.comments_list = record.comments_list.filter((one) => !isOwn(one))
    return ok(context, reactionsOf(record, user_phone))
  })

  main.post('/msg/getRewardMsg', (context) => ok(context, world.rewards))
  main.post('/msg/saveReadMsg', async (context) => {
    const { msgReadList } = await context.req.json<{ msgReadList: RewardMsg[] }>()
    // Only the rewards named in the request go; an empty list leaves them all.
    world.rewards = world.rewards.filter(({ medalId }) => !msgReadList.some((one) => one.medalId === medalId))
    return ok(context)
  })

  wenque.put('/boss/task/saveMedalUser', async (context) => {
    for (const { medal_id } of await context.req.json<MedalGrant[]>()) {
      const granted = world.medals.find((one) => one.medal_id === medal_id)
      // Changes the stored medal in place, so both medal lists below show the grant. Unknown medal
      // ids are passed over.
      if (granted) Object.assign(granted, { is_grant: '1', date: dayText() })
    }
    return ok(context)
  })
  wenque.get('/user/achievementAndMedal', (context) => {
    const weekAgo = dayText(addDays(today(), -7))
    // The day texts put the year first, so comparing them as text follows time. A medal created
    // exactly seven days ago is left out.
    const latest = world.medals.filter(({ create_date }) => create_date > weekAgo)
    return ok(
      context,
      latest.map(({ id, last, now, date: _, create_date: __, ...medal }) => ({
        ...medal,
        patrol_customer_id: id,
        last_sum_money: last,
        this_sum_money: now,
      })),
    )
  })
  // Unlike the list above, this one has no age limit and keeps `id` and both dates.
  wenque.get('/user/medal/grant/history', (context) =>
    ok(
      context,
      world.medals.map(({ last: _, now, ...medal }) => ({ ...medal, sales_money: now })),
    ),
  )
}

/**
 * A Map keeps the order of insertion, so days and the records within them stay in the order given.
 * Year, month and day remain text with their leading zeros.
 */
function byDay<Row extends Pick<PatrolRecord, 'date'>>(records: Row[]) {
  const days = new Map<string, Row[]>()
  for (const record of records) {
    const day = record.date!.slice(0, 10)
    days.set(day, [...(days.get(day) ?? []), record])
  }
  return [...days].map(([date, data]) => {
    const [year, month, day] = date.split('-')
    return { year, month, day, data }
  })
}
