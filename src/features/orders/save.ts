import { mainServer, type Answer } from '@/app/servers'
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
  activityIds: (string | number)[]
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
  benefitInfo?: Partial<Record<keyof Gifts, unknown>>
  perkilogramAddPrice?: number | string
}

/** What a save came to. Each page says in its own table what it then tells the dealer and where he goes. */
export type SaveOutcome =
  | { kind: 'saved'; order?: SavedOrder }
  /** Not saved yet: the gifts are chosen first, and the order is saved with them. */
  | { kind: 'gifts'; gifts: Gifts; order?: SavedOrder }
  /** The dealer must agree first, to gifts where there are some. */
  | { kind: 'askFirst'; msg: string; gifts: Gifts }
  | { kind: 'surcharge'; msg: string; perKilogram: number }
  | { kind: 'vehicleData' }
  /** Refused for something that the dealer can change on the form. */
  | { kind: 'stay'; msg: string }
  | { kind: 'refused'; msg: string }
  | { kind: 'unanswered' }

const listOf = <Item>(value: unknown) => (Array.isArray(value) ? (value as Item[]) : [])

const giftsOf = ({ showGifts, selectGifts, activityIds }: OrderSaveAnswer['benefitInfo'] = {}): Gifts => ({
  showGifts: listOf(showGifts),
  selectGifts: listOf(selectGifts),
  activityIds: listOf(activityIds),
})

export const hasGifts = ({ showGifts, selectGifts, activityIds }: Gifts) =>
  showGifts.length + selectGifts.length + activityIds.length > 0

export function outcomeOf(answer: Answer<OrderSaveAnswer | null>): SaveOutcome {
  const res = (answer.res ?? {}) as OrderSaveAnswer
  const gifts = giftsOf(res.benefitInfo ?? {})
  const { order } = res
  if (answer.ok) return hasGifts(gifts) ? { kind: 'gifts', gifts, order } : { kind: 'saved', order }
  if (answer.why === 'network') return { kind: 'unanswered' }
  const { msg } = answer
  const perKilogram = Number(res.perkilogramAddPrice)
  switch (answer.why === 'refused' ? answer.code : '') {
    case '2':
    case '6':
    case '7':
    case '8':
      return { kind: 'stay', msg }
    case '9':
      return { kind: 'askFirst', msg, gifts }
    case '-2':
      return { kind: 'surcharge', msg, perKilogram: msg && perKilogram > 0 ? perKilogram : 0 }
    case '5':
      return { kind: 'vehicleData' }
    default:
      return { kind: 'refused', msg }
  }
}

/** Posts an order. It goes out exactly once: no retry, since a lost answer may belong to a saved order. */
export async function postOrder(path: string, fields: Fields): Promise<SaveOutcome> {
  return outcomeOf(await mainServer.postForm<OrderSaveAnswer | null>(path, fields))
}
