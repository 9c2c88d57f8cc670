/*
 * Answers the requests for goods lists, class menus, search history, favourites and the cart out
 * of one shared `world` object. Routes that look up goods go through `asked`, which applies the
 * filters of `isAskedFor` to `world.goods`. Some handlers change `world` in place: a favourite is
 * marked on the goods object itself, a cart line is merged or added, a search renews the history.
 * What one request stores is what later ones read.
 */
import type { Hono } from 'hono'
import { ok, pageOf, refuse } from './answers'
import { factoriesOf } from './factories'
import { goodsClasses, type Goods } from './goodsData'
import type { World } from './world'

type Query = Record<string, string>

/**
 * The package codes are no prefix of a goods code. They come back as `pkMarbasclassCode`, and
 * `isAskedFor` compares them with the result of `packageOf`.
 */
const largePackage = { code: '020198', name: '大包装' }
const smallPackage = { code: '020199', name: '小包装' }

/** The class of a flour by the size of its package. Other goods have no such class. */
function packageOf(goods: Goods) {
  if (!goods.code.startsWith('0201')) return undefined
  // 20 itself counts as large: a flour of 25 kg is large, one of 10 kg small.
  return goods.measRate >= 20 ? largePackage : smallPackage
}

/** Whether a goods item passes the filters of a list request. An empty filter lets every item pass. */
function isAskedFor(goods: Goods, query: Query): boolean {
  const { factoryCode, keyword, pkMarbasclassCode, category, newest, lowPrice, highPrice } = query
  const texts = [goods.name, goods.materialSpec, goods.materialBarcode, goods.code]
  // Undefined outside the flours, so other goods match neither a package code nor a `category`
  // such as 大包装面粉.
  const packed = packageOf(goods)
  return (
    (!factoryCode || factoriesOf(factoryCode).includes(goods.factoryCode)) &&
    (!keyword || texts.some((text) => text?.includes(keyword))) &&
    (!pkMarbasclassCode || goods.code.startsWith(pkMarbasclassCode) || packed?.code === pkMarbasclassCode) &&
    (!category || category === `${packed?.name}面粉`) &&
    (!newest || goods.newest === Number(newest)) &&
    (!lowPrice || goods.listingPrice >= Number(lowPrice)) &&
    (!highPrice || goods.listingPrice <= Number(highPrice))
  )
}

const nameTag = (word: string) => ({
  label_name: word,
  keyword: word,
  type: 'material',
  field: 'name',
  field_matching: 'like',
})
const orderedTag = { ...nameTag('买过的'), keyword: '', type: 'history_material' }

/** The tags with which the dealer narrows down a class of goods, in one or two rows. */
const tags: Record<string, (typeof orderedTag)[][]> = {
  '0201': [
    [orderedTag, ...['馒头', '饺子', '面包', '拉面', '蛋糕'].map(nameTag)],
    ['高筋', '中筋', '低筋'].map(nameTag),
  ],
  '0202': [[orderedTag, ...['宽面', '细面', '龙须'].map(nameTag)]],
  '0203': [[orderedTag, ...['手擀', '西红柿', '烩面'].map(nameTag)]],
}

/**
 * The second argument is either an entry of `tags` or the query of a tag request, since both carry
 * `type` and `keyword`. For the ordered tag the keyword is ignored.
 */
const hasTag = (goods: Goods, { type, keyword }: Query) =>
  type === 'history_material' ? goods.isOrdered : goods.name.includes(keyword)

/** The catalog asks for classes under the first path, the goods chooser of an order and the assistant under the second. */
const classPaths = (level: string) => [`/product/v1/classify/${level}New`, `/product/v1/classify/${level}`]

