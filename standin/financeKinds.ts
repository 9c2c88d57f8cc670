/*
 * Serves the statements of funds and of flour, by-product and corn rebates from `world.book`,
 * which it only reads. The four `Kind` tables hold what differs between them, so one loop
 * registers the same handler for each: `accounts` finds the accounts of the unit, and `rebate`
 * sums up their bookings. Further routes list single bookings of one month, for funds and flour
 * with a running balance from `transactions`.
 */
import type { Context, Hono } from 'hono'
import { cents, yuan } from '@/app/money'
import { ok } from './answers'
import {
  accountsOf,
  balanceAfter,
  balanceBefore,
  bookingsOf,
  sumOf,
  unitName,
  type Account,
  type AccountKind,
} from './financeBook'
import type { World } from './world'

/** Asks about a billing unit: from `beginDate` to `endDate`, or for `months`, which are joined by commas. */
interface Query {
  /**
   * Compared with `pkCustomer` of the billing units, not with their `code`.
   */
  customerCode?: string
  /**
   * A month such as "2026-11", compared as text. The routes that list single bookings take it as
   * their only month; a full date like "2026-11-01" would match no booking there.
   */
  beginDate?: string
  endDate?: string
  /**
   * Leaving this out is not the same as sending it empty: only when it is missing do `beginDate`
   * and `endDate` choose the months.
   */
  months?: string
  /**
   * The key in `productType`, not the name of the product. Empty or missing means all products.
   */
  prodType?: string
}

/** For one kind of account: the paths of its requests, and the names of lists, balance and amounts in the answers. */
interface Kind {
  kind: AccountKind
  path: string
  list: string
  monthList: string
  totalList: string
  remain: string
  /**
   * From the type of a booking to the member that holds its amount. For `flour` and `fund` each
   * type that occurs in the accounts needs an entry, because `transactions` looks up the member's
   * name here.
   */
  amounts: Record<string, string>
  /**
   * Must be set for the kinds in the second loop below, which relies on it without a check.
   */
  bookings?: { path: string; list: string }
}

const fund: Kind = {
  kind: 'fund',
  path: '/finance/getCustomerFundInfoByMonths',
  list: 'custFund',
  monthList: 'custFund',
  totalList: 'custFundAll',
  remain: 'custFundRemain',
  amounts: {
    基金金额: 'custFundPrice',
    基金奖励: 'custFundAward',
    基金调整: 'custFundAdjust',
    发票占用: 'custInvoicePrice',
  },
}
/**
 * Frozen amounts get a member of their own but don't count in the balance. If 50 yuan are frozen
 * and later released, both members show 50, while the balance grows by 50 only once.
 */
const flour: Kind = {
  kind: 'flour',
  path: '/finance/getCustomerRebateInfoByMonths',
  list: 'custRebate',
  monthList: 'custRebate',
  totalList: 'custRebateAll',
  remain: 'custRebateRemainmny',
  amounts: {
    返利金额: 'custRebatemny',
    调整金额: 'custRebateAdjustmny',
    冻结金额: 'custFreezemny',
    解冻金额: 'custUnFreezemny',
    发票占用: 'custInvoicemny',
  },
}
const byProduct: Kind = {
  kind: 'byProduct',
  path: '/finance/getCustomerFuRebateInfoByMonths',
  list: 'custFuRebate',
  monthList: 'custFund',
  totalList: 'custFundAll',
  remain: 'custFuRemain',
  amounts: { 返利金额: 'custFuRebatePrice', 调整金额: 'custFuAdjustRrice', 发票占用: 'custFuInvoiceRrice' },
  bookings: { path: '/finance/getCustomerFuInvoiceInfo', list: 'custFuRebateInfo' },
}
const corn: Kind = {
  kind: 'corn',
  path: '/finance/getCustomerCornRebateInfoByMonths',
  list: 'custCornRebate',
  monthList: 'custCorn',
  totalList: 'custFundAll',
  remain: 'custCornRemain',
  amounts: {
    返利金额: 'custCornRebatePrice',
    调整金额: 'custCornAdjustRrice',
    发票占用: 'custCornInvoiceRrice',
  },
  bookings: { path: '/finance/getCustomerCornInvoiceInfo', list: 'custCornRebateInfo' },
}

