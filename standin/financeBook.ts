import type { RebateLine, UsableRebate } from '@/features/orders/pickup/rebates'
import { getTime } from '@/app/dates'
import { cents, yuan } from '@/app/money'
import type { World } from './world'

/** Money that the dealer pays in, and what the maker owes him: rebates, funds and rewards. */
export type AccountKind = 'money' | 'noodle' | 'fund' | 'flour' | 'byProduct' | 'corn'

export interface Booking {
  id: string
  /** "2026-11-05 09:30:00" */
  time: string
  /** The maker's name for this kind of booking: 返利金额, 发票占用 … */
  type: string
  /** In cents; what goes off the account is below 0. */
  amount: number
  /** Only of a rebate that orders can use: the cents that were left when the book began. */
  open?: number
  /** The rebate that an order used. */
  uses?: string
  /** Tonnes that were delivered for the amount. Of a frozen amount, the tonnes that were missing. */
  tonnes?: number
  reason?: string
  /** The document that used a rebate, with its total in cents. */
  document?: { code: string; total: number }
  /** The category and the grade of a graded reward. */
  grade?: { category: string; name: string }
}

/** What a billing unit has at one of the maker's companies for one kind of goods. The balance begins at 0. */
export interface Account {
  kind: AccountKind
  unitCode: string
  corp: { code: string; name: string }
  /** 挂面, 面粉 …; the money account has none. */
  product: string
  /** The key of the product's type, by which orders and funds name the account. */
  productType: string
  /** In the order of their times. */
  bookings: Booking[]
}

/** Everything that the pages of balances and rebates show is reckoned from this. */
export interface Book {
  /** The months that can be looked at, the latest first. */
  months: string[]
  accounts: Account[]
}

/** The accounts of a kind that belong to some units: their codes joined by commas, or nothing for all of them. */
export const accountsOf = ({ accounts }: Book, kind: AccountKind, unitCodes = '') =>
  accounts.filter((one) => one.kind === kind && (!unitCodes || unitCodes.split(',').includes(one.unitCode)))

/** The billing unit that has an account. */
export const unitName = ({ invoicingUnits }: World, { unitCode }: Account) =>
  invoicingUnits.find(({ code }) => code === unitCode)?.name

export const monthOf = ({ time }: Booking) => time.slice(0, 7)

/** The bookings of a month, or from one month to another. */
export const bookingsOf = ({ bookings }: Account, first: string, last = first) =>
  bookings.filter((booking) => monthOf(booking) >= first && monthOf(booking) <= last)

/** Frozen money is on the account only once it is released. */
const counts = ({ type }: Booking) => !type.startsWith('冻结')

/** What the bookings of some types come to, in yuan. Without types: how much the bookings change the balance. */
export function sumOf(bookings: Booking[], ...types: string[]): string {
  const counted = bookings.filter((one) => (types.length ? types.includes(one.type) : counts(one)))
  return yuan(counted.reduce((sum, { amount }) => sum + amount, 0))
}

/** The balance at the beginning and at the end of a month, in yuan. */
export const balanceBefore = ({ bookings }: Account, month: string) =>
  sumOf(bookings.filter((booking) => monthOf(booking) < month))
export const balanceAfter = (account: Account, month: string) => sumOf(bookingsOf(account, '', month))

/** The same amounts with the other sign, for answers that give what was used as a positive amount. */
export const used = (amount: string) => yuan(-cents(amount) || 0)

/** What came onto an account and went off it from one day to another, each with the balance after it. */
export function movementsOf({ bookings }: Account, first: string, last: string) {
  const dayOf = ({ time }: Booking) => time.slice(0, 10)
  const initValue = sumOf(bookings.filter((one) => dayOf(one) < first))
  return bookings.flatMap((one, at) => {
    if (dayOf(one) < first || dayOf(one) > last) return []
    return {
      initValue,
      billDate: dayOf(one),
      billNo: one.document?.code ?? one.id,
      brief: one.type,
      type: one.amount > 0 ? 1 : 2,
      money: yuan(Math.abs(one.amount)),
      surplus: sumOf(bookings.slice(0, at + 1)),
    }
  })
}

/** The rebates of a unit that orders can use, by the product type of their account. */
export function openRebates({ accounts }: Book, unitCode: string): Record<string, UsableRebate[]> {
  const own = accounts.filter((account) => account.unitCode === unitCode && account.kind !== 'money')
  return Object.fromEntries(
    own.map(({ productType, bookings }) => {
      const remain = ({ id, open = 0 }: Booking) =>
        bookings.reduce((left, { uses, amount }) => (uses === id ? left + amount : left), open) / 100
      const sources = bookings.filter(({ open }) => open !== undefined)
      return [productType, sources.map((source) => ({ rebateId: source.id, remain: remain(source) }))]
    }),
  )
}

/** Books what an order uses of rebates, in place of what it used before it was changed. */
export function bookOrder({ accounts }: Book, code: string, totalPrice: string, lines: RebateLine[]) {
  const document = { code, total: cents(totalPrice) }
  for (const account of accounts) {
    const others = account.bookings.filter((booking) => !booking.uses || booking.document?.code !== code)
    const used = lines
      .filter(({ rebateId }) => others.some(({ id }) => id === rebateId))
      .map(({ rebateId, price }): Booking => {
        const uses = String(rebateId)
        return {
          id: `${code}-${uses}`,
          time: getTime(),
          type: '发票占用',
          amount: cents(price),
          uses,
          document,
        }
      })
    account.bookings = [...others, ...used]
  }
}
