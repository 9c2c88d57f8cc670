import { packageCategory } from '@/features/goods/useGoodsClasses'
import type { Fields } from '@/platform/http'
import { settings } from '@/settings'

/** A tag that narrows down a class of goods. The request for these goods sends all fields of the tag but its label. */
export interface GoodsTag {
  label_name: string
  keyword: string
  type: string
  field: string
  field_matching: string
}

/** What the dealer has chosen and typed on the categories page. */
export interface CategoryState {
  firstTypeName: string
  secondTypeName: string
  secondTypeCode: string
  tag?: GoodsTag
  keyword: string
  /** The dealer belongs to the department whose dealers can search goods by their price. */
  hasPriceSearch: boolean
  lowPrice: string
  highPrice: string
}

export interface CategoryQuery {
  path: string
  query: Fields
  /** All goods come in one page, even if the answer counts more pages. */
  isOnePage: boolean
}

/**
 * The code of "全部" in the class of services. Services aren't goods, so while this code is chosen, a search covers all
 * classes of goods.
 */
export const allServices = 'service-all'

/**
 * The request for the goods that the dealer has chosen or searches. A scanned bar code is searched in every class and
 * at any price. Only a choice of large or small packages of flour still limits the search.
 */
export function categoryQuery(state: CategoryState, isScanned = false): CategoryQuery {
  const { secondTypeCode, secondTypeName, tag, keyword, hasPriceSearch, lowPrice, highPrice } = state
  const isInClass = !isScanned && secondTypeCode !== allServices
  const common = {
    pageSize: settings.pageSize,
    pkMarbasclassCode: isInClass ? secondTypeCode : undefined,
    category: packageCategory(secondTypeName),
    ...(hasPriceSearch && !isScanned && { lowPrice, highPrice }),
  }
  if (!tag || isScanned)
    return { path: '/product/v1/newgoods/list', query: { ...common, keyword }, isOnePage: false }

  const isOnePage = tag.type === 'history_material'
  const { type, field, field_matching: fieldMatching } = tag
  const query = { ...common, name: keyword, keyword: tag.keyword, type, field, fieldMatching }
  if (isOnePage) query.pageSize = 100
  return { path: '/product/v1/goods/tag/list', query, isOnePage }
}

/** The dealer's choice for the operation log: "面粉-大包装-高筋_馒头". */
export function choiceText({ firstTypeName, secondTypeName, tag, keyword }: CategoryState): string {
  const names = [firstTypeName, secondTypeName, tag?.label_name].filter(Boolean).join('-')
  return keyword ? `${names}_${keyword}` : names
}

/** The part of a typed text that is a price with at most three decimals. ".5" needs `mayStartWithPoint`. */
export const cutPrice = (text: string, mayStartWithPoint = false) =>
  (mayStartWithPoint ? /^\d*(\.\d{0,3})?/ : /^\d+(\.\d{0,3})?/).exec(text)?.[0] ?? ''
