/*
 * Checks how a rebate statement becomes the labelled lines of its card, and which months of an
 * answer are shown. One sample statement goes through statementFacts with the form that
 * statementForm picks for a month, so the same amounts get other labels and sums from period to
 * period. The helper joins the lines into one text for the tables to compare.
 */
import { expect, test } from 'vitest'
import {
  currentForm,
  shownMonths,
  statementFacts,
  statementForm,
  type RebateStatement,
  type StatementTab,
} from '@/features/finance/statements'

/**
 * Amounts come both as numbers and as numeric strings, and the sums must cope with either. The
 * grad '~' yields no line, unlike null, which yields 0.00.
 */
const statement: RebateStatement = {
  corpName: '青麦湾',
  typeName: '挂面',
  rewardType: '销售',
  baseNum: 3,
  fnum: '3.300',
  frozenNum: 0.5,
  unFrozenNum: '660',
  frozenMny: 100,
  unFrozenMny: 40.1,
  rewardPlan: 10,
  rewardMny: 20,
  rewardDate: '30',
  rewardRight: 40,
  rewardHot: 5.5,
  turnInMny: 60,
  turnOutMny: '45.5',
  turnIn: '提前使用',
  grad: '~',
  rebate: 800,
  invoice: 300,
  surplus: 500,
}

/** The text of a statement's card, without the company and the product at its beginning. */
const shown = (tab: Exclude<StatementTab, '分级奖励'>, month: string, changes: RebateStatement = {}) =>
  statementFacts(tab, { ...statement, ...changes }, statementForm(month))
    .filter(({ value }) => value !== undefined)
    .slice(2)
    .map(({ label, value }) => label + value)
    .join(' ')

const sums = '返利总额：800.00元 返利使用：300.00元 返利余额：500.00元'

// In 2018-12 the rebate is 660 + 40.1 = 700.10 and the reward 10 + 20 + 30 + 40 + 5.5 = 105.50. In
// 2019-01 unFrozenMny and rewardHot no longer count, which leaves 660 and 100. The adjustment is
// 60 - 45.5 = 14.50.
test.each([
  ['返利情况', '2018-12', `类型：销售 返利部分：700.10元 奖励部分：105.50元 调整部分：14.50元 ${sums}`],
  ['返利情况', '2019-01', `返利部分：660.00元 奖励部分：100.00元 调整部分：14.50元 ${sums}`],
  ['返利情况', '2021-01', `返利部分：660.00元 调整部分：14.50元 ${sums}`],
  [
    '返利部分',
    '2018-12',
    '类型：销售 基数：3.00吨 发货吨位：3.300吨 发货返利：660.00元 少发吨位：0.5吨 冻结返利：100.00元 解冻返利：40.10元',
  ],
  ['返利部分', '2019-01', '基数：3.00吨 发货吨位：3.300吨 返利金额：660.00元'],
  [
    '奖励部分',
    '2018-12',
    '类型：销售 订单计划：10.00元 按时汇款：20.00元 库存日期：30.00元 库存精准：40.00元 炮灰品：5.50元',
  ],
  ['奖励部分', '2019-12', '按时传订单：10.00元 按时汇款：20.00元 按时传汇报：30.00元'],
  ['奖励部分', '2020-03', '按时传订单：10.00元 按时汇款：20.00元 按时传汇报：30.00元 每月均衡发货：40.00元'],
  ['奖励部分', '2020-04', '库存奖励：10.00元 按时汇款：20.00元 按时传汇报：30.00元'],
  ['调整部分', '2021-01', '转入金额：60.00元 转出金额：45.50元 转入原因：提前使用 转出原因：'],
] as const)('%s of %s', (tab, month, facts) => expect(shown(tab, month)).toBe(facts))

// A missing or empty amount counts as 0, so the adjustment stays 60 and does not become NaN.
test.each([
  ['a graded reward', { grad: 12.5 }, '分级奖励：12.50元'],
  ['one that is missing', { grad: null }, '分级奖励：0.00元'],
  ['an adjustment without one of its amounts', { turnOutMny: undefined }, '调整部分：60.00元'],
  ['an adjustment with an empty amount', { turnOutMny: '' }, '调整部分：60.00元'],
])('%s', (_, changes, line) => expect(shown('返利情况', '2021-01', changes)).toContain(line))

test('months show only in an answer that ends with its totals', () => {
  const months = [
    { month: '2021-01', rebate: [statement] },
    { month: '2021-02', rebate: [] },
  ]
  expect(shownMonths([...months, { rebateAll: [statement] }])).toEqual(months)
  // An empty rebateAll hides the months just as a missing one does.
  expect(shownMonths([...months, { rebateAll: [] }])).toEqual([])
  expect(shownMonths(months)).toEqual([])
  expect(currentForm).toEqual(statementForm('2027-01'))
})
