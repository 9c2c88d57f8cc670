import { halfUp } from '@/app/money'
import type { Factory } from '@/app/types'
import type { GoodsRecord } from '@/features/goods/goods'
import { measures, unitsInOne, type Quantity } from '@/features/goods/quantity'
import { toast } from '@/platform/feedback'
import { openPage } from '@/platform/pages'

/** A line of the server's cart, or one of the lines with which an order form opens. */
export interface CartLine {
  material: GoodsRecord
  materialCode: string
  count: Quantity
  /** The quantity in the other measure, units or pallets. A line from a goods page doesn't have it yet. */
  bigCount?: Quantity
  /** The quantity in master units, mostly kilograms, with three decimals; and the money in yuan with two. */
  totalMeasRate: string
  money: string
  /** The price of one unit, even if the goods are counted in pallets. */
  price?: number
  paper?: string
  isSelect: boolean
}

/** The lines that the cart, the favourites or a goods page hand to an order form. */
export type OrderEntryList = CartLine[]

export function orderEntry(material: GoodsRecord, count: Quantity): CartLine {
  const { code: materialCode, paper, price } = material
  const { totalMeasRate, money } = measures(material, count)
  return { material, isSelect: true, count, materialCode, paper, price, totalMeasRate, money }
}

/** One unit or pallet of a favourite. Its money follows the price of a unit, not that of a kilogram. */
export const favouriteEntry = (goods: GoodsRecord): CartLine => ({
  ...orderEntry(goods, 1),
  money: halfUp(Number(goods.price ?? 0) * unitsInOne(goods), 2),
})

/** Opens the order form for `saleType`. The order goes to `seller`, even if another factory is the current one. */
export function openOrderForm(goodslist: OrderEntryList, seller: Factory, saleType = seller.saleType) {
  const way = String(saleType)
  if (way === '1') {
    void openPage('pages/order/confirmorder/confirmorder', {
      goodslist,
      factoryCode: seller.code,
      factoryName: seller.name,
    })
  } else if (way === '0' || way === '2') {
    void openPage('pages/order/nonlocalconfirm/nonlocalconfirm', { goodslist, seller })
  } else {
    toast('当前工厂暂不支持下单')
  }
}
