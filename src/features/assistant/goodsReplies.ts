import { globalData } from '@/app/globalData'
import { listOf } from '@/app/records'
import { usePageLog } from '@/app/remoteLog'
import { bareJsonType, mainServer } from '@/app/servers'
import { goodsFound } from '@/features/assistant/goodsFound'
import type { Block, Choice, Question, Reply, Saying } from '@/features/assistant/talk'
import type { Knowledge } from '@/features/assistant/useKnowledge'
import { factoryFields } from '@/features/goods/goodsLists'
import { all, type GoodsCategory } from '@/features/goods/useGoodsClasses'
import type { Fields } from '@/platform/http'

const log = usePageLog('智能助理')

/**
 * For these classes of goods the assistant 小麦 shows the goods at once. For others she first asks whether the dealer
 * wants to see the goods or the classes below.
 */
const directClasses = ['礼盒产品', 'dade', '宣传品']

/** An answer of the assistant 小麦 with a button for each class of goods. Undefined if the classes can't be loaded. */
async function withClasses(
  text: string,
  { known, loadClasses }: Knowledge,
  choice: (goodsClass: GoodsCategory) => Choice,
  isPassing: boolean,
): Promise<Saying | undefined> {
  if (await loadClasses()) return undefined
  return { text, blocks: [{ kind: 'choices', choices: known.firstLevel.map(choice), isPassing }] }
}

interface GoodsSearch {
  path?: string
  fields(question: Question): Fields
  log?: string
  found: string | ((question: Question) => string)
  none: string | ((question: Question) => string)
}

/** An answer with the goods that were found. If there are none, the dealer can choose a class of goods instead. */
function goodsSearch({
  path = '/product/v1/newgoods/list',
  fields,
  log: action,
  found,
  none,
}: GoodsSearch): Reply {
  return async (question, knowledge) => {
    log(action)
    const say = (text: typeof found) => (typeof text === 'string' ? text : text(question))
    const goods = goodsFound(path, fields(question))
    await goods.list.reload()
    if (goods.list.isFailed) return undefined
    if (!goods.list.rows.length) return withClasses(say(none), knowledge, goodsChoice, true)
    return { text: say(found), blocks: [{ kind: 'goods', goods }, { kind: 'review' }] }
  }
}

function searchFields() {
  const { phone, ...fields } = factoryFields()
  return fields
}

const goodsInQuestion = goodsSearch({
  fields: ({ keyword }) => ({ ...searchFields(), keyword }),
  found: ({ text }) => `快看看小麦为您查询的与${text}相关的商品吧`,
  none: ({ text }) => `抱歉小麦没有找到与${text}相关商品,试试选择分类吧`,
})

export const newGoods = goodsSearch({
  fields: ({ keyword }) => ({ ...factoryFields(), keyword, newest: '1' }),
  log: '加载新品',
  found: '快来看看小麦为您挑选的新品吧!',
  none: '抱歉小麦没有给您查到新品,点分类看看有哪些商品吧~',
})

export const boughtBefore = goodsSearch({
  path: '/product/v1/goods/history',
  fields({ keyword }) {
    const { customerCode, pageSize, factoryCode } = factoryFields()
    return { customerCode, pageSize, keyword, factoryCode }
  },
  found: '快来看看我为您查询出的历史购买商品吧!',
  none: '抱歉小麦没有给您查到历史购买商品,点分类看看有哪些商品吧~',
})

export const favourites = goodsSearch({
  path: '/orderAssistant/v1/favorite/goodsList',
  fields() {
    const { customerCode, pageSize, factoryCode, saleType } = factoryFields()
    return { customerCode, pageSize, factoryCode, saleType }
  },
  found: '快来看看收藏了哪些好东西吧!',
  none: '抱歉小麦没有给您查到收藏的商品,点分类看看有哪些商品吧~',
})

