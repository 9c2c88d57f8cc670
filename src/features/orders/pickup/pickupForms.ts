import type { Fault } from '@/app/faults'
import type { LineRules } from '@/features/orders/lines'
import type { GroupKinds } from '@/features/orders/pickup/rebates'

/**
 * Where the four forms of pick-up orders differ: for a new order, a copy, a change on the day of arrival, and a change
 * of an order that still awaits its review.
 */
export interface PickupForm {
  /** The page's name in the log of the dealer's actions, and what the log calls these actions. */
  label: string
  logs: {
    /** The dealer agrees to what the server asked. */
    confirm?: string
    save: string
    plus: string
    minus: string
    remove: string
  }
  /** What the dealer chooses on the form is logged too, and each tap on the submit button. */
  logsChoices: boolean
  title: string
  button: string
  confirm: string
  /** The page that opens the form hands over the goods lines. Otherwise they come from an earlier order. */
  takesLines: boolean
  rules: LineRules
  zeroCount: Fault
  /** What belongs to the earlier order and can't be changed: its arrival, or everything but its lines and rebates. */
  keeps: 'nothing' | 'arrival' | 'allButLines'
  /** The earlier order presets the invoice text and the memo. */
  presetsNotes: boolean
  testsPlatePattern: 'always' | 'whereChecked'
  rebateKinds: GroupKinds
  /** From where the dealer can add goods: nowhere, his favourites, or a page with all goods. */
  adds: 'nothing' | 'favourites' | 'chooser'
  /** The dealer confirms before his order is checked. */
  confirmsFirst: boolean
  savePath: string
  /** Which fields are sent besides the order and its rebates. */
  sends: { id?: true; saleType?: true; customerKey?: true }
  /** The server only says whether the change is saved: it asks nothing, offers no gifts and gives no pickup code. */
  isPlainChange?: true
  /** The page where gifts are chosen takes the place of the form. */
  givesWayToGifts?: true
  /** The server may ask for a surcharge on goods that are fetched today, or for vehicle data that aren't on file. */
  knowsSurcharge: boolean
  /** The kind of `PickupCode` that is offered for a saved order. */
  pickupCode?: 'share' | 'plain'
  /** How long the message about a refusal shows. */
  stayMs: number
  /** After the form closes, the page below shows, not a list of orders. A refusal first shows in a dialog. */
  goesBack?: true
}

const savePath = '/AssistantToOrder/v1/order/save'
const pickupTime = '请确认到厂时间准确，准时到厂办理业务'

const badCount = { text: '请输入有效商品数量', ms: 1500 }
const rules: LineRules = { moneyBy: 'listingPrice', weightDecimals: 3, least: 1, badCount }
const zeroCount = { text: '商品数量不能为0', ms: 1500 }

const logs = { save: '提交主单信息', plus: '商品数量+1', minus: '商品数量-1', remove: '单个删除商品' }

const common = {
  logsChoices: false,
  title: '确认订单',
  button: '提交订单',
  confirm: `确定要提交订单吗？\n${pickupTime}`,
  takesLines: false,
  rules,
  zeroCount,
  keeps: 'nothing',
  presetsNotes: false,
  testsPlatePattern: 'whereChecked',
  rebateKinds: 'all',
  adds: 'favourites',
  confirmsFirst: false,
  savePath,
  sends: { saleType: true },
  knowsSurcharge: true,
} as const

export const pickupForms = {
  new: {
    ...common,
    label: '确认订单',
    logs: {
      confirm: '提交订单',
      save: '提交订单信息',
      plus: '商品数目+1',
      minus: '商品数目-1',
      remove: '删除单个商品',
    },
    logsChoices: true,
    takesLines: true,
    rules: { ...rules, badCount: { ...badCount, ms: 2500 } },
    zeroCount: { text: '商品数量不允许为0', ms: 2500 },
    testsPlatePattern: 'always',
    adds: 'nothing',
    sends: { saleType: true, customerKey: true },
    pickupCode: 'share',
    stayMs: 3000,
  },
  copy: {
    ...common,
    label: '复制本地订单',
    logs,
    pickupCode: 'share',
    stayMs: 2500,
  },
  modify: {
    ...common,
    label: '修改本地订单',
    logs,
    title: '修改订单',
    confirm: `确定要修改订单吗？\n${pickupTime}`,
    keeps: 'arrival',
    presetsNotes: true,
    savePath: '/AssistantToOrder/v1/order/updateSaleOrder',
    sends: { id: true, saleType: true },
    isPlainChange: true,
    knowsSurcharge: false,
    stayMs: 2500,
  },
  edit: {
    ...common,
    label: '修改本地订单',
    logs: { ...logs, remove: '删除单个商品', confirm: '提交订单' },
    title: '修改',
    button: '修改订单',
    confirm: '确定要提交订单吗？',
    rules: { ...rules, moneyBy: 'price', weightDecimals: 2 },
    keeps: 'allButLines',
    presetsNotes: true,
    testsPlatePattern: 'always',
    rebateKinds: 'productTypes',
    adds: 'chooser',
    confirmsFirst: true,
    savePath: '/AssistantToOrder/v1/order/update',
    sends: { id: true },
    givesWayToGifts: true,
    goesBack: true,
    knowsSurcharge: false,
    pickupCode: 'plain',
    stayMs: 5000,
  },
} satisfies Record<string, PickupForm>
