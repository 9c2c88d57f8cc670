import { globalData } from '@/app/globalData'
import { isRecord, listOf, textsOf } from '@/app/records'
import { mainServer, type Answer } from '@/app/servers'
import type { OrderJson } from '@/features/orders/orderRecord'
import type { Fields } from '@/platform/http'

/** A gift goods item, and a group of which the dealer takes one. */
export interface GiftItem {
  pkMaterial: string
  code: string
  name: string
  materialSpec?: string
  imgUrl?: string
  paper?: string
  masterUnitName: string
  assistUnitName: string
  measRate: number
  assistNum: number
}
export interface GiftGroup {
  goods: GiftItem[]
}

export interface Gifts {
  showGifts: GiftItem[]
  selectGifts: GiftGroup[]
  activityIds: string[]
}

/** With what a form opens the first-purchase page, in its own place. */
export interface FirstPurchaseHandover {
  orderJson: OrderJson
  /** The goods that the dealer hasn't bought for half a year. */
  showGifts: { name: string; materialSpec?: string; imgUrl?: string; assistNum: number | string }[]
  /** The factory and its sale type, where they aren't the current one's. */
  code?: string
  saleType?: string | number
  /** Of a delivered order that is being edited. */
  orderid?: string
}

export interface SavedOrder {
  ncOrderCode: string
  factory: string
  customerName: string
  /** 0 while it waits for the salesman's review. */
  state: string | number
}

interface OrderSaveAnswer {
  order?: SavedOrder
  /** The lists of `Gifts`. */
  benefitInfo?: unknown
  perkilogramAddPrice?: unknown
  /** Of a refused delivered order: more to the point than the answer's own message. */
  msg?: unknown
}

/** What a save came to. Each page says in its own table what it then tells the dealer and where he goes. */
export type SaveOutcome =
  | { kind: 'saved'; order?: SavedOrder }
  /** Not saved yet: the gifts are chosen first, and the order is saved with them. */
  | { kind: 'gifts'; gifts: Gifts; order?: SavedOrder }
  /** The dealer must agree first, to gifts where there are some. */
  | { kind: 'askFirst'; msg: string; gifts: Gifts }
  | { kind: 'surcharge'; msg: string; perKilogram: number }
  | { kind: 'vehicleData'; msg: string }
  /** Refused for something that the dealer can change on the form. */
  | { kind: 'stay'; msg: string; code: string }
  | { kind: 'refused'; msg: string }
  | { kind: 'unanswered' }

type Lists = Partial<Record<keyof Gifts, unknown>>

const giftsOf = ({ showGifts, selectGifts, activityIds }: Lists): Gifts => ({
  showGifts: listOf(showGifts),
  selectGifts: listOf<GiftGroup>(selectGifts).map(({ goods }) => ({ goods: listOf(goods) })),
  activityIds: textsOf(activityIds),
})

/** Whether an answer offers gifts. That its lists aren't empty is enough: such an order isn't saved yet. */
export const hasGifts = ({ showGifts, selectGifts, activityIds }: Lists) =>
  [showGifts, selectGifts, activityIds].some((list) => Array.isArray(list) && list.length > 0)

export function outcomeOf(answer: Answer<unknown>): SaveOutcome {
  const res = (isRecord(answer.res) ? answer.res : {}) as OrderSaveAnswer
  const benefits: Lists = isRecord(res.benefitInfo) ? res.benefitInfo : {}
  const gifts = giftsOf(benefits)
  const order = isRecord(res.order) ? res.order : undefined
  if (answer.ok) return hasGifts(benefits) ? { kind: 'gifts', gifts, order } : { kind: 'saved', order }
  if (answer.why === 'network') return { kind: 'unanswered' }
  const msg = typeof res.msg === 'string' && res.msg ? res.msg : answer.msg
  const code = answer.why === 'refused' ? answer.code : ''
  const perKilogram = Number(res.perkilogramAddPrice)
  switch (code) {
    case '2':
    case '6':
    case '7':
    case '8':
      return { kind: 'stay', msg, code }
    case '9':
      return { kind: 'askFirst', msg, gifts }
    case '-2':
      return { kind: 'surcharge', msg, perKilogram: msg && perKilogram > 0 ? perKilogram : 0 }
    case '5':
      return { kind: 'vehicleData', msg }
    default:
      return { kind: 'refused', msg }
  }
}

/** What the dealer reads of an order that isn't saved, or of which nobody knows. */
export const failureText = (outcome: SaveOutcome, text = '下单失败') =>
  outcome.kind === 'unanswered' ? '请求超时' : ('msg' in outcome && outcome.msg) || text

/** The order, and what its page sends with it. */
export type OrderFields = Fields & { orderJson: OrderJson }

/** Posts the dealer's order. It goes out exactly once: no retry, since a lost answer may belong to a saved order. */
export async function postOrder(path: string, { orderJson, ...fields }: OrderFields): Promise<SaveOutcome> {
  const { code: customerCode, staffUser } = globalData.dealerUser
  const answer = await mainServer.postForm(path, {
    customerCode,
    orderJson: JSON.stringify(orderJson),
    staffUser,
    orderSource: '5',
    ...fields,
  })
  return outcomeOf(answer)
}
