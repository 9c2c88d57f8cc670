import { halfUp } from '@/app/money'
import { twoToSixDecimals } from '@/app/numbers'
import type { GoodsRecord } from '@/features/goods/goods'

/** Pallets of goods that are counted in pallets, else units. A server may send it as text; without one it is empty. */
export type Quantity = number | string

export const isByPallet = ({ paper }: GoodsRecord) => String(paper) === '1'
const pallet = '托'

/** What a quantity counts, and what `bigCount` counts beside it. */
export const countedUnit = (goods: GoodsRecord) => (isByPallet(goods) ? pallet : goods.assistUnitName)
export const otherUnit = (goods: GoodsRecord) => (isByPallet(goods) ? goods.assistUnitName : pallet)

/** A typed quantity may have decimals, and what is reckoned with it in doubles a tail of more. */
export const withoutTail = (value: number) => Number(value.toFixed(4))

export const oneMore = (quantity: Quantity) => withoutTail(Number(quantity) + 1)

/** One less of a quantity above one. */
export const oneLess = <Count extends Quantity>(quantity: Count) =>
  Number(quantity) > 1 ? withoutTail(Number(quantity) - 1) : quantity

/** The quantity that a typed text stands for; empty when it is none. */
export function typedQuantity(text: string, least = 0): number | '' {
  const quantity = /^\d*\.?\d+$|^\d+\.$/.test(text.trim()) ? Number(text) : 0
  return quantity > 0 && quantity >= least ? quantity : ''
}

/** The units that a quantity of one stands for. */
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
