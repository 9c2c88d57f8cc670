/*
 * Invents retail shops with their orders and browsings, and serves lists, totals and spreadsheets
 * worked out from them. `sampleRetail` builds the data, in which orders and browsings point to the
 * shop and goods objects themselves, so the routes can match shops by identity. `shopRoutes` takes
 * `retail` from the world once and filters its arrays afresh on each request. `browsingRoutes`
 * adds the lists about a single shop.
 */
import type { Hono } from 'hono'
import { addDays, dayText, parseDay } from '@/app/dates'
import { halfUp } from '@/app/money'
import { formOf, ok, pageOf, refuse } from './answers'
import type { Goods } from './goodsData'
import { groupedBy } from './groupedBy'
import type { World } from './world'

interface Shop {
  id: string
  openId: string
  name: string
  tel: string
  address: string
  wxPhoto: string
}

interface Order {
  shop: Shop
  goods: Goods
  day: string
  count: number
  isGift: boolean
  memo: string
}

/** The retail shops that the dealer sells to, their orders, and the goods that they have looked at. */
export interface Retail {
  shops: Shop[]
  orders: Order[]
  /** Which goods the shops have looked at. For each shop, the latest comes first. */
  browsings: { shop: Shop; goods: Goods; day: string }[]
}

const streets = ['中山路', '裕华路', '和平路', '建设大街', '槐安路', '体育大街']
const kinds = ['便民超市', '粮油店', '面馆', '早餐铺', '馒头房', '副食店']
const owners = ['老李', '红梅', '福源', '三和', '惠民', '鑫旺']

function sampleShop(at: number): Shop {
  // The owner follows the column and the kind shifts with the row, so the first 36 positions give
  // different names. For `at` 7, row and column are both 1, which gives 红梅面馆 with id 808 and house
  // number 33.
  const [row, column] = [Math.floor(at / 6), at % 6]
  return {
    id: String(801 + at),
    openId: `shop-openid-${801 + at}`,
    name: owners[column] + kinds[(row + column) % 6],
    tel: `1380311${String(2200 + at * 7)}`,
    address: `石家庄市长安区${streets[(row * 2 + column) % 6]}${12 + at * 3}号`,
    wxPhoto: at % 3 ? '' : '/sample/images/default_user.png',
  }
}

const grades = [
  ['黄金', 'gold-tag'],
  ['白银', 'silver-tag'],
  ['青铜', 'bronze-tag'],
]

/** How many shops have ordered. The others have only looked at goods. */
const SHOPS_WITH_ORDERS = 18

/** The first shop has two pages of orders. The other shops that have ordered have one order each. */
export function sampleRetail(goods: Goods[]): Retail {
  const shops = Array.from({ length: SHOPS_WITH_ORDERS + 17 }, (_, at) => sampleShop(at))
  const dayBack = (days: number) => dayText(addDays(parseDay(), -days))
  // `at` picks everything but the shop and the day. Counts run 2, 5, 8, 11 and start again, one
  // order in five is a gift, and one in four has a memo. `goods` needs at least seven entries,
  // because the browsings below use indexes 0 to 6.
  const order = (shop: Shop, at: number, days: number): Order => ({
    shop,
    goods: goods[at % 5],
    day: dayBack(days),
    count: 2 + (at % 4) * 3,
    isGift: at % 5 === 3,
    memo: at % 4 ? '' : '请送到后门，上午十点前到',
  })
  // Nine of the first shop's eleven orders fall on day 0 and two lie 29 and 30 days back, so a
  // date range can split them. The other shops' orders go back 0 to 16 days. The first shop gets
  // 17 browsings and the others 1 to 4, never none, because `potentialShop` reads the first one.
  const [first, ...others] = shops.slice(0, SHOPS_WITH_ORDERS)
  return {
    shops,
    orders: [
      ...Array.from({ length: 11 }, (_, at) => order(first, at, at < 9 ? 0 : 20 + at)),
      ...others.map((shop, at) => order(shop, at, at)),
    ],
    browsings: shops.flatMap((shop, at) =>
      Array.from({ length: at ? 1 + (at % 4) : 17 }, (_, view) => ({
        shop,
        goods: goods[(at + view) % 7],
        day: dayBack(view),
      })),
    ),
  }
}

