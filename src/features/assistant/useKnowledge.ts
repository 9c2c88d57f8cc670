import { reactive } from 'vue'
import { globalData } from '@/app/globalData'
import { loadOnce } from '@/app/loadOnce'
import { listOf, recordOf } from '@/app/records'
import { usePageLog } from '@/app/remoteLog'
import { bareJsonType, mainServer, showFailure, visitServer } from '@/app/servers'
import { textOf } from '@/features/assistant/talk'
import type { GoodsCategory } from '@/features/goods/useGoodsClasses'

interface QuestionAnswerPair {
  question: string
  answer: string
}

const countOf = (value: unknown) => Number(textOf(value)) || 0

async function askForRank(customerCode?: string) {
  const answer = await mainServer.get('/orderAssistant/v1/index', { customerCode })
  return answer.ok ? { ...answer, res: recordOf(answer.res) } : answer
}

async function askForClasses(customerCode?: string) {
  const path = '/product/v1/classify/firstLevel'
  const answer = await mainServer.get<{ firstLevel?: unknown }>(path, { customerCode }, bareJsonType)
  return answer.ok ? { ...answer, res: listOf<GoodsCategory>(answer.res?.firstLevel) } : answer
}

/**
 * What the assistant 小麦 loads when her page opens. `loadRank` and `loadClasses` load the rank and the classes of goods
 * if they aren't known yet. If that fails, they return the failed answer.
 */
export function useKnowledge() {
  const log = usePageLog('智能助理')
  const { code, staffUser } = globalData.dealerUser

  const known = reactive({
    /** The dealer's rank among all dealers, and the share of dealers who rank below him. */
    rank: '',
    rankPercentage: '',
    /** How many orders wait for their shipment, and how many services the dealer can use. */
    orderNum: 0,
    serviceNum: 0,
    /** False while the two numbers are loading. If they can't be loaded, they stay 0. */
    areNumbersKnown: false,
    questionAnswerList: [] as QuestionAnswerPair[],
    firstLevel: [] as GoodsCategory[],
  })

  const loadRank = loadOnce(
    () => askForRank(code),
    ({ rank, rankPercentage, orderNum }) => {
      known.rank = textOf(rank)
      known.rankPercentage = textOf(rankPercentage)
      known.orderNum = countOf(orderNum)
    },
  )
  const loadClasses = loadOnce(
    () => askForClasses(code),
    (classes) => (known.firstLevel = classes),
  )

  async function loadPairs() {
    const path = '/dev/my/data/v1/merchant/wechat/salesman/cusroobtAnswer'
    const answer = await visitServer.get(path, { openId: staffUser })
    if (answer.ok) known.questionAnswerList = listOf(answer.res)
  }
  async function loadServiceCount() {
    const answer = await mainServer.get('/miniprogram/v1/inventory/getServeCount')
    if (answer.ok) known.serviceNum = countOf(answer.res)
  }

  async function load() {
    log('加载排名信息')
    void Promise.all([loadRank(), loadServiceCount()]).then(() => (known.areNumbersKnown = true))
    void loadPairs()
    log('初始化商品类型')
    const refusal = await loadClasses()
    if (refusal) showFailure(refusal, '请求出错', { ms: 1500, lost: false })
  }

  return { known, load, loadRank, loadClasses }
}

export type Knowledge = ReturnType<typeof useKnowledge>
