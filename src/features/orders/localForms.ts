import type { Fault } from '@/app/faults'
import type { LineRules } from '@/features/orders/lines'
import type { GroupKinds } from '@/features/orders/rebates'

/** Where the four forms of a pick-up order differ: a new one, a copy, a change on the arrival day, a pending one. */
export interface LocalForm {
  /** Label of the operation log, and its texts where the forms don't share them. */
  label: string
  logs: {
    /** The dealer agrees to what the server asked. */
    confirm?: string
    save: string
    plus: string
    minus: string
    remove: string
  }
  /** The log also hears what he chooses on the form, and of each tap on its button. */
  logsChoices: boolean
  title: string
  button: string
  confirm: string
  /** The lines come with the page; otherwise an earlier order is loaded. */
  takesLines: boolean
  rules: LineRules
  zeroCount: Fault
  /** What belongs to the earlier order and can't be changed: its arrival, or everything but its lines and rebates. */
  keeps: 'nothing' | 'arrival' | 'allButLines'
  /** What the earlier order presets. */
  presetsNotes: boolean
  testsPlatePattern: 'always' | 'whereChecked'
  rebateKinds: GroupKinds
  /** Where goods are added from. */
  adds: 'nothing' | 'favourites' | 'chooser'
  /** The dealer confirms before his order is checked. */
  confirmsFirst: boolean
  savePath: string
  /** Knows a same-day surcharge and missing vehicle data. */
  knowsSurcharge: boolean
  /** Knows gifts, and offers the pickup code; the driver's link is copied in the way "share". */
  pickupCode?: 'share' | 'plain'
  /** How long a message stays that the dealer can do something about. */
  stayMs: number
  /** Where the dealer lands: at the list of his orders, or back where he came from. */
  afterSave: 'list' | 'back'
  afterFailure: 'list' | 'back' | 'stay'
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
  knowsSurcharge: true,
} as const

export const localForms = {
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
    pickupCode: 'share',
    stayMs: 3000,
    afterSave: 'list',
    afterFailure: 'list',
  },
  copy: {
    ...common,
    label: '复制本地订单',
    logs,
    pickupCode: 'share',
    stayMs: 2500,
    afterSave: 'back',
    afterFailure: 'back',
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
    knowsSurcharge: false,
    stayMs: 2500,
    afterSave: 'list',
    afterFailure: 'stay',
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
    knowsSurcharge: false,
    pickupCode: 'plain',
    stayMs: 5000,
    afterSave: 'back',
    afterFailure: 'back',
  },
} satisfies Record<string, LocalForm>