/**
 * A gift adds no money, but it still counts as an order and in the sums of `count`.
 */
const moneyOf = ({ goods, count, isGift }: Order) => (isGift ? 0 : goods.price * count)
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)
const kindsIn = (rows: { goods: Goods }[]) => new Set(rows.map(({ goods }) => goods.code)).size

/** What the dealer's retail shops order and look at. */
export function shopRoutes(main: Hono, world: World) {
  const { retail } = world
  const ordersOf = (shop: Shop) => retail.orders.filter((order) => order.shop === shop)
  const browsingsOf = (shop: Shop) => retail.browsings.filter((browsing) => browsing.shop === shop)
  const trading = () => retail.shops.filter((shop) => ordersOf(shop).length)
  const potential = () => retail.shops.filter((shop) => !ordersOf(shop).length)
  const facts = ({ openId, name, tel, address, wxPhoto }: Shop) => ({ openId, name, tel, address, wxPhoto })

  // `at` is the position among all trading shops, because the map runs before `pageOf`. A shop
  // therefore keeps its grade whichever page it lands on.
  const tradingRecord = (shop: Shop, at: number) => {
    // The closing ratio below is orders per browsing in whole percent. The first sample shop has
    // 11 orders and 17 browsings, 64.7, so it shows 65%. With orders but no browsings the division
    // gives Infinity, which the cap turns into 100%.
    const [orders, browsings] = [ordersOf(shop), browsingsOf(shop)]
    const [danGradingName, danGradingCss] = grades[at % 3]
    return {
      ...facts(shop),
      userId: shop.id,
      danGradingName,
      danGradingCss,
      orderQuantity: orders.length,
      totalPrice: halfUp(sum(orders.map(moneyOf)), 2),
      kind: kindsIn(orders),
      browseQuantity: browsings.length,
      browseKind: kindsIn(browsings),
      closingRatio: `${Math.min(100, Math.round((orders.length / browsings.length) * 100))}%`,
    }
  }
  const potentialShop = (shop: Shop) => {
    const browsings = browsingsOf(shop)
    // Relies on the latest browsing standing first. The destructuring throws on an empty list, so
    // a shop without orders must have at least one browsing.
    const [{ goods }] = browsings
    return {
      ...facts(shop),
      browseQuantity: browsings.length,
      kinds: kindsIn(browsings),
      goodName: goods.name,
      goodCode: goods.code,
    }
  }
  main.get('/storeorder/tradingrecord', (context) =>
    ok(context, pageOf(trading().map(tradingRecord), context.req.query()).rows),
  )
  main.get('/storeorder/potentialstores', (context) =>
    ok(context, pageOf(potential().map(potentialShop), context.req.query()).rows),
  )

  main.get('/storeorder/user', (context) =>
    ok(
      context,
      trading().map(({ id, name, tel, address }) => ({ id: Number(id), name, tel, address })),
    ),
  )
  main.get('/storeorder/goods', (context) =>
    ok(
      context,
      groupedBy(retail.orders, ({ goods }) => goods.code).map(([, [{ goods }]]) => ({
        goodCode: goods.code,
        goodName: goods.name,
        imgUrl: goods.imgUrl,
        materialspec: goods.materialSpec,
        materialbarcode: goods.materialBarcode,
      })),
    ),
  )

  // A shop id wins over a goods code if both are sent. Days are compared as text, so the bounds
  // must be written in the same form as `day`. Both bounds are included, and an undefined one
  // matches no order.
  const asked = ({ myserStoresId, materialCode, startDate, endDate }: Record<string, string>) =>
    retail.orders.filter(
      ({ shop, goods, day }) =>
        (myserStoresId ? shop.id === myserStoresId : goods.code === materialCode) &&
        day >= startDate &&
        day <= endDate,
    )
  main.get('/storeorder/buyhistory', (context) => {
    // Both sums cover all the orders found, not just the page in `orderList`, so they stay the
    // same from page to page.
    const orders = asked(context.req.query())
    return ok(context, {
      orderList: pageOf(orders.map(lineOf), context.req.query()).rows,
      sum: sum(orders.map(({ count }) => count)),
      sumMoney: halfUp(sum(orders.map(moneyOf)), 2),
    })
  })

  // Exported tables stay in memory, and a table's index is its file name. Entries must not be
  // removed or reordered, or links already given out would open another table.
  const sheets: string[] = []
  for (const name of ['exportPosterInfoStore', 'exportPosterInfoGoods']) {
    main.post(`/poster/${name}`, async (context) => {
      const form = await formOf(context)
      const rows = asked(form)
        .map(lineOf)
        .map((line) => [
          line.purchaseDate,
          line.myStoresUserName,
          line.goodName,
          line.assistNum,
          line.totalPrice,
        ])
      const table = rows.map((cells) => `<tr>${cells.map((cell) => `<td>${cell}`).join('')}`).join('')
      const head = `${form.storeName ?? form.goodsName} ${form.startDate} - ${form.endDate}`
      // `push` returns the new length, so the first sheet gets 0. Relative to
      // `/poster/exportPosterInfoStore`, `./sheets/0.xls` becomes `/poster/sheets/0.xls`, and
      // there `parseInt` reads the 0 and ignores the ending.
      const at = sheets.push(`<meta charset="utf-8"><table><caption>${head}${table}</table>`) - 1
      return ok(context, new URL(`./sheets/${at}.xls`, context.req.url).href)
    })
  }
  // The file is an HTML table, which spreadsheet programs can read.
  main.get('/poster/sheets/:name', (context) =>
    context.body(sheets[parseInt(context.req.param('name'), 10)], 200, {
      'Content-Type': 'application/vnd.ms-excel',
    }),
  )

  browsingRoutes(main, world)
}

