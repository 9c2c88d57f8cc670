import { globalData } from '@/app/globalData'
import { dealerFields } from '@/features/goods/goods'
import { goodsPages, type GoodsPage } from '@/features/goods/goodsPages'
import type { Fields } from '@/platform/http'
import { settings } from '@/settings'

/** Where the pages that hold nothing but one long list of goods differ from one another. */
export interface GoodsListPage {
  goods: GoodsPage
  path: string
  /** What the list is asked for with, beside its keyword. */
  fields(): Fields
  /** What starts a search: the search button, or each change. With `opener` a tap leads back to the page below. */
  search: 'button' | 'typing' | 'opener'
  /** Searches the goods of a newly chosen factory for the same keyword. */
  keepsKeyword: boolean
  watermark?: { row: string; col: string }
  endText: string
  /** What the operation log calls the dealer's actions and the requests, where the page reports them. */
  logs: {
    bottom: string
    firstPage?: string
    nextPage?: string
    scan?: string
    search?: string
    newFactory?: string
  }
}

/** What the current factory's goods are asked for with, a page at a time. */
export const factoryFields = () => ({
  ...dealerFields(),
  saleType: globalData.factory?.saleType ?? '',
  pageSize: settings.pageSize,
})

export const searchResults: GoodsListPage = {
  goods: goodsPages.searchResults,
  path: '/product/v1/newgoods/list',
  fields: factoryFields,
  search: 'opener',
  keepsKeyword: true,
  endText: '---- 已无更多商品 ----',
  logs: { bottom: '历史滚动到底时', firstPage: '重新加载新品列表', nextPage: '加载新品列表' },
}

export const newGoods: GoodsListPage = {
  goods: goodsPages.newGoods,
  path: '/product/v1/newgoods/list',
  fields: () => ({ ...factoryFields(), newest: '1' }),
  search: 'button',
  keepsKeyword: true,
  watermark: { row: '2', col: '3' },
  endText: '---- 已无更多内容 ----',
  logs: { bottom: '滚动到底端时触发', scan: '扫描按钮点击事件', search: '点击搜索按钮' },
}

export const orderedBefore: GoodsListPage = {
  goods: goodsPages.orderedBefore,
  path: '/product/v1/goods/historynew',
  fields() {
    const { customerCode, factoryCode, saleType, pageSize } = factoryFields()
    return { customerCode, factoryCode, saleType, pageSize, pkOrg: globalData.factory?.pkOrg ?? '' }
  },
  search: 'typing',
  keepsKeyword: false,
  endText: '---- 已无更多商品 ----',
  logs: {
    bottom: '历史滚动到底时',
    scan: '扫描按钮点击事件',
    search: '搜索输入方法',
    newFactory: '重置数据信息.',
  },
}
