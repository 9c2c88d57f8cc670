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

/** What the card of an order shows. Each key is the label of its value. */
export type OrderCard = { type: 'order' } & Record<string, unknown>

/**
 * What the dealer can send as a card: goods, an order, or (type 1) the news that he has reported his stock of the day.
 */
export type ChatCard = GoodsCard | OrderCard | { type: 1 }

/** The text that the dealer sends together with a card of goods or of an order. */
export const cardText = ({ type }: ChatCard) => ({ goods: '商品', order: '订单' })[String(type)] ?? ''

export const goodsCard = (goods: GoodsRecord): GoodsCard => ({
  type: 'goods',
  name: goods.name,
  materialSpec: goods.materialSpec,
  imgUrl: goods.imgUrls?.[0],
  price: masterPrice(goods).replace('￥', '¥'),
})

/** Sends a card to a chat: the dealer has reported his stock of the day. If the sending fails, he isn't told. */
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
