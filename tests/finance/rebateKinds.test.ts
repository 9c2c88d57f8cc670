/*
 * Checks how raw answers about rebates become balances, months and cards of bookings, for the
 * separate kinds of rebate. The kinds `flour`, `corn` and `fund` are handed to the same functions
 * and decide which records count. Results are squeezed into short strings, so that one comparison
 * covers order, number and content.
 */
import { expect, test } from 'vitest'
import { corn, flour, fund, rebateBalances, rebateMonths } from '@/features/finance/rebateKinds'
import { transactionCards, transactionList } from '@/features/finance/transactions'

test('of the flour rebates only those count that have an amount, 0 being one', () => {
  const custRebate = [
    { prodName: '面粉', custRebatemny: 0, custRebateRemainmny: '12.5' },
    { prodName: '面粉', custRebatemny: null, custRebateRemainmny: 7 },
    { prodName: '挂面', custRebatemny: 3 },
  ]
  // The record with 0 counts and gives 12.50元. The one with null is left out, or its 7 would show
  // in the balance, and 挂面 is not flour at all.
  const [balance, ...others] = rebateBalances(flour, [{ custRebate }])
  expect(others).toEqual([])
  expect(balance.facts[2]).toEqual({ label: '返利余额：', value: '12.50元' })
  expect(balance.query).toEqual({ pageTypeName: '面粉' })
})

const flourRebate = { prodName: '面粉', custInvoicemny: -5 }
// The expected text gives each month with its number of rebates. The total has no month, so it
// begins with a colon: `1:0 2:1 :1` means none in month 1, one in month 2, and one in the total.
// Without a filled total nothing is shown, not even the months.
test.each([
  ['the total is the last', fund, [{ month: '1', custFund: [] }, { custFundAll: [{}] }], '1:0 :1'],
  ['without a total', fund, [{ month: '1', custFund: [{}] }], ''],
  ['an empty total', fund, [{ month: '1', custFund: [{}] }, { custFundAll: [] }], ''],
  [
    'what does not count',
    flour,
    [
      { month: '1', custRebate: [{ prodName: '挂面', custInvoicemny: 1 }] },
      { month: '2', custRebate: [flourRebate] },
      { monthAll: '合计', custRebateAll: [flourRebate] },
    ],
    '1:0 2:1 :1',
  ],
  [
    'neither a month nor the total',
    corn,
    [{ monthAll: '合计', custFundAll: [{}] }, { custFundAll: [] }],
    ':1',
  ],
  ['no answer at all', corn, undefined, ''],
])('rebates by months: %s', (_, kind, res, months) => {
  const shown = rebateMonths(kind, res).map(({ month, rebates }) => `${month}:${rebates.length}`)
  expect(shown.join(' ')).toBe(months)
})

/**
 * Writes a card as one line: its name, then each fact that has a value. A card without a name
 * starts with a space, which the expected lines below contain.
 */
const lines = (page: string, res: unknown) =>
  transactionCards(transactionList(page), res, '裕丰').map(({ name = '', facts }) =>
    [name, ...facts.flatMap(({ label, value }) => (value === undefined ? [] : [label + value]))].join(' '),
  )

test('transactions: the opening balance, then each booking as income or expense', () => {
  // The first record gives only the opening balance of 8 and is no booking of its own. A negative
  // amount is an expense, but -0.004 rounds to zero and must read 收入:0.00元, without a minus sign.
  const flourBookings = [
    { tradeType: '冻结金额', custFreezemny: 50, custPreMonthRemain: 8 },
    {
      tradeType: '返利金额',
      custRebatemny: '3',
      dbBillDdate: '2026-12-02 09:30:00',
      custCurMonthInfoRemain: 11,
    },
    { tradeType: '发票占用', custInvoicemny: -4.5, dbBillDdate: '2026-12-15', custCurMonthInfoRemain: 6.5 },
    {
      tradeType: '调整金额',
      custRebateAdjustmny: -0.004,
      dbBillDdate: '2026-12-16',
      custCurMonthInfoRemain: 6.5,
    },
  ]
  expect(lines('1', flourBookings)).toEqual([
    '裕丰 期初:8.00元',
    ' 日期:2026-12-02 交易类型:返利金额 收入:3.00元 余额:11.00元',
    ' 日期:2026-12-15 交易类型:发票占用 支出:-4.50元 余额:6.50元',
    ' 日期:2026-12-16 交易类型:调整金额 收入:0.00元 余额:6.50元',
  ])
  // Here the bookings stand under the name of a product. Page 2 finds them, page 3 shows no card
  // for them, not even an opening balance.
  const funds = { 挂面: [{ tradeType: '基金奖励', custFundAward: 2, dbBillDdate: '2026-12-02' }] }
  expect(lines('2', funds)[1]).toContain('收入:2.00元')
  expect(lines('3', funds)).toEqual([])
  expect(lines('1', flourBookings.slice(0, 1))).toEqual(['裕丰 期初:8.00元'])
})
