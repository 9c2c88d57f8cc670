import { halfUp } from '@/app/money'
import { twoToSixDecimals } from '@/app/numbers'
import type { GoodsRecord } from '@/features/goods/goods'

/**
 * A number of pallets if the goods are counted in pallets, otherwise a number of units. It may be a text; empty means
 * none.
 */
export type Quantity = number | string

export const isByPallet = ({ paper }: GoodsRecord) => String(paper) === '1'
const pallet = '托'

/** Goods are counted either in pallets or in the unit in which they are ordered. `otherUnit` gives the other one. */
export const countedUnit = (goods: GoodsRecord) => (isByPallet(goods) ? pallet : goods.assistUnitName)
export const otherUnit = (goods: GoodsRecord) => (isByPallet(goods) ? goods.assistUnitName : pallet)

/** Cuts off the wrong last decimals of floating-point numbers: 0.57 + 1 gives 1.5699999999999998. */
export const withoutTail = (value: number) => Number(value.toFixed(4))

export const oneMore = (quantity: Quantity) => withoutTail(Number(quantity) + 1)

/** The quantity less one. A quantity of one or below stays as it is. */
export const oneLess = <Count extends Quantity>(quantity: Count) =>
  Number(quantity) > 1 ? withoutTail(Number(quantity) - 1) : quantity

/** The quantity in a typed text; empty if the text is no quantity, or less than `least`. */
export function typedQuantity(text: string, least = 0): number | '' {
  const quantity = /^\d*\.?\d+$|^\d+\.$/.test(text.trim()) ? Number(text) : 0
  return quantity > 0 && quantity >= least ? quantity : ''
}

/** How many units a quantity of 1 stands for: those of a whole pallet, or one. */
export const unitsInOne = (goods: GoodsRecord) => (isByPallet(goods) ? (goods.thsl ?? 0) : 1)

const exactMoney = (goods: GoodsRecord, quantity: Quantity) =>
  (goods.listingPrice ?? 0) * (goods.measRate ?? 0) * Number(quantity) * unitsInOne(goods)

/**
 * For a quantity of goods: the count in the other unit (`otherUnit`), the weight in kilograms and the price in yuan.
 */
export function measures(goods: GoodsRecord, quantity: Quantity) {
  const { thsl = 0, measRate = 0 } = goods
  const count = Number(quantity)
  return {
    bigCount: isByPallet(goods) ? count * thsl : (count / thsl).toFixed(3),
    totalMeasRate: (count * unitsInOne(goods) * measRate).toFixed(3),
    money: halfUp(exactMoney(goods, quantity), 2),
  }
}

/** A sum without the wrong last decimals of floating-point numbers: "3.00" for 3.0000000002. */
const rebateText = (sum: number) => twoToSixDecimals(sum.toFixed(6))

/** What the dealer pays after the rebate, and the rebate itself. */
export function rebateMeasures(goods: GoodsRecord, quantity: Quantity) {
  const after = (goods.rebatePrice ?? NaN) * Number(quantity) * unitsInOne(goods)
  return { rebateAfterMoney: rebateText(after), rebateMoney: rebateText(exactMoney(goods, quantity) - after) }
}
