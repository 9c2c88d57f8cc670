/*
 * Answers the requests about rebate statements, graded rewards and earnings per goods item, all
 * worked out from the bookings in `world.book`, which stay unchanged. `statement` turns one
 * account and month into a row for the noodle and by-product routes, and `gradedReward` turns an
 * account and a span of months into a table. Both return an empty list when there is nothing to
 * show, so that `flatMap` drops the account. Amounts are texts in yuan and go through `cents`
 * before they are added or tested for zero.
 */
import type { Hono } from 'hono'
import type { GradedReward, RebateStatement } from '@/features/finance/statements'
import { cents, yuan } from '@/app/money'
import { formOf, ok } from './answers'
import {
  accountsOf,
  balanceAfter,
  balanceBefore,
  bookingsOf,
  monthOf,
  sumOf,
  unitName,
  used,
  type Account,
  type AccountKind,
  type Booking,
} from './financeBook'
import { groupedBy } from './groupedBy'
import type { World } from './world'

/**
 * Bookings of other types, and those without `tonnes`, add 0.
 */
const tonnesOf = (bookings: Booking[], type: string) =>
  bookings.reduce((sum, one) => sum + (one.type === type ? (one.tonnes ?? 0) : 0), 0)
/**
 * Takes the first booking of the type; the reasons of further ones are not shown.
 */
const reasonOf = (bookings: Booking[], type: string) => bookings.find((one) => one.type === type)?.reason

/**
 * The rebates for noodles, noodle sheets and by-products, the orders that used them, graded rewards, and what each goods
 * item has earned in a month, flour too.
 */
