/*
 * Sorts a question into a numbered type by fixed patterns and returns the type with the goods that
 * the question names. Two of the types also carry a written answer. The sorting keeps no state;
 * the routes around it add a running question id and data from `world`. Questions go to the visit
 * server, the figures and the latest order to the main one.
 */
import { formOf, ok } from './answers'
import { codeOf } from './orderLists'
import type { Servers } from './servers'
import { tasksOf } from './tasks'
import type { World } from './world'

/** The types of questions, by the words in them. The first pattern that fits decides. */
const types: [RegExp, string][] = [
  [/余额/, '1'],
  [/返利/, '2'],
  [/购物车/, '3'],
  [/收藏/, '4'],
  [/子分类/, '16'],
  [/分类/, '7'],
  [/排名/, '8'],
  [/任务/, '9'],
  [/新品/, '11'],
  [/发票/, '13'],
  [/对账/, '14'],
  [/地址/, '15'],
  [/买过/, '17'],
  [/电话|业务员/, '18'],
  [/证照/, '19'],
  [/订单/, '6'],
  [/你好|谢谢/, '20'],
]

/**
 * Matches come out in this order, not in that of the question: "挂面和鸡蛋" gives 鸡蛋, then 挂面.
 */
const goodsWords = ['全麦', '鸡蛋', '荞麦', '特一粉', '面粉', '挂面', '面片', '麸皮', '围裙']

/** Reads the type of a question and the goods in it. A question may begin with its type: "16挂面" has type 16. */
function typeAndWords(question: string): [type: string, words: string[]] {
  const [, number, rest] = /^(\d*)(.*)$/.exec(question)!
  const words = goodsWords.filter((word) => rest.includes(word))
  if (number) return [number, words]
  // The order of `types` matters: 子分类 contains 分类 and must be tried first to get 16 instead of 7.
  // Likewise, a question with both 发票 and 订单 gets 13.
  const type = types.find(([pattern]) => pattern.test(rest))?.[1]
  // Type 5 is for whatever no pattern fits. If no known goods occur either, the whole text is the
  // one word: "酱油" gives 5 and 酱油.
  return type ? [type, words] : ['5', words.length ? words : [rest]]
}

const salesman = '/dev/my/data/v1/merchant/wechat/salesman'

/** The assistant that answers the dealer's questions, and the data that the app shows only beside these answers. */
export function assistantRoutes({ main, visit }: Servers, world: World) {
  // Counts for as long as these routes live, so the ids run q-1, q-2 and so on.
  let questions = 0

  visit.post(`${salesman}/cusroobtQuestion`, async (context) => {
    const { question = '' } = await formOf(context)
    const [answertype, words] = typeAndWords(question)
    const answers: Record<string, { answer: string; answervalue?: string[] }> = {
      '18': {
        answer: `您的业务员是${world.salesman?.salesmanName}，点击我拨打电话`,
        answervalue: [String(world.salesman?.salesmanPhone ?? '')],
      },
      '20': { answer: '您好，我是小麦。余额、发票、订单，都可以问我。' },
    }
    // The spread comes last so that type 18 can replace the words with the telephone number. Type
    // 20 keeps the words, and other types add nothing.
    return ok(context, {
      answertype,
      answervalue: words,
      questionId: `q-${++questions}`,
      ...answers[answertype],
    })
  })
  visit.post(`${salesman}/cusroobtReview`, (context) => ok(context))
  visit.get(`${salesman}/cusroobtAnswer`, (context) =>
    ok(context, [
      { question: '怎样查看本月余额', answer: '点击下方的余额，或直接输入“余额”' },
      { question: '发票多久可以开税票', answer: '发货后60天内，在我的发票中申请' },
      { question: '怎样修改收货地址', answer: '在我的-收货地址中修改，下一个订单起生效' },
    ]),
  )

  main.get('/orderAssistant/v1/index', (context) =>
    ok(context, {
      rank: 12,
      rankPercentage: '86%',
      orderNum: world.orders.filter(({ state }) => state === 2).length,
    }),
  )
  main.get('/miniprogram/v1/inventory/getServeCount', (context) => ok(context, 2))
  main.post('/product/v1/getSalesTask', async (context) => {
    const { month } = await context.req.json()
    return ok(context, tasksOf(month))
  })
  main.post('/AssistantToOrder/v1/getLatestOrder', (context) => {
    // Sorts a copy, since `sort` would reorder the world's own list. Comparing dates as text finds
    // the newest only if they run from year to smallest unit with fixed widths.
    const [latest] = [...world.orders].sort((one, other) => other.createDate.localeCompare(one.createDate))
    if (!latest) return ok(context, { code: '' })
    return ok(context, {
      code: codeOf(latest),
      temt: latest.createDate,
      orderType: latest.order.address ? '配送订单' : '自提订单',
    })
  })
}
