import { halfUp } from '@/app/money'
import { twoToSixDecimals } from '@/app/numbers'
import type { GoodsRecord } from '@/features/goods/goods'

/** A number of pallets for goods that are counted in pallets, else of units. It may be a text; empty means none. */
export type Quantity = number | string

export const isByPallet = ({ paper }: GoodsRecord) => String(paper) === '1'
const pallet = '托'

/** The unit that a quantity counts, and the unit of its `bigCount` (see `measures`). */
export const countedUnit = (goods: GoodsRecord) => (isByPallet(goods) ? pallet : goods.assistUnitName)
export const otherUnit = (goods: GoodsRecord) => (isByPallet(goods) ? goods.assistUnitName : pallet)

/** Cuts off the wrong decimals that doubles leave behind: 0.57 + 1 is 1.5699999999999998. */
export const withoutTail = (value: number) => Number(value.toFixed(4))

export const oneMore = (quantity: Quantity) => withoutTail(Number(quantity) + 1)

/** One less, but a quantity of one or below stays as it is. */
export const oneLess = <Count extends Quantity>(quantity: Count) =>
  Number(quantity) > 1 ? withoutTail(Number(quantity) - 1) : quantity

/** The quantity in a typed text; empty if the text is no quantity, or less than `least`. */
export function typedQuantity(text: string, least = 0): number | '' {
  const quantity = /^\d*\.?\d+$|^\d+\.$/.test(text.trim()) ? Number(text) : 0
  return quantity > 0 && quantity >= least ? quantity : ''
}

/** How many units a quantity of one means: those of a pallet, or one. */
export const unitsInOne = (goods: GoodsRecord) => (isByPallet(goods) ? (goods.thsl ?? 0) : 1)

const exactMoney = (goods: GoodsRecord, quantity: Quantity) =>
  (goods.listingPrice ?? 0) * (goods.measRate ?? 0) * Number(quantity) * unitsInOne(goods)

/** The quantity in the other unit, kilograms and yuan. */
export function measures(goods: GoodsRecord, quantity: Quantity) {
  const { thsl = 0, measRate = 0 } = goods
  const count = Number(quantity)
  return {
    bigCount: isByPallet(goods) ? count * thsl : (count / thsl).toFixed(3),
    totalMeasRate: (count * unitsInOne(goods) * measRate).toFixed(3),
    money: halfUp(exactMoney(goods, quantity), 2),
  }
}

/** A sum without the tail that doubles leave behind: 3 for 3.0000000002. */
const rebateText = (sum: number) => twoToSixDecimals(sum.toFixed(6))

/** What is left to pay once the rebate has come back, and the rebate. */
export function rebateMeasures(goods: GoodsRecord, quantity: Quantity) {
  const after = (goods.rebatePrice ?? NaN) * Number(quantity) * unitsInOne(goods)
  return { rebateAfterMoney: rebateText(after), rebateMoney: rebateText(exactMoney(goods, quantity) - after) }
}
