import { globalData } from '@/app/globalData'
import { bareJsonType, mainServer } from '@/app/servers'
import type { Fields } from '@/platform/http'

/** One goods item as the goods answers deliver it. */
export interface GoodsRecord {
  code: string
  name: string
  materialSpec?: string
  materialBarcode?: string
  /** Picture of a list row; empty without one. The detail has several. */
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
  /** Assist units on a pallet; `paper` "1" marks goods that are counted in pallets. */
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

export const isFavorite = ({ favoriteGoodsCode }: GoodsRecord) => String(favoriteGoodsCode) === '1'

interface GoodsAnswer {
  rows: GoodsRecord[]
  pages: number
  pageNo: number
}

/** The fields that every goods list is asked for with. */
export const dealerFields = () => ({
  customerCode: globalData.dealerUser.code,
  factoryCode: globalData.factory?.code ?? '',
  custFlag: globalData.dealerUser.custFlag,
  phone: globalData.dealerUser.staffUser,
})

/** One page of a goods list. */
export const askForGoods = (path: string, query: Fields) =>
  mainServer.get<GoodsAnswer>(path, query, bareJsonType)
