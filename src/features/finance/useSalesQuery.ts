import { shallowReactive, watch } from 'vue'
import { addMonths, monthText } from '@/app/dates'
import { globalData } from '@/app/globalData'
import { usePagedList } from '@/app/pagedList'
import { listOf } from '@/app/records'
import { mainServer, type Answer } from '@/app/servers'
import { useLoadingSign } from '@/app/waiting'
import { isOverSixMonths } from '@/features/finance/sales'
import { useReport } from '@/features/finance/useReport'
import { today } from '@/platform/clock'
import { toast } from '@/platform/feedback'
import { onLoad } from '@/platform/pages'

/** Goods that a sales report can be about. `id` has the codes of their classes, joined by commas. */
export interface SalesClass {
  id: string
  name: string
}

interface InvoicingParty {
  code: string
  name: string
}

export interface SalesConditions {
  startMonth: string
  endMonth: string
  goods: SalesClass
  customerCode: string
}

const tellFailure = () => toast('数据请求失败！')

/** Adds a first row that stands for all parties together. If there are none, this row has the dealer's own code. */
function readParties(res: unknown) {
  if (!Array.isArray(res ?? [])) return undefined
  const parties = listOf<InvoicingParty>(res)
  const code = parties.map((party) => party.code).join(',') || globalData.dealerUser.code!
  return { rows: [{ name: '全部', code }, ...parties] }
}

/** A report about the sales of some months, and its conditions, which the dealer chooses in `SalesConditions`. */
export function useSalesQuery<Report extends object>(
  classes: SalesClass[],
  ask: (conditions: SalesConditions) => Promise<Answer<unknown>>,
  read: (res: Record<string, unknown>) => Report,
) {
  const parties = usePagedList<InvoicingParty>(
    () =>
      mainServer.postJson('/finance/getCustomerMasterAndSlave', {
        customercode: globalData.dealerUser.code,
      }),
    { endsBy: 'onePage', read: readParties, onFailure: tellFailure },
  )
  const report = useReport(ask, read, tellFailure)

  const sales = shallowReactive({
    startMonth: monthText(addMonths(today(), -5)),
    endMonth: monthText(),
    classRange: classes,
    classIndex: 0,
    partyIndex: 0,
    parties,
    report,
    /** The conditions with which the report was asked for. They are undefined as long as there is no report. */
    asked: undefined as SalesConditions | undefined,

    get conditions(): SalesConditions {
      return {
        startMonth: sales.startMonth,
        endMonth: sales.endMonth,
        goods: sales.classRange[sales.classIndex],
        customerCode: parties.rows[sales.partyIndex]?.code ?? '',
      }
    },
    /** Whether the dealer has changed the conditions since the report was asked for. */
    get isOutdated(): boolean {
      return JSON.stringify(sales.asked) !== JSON.stringify(sales.conditions)
    },
    /**
     * Whether the report shows. If it has failed, it disappears when the conditions change: trying again would use the
     * old conditions.
     */
    get isShown(): boolean {
      return Boolean(sales.asked) && !(report.isFailed && sales.isOutdated)
    },

    /** If the first month is after the last one, the dealer is told, but his choice stays. */
    chooseStart(month: string) {
      sales.startMonth = month
      if (month > sales.endMonth) toast('开始日期不得大于结束日期')
    },
    chooseEnd(month: string) {
      sales.endMonth = month
      if (month < sales.startMonth) toast('结束日期不得小于开始日期')
    },
    chooseClass: (index: number) => void (sales.classIndex = index),
    chooseParty: (index: number) => void (sales.partyIndex = index),

    query(): void {
      if (!parties.rows.length) return void parties.reload()
      sales.asked = isOverSixMonths(sales.startMonth, sales.endMonth) ? undefined : sales.conditions
      if (sales.asked) void report.reload(sales.asked)
      else toast('时间间隔不能超过6个月')
    },
  })

  useLoadingSign(() => parties.isLoading || report.isLoading)
  onLoad(sales.query)
  watch(
    () => parties.rows.length > 0,
    (areThere) => areThere && sales.query(),
  )
  return sales
}

export type SalesQuery<Report extends object> = ReturnType<typeof useSalesQuery<Report>>
