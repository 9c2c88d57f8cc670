import { globalData } from '@/app/globalData'
import { bareJsonType, mainServer } from '@/app/servers'
import type { Fields } from '@/platform/http'

/** One goods item, as the server sends it. */
export interface GoodsRecord {
  code: string
  name: string
  materialSpec?: string
  materialBarcode?: string
  /** The picture for a row in a list; empty if there is none. For the detail page, `imgUrls` has several. */
  imgUrl?: string
  imgUrls?: string[]
  /** 1 marks a new item. */
  newest?: number | string
  /** Price of a master unit, which is a kilogram for weighed goods. */
  listingPrice?: number
  masterUnitName?: string
  /** The unit in which the dealer orders, its price, and how many master units it holds. */
  assistUnitName?: string
  price?: number
  measRate?: number
  /** `thsl`: how many units of `assistUnitName` a pallet holds. `paper`: "1" if the goods are counted in pallets. */
  thsl?: number
  paper?: string
  /** How much `listingPrice` was raised or, below 0, lowered. */
  listingPriceDiff?: number | null
  rebateNum?: number | null
  rebateListingPrice?: number | null
  rebatePrice?: number | null
  reducePrice?: number | null
  /** "1" while the item is among the dealer's favourites. */
  favoriteGoodsCode?: string | number
  pkMaterial?: string
  /** A code by which the server finds more pictures of the item, for posters. */
  bar?: string
}

export const isFavourite = ({ favoriteGoodsCode }: GoodsRecord) => String(favoriteGoodsCode) === '1'

interface GoodsAnswer {
  rows: GoodsRecord[]
  pages: number
  pageNo: number
}

/** The fields by which a request names the dealer and his current factory. */
export const dealerFields = () => ({
  customerCode: globalData.dealerUser.code,
  factoryCode: globalData.factory?.code ?? '',
  custFlag: globalData.dealerUser.custFlag,
  phone: globalData.dealerUser.staffUser,
})

/** Asks the server for one page of a list of goods. */
export const askForGoods = (path: string, query: Fields) =>
  mainServer.get<GoodsAnswer>(path, query, bareJsonType)