const goodsOfClass = ({ code }: Partial<GoodsCategory>) =>
  goodsSearch({
    fields: () => ({ ...searchFields(), keyword: '', pkMarbasclassCode: code }),
    log: '根据分类查询商品',
    found: '小麦已为您查询出此分类下的商品',
    none: '抱歉小麦没有相关商品,试试选择其他分类吧',
  })

const goodsChoice = (goodsClass: GoodsCategory): Choice => ({
  text: goodsClass.name,
  log: '根据分类查询商品',
  says: goodsOfClass(goodsClass),
})

const menu: Block = { kind: 'menu' }

/** An answer with the classes below a class. A first button shows all goods of the class. */
const classesBelow =
  ({ code }: Partial<GoodsCategory>): Reply =>
  async () => {
    const answer = await mainServer.get<{ secondMap?: unknown }>(
      '/product/v1/classify/secondLevel',
      {
        oneLevelCode: code,
        factoryCode: globalData.factory?.code ?? '',
        customerCode: globalData.dealerUser.code,
      },
      bareJsonType,
    )
    if (!answer.ok) return undefined
    const classes = listOf<GoodsCategory>(answer.res?.secondMap)
    if (!classes.length) {
      return { text: '抱歉小麦没有查到此分类下的子分类,您可以点击其他分类查看~', blocks: [menu] }
    }
    const choices = [{ code: code ?? '', name: all }, ...classes].map(goodsChoice)
    return { text: '小麦已为您查询出此分类下的子分类', blocks: [{ kind: 'choices', choices }] }
  }

const isDirect = ({ name = '' }: Partial<GoodsCategory>) => directClasses.includes(name)

/** Shows the goods of a class, and notes in the operation log that the dealer has chosen this class. */
const chosenGoods =
  (goodsClass: Partial<GoodsCategory>): Reply =>
  (...asked) => {
    log('根据子分类查询商品')
    return goodsOfClass(goodsClass)(...asked)
  }

function exploreClass(goodsClass: GoodsCategory): Reply {
  if (isDirect(goodsClass)) return chosenGoods(goodsClass)
  const choices: Choice[] = [
    { text: '子分类', log: '根据分类查询子分类', says: classesBelow(goodsClass) },
    { text: '查商品', says: chosenGoods(goodsClass) },
  ]
  return () => ({
    text: '您要查询此分类下的子分类还是商品?',
    blocks: [{ kind: 'choices', choices }],
  })
}

/** Offers every class of goods to browse. */
export const classesOfGoods: Reply = (_, knowledge) =>
  withClasses(
    '小麦已为您查询出所有商品分类~',
    knowledge,
    (goodsClass) => ({
      text: goodsClass.name,
      log: '选择分类进一步选择是查询子分类还是商品',
      says: exploreClass(goodsClass),
    }),
    false,
  )

/** Finds the class that the dealer has named. Shows the classes below it or, for some classes, its goods. */
export const namedClass: Reply = async (question, knowledge) => {
  log('直接查询二级分类')
  if (await knowledge.loadClasses()) return undefined
  const goodsClass =
    knowledge.known.firstLevel.find(({ name }) => String(name).includes(question.keyword)) ?? {}
  return (isDirect(goodsClass) ? chosenGoods(goodsClass) : classesBelow(goodsClass))(question, knowledge)
}

const askedWhetherToBuy = '询问是否购买商品'

/** If the assistant 小麦 knows no other answer, she asks whether the dealer wants to buy goods. */
export const goodsQuestion: Reply = ({ text }) => ({
  text: `您是否想买和${text}相关的商品？`,
  blocks: [
    {
      kind: 'choices',
      isPassing: true,
      choices: [
        { text: '是的', log: askedWhetherToBuy, says: goodsInQuestion },
        {
          text: '不是',
          log: askedWhetherToBuy,
          says: () => ({ text: '小麦还可以为您做这些~', blocks: [menu] }),
        },
      ],
    },
  ],
})
