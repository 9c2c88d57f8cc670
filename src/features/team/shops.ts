import type { PageQuery } from '@/platform/pages'

/** A shop of the dealer with its figures. */
export interface ShopStats {
  userId?: string | number
  openId?: string
  name?: string
  tel?: string
  address?: string
  wxPhoto?: string
  danGradingName?: string
  danGradingCss?: string
  orderQuantity?: number | string
  totalPrice?: number | string
  kind?: number | string
  browseQuantity?: number | string
  browseKind?: number | string
  closingRatio?: number | string
  /** Only set for shops without orders: how many goods items the shop has looked at, and which interests it most. */
  kinds?: number | string
  goodName?: string
  goodCode?: string
}

/** What a shop has bought of a goods item, or how often the shop has looked at the item. */
export interface ShopGoodsRow {
  goodName?: string
  spec?: string
  imgUrl?: string
  giftFlag?: string | number
  assistNum?: number | string
  purchaseDate?: string
  browseQuantity?: number | string
  orderQuantity?: number | string
}

interface ShopGoodsList {
  type: number
  name: string
  path: string
  /** Which id of the shop the request for this list sends. */
  key: 'userId' | 'openId'
  textsOf(row: ShopGoodsRow): string[]
}

const browsedOf = ({ browseQuantity }: ShopGoodsRow) => `浏览了${browseQuantity ?? ''}次`

/** The lists that open when the dealer taps a figure of a shop. */
const shopGoodsLists: ShopGoodsList[] = [
  {
    type: 1,
    name: '成交商品',
    path: '/storeorder/reachgoods',
    key: 'userId',
    textsOf: ({ assistNum }) => [`x ${assistNum ?? ''}`],
  },
  {
    type: 2,
    name: '浏览商品记录',
    path: '/storeorder/browsebytime',
    key: 'openId',
    textsOf: ({ purchaseDate }) => [`${purchaseDate ?? ''}浏览`],
  },
  {
    type: 3,
    name: '浏览商品信息',
    path: '/storeorder/browsebygoods',
    key: 'openId',
    textsOf: (row) => [browsedOf(row)],
  },
  {
    type: 4,
    name: '成交率',
    path: '/storeorder/closerate',
    key: 'userId',
    textsOf: (row) => [browsedOf(row), `成交了${row.orderQuantity ?? ''}笔`],
  },
]

export const shopGoodsListOf = (type: unknown) => shopGoodsLists.find((one) => one.type === Number(type))

export interface Figure {
  label: string
  member: keyof ShopStats
  unit: string
  /** The type of the list in `shopGoodsLists` that a tap opens. Without a type a tap opens the shop's orders. */
  type?: number
}

interface ShopsTab {
  value: string
  text: string
  path: string
  log: string
  figures: Figure[]
}

export const shopsTabs: ShopsTab[] = [
  {
    value: 'trading',
    text: '成交门店',
    path: '/storeorder/tradingrecord',
    log: '点击成交客户导航',
    figures: [
      { label: '成交单数', member: 'orderQuantity', unit: '笔' },
      { label: '成交额', member: 'totalPrice', unit: '元' },
      { label: '成交商品数', member: 'kind', unit: '种', type: 1 },
      { label: '浏览次数', member: 'browseQuantity', unit: '次', type: 2 },
      { label: '浏览商品数', member: 'browseKind', unit: '种', type: 3 },
      { label: '成交率', member: 'closingRatio', unit: '', type: 4 },
    ],
  },
  {
    value: 'potential',
    text: '潜在门店',
    path: '/storeorder/potentialstores',
    log: '点击潜在客户导航',
    figures: [
      { label: '浏览次数', member: 'browseQuantity', unit: '次', type: 2 },
      { label: '浏览商品数', member: 'kinds', unit: '种', type: 3 },
    ],
  },
]

/** The page that a tap on a shop's figure opens, and the text for the operation log. */
export function pageBehind(
  shop: ShopStats,
  { type }: Figure,
): { log: string; path: string; query: PageQuery } {
  const list = shopGoodsListOf(type)
  if (list) {
    const { name, key } = list
    const query = { [key]: shop[key], titleName: name, type }
    return { log: name, path: 'firstPages/my/mybargain/mybargain', query }
  }
  const { userId, name, tel, address } = shop
  const query = { userId, name, tel, address }
  return { log: '调到门店订单页面', path: 'firstPages/my/myclientorder/myclientorder', query }
}
