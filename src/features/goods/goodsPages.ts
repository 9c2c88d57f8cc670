/** What a row shows of its goods, and what can be done there. */
export interface GoodsRowOptions {
  /**
   * Decimals of the price of the unit in which the dealer orders. A whole price shows none. Without `decimals` this
   * price doesn't show.
   */
  decimals?: 2 | 3
  /** Shows how much the price was raised or lowered. */
  showsChange: boolean
  /** How a new item is marked: not at all, on its picture, or before its price. */
  newMark?: 'picture' | 'price'
  showsRebate?: boolean
  hidesBarcode?: boolean
  /** What a tap on a row's picture and on its text does. */
  picture: 'open' | 'preview' | 'pick' | 'nothing'
  text: 'open' | 'nothing'
  hasFavourite: boolean
  /** False if goods can't be put into the cart from this row. */
  hasCart?: boolean
}

/** How the pages that show goods and put them into the cart differ from one another. */
export interface GoodsPage extends GoodsRowOptions {
  /** The name of the page in the operation log. `GoodsList` also shows it as the title. */
  label: string
  /** The path that puts goods into the cart, and how often this is logged. Each page keeps what it has always sent. */
  cartPath: string
  cartLogs: 1 | 2
  /**
   * The "+1" that rises from the cart button starts this many px to the left of the tap and above it. `markEndsEarly`
   * hides the "+1" one step before its flight ends.
   */
  markOffset: 14 | 0
  markEndsEarly?: boolean
}

const list = {
  decimals: 2,
  picture: 'open',
  text: 'open',
  hasFavourite: true,
  cartPath: '/orderAssistant/v1//cart/insert',
  cartLogs: 2,
  markOffset: 14,
} as const

const home = {
  ...list,
  label: '首页',
  hasFavourite: false,
  cartPath: '/orderAssistant/v1/cart/insert',
  cartLogs: 1,
} as const

export const goodsPages = {
  homeFootprint: { ...home, showsChange: true },
  homeNewGoods: { ...home, showsChange: false },
  categories: {
    ...list,
    label: '产品分类',
    decimals: 3,
    showsChange: true,
    newMark: 'picture',
    showsRebate: true,
    picture: 'preview',
  },
  detail: { ...list, label: '商品详情', decimals: 3, showsChange: false },
  searchResults: { ...list, label: '商品列表', showsChange: false, newMark: 'price' },
  newGoods: {
    ...list,
    label: '新品列表',
    showsChange: false,
    text: 'nothing',
    markOffset: 0,
    markEndsEarly: true,
  },
  orderedBefore: { ...list, label: '订购历史', showsChange: true, newMark: 'price' },
} satisfies Record<string, GoodsPage>