function lineOf(order: Order) {
  const { shop, goods, day, count, isGift, memo } = order
  return {
    goodName: goods.name,
    materialSpec: goods.materialSpec,
    imgUrl: goods.imgUrl,
    giftFlag: isGift ? '1' : '0',
    price: halfUp(isGift ? 0 : goods.price, 2),
    assistUnitName: goods.assistUnitName,
    assistNum: count,
    totalPrice: halfUp(moneyOf(order), 2),
    purchaseDate: day,
    wxPhoto: shop.wxPhoto,
    myStoresUserName: shop.name,
    tel: shop.tel,
    address: shop.address,
    memo,
  }
}

/** The lists that open from a shop's figures. Requests name a shop by `userId`, or by `openId` if it never ordered. */
function browsingRoutes(main: Hono, { retail }: World) {
  const list = (path: string, rowsFor: (shop: Shop) => object[]) =>
    main.get(`/storeorder/${path}`, (context) => {
      const { userId, openId } = context.req.query()
      // When `userId` is sent it decides alone, and `openId` is ignored.
      const shop = retail.shops.find((one) => (userId ? one.id === userId : one.openId === openId))
      if (!shop) return refuse(context, '门店不存在')
      return ok(context, pageOf(rowsFor(shop), context.req.query()).rows)
    })
  const facts = ({ name: goodName, materialSpec: spec, imgUrl }: Goods) => ({ goodName, spec, imgUrl })
  const browsingsOf = (shop: Shop) => retail.browsings.filter((one) => one.shop === shop)
  const ordersOf = (shop: Shop) => retail.orders.filter((one) => one.shop === shop)
  // `orderQuantity` counts orders, not units, and finds them by the identity of the goods object.
  // If the first seven goods have different codes, the first sample shop saw goods 0 in views 0, 7
  // and 14 and ordered it in orders 0, 5 and 10, so both figures are 3.
  const byGoods = (shop: Shop) =>
    groupedBy(browsingsOf(shop), ({ goods }) => goods.code).map(([, own]) => ({
      ...facts(own[0].goods),
      browseQuantity: own.length,
      orderQuantity: ordersOf(shop).filter(({ goods }) => goods === own[0].goods).length,
    }))

  list('reachgoods', (shop) =>
    ordersOf(shop).map(({ goods, count, isGift }) => ({
      ...facts(goods),
      giftFlag: isGift ? '1' : '0',
      assistNum: count,
    })),
  )
  list('browsebytime', (shop) =>
    browsingsOf(shop).map(({ goods, day }) => ({ ...facts(goods), purchaseDate: day })),
  )
  list('browsebygoods', byGoods)
  list('closerate', byGoods)
}
