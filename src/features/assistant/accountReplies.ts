import { dayText, getMonths, monthText } from '@/app/dates'
import { globalData } from '@/app/globalData'
import { isRecord, listOf } from '@/app/records'
import { bareJsonType, mainServer, type Answer } from '@/app/servers'
import {
  addressCard,
  balanceCard,
  invoiceCard,
  movementCard,
  orderCard,
  rebateCard,
  taskCard,
  type LatestOrder,
} from '@/features/assistant/accountCards'
import type { Block, Choice, Reply, Saying, TalkCard } from '@/features/assistant/talk'
import { openOrderList } from '@/features/orders/lists/orderLists'
import { today } from '@/platform/clock'
import { openPage } from '@/platform/pages'

const saleType = () => String(globalData.factory?.saleType ?? '')
const dealerFields = () => {
  const { code } = globalData.dealerUser
  return { customerCodes: [code], customerCode: code }
}
const corpCode = () => globalData.factory?.code ?? ''

interface Lookup<Row> {
  request(): Promise<Answer<unknown>>
  /** Reads the records from the answer. Needed only if the answer isn't a list of records. */
  read?(res: unknown): Row[]
  card(row: Row): TalkCard
  kind: 'accounts' | 'records' | 'order'
  found: string
  /** What the assistant 小麦 says if nothing was found. If left out, she names the records by `recordsName`. */
  none?: string
  /**
   * What the records are called when 小麦 says that she has found none, for instance 余额信息. With this name, dealers who
   * fetch their goods always get this answer: nothing is looked up for them.
   */
  recordsName?: string
  /** The page that shows the same records. */
  page?: string
  /** A button under the texts `found` and `none`. */
  further?: Choice
}

/** Makes an answer of the assistant 小麦 that looks up records in the dealer's account. */
function lookup<Row extends object>(options: Lookup<Row>): Reply {
  const { request, read = listOf<Row>, card, kind, found, none, recordsName, page, further } = options
  const refusal = (): Saying => ({
    text: `小麦没有给您查询出${recordsName},小麦还可以为您做这些~`,
    blocks: [{ kind: 'menu' }],
  })
  return async () => {
    if (recordsName && saleType() === '1') return refusal()
    const answer = await request()
    if (!answer.ok) return undefined
    const cards = read(answer.res).map(card)
    const blocks: Block[] = further ? [{ kind: 'choices', choices: [further], isPassing: true }] : []
    if (cards.length) return { text: found, blocks: [{ kind, cards, page }, ...blocks, { kind: 'review' }] }
    return none ? { text: none, blocks } : refusal()
  }
}

const history = (page: string) => ({ page, further: { text: '看历史', open: () => openPage(page) } })

const balances = lookup({
  request: () =>
    mainServer.postForm('/orderAssistant/v1/balance/query', {
      ...dealerFields(),
      month: monthText(),
      corpCode: corpCode(),
    }),
  card: balanceCard,
  kind: 'accounts',
  found: '快看看本月余额吧~',
  none: '小麦没有给您查询出本月余额情况',
  recordsName: '余额信息',
  ...history('firstPages/my/mybalance/mybalance'),
})

const rebates = lookup({
  request: () =>
    mainServer.postForm('/orderAssistant/v1/balance/getRebate', {
      ...dealerFields(),
      month: getMonths(0, 1)[1],
    }),
  card: rebateCard,
  kind: 'accounts',
  found: '快看看上个月的返利情况吧',
  none: '小麦没有给您查询出上月返利情况',
  recordsName: '返利信息',
  ...history('secondPages/rebatePages/myrebate/myrebate'),
})

const movements = lookup({
  request: () =>
    mainServer.postForm('/orderAssistant/v1/balance/getBalanceDetail', {
      ...dealerFields(),
      beginDate: `${monthText()}-01`,
      endDate: dayText(),
      corpCode: corpCode(),
    }),
  card: movementCard,
  kind: 'accounts',
  found: '快看看您本月的对账单吧',
  none: '小麦没有给您查询出本月对账单情况',
  recordsName: '对账单信息',
  ...history('firstPages/my/mycheck/mycheck'),
})

const invoices = lookup({
  request: () =>
    mainServer.postJson('/orderAssistant/v1/balance/getInvoice', { ...dealerFields(), month: monthText() }),
  card: invoiceCard,
  kind: 'accounts',
  found: '快来看看本月的发票信息吧!',
  none: '小麦没有给您查询出本月的发票信息',
  ...history('firstPages/my/myinvoice/myinvoice'),
})

const latestOrder = lookup({
  request: () =>
    mainServer.postForm('/AssistantToOrder/v1/getLatestOrder', { customer: globalData.dealerUser.code }),
  read: (res): LatestOrder[] => (isRecord(res) && res.code ? [res] : []),
  card: orderCard,
  kind: 'order',
  found: '小麦已为您查询到最新的订单信息',
  none: '小麦没有查询到您最新的订单信息',
  further: { text: '看其他', log: '跳转到订单列表', open: () => openOrderList('0') },
})

const addresses = lookup({
  request: () =>
    mainServer.get('/orderAssistant/v1/addressLists', { code: globalData.dealerUser.code }, bareJsonType),
  card: addressCard,
  kind: 'records',
  found: '小麦已为您查询出地址信息!',
  recordsName: '地址信息',
  page: 'firstPages/my/myaddress/myaddress',
})

/** The dealer's sales tasks of a month, or of this month if `month` is left out. Month 00 stands for the whole year. */
const tasksOf = (texts: { found: string; none: string; recordsName?: string }, month?: string) =>
  lookup({
    request: () =>
      mainServer.postJson('/product/v1/getSalesTask', {
        code: globalData.dealerUser.code,
        month: month ?? monthText(),
      }),
    card: taskCard,
    kind: 'records',
    further: { text: '看历史', says: askForMonth },
    ...texts,
  })

const tasks = tasksOf({
  found: '快来看看本月的任务吧！',
  none: '小麦没有查询到您的本月任务,看看历史任务吧!',
  recordsName: '任务信息',
})

function monthChoice(number: number): Choice {
  const month = `${today().getFullYear()}-${String(number).padStart(2, '0')}`
  const name = number ? month : '全年'
  const texts = {
    found: `快来看看${name}月的任务吧！`,
    none: `小麦没有查询到${name}月任务,看看历史任务吧!`,
  }
  return { text: number ? `${number}月` : name, log: '发送月份', says: tasksOf(texts, month) }
}

function askForMonth(): Saying {
  const choices = Array.from({ length: 13 }, (_, number) => monthChoice(number))
  return { text: '您要查看几月份的任务呢？', blocks: [{ kind: 'choices', choices, isPassing: true }] }
}

/** What the assistant 小麦 can look up in the dealer's account. */
export const account = {
  balances,
  rebates,
  movements,
  invoices,
  latestOrder,
  addresses,
  tasks,
}
