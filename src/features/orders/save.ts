import { globalData } from '@/app/globalData'
import { isRecord, listOf, recordOf, textsOf } from '@/app/records'
import { mainServer, type Answer } from '@/app/servers'
import type { Factory } from '@/app/types'
import type { OrderJson } from '@/features/orders/orderRecord'
import type { Fields } from '@/platform/http'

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
/** Gifts from which the dealer chooses one. */
interface GiftGroup {
  goods: GiftItem[]
}

export interface Gifts {
  showGifts: GiftItem[]
  selectGifts: GiftGroup[]
  activityIds: string[]
}

/** What an order form hands to the page that asks about goods which the dealer hasn't bought for half a year. */
export interface FirstPurchaseHandover {
  orderJson: OrderJson
  /** The goods that the dealer hasn't bought for half a year. */
  showGifts: { name: string; materialSpec?: string; imgUrl?: string; assistNum: number | string }[]
  seller: Factory
  /** Only set for an order that is being changed. */
  orderid?: string
}

export interface SavedOrder {
  ncOrderCode: string
  factory: string
  customerName: string
  /** 0 while the order waits for the salesman's review. */
  state: string | number
}

/** An order without a state doesn't wait for its review. */
export const awaitsReview = (order?: SavedOrder) => [0, '0'].includes(order?.state ?? '')

interface OrderSaveAnswer {
  order?: SavedOrder
  /** A record with the lists of `Gifts`. */
  benefitInfo?: unknown
  perkilogramAddPrice?: unknown
  /** The reason for a refusal, often more exact than the answer's own message. */
  msg?: unknown
  /** The ordered goods that the dealer hasn't bought for half a year. */
  lists?: unknown
}

/** What became of a save. Each form decides what it then tells the dealer, and where he goes. */
export type SaveOutcome =
  | { kind: 'saved'; order?: SavedOrder }
  /**
   * The server offers gifts. On the form of a pick-up order, the dealer then chooses his gifts, and the order is posted
   * again. Elsewhere the order counts as saved.
   */
  | { kind: 'gifts'; gifts: Gifts; order?: SavedOrder }
  /** Not saved yet: the dealer must first agree to what `msg` asks. If there are gifts, he then chooses them. */
  | { kind: 'askFirst'; msg: string; gifts: Gifts }
  | { kind: 'surcharge'; msg: string; perKilogram: number }
  | { kind: 'vehicleData'; msg: string }
  /** Not saved yet: the dealer is first asked about goods that he hasn't bought for half a year. */
  | { kind: 'firstPurchase'; msg: string; goods: FirstPurchaseHandover['showGifts'] }
  /** Refused, but the dealer may try again: most pages stay open. */
  | { kind: 'stay'; msg: string; code: string }
  | { kind: 'refused'; msg: string }
  | { kind: 'unanswered' }

/** How a form reads the server's answers. */
export interface AnswerKey {
  /** What the codes of the server's answers mean. Every other code is a refusal. */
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

type GiftLists = Partial<Record<keyof Gifts, unknown>>

const giftsOf = ({ showGifts, selectGifts, activityIds }: GiftLists): Gifts => ({
  showGifts: listOf(showGifts),
  selectGifts: listOf<GiftGroup>(selectGifts).map(({ goods }) => ({ goods: listOf(goods) })),
  activityIds: textsOf(activityIds),
})

/** Whether an answer offers gifts: at least one of its lists has entries. */
export const hasGifts = ({ showGifts, selectGifts, activityIds }: GiftLists) =>
  [showGifts, selectGifts, activityIds].some((list) => Array.isArray(list) && list.length > 0)

function outcomeOf(answer: Answer<unknown>, { codes, messageOf } = pickupKey): SaveOutcome {
  const res = recordOf(answer.res) as OrderSaveAnswer
  const benefits: GiftLists = recordOf(res.benefitInfo)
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

/** The fields of the request that saves an order. */
export type OrderFields = Fields & { orderJson: OrderJson }

/** Posts the dealer's order once, without a retry: if only the answer got lost, the order is saved already. */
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

/** The sale type that is sent with a delivered order. It is 0 even if the factory sells by the plan of a month (2). */
export const sentSaleType = (saleType?: string | number) => (Number(saleType) === 2 ? '0' : saleType)
