import type { GoodsRecord } from '@/features/goods/goods'

/** One goods line of an order or of the cart, whatever record it came in. Unknown fields are carried along. */
export interface Line extends GoodsRecord {
  prodType?: string
  discountMaterialPk?: string
  /** Pallets of goods counted in pallets, else units; empty while the dealer types. */
  count: number | ''
  /** The quantity in the other measure. */
  bigCount: number | string
  /** Kilograms, and yuan with two decimals. */
  totalMeasRate: string
  money: string
}
