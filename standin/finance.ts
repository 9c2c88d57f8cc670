/*
 * Answers the requests about money accounts, reading all figures from `world.book` without
 * changing it. Both POST routes pick their accounts with `moneyAccounts` and let the functions of
 * `financeBook` work out sums and balances from the bookings. One of them reports whole months,
 * the other single movements between two days.
 */
import type { Hono } from 'hono'
import { dayText } from '@/app/dates'
import { formOf, ok, type Form } from './answers'
import {
  accountsOf,
  balanceAfter,
  balanceBefore,
  bookingsOf,
  movementsOf,
  sumOf,
  unitName,
  used,
} from './financeBook'
import type { World } from './world'

/** Stands for the two factories that sell as a group. */
const group = { code: 88888888, name: '河北青麦湾集团' }

/** The billing units, months and companies that finance pages offer, and the balances of the money accounts. */
export function financeRoutes(main: Hono, world: World) {
  main.get('/orderAssistant/v1/balance/toBalance', (context) => {
    const { months } = world.book
    // Several billing units can have accounts with the same company, so the pairs go through a
    // `Map` keyed by company code, which leaves one entry for each. The accounts of `sampleBook`
    // give 88888, 99999 and 10021.
    const companies = accountsOf(world.book, 'money').map(({ corp }) => [corp.code, corp] as const)
    return ok(context, {
      monthList: months,
      subCustomers: world.invoicingUnits,
      newMonth: months[1],
      invoiceCompany: [...new Map(companies).values()],
    })
  })
  main.get('/product/v1/get/factorysNew', (context) =>
    ok(context, [
      group,
      { code: 10021, name: '邢台青麦湾食品有限公司' },
      { code: 10035, name: '满洲里麦湾粮油有限公司' },
    ]),
  )

  // An account must match both the unit and the company. `customerCodes` may hold several codes
  // joined by commas; if it is empty or missing, the accounts of all units pass.
  function moneyAccounts({ customerCodes, corpCode }: Form) {
    // Without `corpCode` all companies are asked for. The code of the group asks for both of its companies.
    const isAsked = (code: string) =>
      !corpCode || code === corpCode || (corpCode === String(group.code) && ['88888', '99999'].includes(code))
    return accountsOf(world.book, 'money', customerCodes).filter(({ corp }) => isAsked(corp.code))
  }

  main.post('/orderAssistant/v1/balance/query', async (context) => {
    const form = await formOf(context)
    const { month } = form
    return ok(
      context,
      moneyAccounts(form).map((account) => {
        // Money accounts have only these two types of bookings, so the four figures add up: with
        // 100 yuan before, 48000 paid in and 47000 used, `surplus` is 1100. `used` makes the
        // negative bookings positive for `loan`.
        const bookings = bookingsOf(account, month)
        return {
          cusName: unitName(world, account),
          cusCode: account.unitCode,
          preSurplus: balanceBefore(account, month),
          borrow: sumOf(bookings, '上账'),
          loan: used(sumOf(bookings, '发票占用')),
          surplus: balanceAfter(account, month),
        }
      }),
    )
  })

  main.get('/orderAssistant/v1/balance/wemallBalanceDetail', (context) => {
    const { month, custCode } = context.req.query()
    const [year, number] = month.split('-').map(Number)
    // Months count from 0 in `Date`, so `number` already means the following month, and its day 0
    // is the last day of the month asked for: "2026-02" leads to `new Date(2026, 2, 0)`, which is
    // 28 February.
    const endDate = dayText(new Date(year, number, 0))
    return ok(context, { custmoerCode: custCode, beginDate: `${month}-01`, endDate })
  })
  main.post('/orderAssistant/v1/balance/getBalanceDetail', async (context) => {
    const form = await formOf(context)
    // Both days are included. The rows come account by account, and the balance in each row
    // belongs to its own account, so it doesn't run on from one account to the next.
    const rows = moneyAccounts(form).flatMap((account) =>
      movementsOf(account, form.beginDate, form.endDate).map((movement) => ({
        ...movement,
        cusName: unitName(world, account),
        corpName: account.corp.name,
        typeName: '货款',
      })),
    )
    return ok(context, rows)
  })
}
