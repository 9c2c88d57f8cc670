import { reactive } from 'vue'
import { loadOnce } from '@/app/loadOnce'
import { nothing, type Answer } from '@/app/servers'
import type { SubCustomer } from '@/app/types'
import { loadBillingInfo, type BillingInfo, type CorpEntry } from '@/features/finance/billing'
import { onLoad } from '@/platform/pages'

interface Options {
  /**
   * The billing unit that is chosen at first, unless the page is opened with one. `none`: no unit, so the page asks for
   * the data of all units. `first`: the first unit; if the dealer has no units, the page shows nothing. `firstIfAny`:
   * the first unit; if the dealer has no units, the page asks as with `none`.
   */
  unit: 'none' | 'first' | 'firstIfAny'
  /** Gives the month that is chosen at first, unless the page is opened with one. */
  month?: (info: BillingInfo) => string | undefined
  /** The page is opened with a month and a unit (`selectDate`, `customer`), or with a unit's code (`cusCode`). */
  handedOver?: true
  /** Writes the dealer's choices to the operation log. */
  log: (action: string) => void
  unitLog?: string
  monthLog?: string
  /** Called when the page opens and at each choice. It loads the list anew, and must take away the old rows at once. */
  onQuery: () => void
}

interface HandedOver {
  selectDate?: string
  customer?: Partial<SubCustomer> | ''
  cusCode?: string
}

/**
 * The billing unit and the months that a finance page shows. `BillingBar` lets the dealer choose them. Before the page
 * asks for its own list, it waits for `ready`:
 *
 *     usePagedList(async () => (await billing.ready()) ?? mainServer.postForm(…, { month: billing.month }))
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
    invoiceCompanies: [] as CorpEntry[],

    /** The chosen billing unit. */
    get customer(): SubCustomer | undefined {
      return this.subCustomers[this.customerIndex]
    },
    /** The code of the chosen unit, for requests. It is empty if no unit is chosen. */
    get unitCode(): string {
      return this.customer?.code ?? ''
    },
    get month(): string {
      return this.selectedMonthList[0] ?? ''
    },

    /**
     * Loads the units and the months, unless they have come already. If this returns an answer, the page's list takes
     * that answer and sends no request of its own.
     */
    async ready(): Promise<Answer<undefined> | undefined> {
      const refusal = await load()
      if (refusal) return refusal
      const isMissing = (unit === 'first' && !billing.customer) || (month && !billing.month)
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

  const load = loadOnce(loadBillingInfo, (info) => {
    const { monthList, subCustomers, invoiceCompanies } = info
    const { selectDate = '', customer, cusCode } = handed
    const own = subCustomers.findIndex(({ code, pkCustomer }) =>
      customer ? String(pkCustomer) === String(customer.pkCustomer) : String(code) === String(cusCode),
    )
    const first = monthList.includes(selectDate) ? selectDate : month?.(info)
    Object.assign(billing, {
      monthList,
      subCustomers,
      invoiceCompanies,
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
