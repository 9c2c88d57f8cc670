import { dial } from '@/app/dial'
import { globalData } from '@/app/globalData'
import { account } from '@/features/assistant/accountReplies'
import {
  boughtBefore,
  classesOfGoods,
  favourites,
  goodsQuestion,
  namedClass,
  newGoods,
} from '@/features/assistant/goodsReplies'
import type { Reply } from '@/features/assistant/talk'
import { openPage } from '@/platform/pages'

const link =
  (text: string, page: string): Reply =>
  () => ({ text, open: () => openPage(page) })

const licence = link('点击我查看证照详细信息,还可以预览和下载哦~', 'firstPages/my/mylicence/mylicence')

const rank: Reply = async (_, { known, loadRank }) => {
  if (await loadRank()) return undefined
  if (!known.rank) return { text: '您还没有排名信息,要加油哦~' }
  return {
    text: `小麦查询到您当前排名为${known.rank}已超过${known.rankPercentage}的合伙人!`,
    blocks: [{ kind: 'review' }],
  }
}

const asTold: Reply = ({ answer }) => ({ text: answer, blocks: [{ kind: 'review' }] })

const withNumber: Reply = ({ answer, keyword }) => ({
  text: answer,
  blocks: [{ kind: 'review' }],
  open: keyword ? () => dial(keyword) : undefined,
})

/**
 * How the assistant 小麦 reacts to each type of answer that the service sends. Types are texts. A number, such as 1,
 * counts as an unknown type.
 */
const answerTypes = new Map<unknown, Reply>([
  ['1', account.balances],
  ['2', account.rebates],
  ['3', link('点击我跳转到购物车', 'pages/shopcart/shopcart')],
  ['4', favourites],
  ['5', goodsQuestion],
  ['6', account.latestOrder],
  ['7', classesOfGoods],
  ['8', rank],
  ['9', account.tasks],
  ['11', newGoods],
  ['12', account.latestOrder],
  ['13', account.invoices],
  ['14', account.movements],
  ['15', account.addresses],
  ['16', namedClass],
  ['17', boughtBefore],
  ['18', withNumber],
  ['19', licence],
  ['20', asTold],
])

export const replyTo = (answertype: unknown) => answerTypes.get(answertype) ?? goodsQuestion

export interface Topic {
  label: string
  /** The picture's path below `settings.imgUrlPrefix`. */
  picture: string
  isHot?: boolean
  says: Reply
  /** The topic shows only for factories that deliver goods without a monthly plan. */
  isDeliveredOnly?: boolean
}

const topics: Topic[] = [
  { label: '证照', picture: 'user/zhengzhao.png', isHot: true, says: licence },
  { label: '返利', picture: 'assistant/rebate.png', says: account.rebates, isDeliveredOnly: true },
  {
    label: '任务',
    picture: 'assistant/task.png',
    isHot: true,
    says: account.tasks,
    isDeliveredOnly: true,
  },
  { label: '余额', picture: 'assistant/balance.png', says: account.balances },
  { label: '发票', picture: 'user/invoice.png', says: account.invoices },
  { label: '订单', picture: 'user/unapprove.png', says: account.latestOrder },
]

/** The topics for the current factory. The dealer can ask about them by a tap, without typing. */
export function currentTopics(): Topic[] {
  const isDelivered = ['', '0'].includes(String(globalData.factory?.saleType ?? ''))
  return topics.filter(({ isDeliveredOnly }) => isDelivered || !isDeliveredOnly)
}
