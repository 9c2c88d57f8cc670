import type { GoodsRecord } from '@/features/goods/goods'
import { jjim, type ImConversation } from '@/platform/messaging'

/** What a chat message shows as a card: a goods item, or that the dealer has reported his day. */
export type ChatCard =
  { type: 'goods'; name: string; materialSpec?: string; imgUrl?: string; price: string } | { type: 1 }

export const goodsCard = (goods: GoodsRecord): ChatCard => ({
  type: 'goods',
  name: goods.name,
  materialSpec: goods.materialSpec,
  imgUrl: goods.imgUrls?.[0],
  price: `¥${goods.listingPrice}/${goods.masterUnitName}`,
})

/** Tells a conversation that the dealer has reported his day. A message that doesn't arrive is nobody's trouble. */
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
