import { reactive } from 'vue'
import { loadOnce } from '@/app/loadOnce'
import { nothing, type Answer } from '@/app/servers'
import type { SubCustomer } from '@/app/types'
import { loadBaseRebate, type BalanceBaseInfo, type CorpEntry } from '@/features/finance/billing'
import { onLoad } from '@/platform/pages'

interface Options {
  /**
   * Which unit is chosen at first, if the page isn't handed one. Without a unit the page asks for all of them. Only
   * with `first` it needs a unit: if the dealer has none, the page shows nothing.
   */
  unit: 'none' | 'first' | 'firstIfAny'
  /** The month chosen at first; a page without this option has only the one that it is handed. */
  month?: (info: BalanceBaseInfo) => string | undefined
  /** The page is opened with a month and a unit (`selectDate`, `customer`), or with a unit's code (`cusCode`). */
  handedOver?: true
  /** Reports what the dealer does here. */
  log: (action: string) => void
  unitLog?: string
  monthLog?: string
  /** Called when the page opens and at each choice. What belongs to an earlier choice must disappear at once. */
  onQuery: () => void
}

interface HandedOver {
  selectDate?: string
  customer?: Partial<SubCustomer> | ''
  cusCode?: string
}

/**
 * The billing unit and the month, or months, that a finance page shows. `BillingBar` draws them. The page asks for its
 * own list behind `ready`:
 *
 *     usePagedList(async () => (await billing.ready()) ?? mainServer.postForm(…, { month: billing.selectDate }))
 */
export function useBilling({
  unit,
  month,
  handedOver,
  log,
  unitLog = '切换开票单位',
  monthLog = '发货日期切换',
  onQuery,
}: Options) {
  let handed: HandedOver = {}

  const billing = reactive({
    subCustomers: [] as SubCustomer[],
    customerIndex: -1,
    monthList: [] as string[],
    /** The earliest first. Pages that show one month have only that one here. */
    selectedMonthList: [] as string[],
    invoiceCompany: [] as CorpEntry[],

    /** The chosen unit. */
    get customer(): SubCustomer | undefined {
      return this.subCustomers[this.customerIndex]
    },
    /** The code of the chosen unit, as requests want it: empty for none. */
    get selectDealerCode(): string {
      return this.customer?.code ?? ''
    },
    get selectDate(): string {
      return this.selectedMonthList[0] ?? ''
    },

    /** Loads units and months if need be. If it returns an answer, the page's list takes that and doesn't ask. */
    async ready(): Promise<Answer<undefined> | undefined> {
      const refusal = await load()
      if (refusal) return refusal
      const isMissing = (unit === 'first' && !billing.customer) || (month && !billing.selectDate)
      return isMissing ? nothing : undefined
    },
    query: () => onQuery(),
    chooseUnit(index: number) {
      log(unitLog)
      billing.customerIndex = index
      onQuery()
    },
    chooseMonths(months: string[]) {
      log(monthLog)
      billing.selectedMonthList = [...months].sort()
      onQuery()
    },
  })

  const load = loadOnce(loadBaseRebate, (info) => {
    const { monthList, subCustomers, invoiceCompany } = info
    const { selectDate = '', customer, cusCode } = handed
    const own = subCustomers.findIndex(({ code, pkCustomer }) =>
      customer ? String(pkCustomer) === String(customer.pkCustomer) : String(code) === String(cusCode),
    )
    const first = monthList.includes(selectDate) ? selectDate : month?.(info)
    Object.assign(billing, {
      monthList,
      subCustomers,
      invoiceCompany,
      customerIndex: unit === 'none' ? own : Math.max(0, own),
      selectedMonthList: first ? [first] : [],
    })
  })

  onLoad((query: HandedOver) => {
    if (handedOver) handed = query
    onQuery()
  })

  return billing
}

export type Billing = ReturnType<typeof useBilling>
