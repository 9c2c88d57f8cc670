import { globalData } from '@/app/globalData'
import { dealerFields } from '@/features/goods/goods'
import { goodsPages, type GoodsPage } from '@/features/goods/goodsPages'
import type { Fields } from '@/platform/http'
import { settings } from '@/settings'

/** How the pages that show one long list of goods differ from one another. */
export interface GoodsListPage {
  goods: GoodsPage
  path: string
  /** The fields of a request for the list, apart from the keyword and the page number. */
  fields(): Fields
  /**
   * What starts a search: the search button, or each change of the text. With `opener` the dealer types on the page
   * below, and a tap on the search box leads back there.
   */
  search: 'button' | 'typing' | 'opener'
  /** If the dealer changes the factory, the new factory's goods are searched for the same keyword. */
  keepsKeyword: boolean
  watermark?: { strips: string; copies: string }
  endText: string
  /** The texts with which the operation log notes what happens on the page. What has no text isn't logged. */
  logs: {
    bottom: string
    firstPage?: string
    nextPage?: string
    scan?: string
    search?: string
    newFactory?: string
  }
}

/** The fields of a request for the current factory's goods, apart from the keyword and the page number. */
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
  watermark: { strips: '2', copies: '3' },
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
