import type { GiftItem } from '@/features/orders/save'

/** A gift's quantity in its master unit. */
const masterNum = ({ assistNum, measRate }: GiftItem) => Number((assistNum * measRate).toFixed(3))

/** A gift as a goods line, to be sent with its order. */
export const toGiftLine = (gift: GiftItem) => ({
  pkMaterial: gift.pkMaterial,
  code: gift.code,
  paper: gift.paper,
  price: 0,
  masterUnitName: gift.masterUnitName,
  masterNum: masterNum(gift),
  assistUnitName: gift.assistUnitName,
  measRate: gift.measRate,
  assistNum: gift.assistNum,
})

/** Tonnes of an order together with its gifts. Only gifts that are counted in kilograms add weight. */
export function weightWithGifts(orderWeight: unknown, gifts: GiftItem[]): string {
  const kilograms = gifts
    .filter(({ masterUnitName }) => masterUnitName === '公斤')
    .reduce((sum, gift) => sum + masterNum(gift), 0)
  return ((Number(orderWeight) || 0) + kilograms / 1000).toFixed(3)
}