/** What the dealer has in the maker's funds for him, and his rebates for flour, by-products and corn. */
export function financeKindRoutes(main: Hono, world: World) {
  const { book } = world

  function accounts(kind: AccountKind, { customerCode, prodType }: Query) {
    const unit = world.invoicingUnits.find(({ pkCustomer }) => pkCustomer === customerCode)
    // An unknown unit has to give an empty list here. Passing an empty code on to `accountsOf`
    // would select the accounts of all units instead.
    const all = unit ? accountsOf(book, kind, unit.code) : []
    return all.filter(({ productType }) => !prodType || productType === prodType)
  }

  /** An account with the sums of its bookings in some months, and the balance after the last of them. */
  function rebate({ amounts, remain }: Kind, account: Account, months: string[]) {
    // The sums cover only the chosen months, but the balance covers everything up to the last one
    // in the list. For 2026-09 and 2026-11, October is missing from the sums yet included in the
    // balance. `months` must not be empty.
    const bookings = months.flatMap((month) => bookingsOf(account, month))
    const sums = Object.entries(amounts).map(([type, member]) => [member, sumOf(bookings, type)])
    return {
      customerName: unitName(world, account),
      orgName: account.corp.name,
      prodName: account.product,
      prodtype: account.productType,
      [remain]: balanceAfter(account, months[months.length - 1]),
      ...Object.fromEntries(sums),
    }
  }

  for (const kind of [fund, flour, byProduct, corn]) {
    main.post(kind.path, async (context) => {
      const query: Query = await context.req.json()
      const { months, beginDate = '', endDate = '' } = query
      const rebates = (chosen: string[]) =>
        chosen.length ? accounts(kind.kind, query).map((account) => rebate(kind, account, chosen)) : []
      if (months === undefined) {
        // The book has the latest month first, but `rebate` takes the balance after the last month
        // of its list, hence the sorting. `filter` has made a new array, so the order in the book
        // stays as it is.
        const period = book.months.filter((month) => month >= beginDate && month <= endDate).sort()
        return ok(context, [{ [kind.list]: rebates(period) }])
      }
      // An empty text splits into one empty string, which is dropped here. The answer then has
      // only the total entry, with an empty list.
      const chosen = months.split(',').filter(Boolean)
      return ok(context, [
        ...chosen.map((month) => ({ month, [kind.monthList]: rebates([month]) })),
        { monthAll: '合计', [kind.totalList]: rebates(chosen) },
      ])
    })
  }

  for (const { kind, bookings } of [byProduct, corn]) {
    main.post(bookings!.path, async (context) => {
      const query: Query = await context.req.json()
      // Income has no `document`, so its order code is undefined and doesn't appear in the JSON.
      // Amounts keep their sign: what orders used is negative.
      const entries = accounts(kind, query)
        .flatMap((account) => bookingsOf(account, query.beginDate!))
        .map(({ time, type, document, amount }) => ({
          dbBillDdate: time,
          tradType: type,
          dbBillDCode: document?.code,
          priceMny: yuan(amount),
        }))
      return ok(context, { [bookings!.list]: entries })
    })
  }

  /** The bookings of a month, each with the balance after it. */
  function transactions({ amounts }: Kind, account: Account, month: string) {
    // Each row's balance is this one plus the sum of the month's bookings so far. Starting from
    // 100 yuan, a frozen 50 leaves it at 100, and an income of 200 then makes it 300. The addition
    // is done in cents because the sums are texts in yuan.
    const before = balanceBefore(account, month)
    const bookings = bookingsOf(account, month)
    return bookings.map(({ time, type, amount }, at) => ({
      customerName: unitName(world, account),
      custPreMonthRemain: before,
      dbBillDdate: time,
      tradeType: type,
      [amounts[type]]: yuan(amount),
      custCurMonthInfoRemain: yuan(cents(before) + cents(sumOf(bookings.slice(0, at + 1)))),
    }))
  }
  const monthly = async (context: Context, kind: Kind) => {
    const query: Query = await context.req.json()
    return accounts(kind.kind, query).map(
      (account) => [account.product, transactions(kind, account, query.beginDate!)] as const,
    )
  }

  main.post('/finance/getCustomerCurMonthRebateInfo', async (context) => {
    // Flour is answered as one flat list, without the product names that `monthly` puts beside
    // each list.
    const lists = await monthly(context, flour)
    return ok(
      context,
      lists.flatMap(([, list]) => list),
    )
  })
  // The answer is an object with product names as keys, so the fund accounts of a unit need
  // different products; of two with the same name only the later would remain.
  main.post('/finance/getCustomerCurMonthFundInfo', async (context) =>
    ok(context, Object.fromEntries(await monthly(context, fund))),
  )
}
