import type { Fault } from '@/app/faults'
import type { LineRules } from '@/features/orders/lines'
import { innerFirst, type AnswerKey } from '@/features/orders/save'

/** What may be missing on the form of a delivered order, beside its lines. */
export type DeliveryCheck = 'address' | 'sea' | 'unit' | 'stock' | 'day'

/** Where the forms of a delivered order differ: a new one, a copy, a change. */
export interface DeliveredForm {
  /** Label of the operation log, and its text for a deleted line. */
  label: string
  removeLog: string
  /** An order of the company whose plans the dealer makes, not of the current factory. */
  isPlan: boolean
  /** The lines come with the page, or from an earlier order that presets the delivery as well. */
  linesFrom: 'query' | 'order'
  /** The earlier order itself is changed: the form begins with all that it says. */
  changesOrder: boolean
  rules: LineRules
  zeroCount: Fault
  /** Kilogram prices also show to a dealer who sees no others. */
  alwaysPriced: boolean
  /** Where goods are added from. */
  adds: 'nothing' | 'favourites'
  /** Some dealers still order for this month where others order for the next. */
  knowsThisMonth: boolean
  /** In the order in which the dealer hears of them, and how long he reads that his day comes too early. */
  checks: DeliveryCheck[]
  earlyMs: number
  memoLength: number
  /** An account without money isn't shown. */
  hidesZeroBalance: boolean
  savePath: string
  /** The refusals after which he may try again, by their codes, and what he reads when the server gives no reason. */
  stays: Record<string, Fault>
  /** The code for goods that he hasn't bought for half a year, and the page that asks whether he means to. */
  firstPurchase: { code: string; page: string }
  messageOf: AnswerKey['messageOf']
  /** Where he lands: at the list of delivered orders, or back where he came from. */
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

const copy: DeliveredForm = {
  label: '复制订单',
  removeLog: '单个删除商品',
  isPlan: false,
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
  firstPurchase: { code: '3', page: 'pages/order/editnewgoods/editnewgoods' },
  messageOf: innerFirst,
  afterSave: 'back',
  afterRefusal: 'list',
  refusalMs: 3000,
}

export const deliveredForms = {
  new: {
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
    afterSave: 'list',
  },
  copy,
  edit: {
    ...copy,
    changesOrder: true,
    rules: { ...rules, moneyBy: 'price', weightDecimals: 2 },
    knowsThisMonth: false,
    memoLength: 200,
    savePath: '/AssistantToOrder/v1/order/updateDpbill',
    stays: { 4: refused, 3: wrongPrice },
    firstPurchase: { ...copy.firstPurchase, code: '-2' },
    afterRefusal: 'stay',
  },
} satisfies Record<string, DeliveredForm>
