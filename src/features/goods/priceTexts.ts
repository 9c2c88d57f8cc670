import type { GoodsRecord } from '@/features/goods/goods'

const isGiven = (value: unknown) => value !== undefined && value !== null

/** The price of a master unit, such as "￥2.5/公斤". Empty if the price isn't known. */
export const masterPrice = ({ listingPrice, masterUnitName }: GoodsRecord) =>
  isGiven(listingPrice) ? `￥${listingPrice}/${masterUnitName ?? ''}` : ''

/** The price of the unit in which the dealer orders. Empty if this is the master unit, whose price shows already. */
export function assistPrice(
  { price, masterUnitName, assistUnitName }: GoodsRecord,
  decimals: number,
): string {
  if (masterUnitName === assistUnitName || !isGiven(price)) return ''
  const amount = Number(price)
  return `￥${Number.isInteger(amount) ? amount : amount.toFixed(decimals)}/${assistUnitName ?? ''}`
}

/** How the price has changed: "降价￥0.2/公斤". */
export function priceChange({ listingPriceDiff, masterUnitName }: GoodsRecord): string {
  const change = Number(listingPriceDiff)
  if (!change) return ''
  return `${change > 0 ? '涨价' : '降价'}￥${Math.abs(change)}/${masterUnitName ?? ''}`
}

/** A share as a percentage of at most two decimals. */
export const percent = (share: unknown) => `${Number((Number(share) * 100).toFixed(2))}%`

export const hasListRebate = ({ rebateNum, rebateListingPrice }: GoodsRecord) =>
  Boolean(rebateNum) && Boolean(rebateListingPrice)

/** Unlike the lists, the detail page shows a rebate even if it is 0. */
export const hasDetailRebate = ({ rebateNum, rebateListingPrice, rebatePrice }: GoodsRecord) =>
  [rebateNum, rebateListingPrice, rebatePrice].every(isGiven)
