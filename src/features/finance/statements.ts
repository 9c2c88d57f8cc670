import { inTonnes, inYuan, numberOf } from '@/app/numbers'
import { listOf } from '@/app/records'
import type { Fact } from '@/components/RecordCard.vue'

export type Amount = number | string | null

/** The rebates of a billing unit for one product line of one company in one month. Amounts of money are in yuan. */
export interface RebateStatement {
  cusName?: string
  corpName?: string
  typeName?: string
  rewardType?: string
  /** Tonnes: the month's task, what was delivered, what is missing. */
  baseNum?: Amount
  fnum?: Amount
  frozenNum?: Amount
  /** Rebates: earned by deliveries, frozen for missing tonnes, and released again. */
  unFrozenNum?: Amount
  frozenMny?: Amount
  unFrozenMny?: Amount
  rewardPlan?: Amount
  rewardMny?: Amount
  rewardDate?: Amount
  rewardRight?: Amount
  rewardHot?: Amount
  turnIn?: string | null
  turnInMny?: Amount
  turnOut?: string | null
  turnOutMny?: Amount
  /** The graded reward; "~" or empty if there is none. */
  grad?: Amount
  rebate?: Amount
  invoice?: Amount
  surplus?: Amount
}

/** The graded reward of one product line: how much a delivered tonne earns depends on its grade. */
export interface GradedReward {
  customerName?: string
  cusName?: string
  corpName?: string
  typeName?: string
  customerCode?: string
  sumMonthReward?: {
    NUM?: Amount
    SUNMNY?: Amount
    RECALLMNY?: Amount
    COMPANY?: string
    NAME?: string
  } | null
  /** A table. The first row has the headings of the columns, each further row a category of goods. */
  result?: { title?: string; dataList?: { value?: Amount; cols?: number; isCols?: boolean }[] }[]
}

/** The statements of one month. The last record of an answer has no month: it has the totals. */
export interface RebateMonthGroup {
  month?: string
  rebate?: RebateStatement[]
  rebateAll?: RebateStatement[]
}

/** The months of an answer, without its totals. If the answer has no totals, there is nothing to show. */
export function shownMonths(groups: RebateMonthGroup[]): RebateMonthGroup[] {
  const last = groups[groups.length - 1]
  return listOf(last?.rebateAll).length ? groups.filter(({ month }) => month) : []
}

/** The parts of a statement, by the names on their tabs. */
export type StatementTab = '返利情况' | '返利部分' | '奖励部分' | '调整部分' | '分级奖励'

/** What the statements of a month contain. This has changed over the years. */
export const statementForm = (month: string) => ({
  /** Older statements also have a type of reward, and rebates that were frozen and released later. */
  isNew: month >= '2019',
  hasRewardRight: month >= '2020',
  hasStockReward: month >= '2020-04',
  hasRewards: month < '2021-01',
})
type StatementForm = ReturnType<typeof statementForm>

/** The form that statements have had since January 2021. */
export const currentForm = statementForm('2021-01')
const total = (...amounts: unknown[]) =>
  inYuan(amounts.reduce<number>((sum, amount) => sum + numberOf(amount), 0))
const plain = (value: unknown) => String(value ?? '')

type Facts = (statement: RebateStatement, form: StatementForm) => Fact[]

const overview: Facts = (statement, { isNew, hasRewards }) => {
  const { unFrozenNum, unFrozenMny, rewardPlan, rewardMny, rewardDate, rewardRight, rewardHot } = statement
  const { turnInMny, turnOutMny, grad, rebate, invoice, surplus } = statement
  const lines: (Fact & { leadsTo: StatementTab })[] = [
    {
      label: '返利部分：',
      value: isNew ? inYuan(unFrozenNum) : total(unFrozenNum, unFrozenMny),
      leadsTo: '返利部分',
    },
    {
      label: '奖励部分：',
      value: hasRewards
        ? total(rewardPlan, rewardMny, rewardDate, rewardRight, isNew ? 0 : rewardHot)
        : undefined,
      leadsTo: '奖励部分',
    },
    {
      label: '调整部分：',
      value: inYuan(numberOf(turnInMny) - numberOf(turnOutMny)),
      leadsTo: '调整部分',
    },
    {
      label: '分级奖励：',
      value: grad === '~' || grad === '' ? undefined : inYuan(grad),
      leadsTo: '分级奖励',
    },
  ]
  return [
    ...lines,
    { label: '返利总额：', value: inYuan(rebate) },
    { label: '返利使用：', value: inYuan(invoice) },
    { label: '返利余额：', value: inYuan(surplus) },
  ]
}

