import { inYuan } from '@/app/numbers'
import { listOf } from '@/app/records'
import type { Fact } from '@/components/RecordCard.vue'
import type { Amount } from '@/features/finance/statements'
import type { PageQuery } from '@/platform/pages'

/** The rebate that the dealer still has for a product line: noodles or noodle sheets. */
interface NoodleRebateTotal {
  TYPENAME?: string
  REBATE?: Amount
}

interface RebateAccount {
  customerName?: string
  /** The company that owes the rebate. */
  orgName?: string
  prodName?: string
  prodtype?: string
}

interface FundRebate extends RebateAccount {
  custFundRemain?: Amount
  custFundPrice?: Amount
  custFundAward?: Amount
  custFundAdjust?: Amount
  custInvoicePrice?: Amount
}

interface SalesRebate extends RebateAccount {
  custRebateRemainmny?: Amount
  custRebatemny?: Amount
  custRebateAdjustmny?: Amount
  custFreezemny?: Amount
  custUnFreezemny?: Amount
  custInvoicemny?: Amount
}

interface FuRebate extends RebateAccount {
  custFuRemain?: Amount
  custFuRebatePrice?: Amount
  custFuAdjustRrice?: Amount
  custFuInvoiceRrice?: Amount
}

interface CornRebate extends RebateAccount {
  custCornRemain?: Amount
  custCornRebatePrice?: Amount
  custCornAdjustRrice?: Amount
  custCornInvoiceRrice?: Amount
}

/** A rebate account of any kind. It has only the amounts of its own kind. */
export type KindRebate = FundRebate & SalesRebate & FuRebate & CornRebate
type AmountLine = [label: string, member: keyof KindRebate]

/** A kind of rebates: what the server calls its data, and which texts the dealer reads. */
export interface RebateKind {
  name: string
  /** The request for the accounts. Its query asks for a whole period, or for single months with their total. */
  path: string
  /** Where the answer has the accounts: `list` for a period, `monthList` for each month, `totalList` for all months. */
  list: string
  monthList: string
  totalList: string
  /** The total of all months is a record without a month. For some kinds it must also have this member. */
  totalMember?: string
  balance: AmountLine
  amounts: AmountLine[]
  hasCompany?: true
  /** The product, for a kind that has only one. */
  product?: string
  /** Tells which accounts are shown. If it isn't set, all of them are. */
  isShown?: (rebate: KindRebate) => boolean
  /** Stands under a month without accounts. */
  emptyText?: string
  /** The page that shows the rebates by month: its path, its query, and its title, which follows the product's name. */
  page: string
  query: (rebate: KindRebate) => PageQuery
  title: string
  /** The request for a month's bookings, which show in an overlay. If it isn't set, they have a page of their own. */
  bookings?: { path: string; list: string }
}

const flourAmounts: AmountLine[] = [
  ['销售折扣金额：', 'custRebatemny'],
  ['调整金额：', 'custRebateAdjustmny'],
  ['冻结金额：', 'custFreezemny'],
  ['解冻金额：', 'custUnFreezemny'],
  ['发票占用：', 'custInvoicemny'],
]

export const fund: RebateKind = {
  name: '基金返利',
  path: '/finance/getCustomerFundInfoByMonths',
  list: 'custFund',
  monthList: 'custFund',
  totalList: 'custFundAll',
  balance: ['基金余额：', 'custFundRemain'],
  amounts: [
    ['基金金额：', 'custFundPrice'],
    ['基金奖励：', 'custFundAward'],
    ['基金调整：', 'custFundAdjust'],
    ['发票占用：', 'custInvoicePrice'],
  ],
  hasCompany: true,
  emptyText: '暂无返利信息',
  page: 'secondPages/rebatePages/myNewRebate/flourFundRebate',
  query: ({ prodName, prodtype }) => ({ pageTypeName: prodName, prodType: prodtype }),
  title: '基金返利',
}

export const flour: RebateKind = {
  name: '面粉返利',
  path: '/finance/getCustomerRebateInfoByMonths',
  list: 'custRebate',
  monthList: 'custRebate',
  totalList: 'custRebateAll',
  totalMember: 'monthAll',
  balance: ['返利余额：', 'custRebateRemainmny'],
  amounts: flourAmounts,
  hasCompany: true,
  isShown: (rebate) =>
    rebate.prodName === '面粉' && flourAmounts.some(([, member]) => (rebate[member] ?? null) !== null),
  page: 'secondPages/rebatePages/myNewRebate/flourSalesRebate',
  query: ({ prodName }) => ({ pageTypeName: prodName }),
  title: '销售折扣返利',
}