export function rebateRoutes(main: Hono, world: World) {
  const { book } = world

  /**
   * The rebate statement of an account for a month. `turnInMny` includes the balance of the month before, so that the
   * parts add up to `rebate`.
   */
  function statement(account: Account, month: string): RebateStatement[] {
    const bookings = bookingsOf(account, month)
    // A month without bookings gives no row, even if the account still has a balance from earlier.
    if (!bookings.length) return []
    const sum = (...types: string[]) => sumOf(bookings, ...types)
    const carried = balanceBefore(account, month)
    // Up to two reasons explain `turnInMny`: a transfer, and a balance carried over from the month
    // before. `carried` is a text and so counts as true even for zero, which is why its cents are
    // tested.
    const reasons = [reasonOf(bookings, '转入'), cents(carried) ? '上月结余' : undefined].filter(Boolean)
    // Rewards less those taken back, whose bookings are negative: 84 yuan of rewards and -12.5
    // give 71.5. The row shows "~" if nothing is left.
    const graded = sum('分级奖励', '追回奖励')
    const invoice = used(sum('发票占用'))
    // The balance after the orders' use. `rebate` adds `invoice` back to it, to show what was
    // there before orders took their part: 45 left and 300 used make 345.
    const surplus = balanceAfter(account, month)
    return [
      {
        cusName: unitName(world, account),
        corpName: account.corp.name,
        typeName: account.product,
        rewardType: '销售返利',
        baseNum: 3,
        fnum: tonnesOf(bookings, '发货返利').toFixed(3),
        frozenNum: tonnesOf(bookings, '冻结返利'),
        unFrozenNum: sum('发货返利'),
        frozenMny: sum('冻结返利'),
        unFrozenMny: sum('解冻返利'),
        rewardPlan: sum('订单计划'),
        rewardMny: sum('按时汇款'),
        rewardDate: sum('库存日期'),
        rewardRight: sum('库存精准'),
        rewardHot: sum('炮灰品'),
        turnIn: reasons.join('，'),
        turnInMny: yuan(cents(carried) + cents(sum('转入'))),
        turnOut: reasonOf(bookings, '转出'),
        turnOutMny: used(sum('转出')),
        grad: cents(graded) ? graded : '~',
        rebate: yuan(cents(surplus) + cents(invoice)),
        invoice,
        surplus,
      },
    ]
  }
  const statements = (kind: AccountKind, unitCodes: string, month: string) =>
    accountsOf(book, kind, unitCodes).flatMap((account) => statement(account, month))

  main.post('/orderAssistant/v1/balance/getRebate', async (context) => {
    const { customerCodes, month } = await formOf(context)
    return ok(context, statements('noodle', customerCodes, month))
  })
  main.post('/orderAssistant/v1/balance/getFuRebate', async (context) => {
    const { customerCodes, month } = await formOf(context)
    return ok(context, statements('byProduct', customerCodes, month))
  })
  main.post('/orderAssistant/v1/balance/getRebatesByMonths', async (context) => {
    const { customerCodes, months } = await formOf(context)
    const groups = months
      .split(',')
      .filter(Boolean)
      .map((month) => ({ month, rebate: statements('noodle', customerCodes, month) }))
    // `rebateAll` repeats the rows of all the months one after another; it doesn't add them up.
    return ok(context, [...groups, { rebateAll: groups.flatMap(({ rebate }) => rebate) }])
  })
  main.post('/orderAssistant/v1/balance/getRebatesTotal', async (context) => {
    const { customerCodes, months } = await formOf(context)
    // One entry per account, so a product that two units have appears twice.
    const totals = accountsOf(book, 'noodle', customerCodes).map((account) => ({
      TYPENAME: account.product,
      REBATE: balanceAfter(account, months),
    }))
    return ok(context, totals)
  })

  main.post('/orderAssistant/v1/balance/getRebateDetail', async (context) => {
    const { customerCodes, month, typeName, corpName } = await formOf(context)
    // The request doesn't say which kind of account it means, so both are searched and narrowed
    // down by the names of product and company. Bookings without an order are left out, and the
    // negative amounts of the others are turned positive.
    const documents = (['noodle', 'byProduct'] as const)
      .flatMap((kind) => accountsOf(book, kind, customerCodes))
      .filter(({ product, corp }) => product === typeName && corp.name === corpName)
      .flatMap((account) => bookingsOf(account, month))
      .flatMap(({ document, time, amount }) =>
        document
          ? [
              {
                billCode: document.code,
                billDate: time.slice(0, 10),
                corpName,
                totalPrice: yuan(document.total),
                rebate: yuan(-amount),
              },
            ]
          : [],
      )
    return ok(context, documents)
  })

  function gradedReward(account: Account, first: string, last: string): GradedReward[] {
    const bookings = bookingsOf(account, first, last)
    // Rewards taken back have no `grade`, so they are missing here and `SUNMNY` is the sum before
    // they are deducted. `RECALLMNY` gets them from `bookings` instead.
    const graded = bookings.filter(({ grade }) => grade)
    if (!graded.length) return []
    // Each category becomes a row under the headings. The sum of all categories is put only into
    // the first row, with `cols` giving the number of rows it belongs to; the other rows have an
    // empty cell in its place. With three categories, `cols` is 3.
    const categories = groupedBy(graded, ({ grade }) => grade!.category)
    const name = unitName(world, account)
    const { corp, product, unitCode } = account
    return [
      {
        customerName: name,
        cusName: name,
        corpName: corp.name,
        typeName: product,
        customerCode: unitCode,
        sumMonthReward: {
          NUM: tonnesOf(graded, '分级奖励'),
          SUNMNY: sumOf(graded),
          RECALLMNY: used(sumOf(bookings, '追回奖励')),
          COMPANY: corp.name,
          NAME: product,
        },
        result: [
          { title: '类别', dataList: ['发货量', '奖励金额', '合计'].map((value) => ({ value })) },
          ...categories.map(([title, list], at) => ({
            title,
            dataList: [
              { value: tonnesOf(list, '分级奖励').toFixed(2) },
              { value: sumOf(list) },
              at
                ? { value: '', isCols: true }
                : { value: sumOf(graded), isCols: true, cols: categories.length },
            ],
          })),
        ],
      },
    ]
  }

  // The app asks for one month of several units (`customerCodes`), or for several months of one (`customerCode`).
  main.post('/orderAssistant/v1/balance/getRebateForTen', async (context) => {
    // With only `month` given, the span begins and ends with it and so covers that single month.
    const { customerCodes, month, beginDate = month, endDate = month, customerCode } = await formOf(context)
    const unit = world.invoicingUnits.find(({ pkCustomer }) => pkCustomer === customerCode)
    // `customerCode` is a `pkCustomer` and must be translated into the unit's code, while
    // `customerCodes` already holds such codes. A unit that was found takes precedence.
    const accounts = accountsOf(book, 'noodle', unit?.code ?? customerCodes)
    return ok(
      context,
      accounts.flatMap((account) => gradedReward(account, beginDate, endDate)),
    )
  })
  main.get('/orderAssistant/v1/balance/getRebateForTenDetail', (context) => {
    const { code, month, category } = context.req.query()
    // Here `code` is the code of a billing unit, unlike `customerCode` in the route above.
    const graded = accountsOf(book, 'noodle', code)
      .flatMap((account) => bookingsOf(account, month))
      .filter(({ grade }) => grade?.category === category)
    const grades = groupedBy(graded, ({ grade }) => grade!.name).map(([name, list], at) => {
      // The price is worked out from the sums: 24 yuan for 1.5 tonnes make 16 per tonne. If
      // several bookings share a grade, it is their average. The first grade has null as `GRADE`,
      // the second "2档".
      const tonnes = tonnesOf(list, '分级奖励')
      return {
        GRADENAME: name,
        GRADE: at ? `${at + 1}档` : null,
        DELIVERNUM: tonnes,
        NUM: 0,
        PRICE: Number(sumOf(list)) / tonnes,
        MONEY: sumOf(list),
      }
    })
    return ok(context, grades)
  })

  // The rebates that deliveries earned in a month, without graded rewards, spread evenly over the goods of each class.
  main.post('/salesman/getCustomerRebateInfo', async (context) => {
    const { month } = await formOf(context)
    // Links each kind of account to its goods by the first four digits of their codes. Noodle
    // accounts cover two classes, 0202 and 0203. Money, fund and corn accounts are left out.
    const classes: [AccountKind, RegExp][] = [
      ['noodle', /^020[23]/],
      ['flour', /^0201/],
      ['byProduct', /^0204/],
    ]
    const materials = classes.flatMap(([kind, codes]) => {
      const goods = world.goods.filter(({ code, factoryCode }) => factoryCode === '99999' && codes.test(code))
      // No unit codes are passed, so the accounts of all units count. Asking for `tonnes` leaves
      // out transfers, adjustments and what orders used, since those bookings have none.
      const earned = accountsOf(book, kind)
        .flatMap(({ bookings }) => bookings)
        .filter((booking) => monthOf(booking) === month && booking.tonnes && !booking.grade)
      const tonnes = earned.reduce((sum, one) => sum + one.tonnes!, 0)
      // A class that earned nothing in the month gets no rows. Otherwise each item gets an equal
      // share: 600 yuan for 3 tonnes over 4 items make 150 yuan and "0.750吨" each. Rewards are
      // rounded to whole cents, so the shares may differ slightly from the total: 100 yuan over 3
      // items give 33.33 each.
      if (!earned.length) return []
      return goods.map(({ name }) => ({
        good_name: name,
        sales: `${(tonnes / goods.length).toFixed(3)}吨`,
        reward: yuan(Math.round(cents(sumOf(earned)) / goods.length)),
      }))
    })
    return ok(context, materials)
  })
}