const rebatePart: Facts = (statement, { isNew }) => {
  const { baseNum, fnum, unFrozenNum, frozenNum, frozenMny, unFrozenMny } = statement
  const delivered = [
    { label: '基数：', value: inTonnes(baseNum) },
    { label: '发货吨位：', value: `${plain(fnum)}吨` },
  ]
  if (isNew) return [...delivered, { label: '返利金额：', value: inYuan(unFrozenNum) }]
  return [
    ...delivered,
    { label: '发货返利：', value: inYuan(unFrozenNum) },
    { label: '少发吨位：', value: `${plain(frozenNum)}吨` },
    { label: '冻结返利：', value: inYuan(frozenMny) },
    { label: '解冻返利：', value: inYuan(unFrozenMny) },
  ]
}

const rewardPart: Facts = (statement, { isNew, hasStockReward, hasRewardRight }) => {
  const { rewardPlan, rewardMny, rewardDate, rewardRight, rewardHot } = statement
  if (!isNew) {
    return [
      { label: '订单计划：', value: inYuan(rewardPlan) },
      { label: '按时汇款：', value: inYuan(rewardMny) },
      { label: '库存日期：', value: inYuan(rewardDate) },
      { label: '库存精准：', value: inYuan(rewardRight) },
      { label: '炮灰品：', value: inYuan(rewardHot) },
    ]
  }
  return [
    { label: hasStockReward ? '库存奖励：' : '按时传订单：', value: inYuan(rewardPlan) },
    { label: '按时汇款：', value: inYuan(rewardMny) },
    { label: '按时传汇报：', value: inYuan(rewardDate) },
    {
      label: '每月均衡发货：',
      value: hasRewardRight && !hasStockReward ? inYuan(rewardRight) : undefined,
    },
  ]
}

const adjustments: Facts = ({ turnInMny, turnOutMny, turnIn, turnOut }) => [
  { label: '转入金额：', value: inYuan(turnInMny) },
  { label: '转出金额：', value: inYuan(turnOutMny) },
  { label: '转入原因：', value: plain(turnIn) },
  { label: '转出原因：', value: plain(turnOut) },
]

const parts: Record<Exclude<StatementTab, '分级奖励'>, Facts> = {
  返利情况: overview,
  返利部分: rebatePart,
  奖励部分: rewardPart,
  调整部分: adjustments,
}

const heading = (corpName?: string, typeName?: string): Fact[] => [
  { label: '公司：', value: plain(corpName) },
  { label: '产品：', value: plain(typeName) },
]

/** What the card of a statement says on one of the tabs. A tap on a fact with `leadsTo` opens that tab. */
export const statementFacts = (
  tab: keyof typeof parts,
  statement: RebateStatement,
  form: StatementForm,
): Fact[] => [
  ...heading(statement.corpName, statement.typeName),
  { label: '类型：', value: form.isNew ? undefined : plain(statement.rewardType) },
  ...parts[tab](statement, form),
]

/** What the card of a graded reward says. The caller passes company and product: the answers name them differently. */
export function rewardFacts({ sumMonthReward }: GradedReward, company?: string, product?: string): Fact[] {
  const { NUM, SUNMNY, RECALLMNY } = sumMonthReward ?? {}
  return [
    ...heading(company, product),
    { label: '发货总量：', value: inTonnes(NUM) },
    { label: '奖励总金额：', value: inYuan(SUNMNY) },
    { label: '追回奖励总数：', value: inYuan(RECALLMNY) },
    { label: '本月奖励总数：', value: inYuan(SUNMNY) },
  ]
}
