import type { GoodsRecord } from '@/features/goods/goods'

/** What a chat message shows as a card. */
export interface ChatCard {
  type: 'goods'
  name: string
  materialSpec?: string
  imgUrl?: string
  price: string
}

export const goodsCard = (goods: GoodsRecord): ChatCard => ({
  type: 'goods',
  name: goods.name,
  materialSpec: goods.materialSpec,
  imgUrl: goods.imgUrls?.[0],
  price: `¥${goods.listingPrice}/${goods.masterUnitName}`,
})