export const byProduct: RebateKind = {
  name: '副产品返利',
  path: '/finance/getCustomerFuRebateInfoByMonths',
  list: 'custFuRebate',
  monthList: 'custFund',
  totalList: 'custFundAll',
  balance: ['返利余额：', 'custFuRemain'],
  amounts: [
    ['返利金额：', 'custFuRebatePrice'],
    ['调整金额：', 'custFuAdjustRrice'],
    ['发票占用：', 'custFuInvoiceRrice'],
  ],
  emptyText: '暂无返利信息',
  page: 'secondPages/rebatePages/myNewRebate/flourFundRebate',
  query: ({ prodName, prodtype }) => ({ type: 'fu', pageTypeName: prodName, prodType: prodtype }),
  title: '返利',
  bookings: { path: '/finance/getCustomerFuInvoiceInfo', list: 'custFuRebateInfo' },
}

export const corn: RebateKind = {
  name: '玉米返利',
  path: '/finance/getCustomerCornRebateInfoByMonths',
  list: 'custCornRebate',
  monthList: 'custCorn',
  totalList: 'custFundAll',
  totalMember: 'monthAll',
  balance: ['返利余额：', 'custCornRemain'],
  amounts: [
    ['返利余额：', 'custCornRebatePrice'],
    ['调整金额：', 'custCornAdjustRrice'],
    ['发票占用：', 'custCornInvoiceRrice'],
  ],
  product: '玉米',
  emptyText: '暂无返利信息',
  page: 'secondPages/rebatePages/myNewRebate/flourSalesRebate',
  query: () => ({ pageTypeName: '玉米' }),
  title: '销售折扣返利',
  bookings: { path: '/finance/getCustomerCornInvoiceInfo', list: 'custCornRebateInfo' },
}

/** Only these kinds of rebates have accounts. `rebateTypeList` also has the kind for noodles and noodle sheets. */
export const rebateKinds = [fund, flour, byProduct, corn]
export const rebateTypeList = ['挂面/面片返利', ...rebateKinds.map(({ name }) => name)]

const accountsIn = ({ isShown = () => true }: RebateKind, list: unknown) =>
  listOf<KindRebate>(list).filter(isShown)

/** What the card of an account says: the company, the product, and the given amounts. */
export const rebateFacts = (kind: RebateKind, rebate: KindRebate, amounts: AmountLine[]): Fact[] => [
  { label: '公司：', value: kind.hasCompany && (rebate.orgName ?? '') },
  { label: '产品：', value: kind.product ?? rebate.prodName ?? '' },
  ...amounts.map(([label, member]) => ({ label, value: inYuan(rebate[member]) })),
]

/** A card of the rebate overview: how much of a rebate is left, and the page that a tap opens. */
export interface RebateBalance {
  /** The name of the billing unit. If it is missing, the card has the name of the chosen unit. */
  name?: string
  facts: Fact[]
  page: string
  query: PageQuery
}

/** One card for all product lines of noodles and noodle sheets. */
export function noodleBalances(res: unknown): RebateBalance[] {
  const lines = listOf<NoodleRebateTotal>(res).flatMap(({ TYPENAME, REBATE }) => [
    { label: '产品：', value: TYPENAME ?? '' },
    { label: '返利余额：', value: inYuan(REBATE) },
  ])
  const facts = [{ label: '公司：', value: 'ruvavi' }, ...lines]
  return lines.length
    ? [{ facts, page: 'secondPages/rebatePages/myNewRebate/noodleSalesRebate', query: {} }]
    : []
}

/** A card for each account. */
export function rebateBalances(kind: RebateKind, res: unknown): RebateBalance[] {
  const [period = {}] = listOf<Record<string, unknown>>(res)
  return accountsIn(kind, period[kind.list]).map((rebate) => ({
    name: rebate.customerName,
    facts: rebateFacts(kind, rebate, [kind.balance]),
    page: kind.page,
    query: kind.query(rebate),
  }))
}

export interface RebateMonth {
  /** Empty for the total. */
  month: string
  rebates: KindRebate[]
}

/** The months of an answer with their total at the end. Without a total there is nothing to show. */
export function rebateMonths(kind: RebateKind, res: unknown): RebateMonth[] {
  const { monthList, totalList, totalMember } = kind
  const months = listOf<Record<string, unknown>>(res)
    .filter(({ month, ...rest }) => month || !totalMember || rest[totalMember])
    .map(({ month, ...lists }) => ({
      month: String(month ?? ''),
      rebates: accountsIn(kind, lists[month ? monthList : totalList]),
    }))
  const total = months[months.length - 1]
  return total && !total.month && total.rebates.length ? months : []
}
