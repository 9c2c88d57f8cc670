import { globalData } from '@/app/globalData'
import { listOf, recordOf, textsOf } from '@/app/records'
import { formType, mainServer } from '@/app/servers'
import type { SubCustomer } from '@/app/types'

/** One of the maker's companies. */
export interface CorpEntry {
  code: string
  name: string
}

export interface BillingInfo {
  /** "YYYY-MM", the latest first. */
  monthList: string[]
  subCustomers: SubCustomer[]
  /** The month that the pages of balances and invoices show at first. */
  newMonth: string
  /** The companies by which the dealer can filter his invoices. */
  invoiceCompanies: CorpEntry[]
}

/** The money account of one billing unit in one month, its amounts in yuan. */
export interface BalanceAccount {
  cusName?: string
  cusCode?: string
  preSurplus?: number | string
  borrow?: number | string
  loan?: number | string
  surplus?: number | string
}

/** Asks for the dealer's billing units, and for the months that the finance pages can show. */
export async function loadBillingInfo() {
  const query = { customerCode: globalData.dealerUser.code }
  const answer = await mainServer.get('/orderAssistant/v1/balance/toBalance', query, formType)
  if (!answer.ok) return answer
  const info = recordOf(answer.res)
  const res: BillingInfo = {
    monthList: textsOf(info.monthList),
    subCustomers: listOf<SubCustomer>(info.subCustomers),
    newMonth: textsOf([info.newMonth])[0] ?? '',
    invoiceCompanies: listOf<CorpEntry>(info.invoiceCompany),
  }
  return { ...answer, res }
}

/** Asks for those of the maker's companies from which the dealer buys. */
export async function askForCorps() {
  const query = { pkCustomer: globalData.dealerUser.pkCustomer }
  const answer = await mainServer.get('/product/v1/get/factorysNew', query, formType)
  if (!answer.ok) return answer
  const corps = listOf<CorpEntry>(answer.res).map((corp) => ({ ...corp, code: String(corp.code) }))
  return { ...answer, res: corps }
}

interface BalanceDetailPeriod {
  beginDate: string
  endDate: string
}

/** Asks for the first and the last day of an accounting month. They depend on the company and on the billing unit. */
export async function loadPeriod({ month = '', cusCode = '', corpCode = '' }) {
  const query = { month, custCode: cusCode, corpCode }
  const answer = await mainServer.get<BalanceDetailPeriod>(
    '/orderAssistant/v1/balance/wemallBalanceDetail',
    query,
    formType,
  )
  if (!answer.ok) return answer
  const [beginDate, endDate] = textsOf([answer.res?.beginDate, answer.res?.endDate])
  if (!endDate) return { ...answer, ok: false as const, why: 'refused' as const, code: '' }
  return { ...answer, res: { beginDate, endDate } }
}

const group: CorpEntry = { code: '88888888', name: '河北青麦湾集团' }
const firstFactory: CorpEntry = { code: '88888', name: '邢台青麦湾面业' }
const secondFactory: CorpEntry = { code: '99999', name: '河北青麦湾面业' }

/** Puts both factories into the list if it has one of them or their group. Drops the group: it has no accounts. */
function withFactories(list: CorpEntry[]): CorpEntry[] {
  const has = ({ code }: CorpEntry) => list.some((one) => one.code === code)
  const companies = list.filter(({ code }) => code !== group.code)
  if (has(firstFactory)) return has(secondFactory) ? companies : [...companies, secondFactory]
  if (has(secondFactory)) return [firstFactory, ...companies]
  return companies.length < list.length ? [firstFactory, secondFactory, ...companies] : companies
}

/**
 * The companies whose accounts the dealer can look at. `corpIndex` is the one that shows first, if possible `wanted`.
 */
export function arrangeCorps(list: CorpEntry[], wanted = '') {
  const corpList = withFactories(list)
  const placeOf = (wantedCode: string) => corpList.findIndex(({ code }) => code === wantedCode)
  const corpIndex = [wanted, firstFactory.code].map(placeOf).find((at) => at >= 0) ?? 0
  return { corpList, corpIndex }
}

/** The companies whose sales can be looked at. The two factories count as one company, their group. */
export function joinFactories(list: CorpEntry[]): CorpEntry[] {
  const joined = [group, firstFactory, secondFactory].map(({ code }) => code)
  const others = list.filter(({ code }) => !joined.includes(code))
  return others.length < list.length ? [group, ...others] : others
}
