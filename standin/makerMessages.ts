/*
 * Builds sample threads with dates relative to today and serves them in two steps: a paged list of
 * senders, then the messages of one sender, paged backwards from the latest. Both routes work on
 * the same `threads` of the world. Opening a thread sets its unread count to 0, which also takes
 * it out of the unread messages that the home tab asks for.
 */
import type { Hono } from 'hono'
import { addDays, dayText } from '@/app/dates'
import { today } from '@/platform/clock'
import { ok } from './answers'
import type { World } from './world'

interface Message {
  createTime: string
  title: string
  msgDesc: string
  toPageUrl?: string
}

/** The messages of one sender to the dealer. */
export interface Thread {
  id: string
  msgType: number
  fromUserName: string
  fromUserPhoto?: string
  /** The number by which requests name the sender. */
  fromUserTel: string
  countNum: number
  /** Sorted by time, the latest message at the end. */
  messages: Message[]
}

const PAGE_SIZE = 8

/**
 * A message without its time, which `dated` works out from the position. With 20 drafts and
 * `daysAgo` 0, the first gets 0 + 1 - 20 - 0 = -19 days and the last gets 0, which is today.
 */
type Draft = Omit<Message, 'createTime'>

/** Adds dates to messages: one message a day, the last of them `daysAgo` days ago. */
const dated = (drafts: Draft[], daysAgo: number): Message[] =>
  drafts.map((draft, at) => ({
    createTime: `${dayText(addDays(today(), at + 1 - drafts.length - daysAgo))} 09:30:00`,
    ...draft,
  }))

const systemDrafts: Draft[] = [
  {
    title: '货物已发出',
    msgDesc: '您的货物已装车发出，请注意查收。',
    toPageUrl: '/pages/order/orderlist/orderlist?typeSelected=-1',
  },
  {
    title: '货款已到账',
    msgDesc: '您的货款已到账，余额&nbsp;&gt;&nbsp;0&nbsp;元即可下单。',
    toPageUrl: '/firstPages/my/mycheck/mycheck',
  },
  { title: '系统维护通知', msgDesc: '今晚 23:00 至 24:00 系统维护，届时暂停下单。' },
  {
    title: '大家庭有新内容',
    msgDesc: '看看其他经销商是怎么卖&ldquo;鸡蛋挂面&rdquo;的。',
    toPageUrl: '/pages/content/contentindex/index',
  },
]

const people = [
  '物流部 赵调度',
  '品管部 孙主管',
  '市场部 周经理',
  '客服 小陈',
  '开票员 刘芳',
  '培训部 何老师',
  '仓库 马师傅',
]

/** Ten senders: the first has written twenty messages, the others one or two. */
export function sampleThreads(): Thread[] {
  return [
    {
      id: 'message-1',
      msgType: 1,
      fromUserName: 'system',
      fromUserTel: '10000',
      countNum: 1,
      messages: dated(
        Array.from({ length: 20 }, (_, at) => {
          // The four drafts repeat, and the number keeps their titles apart: positions 0 and 4 use
          // the same draft but end in （1） and （5）.
          const { title, ...draft } = systemDrafts[at % systemDrafts.length]
          return { title: `${title}（${at + 1}）`, ...draft }
        }),
        0,
      ),
    },
    {
      id: 'message-2',
      msgType: 3,
      fromUserName: '青麦湾集团',
      fromUserTel: '10001',
      countNum: 1,
      messages: dated([{ title: '春节放假安排', msgDesc: '工厂 2 月 1 日至 7 日放假，请提前备货。' }], 1),
    },
    {
      id: 'message-3',
      msgType: 4,
      fromUserName: '邢台青麦湾食品有限公司',
      fromUserTel: '10002',
      countNum: 0,
      messages: dated(
        [
          { title: '对账提醒', msgDesc: '请核对上月账目。', toPageUrl: '/firstPages/my/mycheck/mycheck' },
          { title: '对账完成', msgDesc: '上月账目已核对无误，谢谢配合。' },
        ],
        2,
      ),
    },
    ...people.map((fromUserName, at) => ({
      id: `message-${at + 4}`,
      msgType: 5,
      fromUserName,
      fromUserTel: `1371111300${at}`,
      countNum: 0,
      messages: dated([{ title: '您好，有事请联系我', msgDesc: '工作日 8:00 至 18:00 都在。' }], at + 3),
    })),
  ]
}

/** The senders that wrote to the dealer, and the messages of each sender. Opened messages count as read. */
export function makerMessageRoutes(main: Hono, { threads }: World) {
  main.get('/msg/listMsgContent', (context) => {
    // Pages count from 1 here. With ten threads, page 1 has eight, page 2 has two and page 3 is
    // empty.
    const start = (Number(context.req.query('page') ?? 1) - 1) * PAGE_SIZE
    const rows = threads.slice(start, start + PAGE_SIZE).map(({ messages, ...sender }) => {
      // The last message is the latest because threads are sorted by time. A thread must have at
      // least one message, or this line throws.
      const { createTime: createDate, title } = messages[messages.length - 1]
      return { ...sender, createDate, title }
    })
    return ok(context, rows)
  })

  main.get('/msg/getMsgDetails', (context) => {
    // Unlike in the list of senders, `page` is here the number of messages to skip from the end.
    const { fromUserTel, page = 0 } = context.req.query()
    const thread = threads.find((one) => one.fromUserTel === fromUserTel)
    if (!thread) return ok(context, [])
    thread.countNum = 0
    const { messages, msgType, fromUserName, fromUserPhoto } = thread
    const end = Math.max(0, messages.length - Number(page))
    // With 20 messages, a `page` of 0 gives positions 12 to 19, 8 gives 4 to 11, and 16 gives the
    // first four. Both uses of `Math.max` keep the bounds from going negative, since `slice` would
    // count those from the end.
    const batch = messages.slice(Math.max(0, end - PAGE_SIZE), end)
    return ok(
      context,
      batch.map((message) => ({ ...message, msgType, fromUserName, fromUserPhoto })),
    )
  })
}
