import type { DealerUser } from '@/app/types'
import { withoutTail } from '@/features/goods/quantity'

/** The product groups of a report, in the order in which they are saved and checked. */
export const groups = [
  { commodityType: 1, key: 'noodles', title: '挂面销售', name: '挂面' },
  { commodityType: 2, key: 'flour', title: '面粉销售', name: '面粉' },
  { commodityType: 3, key: 'corn', title: '玉米产品', name: '玉米产品' },
  { commodityType: 4, key: 'facets', title: '面片产品', name: '面片' },
  // The page doesn't show this group: its values go back to the server as they came.
  { commodityType: 5, key: 'hesi', title: '', name: '禾丝面' },
] as const

type GroupKey = (typeof groups)[number]['key']
export type AmountField = `${GroupKey}${'Sales' | 'Stock'}`

/** Tonnes. The server sends a number, the dealer types a text. */
type Amount = number | string | null

export type InventoryAmounts = { [Field in AmountField]?: Amount }

type GroupIds = { [Field in `${GroupKey}Id`]?: string | number | null }

/** What the dealer sold on a day, and what he had in stock. */
export interface InventoryDayReport extends InventoryAmounts, GroupIds {
  memo?: string
  other?: string
  /** The id of the mark for a day of rest. Other days have none. */
  reportedDateId?: string | number | null
  /** Rows that the page doesn't show, but sends back. */
  dataInfo?: { daySale?: Amount }[]
}

/** What the page shows of a day. With `entry` the dealer can fill in the report, with `report` he can only read it. */
export type DayState = 'entry' | 'rest' | 'report' | 'loading' | 'failed'

/** What the page shows of a day. The page opens an earlier day only if the dealer has reported it. */
export function stateOf(report: InventoryDayReport, isToday: boolean): DayState {
  if (report.reportedDateId) return 'rest'
  return isToday && !report.noodlesId && !report.flourId ? 'entry' : 'report'
}

const amountFields = groups.flatMap(({ key }): AmountField[] => [`${key}Sales`, `${key}Stock`])

const limitedFields: AmountField[] = [
  'noodlesSales',
  'noodlesStock',
  'flourSales',
  'flourStock',
  'cornSales',
  'facetsSales',
  'hesiSales',
]

const isLong = (value: unknown) => typeof value === 'string' && value.length > 6

/** The first value with too many characters, if there is one. */
export function firstTooLong(report: InventoryDayReport): AmountField | 'dataInfo' | undefined {
  const field = limitedFields.find((one) => isLong(report[one]))
  return field ?? (report.dataInfo?.some(({ daySale }) => isLong(daySale)) ? 'dataInfo' : undefined)
}

/** How many tonnes a value may differ from its average before the dealer is asked. */
const RANGE = 30

/** The question about the first value that lies far from the dealer's last reports, if there is one. */
export function rangeQuestion(report: InventoryDayReport, average: InventoryAmounts): string | undefined {
  if (!Number(average.noodlesSales)) return undefined
  const field = amountFields.find((one) => {
    const value = Number(report[one])
    const usual = parseFloat(String(average[one]))
    return value && withoutTail(Math.abs(value - usual)) > RANGE
  })
  if (!field) return undefined
  const { name } = groups.find(({ key }) => field.startsWith(key))!
  const kind = field.endsWith('Sales') ? '平均销量为' : '平均库存为'
  return `您近三次上报${name}${kind}${average[field]}吨请确认后再提交`
}

/** The records that are saved, one for each product group. */
export const toRecords = (report: InventoryDayReport, dealer: DealerUser) =>
  groups.map(({ commodityType, key }) => ({
    id: report[`${key}Id`] ?? null,
    createPhone: dealer.staffUser,
    createBy: dealer.loginUserName,
    customerCode: dealer.code,
    customerName: dealer.name,
    commodityType,
    daySale: report[`${key}Sales`] || 0,
    dayInventory: report[`${key}Stock`] || 0,
    memo: report.memo,
    other: report.other,
    detailsParams: report.dataInfo,
  }))

/** The ids of a report's stored records. Without them another save would store the report twice. */
export const idsOf = (report: InventoryDayReport) =>
  Object.fromEntries(groups.map(({ key }) => [`${key}Id`, report[`${key}Id`]]))
