import { halfUp } from '@/app/money'
import type { Factory } from '@/app/types'
import type { GoodsRecord } from '@/features/goods/goods'
import { measures, unitsInOne, type Quantity } from '@/features/goods/quantity'
import { toast } from '@/platform/feedback'
import { openPage } from '@/platform/pages'

/** A line of the server's cart, and of the goods that an order form opens with. */
export interface CartLine {
  material: GoodsRecord
  materialCode: string
  count: Quantity
  /** The quantity in the other unit. A line that comes from a goods page has none yet. */
  bigCount?: Quantity
  /** Kilograms with three decimals, and yuan with two. */
  totalMeasRate: string
  money: string
  /** Price of an assist unit. */
  price?: number
  paper?: string
  isSelect: boolean
}

/** What the pages that sell hand to an order form. */
export type OrderEntryList = CartLine[]

export function orderEntry(material: GoodsRecord, count: Quantity): CartLine {
  const { code: materialCode, paper, price } = material
  const { totalMeasRate, money } = measures(material, count)
  return { material, isSelect: true, count, materialCode, paper, price, totalMeasRate, money }
}

/** One unit or pallet of a favourite, by the dealer's own price. */
export const favouriteEntry = (goods: GoodsRecord): CartLine => ({
  ...orderEntry(goods, 1),
  money: halfUp(Number(goods.price ?? 0) * unitsInOne(goods), 2),
})

/** Opens the order form for the way in which the goods are sold. The order stays with the factory that sells them. */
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
