import type { Fault } from '@/app/faults'
import type { LineRules } from '@/features/orders/lines'
import { innerFirst, type AnswerKey } from '@/features/orders/save'

/** What may be missing on the form of a delivered order, beside its lines. */
type DeliveryCheck = 'address' | 'sea' | 'unit' | 'stock' | 'day' | 'transport'

/** Where the forms of a delivered order differ: a new one, a copy, a change. */
export interface DeliveredForm {
  /** Label of the operation log, and its text for a deleted line. */
  label: string
  removeLog: string
  /** An order for a plan. Its seller is the company of the plan, not the current factory. */
  isPlan: boolean
  /** A plan order ships: the dealer can change only its quantities, and chooses the transport. */
  confirmsPlan: boolean
  /** The lines come with the page, from an earlier order that presets the delivery too, or from all earlier ones. */
  linesFrom: 'query' | 'order' | 'history'
  /** The earlier order itself is changed: the form begins with all that it says. */
  changesOrder: boolean
  rules: LineRules
  zeroCount: Fault
  /** Kilogram prices also show to a dealer who sees no others. */
  alwaysPriced: boolean
  /** Where goods are added from. */
  adds: 'nothing' | 'favourites' | 'suggestions'
  /** Some dealers still order for this month where others order for the next. */
  knowsThisMonth: boolean
  /** The checks in their sequence, and how long the message shows that the chosen day is too early. */
  checks: DeliveryCheck[]
  earlyMs: number
  memoLength: number
  /** An account without money isn't shown. */
  hidesZeroBalance: boolean
  savePath: string
  /** The refusals after which he may try again, by their codes, and what he reads when the server gives no reason. */
  stays: Record<string, Fault>
  /** The code for goods that the dealer hasn't bought for half a year, and the page that asks whether he wants them. */
  firstPurchase?: { code: string; page: string }
  messageOf: AnswerKey['messageOf']
  /** Where the dealer goes then: to the list of delivered orders, or back where he came from. */
  afterSave: 'list' | 'back'
  afterRefusal: 'list' | 'back' | 'stay'
  refusalMs: number
}

const rules: LineRules = {
  moneyBy: 'listingPrice',
  weightDecimals: 3,
  least: 1,
  badCount: { text: '请输入有效商品数量', ms: 1500 },
}
const refused = { text: '请求出错', ms: 3000 }
const wrongPrice = { text: '商品价格有误不允许购买，请联系业务员！', ms: 1500 }

const firstPurchase = { code: '3', page: 'pages/order/editnewgoods/editnewgoods' }

const copy: DeliveredForm = {
  label: '复制订单',
  removeLog: '单个删除商品',
  isPlan: false,
  confirmsPlan: false,
  linesFrom: 'order',
  changesOrder: false,
  rules,
  zeroCount: { text: '商品数量不能为0', ms: 1500 },
  alwaysPriced: true,
  adds: 'favourites',
  knowsThisMonth: true,
  checks: ['sea', 'address', 'unit', 'stock', 'day'],
  earlyMs: 1500,
  memoLength: 50,
  hidesZeroBalance: true,
  savePath: '/AssistantToOrder/v1/order/save',
  stays: { 2: refused, 7: wrongPrice },
  firstPurchase,
  messageOf: innerFirst,
  afterSave: 'list',
  afterRefusal: 'list',
  refusalMs: 3000,
}

const newOrder: DeliveredForm = {
  ...copy,
  label: '确认订单 ',
  removeLog: '单个删除',
  linesFrom: 'query',
  rules: { ...rules, badCount: { ...rules.badCount, ms: 2500 } },
  zeroCount: { text: '商品数量不允许为0', ms: 2500 },
  alwaysPriced: false,
  adds: 'nothing',
  checks: ['address', 'sea', 'unit', 'stock', 'day'],
  earlyMs: 2500,
  hidesZeroBalance: false,
  stays: { 2: refused, 7: { ...wrongPrice, ms: 3000 } },
  firstPurchase: { code: '3', page: 'pages/order/newgoods/newgoods' },
  messageOf: (own) => own,
}

/** Money follows the price of a unit, and weights have two decimals. */
const byUnit: LineRules = { ...rules, moneyBy: 'price', weightDecimals: 2 }

/** What all orders of a plan have in common. */
const plan = {
  rules: byUnit,
  knowsThisMonth: false,
  memoLength: 200,
  stays: { 2: refused },
  afterSave: 'back',
  afterRefusal: 'back',
} as const

export const deliveredForms = {
  new: newOrder,
  copy,
  edit: {
    ...copy,
    changesOrder: true,
    rules: byUnit,
    knowsThisMonth: false,
    memoLength: 200,
    savePath: '/AssistantToOrder/v1/order/updateDpbill',
    stays: { 4: refused, 3: wrongPrice },
    firstPurchase: { ...firstPurchase, code: '-2' },
    afterSave: 'back',
    afterRefusal: 'stay',
  },
  planCopy: { ...copy, ...plan, isPlan: true, adds: 'suggestions' },
  planNew: {
    ...newOrder,
    ...plan,
    isPlan: true,
    linesFrom: 'history',
    rules: { ...byUnit, isWhole: true },
    adds: 'suggestions',
    stays: { 2: { ...refused, ms: 1500 } },
    refusalMs: 1500,
  },
  planConfirmation: {
    ...copy,
    ...plan,
    confirmsPlan: true,
    rules: { ...byUnit, moneyDecimals: 3 },
    adds: 'nothing',
    checks: ['transport', 'address', 'unit'],
    hidesZeroBalance: false,
    stays: { 2: { ...refused, ms: 2500 } },
    firstPurchase: undefined,
    messageOf: (own, inner, code) => (code === '2' ? inner : own),
    refusalMs: 2500,
  },
} satisfies Record<string, DeliveredForm>
