import { globalData } from '@/app/globalData'
import { isRecord, listOf, recordOf, textsOf } from '@/app/records'
import { mainServer, type Answer } from '@/app/servers'
import type { Factory } from '@/app/types'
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
interface GiftGroup {
  goods: GiftItem[]
}

export interface Gifts {
  showGifts: GiftItem[]
  selectGifts: GiftGroup[]
  activityIds: string[]
}

/** What a form hands to the first-purchase page, which takes the place of the form. */
export interface FirstPurchaseHandover {
  orderJson: OrderJson
  /** The goods that the dealer hasn't bought for half a year. */
  showGifts: { name: string; materialSpec?: string; imgUrl?: string; assistNum: number | string }[]
  seller: Factory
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

/** An order without a state doesn't wait for its review. */
export const awaitsReview = (order?: SavedOrder) => [0, '0'].includes(order?.state ?? '')

interface OrderSaveAnswer {
  order?: SavedOrder
  /** The lists of `Gifts`. */
  benefitInfo?: unknown
  perkilogramAddPrice?: unknown
  /** The reason for a refusal, often more exact than the answer's own message. */
  msg?: unknown
  /** The goods of `FirstPurchaseHandover`. */
  lists?: unknown
}

/** What became of a save. Each form decides what it then tells the dealer, and where he goes. */
export type SaveOutcome =
  | { kind: 'saved'; order?: SavedOrder }
  /** Not saved yet: the gifts are chosen first, and the order is saved with them. */
  | { kind: 'gifts'; gifts: Gifts; order?: SavedOrder }
  /** Not saved yet: the dealer must first agree to what `msg` asks. If there are gifts, he then chooses them. */
  | { kind: 'askFirst'; msg: string; gifts: Gifts }
  | { kind: 'surcharge'; msg: string; perKilogram: number }
  | { kind: 'vehicleData'; msg: string }
  /** Not saved yet: the dealer hasn't bought some of its goods for half a year. */
  | { kind: 'firstPurchase'; msg: string; goods: FirstPurchaseHandover['showGifts'] }
  /** Refused for something that the dealer can change on the form. */
  | { kind: 'stay'; msg: string; code: string }
  | { kind: 'refused'; msg: string }
  | { kind: 'unanswered' }

/** How a form reads the server's answers. */
export interface AnswerKey {
  /** What a code means; any other is a refusal. */
  codes: Record<string, 'stay' | 'askFirst' | 'surcharge' | 'vehicleData' | 'firstPurchase'>
  /** Which message the dealer reads: the answer's own one, or the one in its payload. */
  messageOf: (own: string, inner: string, code: string) => string
}

export const innerFirst: AnswerKey['messageOf'] = (own, inner) => inner || own

const pickupKey: AnswerKey = {
  codes: {
    2: 'stay',
    6: 'stay',
    7: 'stay',
    8: 'stay',
    9: 'askFirst',
    '-2': 'surcharge',
    5: 'vehicleData',
  },
  messageOf: innerFirst,
}

type Lists = Partial<Record<keyof Gifts, unknown>>

const giftsOf = ({ showGifts, selectGifts, activityIds }: Lists): Gifts => ({
  showGifts: listOf(showGifts),
  selectGifts: listOf<GiftGroup>(selectGifts).map(({ goods }) => ({ goods: listOf(goods) })),
  activityIds: textsOf(activityIds),
})

/** Whether an answer offers gifts. As soon as one of its lists has entries, the order isn't saved yet. */
export const hasGifts = ({ showGifts, selectGifts, activityIds }: Lists) =>
  [showGifts, selectGifts, activityIds].some((list) => Array.isArray(list) && list.length > 0)

function outcomeOf(answer: Answer<unknown>, { codes, messageOf } = pickupKey): SaveOutcome {
  const res = recordOf(answer.res) as OrderSaveAnswer
  const benefits: Lists = recordOf(res.benefitInfo)
  const gifts = giftsOf(benefits)
  const order = isRecord(res.order) ? res.order : undefined
  if (answer.ok) return hasGifts(benefits) ? { kind: 'gifts', gifts, order } : { kind: 'saved', order }
  if (answer.why === 'network') return { kind: 'unanswered' }
  const code = answer.why === 'refused' ? answer.code : ''
  const msg = messageOf(answer.msg, textsOf([res.msg])[0] ?? '', code)
  const perKilogram = Number(res.perkilogramAddPrice)
  switch (codes[code]) {
    case 'stay':
      return { kind: 'stay', msg, code }
    case 'askFirst':
      return { kind: 'askFirst', msg, gifts }
    case 'surcharge':
      return { kind: 'surcharge', msg, perKilogram: msg && perKilogram > 0 ? perKilogram : 0 }
    case 'vehicleData':
      return { kind: 'vehicleData', msg }
    case 'firstPurchase':
      return { kind: 'firstPurchase', msg, goods: listOf(res.lists) }
    default:
      return { kind: 'refused', msg }
  }
}

/** What the dealer reads when his order isn't saved, or when no answer told whether it is. */
export const failureText = (outcome: SaveOutcome, text = '下单失败') =>
  outcome.kind === 'unanswered' ? '请求超时' : ('msg' in outcome && outcome.msg) || text

/** The order, and what its page sends with it. */
export type OrderFields = Fields & { orderJson: OrderJson }

/** Posts the dealer's order. It goes out exactly once: no retry, since a lost answer may belong to a saved order. */
export async function postOrder(
  path: string,
  { orderJson, ...fields }: OrderFields,
  key?: AnswerKey,
): Promise<SaveOutcome> {
  const { code: customerCode, staffUser } = globalData.dealerUser
  const answer = await mainServer.postForm(path, {
    customerCode,
    orderJson: JSON.stringify(orderJson),
    staffUser,
    orderSource: '5',
    ...fields,
  })
  return outcomeOf(answer, key)
}

/** The sale type that a delivered order is sent with: 0 also where the factory sells by the plan of a month (2). */
export const sentSaleType = (saleType?: string | number) => (Number(saleType) === 2 ? '0' : saleType)
