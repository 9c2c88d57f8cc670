import type { GoodsRecord } from '@/features/goods/goods'
import { masterPrice } from '@/features/goods/priceTexts'
import { jjim, type ImConversation } from '@/platform/messaging'

export interface GoodsCard {
  type: 'goods'
  name: string
  materialSpec?: string
  imgUrl?: string
  price: string
}

/** The values of an order by their labels. */
export type OrderCard = { type: 'order' } & Record<string, unknown>

/** What a chat message shows as a card: goods, an order, or that the dealer has reported his day. */
export type ChatCard = GoodsCard | OrderCard | { type: 1 }

/** The text that goes with a card when a chat opens with it. */
export const cardText = ({ type }: ChatCard) => ({ goods: '商品', order: '订单' })[String(type)] ?? ''

export const goodsCard = (goods: GoodsRecord): GoodsCard => ({
  type: 'goods',
  name: goods.name,
  materialSpec: goods.materialSpec,
  imgUrl: goods.imgUrls?.[0],
  price: masterPrice(goods).replace('￥', '¥'),
})

/** Writes into a conversation that the dealer has reported his day. If that fails, he isn't told. */
export async function sendCheckIn({ type, username, nickName = '', gid = '' }: Partial<ImConversation>) {
  if (!username) return
  const card: ChatCard = { type: 1 }
  try {
    if (Number(type) === 3) await jjim.sendMsg(username, nickName, '打卡消息', card)
    if (Number(type) === 4) await jjim.sendGroupMsg(gid, '打卡消息', card)
  } catch (error) {
    console.warn(error)
  }
}