/** Goods, their classes and searches, the dealer's favourites, and what he puts into the cart. */
export function goodsRoutes(main: Hono, world: World) {
  const asked = (query: Query) => world.goods.filter((goods) => isAskedFor(goods, query))
  // Passes on the factory alone, so that other fields of a query or body can't hide the item.
  const find = ({ goodsCode, factoryCode }: Query) =>
    asked({ factoryCode }).find((goods) => goods.code === goodsCode)
  const missing = '商品不存在或已下架'

  main.get('/product/v1/newgoods/list', (context) => {
    const query = context.req.query()
    const { keyword, pageNo } = query
    // Paging on does not count as a new search. The set keeps the first occurrence, so a repeated
    // word moves to the front: b after [a, b] gives [b, a]. Beyond 20 words the oldest drop out.
    if (keyword && pageNo === '1') world.searches = [...new Set([keyword, ...world.searches])].slice(0, 20)
    return ok(context, pageOf(asked(query), query))
  })
  main.on('GET', ['/product/v1/goods/historynew', '/product/v1/goods/history'], (context) => {
    const query = context.req.query()
    const ordered = asked(query).filter((goods) => goods.isOrdered)
    return ok(context, pageOf(ordered, query))
  })
  main.get('/product/v1/goods/tag/list', (context) => {
    const query = context.req.query()
    // Two texts are at work: `name` replaces the keyword in `asked`, while the query's own
    // `keyword` is the word of the tag that `hasTag` looks for.
    const tagged = asked({ ...query, keyword: query.name }).filter((goods) => hasTag(goods, query))
    return ok(context, pageOf(tagged, query))
  })
  main.get('/product/v1/goods/details', (context) => {
    const goods = find(context.req.query())
    return goods ? ok(context, goods) : refuse(context, missing)
  })

  main.on('GET', classPaths('firstLevel'), (context) => {
    const { factoryCode } = context.req.query()
    const sold = goodsClasses.filter(({ code }) => asked({ factoryCode, pkMarbasclassCode: code }).length)
    return ok(context, { firstLevel: sold.map(({ code, name }) => ({ code, name })) })
  })
  main.on('GET', classPaths('secondLevel'), (context) => {
    const { oneLevelCode, factoryCode } = context.req.query()
    const kinds = goodsClasses.find(({ code }) => code === oneLevelCode)?.kinds ?? []
    const sold = kinds.filter(({ code }) => asked({ factoryCode, pkMarbasclassCode: code }).length)
    const secondMap = sold.map((kind) => ({
      ...kind,
      id: kind.code,
      pkMarbasclass: `pk-${kind.code}`,
      pkParent: `pk-${oneLevelCode}`,
    }))
    return ok(context, { secondMap })
  })
  main.post('/product/v1/classify/secondLevelBigOrSmallPackage', (context) =>
    ok(context, [largePackage, smallPackage]),
  )
  main.get('/product/v1/classify/thirdLevel', (context) => {
    const { oneLevelCode, secondLevelCode, factoryCode } = context.req.query()
    // `||` also falls back to the first level when the second is an empty string. A package code
    // such as 020198 is cut to 0201 below and still finds the flour tags.
    const pkMarbasclassCode = secondLevelCode || oneLevelCode
    const goods = asked({ factoryCode, pkMarbasclassCode })
    // A tag stays if at least one item of the class bears it. Classes with one row, or with no
    // tags, leave `thirdMapLeval` undefined.
    const [thirdMap, thirdMapLeval] = (tags[pkMarbasclassCode.slice(0, 4)] ?? [[]]).map((row) =>
      row.filter((tag) => goods.some((one) => hasTag(one, tag))),
    )
    return ok(context, { thirdMap, thirdMapLeval })
  })

  main.get('/product/v1/goods/record', (context) => ok(context, world.searches))
  main.post('/product/v1/goods/delete', (context) => {
    world.searches = []
    return ok(context)
  })

  main.post('/orderAssistant/v1/favorite/insert', async (context) => {
    const goods = find(await context.req.json())
    if (!goods) return refuse(context, missing)
    goods.favoriteGoodsCode = '1'
    return ok(context)
  })
  main.post('/orderAssistant/v1/favorite/delete', async (context) => {
    const { goodsCodes, factoryCode } = await context.req.json()
    // `sold` holds the objects of `world.goods`, not copies, so the filter in the answer already
    // sees the marks cleared in the loop.
    const sold = asked({ factoryCode })
    for (const goods of sold) if (goodsCodes.includes(goods.code)) goods.favoriteGoodsCode = '0'
    return ok(
      context,
      sold.filter((goods) => goods.favoriteGoodsCode === '1'),
    )
  })

  // The goods pages write the path with two slashes, the home tab with one.
  for (const path of ['/orderAssistant/v1/cart/insert', '/orderAssistant/v1//cart/insert']) {
    main.post(path, async (context) => {
      const { goodsNum, ...wanted } = await context.req.json()
      const goods = find(wanted)
      if (!goods) return refuse(context, missing)
      // Written as a negation so that a missing or non-numeric count is refused too; `goodsNum <=
      // 0` would let it through.
      if (!(goodsNum > 0)) return refuse(context, '商品数量不正确')
      const { code: goodsCode } = goods
      const { factoryCode } = wanted
      const line = world.cart.find((one) => one.goodsCode === goodsCode && one.factoryCode === factoryCode)
      // `Number` keeps a count sent as text from being joined on: 2 and "3" make 5, not 23.
      if (line) line.goodsNum += Number(goodsNum)
      else world.cart.push({ goodsCode, factoryCode, goodsNum: Number(goodsNum) })
      return ok(context)
    })
  }

  main.get('/miniprogram/v1/inventory/getServe', (context) =>
    ok(context, [
      { serveCode: 1, serveName: '库存上报', imgurl: '/sample/images/service/stock.png' },
      { serveCode: 2, serveName: '厂家证照', imgurl: '' },
    ]),
  )
}
