import type { RebateLine, UsableRebate } from '@/features/orders/pickup/rebates'
import { nowText } from '@/app/dates'
import { cents, yuan } from '@/app/money'
import type { World } from './world'

/** `money` holds what the dealer pays in, `fund` the maker's funds for him, the others his rebates and rewards. */
export type AccountKind = 'money' | 'noodle' | 'fund' | 'flour' | 'byProduct' | 'corn'

export interface Booking {
  id: string
  /** "2026-11-05 09:30:00" */
  time: string
  /** The maker's name for this kind of booking: 返利金额, 发票占用 … */
  type: string
  /** In cents. Negative if the money leaves the account. */
  amount: number
  /** How many cents of an income were unused when the server started. Orders can use only rebates that have `open`. */
  open?: number
  /** If an order has used a rebate: the id of the booking that brought the rebate. */
  uses?: string
  /** The delivered tonnes that earned the amount. For a frozen rebate: the tonnes missing from the month's task. */
  tonnes?: number
  reason?: string
  /** The order that took the amount from the account, with the order's total in cents. */
  document?: { code: string; total: number }
  /** The category and the grade of a graded reward. */
  grade?: { category: string; name: string }
}

/** The account of a billing unit with one of the maker's companies, for one kind of goods. It begins with 0 yuan. */
export interface Account {
  kind: AccountKind
  unitCode: string
  corp: { code: string; name: string }
  /** The kind of goods: 挂面, 面粉 … Empty for a money account. */
  product: string
  /** The key of `product`, by which requests name the account. */
  productType: string
  /** Sorted by time, the earliest first. */
  bookings: Booking[]
}

/** All accounts of the dealer. The balances and rebates that the app shows are worked out from their bookings. */
export interface Book {
  /** The months that the finance pages offer, the latest first. */
  months: string[]
  accounts: Account[]
}

/** The accounts of one kind. `unitCodes` are codes of billing units, joined by commas. If empty, all units count. */
export const accountsOf = ({ accounts }: Book, kind: AccountKind, unitCodes = '') =>
  accounts.filter((one) => one.kind === kind && (!unitCodes || unitCodes.split(',').includes(one.unitCode)))

export const unitName = ({ invoicingUnits }: World, { unitCode }: Account) =>
  invoicingUnits.find(({ code }) => code === unitCode)?.name

export const monthOf = ({ time }: Booking) => time.slice(0, 7)

/** The bookings of a month, or of all months from `first` to `last`. */
export const bookingsOf = ({ bookings }: Account, first: string, last = first) =>
  bookings.filter((booking) => monthOf(booking) >= first && monthOf(booking) <= last)

/** Whether a booking changes the balance. Frozen money does so only once it is released. */
const counts = ({ type }: Booking) => !type.startsWith('冻结')

/** The sum of the bookings of some types, in yuan. Without types: by how much all the bookings change the balance. */
export function sumOf(bookings: Booking[], ...types: string[]): string {
  const counted = bookings.filter((one) => (types.length ? types.includes(one.type) : counts(one)))
  return yuan(counted.reduce((sum, { amount }) => sum + amount, 0))
}

/** The balance at the beginning and at the end of a month, in yuan. */
export const balanceBefore = ({ bookings }: Account, month: string) =>
  sumOf(bookings.filter((booking) => monthOf(booking) < month))
export const balanceAfter = (account: Account, month: string) => sumOf(bookingsOf(account, '', month))

/** Changes the sign of an amount. Used money is negative in bookings, but positive in some answers. */
export const used = (amount: string) => yuan(-cents(amount) || 0)

/** The bookings of an account from one day to another, each with the balance after it. */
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
      type: one.amount > 0 ? '1' : '2',
      money: yuan(Math.abs(one.amount)),
      surplus: sumOf(bookings.slice(0, at + 1)),
    }
  })
}

/** The rebates that a billing unit can use in orders, grouped by the product type of their accounts. */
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

/** Books the rebates that an order uses. If the order was changed, they replace those that it used before. */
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
          time: nowText(),
          type: '发票占用',
          amount: cents(price),
          uses,
          document,
        }
      })
    account.bookings = [...others, ...used]
  }
}
