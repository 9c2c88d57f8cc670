import type { Fault } from '@/app/faults'
import type { LineRules } from '@/features/orders/lines'
import { innerFirst, type AnswerKey } from '@/features/orders/save'

/** What the form of a delivered order checks besides its lines. */
type DeliveryCheck = 'address' | 'sea' | 'billingUnit' | 'stock' | 'day' | 'transport'

/** Where the forms of delivered orders differ: for a new order, a copy, a change, and for the orders of a plan. */
export interface DeliveredForm {
  /** For the log of the dealer's actions: the page's name, and what is logged when he removes a goods line. */
  label: string
  removeLog: string
  /** The dealer makes or copies a plan order. Its seller is the company of the plan, not the current factory. */
  isPlan: boolean
  /**
   * The dealer confirms that a plan order ships. Of its lines he can change only the quantities, and he chooses the
   * transport.
   */
  confirmsPlan: boolean
  /**
   * Where the goods lines come from: the query of the page, an earlier order that also presets the delivery, or all
   * earlier orders.
   */
  linesFrom: 'query' | 'order' | 'history'
  /** The form changes the earlier order itself, so it begins with all data of that order. */
  changesOrder: boolean
  rules: LineRules
  zeroCount: Fault
  /** Kilogram prices show even to a dealer who sees no other prices. */
  alwaysPriced: boolean
  /** From where the dealer can add goods: nowhere, his favourites, or suggestions of the server. */
  adds: 'nothing' | 'favourites' | 'suggestions'
  /** On this form, some dealers can still order for the current month if the factory sells by the plan of a month. */
  allowsThisMonth: boolean
  /** The checks in their sequence. `earlyMs`: how long the dealer reads that the chosen day is too early. */
  checks: DeliveryCheck[]
  earlyMs: number
  memoLength: number
  /** An account without money doesn't show. */
  hidesZeroBalance: boolean
  savePath: string
  /** By code: the refusals after which the dealer may try again, and what he reads if the server gives no reason. */
  stayFaults: Record<string, Fault>
  /**
   * `code` is the server's answer if the dealer hasn't bought some of the goods for half a year. `page` asks whether he
   * wants them.
   */
  firstPurchase?: { code: string; page: string }
  messageOf: AnswerKey['messageOf']
  /** Where the dealer goes after a save or a refusal: to the list of delivered orders, or back to the page below. */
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
  allowsThisMonth: true,
  checks: ['sea', 'address', 'billingUnit', 'stock', 'day'],
  earlyMs: 1500,
  memoLength: 50,
  hidesZeroBalance: true,
  savePath: '/AssistantToOrder/v1/order/save',
  stayFaults: { 2: refused, 7: wrongPrice },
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
  checks: ['address', 'sea', 'billingUnit', 'stock', 'day'],
  earlyMs: 2500,
  hidesZeroBalance: false,
  stayFaults: { 2: refused, 7: { ...wrongPrice, ms: 3000 } },
  firstPurchase: { code: '3', page: 'pages/order/newgoods/newgoods' },
  messageOf: (own) => own,
}

const byUnit: LineRules = { ...rules, moneyBy: 'price', weightDecimals: 2 }

/** What the forms for plan orders have in common. */
const plan = {
  rules: byUnit,
  allowsThisMonth: false,
  memoLength: 200,
  stayFaults: { 2: refused },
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
    allowsThisMonth: false,
    memoLength: 200,
    savePath: '/AssistantToOrder/v1/order/updateDpbill',
    stayFaults: { 4: refused, 3: wrongPrice },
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
    stayFaults: { 2: { ...refused, ms: 1500 } },
    refusalMs: 1500,
  },
  planConfirmation: {
    ...copy,
    ...plan,
    confirmsPlan: true,
    rules: { ...byUnit, moneyDecimals: 3 },
    adds: 'nothing',
    checks: ['transport', 'address', 'billingUnit'],
    hidesZeroBalance: false,
    stayFaults: { 2: { ...refused, ms: 2500 } },
    firstPurchase: undefined,
    messageOf: (own, inner, code) => (code === '2' ? inner : own),
    refusalMs: 2500,
  },
} satisfies Record<string, DeliveredForm>
