import { inYuan, twoDecimals } from '@/app/numbers'
import { listOf } from '@/app/records'
import type { Fact } from '@/components/RecordCard.vue'
import type { KindRebate } from '@/features/finance/rebateKinds'
import type { Amount } from '@/features/finance/statements'

/** One booking of a month. Which member holds its amount depends on `tradeType`. An expense is below 0. */
interface RebateTransaction extends KindRebate {
  custPreMonthRemain?: Amount
  /** "2026-11-05 09:30:00", or the day alone. */
  dbBillDdate?: string
  tradeType?: string
  custCurMonthInfoRemain?: Amount
}

/** For each type of booking, the member that has its amount. */
type AmountMembers = Record<string, keyof KindRebate>

interface TransactionList {
  title: string
  path: string
  /** The product whose list is shown. Only set if the answer has a list for each product. */
  product?: string
  amounts: AmountMembers
}

const fundAmounts: AmountMembers = {
  基金金额: 'custFundPrice',
  基金奖励: 'custFundAward',
  基金调整: 'custFundAdjust',
  发票占用: 'custInvoicePrice',
}

const flourFund: TransactionList = {
  title: '面粉基金返利详情',
  path: '/finance/getCustomerCurMonthFundInfo',
  product: '面粉',
  amounts: fundAmounts,
}

const lists: Record<string, TransactionList> = {
  1: {
    title: '面粉销售折扣返利详情',
    path: '/finance/getCustomerCurMonthRebateInfo',
    amounts: {
      返利金额: 'custRebatemny',
      解冻金额: 'custUnFreezemny',
      发票占用: 'custInvoicemny',
      调整金额: 'custRebateAdjustmny',
    },
  },
  2: { ...flourFund, title: '挂面基金返利详情', product: '挂面' },
  3: flourFund,
}

/** What the page with the bookings of a month shows. This depends on the `page` in its query. */
export const transactionList = (page: string): TransactionList => lists[page] ?? { ...flourFund, amounts: {} }

/** The balance with which the month began, then its bookings. Frozen money is left out: it isn't on the account yet. */
export function transactionCards(
  { product, amounts }: TransactionList,
  res: unknown,
  unitName = '',
): { name?: string; facts: Fact[] }[] {
  const bookings = listOf<RebateTransaction>(product ? (res as Record<string, unknown>)?.[product] : res)
  if (!bookings.length) return []
  const [{ customerName, custPreMonthRemain }] = bookings
  const opening = {
    name: customerName || unitName,
    facts: [{ label: '期初:', value: inYuan(custPreMonthRemain) }],
  }
  const cards = bookings
    .filter(({ tradeType }) => tradeType !== '冻结金额')
    .map((booking) => {
      const { dbBillDdate = '', tradeType = '', custCurMonthInfoRemain } = booking
      const member = amounts[tradeType]
      const amount = twoDecimals(booking[member])
      return {
        facts: [
          { label: '日期:', value: dbBillDdate.split(' ')[0] },
          { label: '交易类型:', value: tradeType },
          { label: Number(amount) < 0 ? '支出:' : '收入:', value: member && `${amount}元` },
          { label: '余额:', value: inYuan(custCurMonthInfoRemain) },
        ],
      }
    })
  return [opening, ...cards]
}
