import { halfUp } from '@/app/money'
import { numberOf } from '@/app/numbers'
import { listOf, recordOf } from '@/app/records'
import type { Fact } from '@/components/RecordCard.vue'

type Tonnes = number | string | null

/** How many tonnes of one product group the maker wants a dealer to buy in a month, and how many he has bought. */
export interface TaskRow {
  proType: string
  quota?: Tonnes
  ordered?: Tonnes
  /** The tonnes that are about to be shipped. */
  prepare?: Tonnes
  /** The tonnes sold at a unit price above 6.5. */
  salesVolume?: Tonnes
}

export interface MonthTasks {
  /** "YYYY-MM". */
  month: string
  task?: TaskRow[]
}

/** The server's four answers for some months. An answer that didn't come is missing. */
export interface TaskAnswers {
  /** Flour as a whole, noodles and noodle sheets. */
  tasks?: MonthTasks[]
  /** Flour in big and in small packs. */
  flour?: MonthTasks[]
  /** What was sold at a unit price above 6.5. The tonnes stand in `ordered`. */
  special?: MonthTasks[]
  /** Flour for general and for special purposes. */
  kinds?: MonthTasks[]
}

/** The totals of a product group over all months, with two decimals. Figures that couldn't be loaded are missing. */
interface TaskTotal {
  proType: string
  totalPlan?: string
  totalFinish?: string
  totalPrepare?: string
  totalSales?: string
  totalPercent?: string
  totalGeneral?: string
  totalSpecial?: string
}

const FLOUR = '面粉'
const BIG_PACKS = '大包装面粉'
const SMALL_PACKS = '小包装面粉'

const isOf = (proType: string) => (row: TaskRow) => row.proType === proType
const hasFigures = ({ ordered, quota }: TaskRow) => numberOf(ordered) !== 0 || numberOf(quota) !== 0

/**
 * The tasks in the first month of an answer. `rows` is empty if its first row has neither a task nor bought goods.
 * `bigPacks` and `smallPacks` leave out all such rows.
 */
export function currentTasks(answer: unknown) {
  const rows = listOf<TaskRow>(listOf<MonthTasks>(answer)[0]?.task)
  return {
    rows: rows.length && hasFigures(rows[0]) ? rows : [],
    bigPacks: rows.filter(isOf(BIG_PACKS)).filter(hasFigures),
    smallPacks: rows.filter(isOf(SMALL_PACKS)).filter(hasFigures),
  }
}

/** How much of a task is done, and what is left of it. */
export function slicesOf({ ordered, quota }: TaskRow) {
  const [done, task] = [numberOf(ordered), numberOf(quota)]
  const finished = { name: '完成', value: done }
  if (task === 0 || done > task) return [finished]
  return [finished, { name: '未完成', value: Number((task - done).toFixed(6)) }]
}

const percentOf = (done: unknown, task: unknown) =>
  numberOf(task) === 0 ? '-' : halfUp((numberOf(done) / numberOf(task)) * 100, 2)

const sumOf = (rows: TaskRow[], member: 'quota' | 'ordered' | 'prepare' | 'salesVolume') =>
  halfUp(
    rows.reduce((sum, row) => sum + numberOf(row[member]), 0),
    2,
  )

function rowsIn(answer: MonthTasks[] | undefined, month: string): TaskRow[] | undefined {
  const found = answer?.find((one) => one.month === month)
  return found && listOf<TaskRow>(found.task)
}

function mergeMonth({ month, task }: MonthTasks, { tasks, flour, special }: TaskAnswers): TaskRow[] {
  const packs = flour ? rowsIn(flour, month) : []
  if (!packs) return []
  const sold = rowsIn(special, month) ?? []
  const soldOf = (proType: string) => sold.filter(isOf(proType)).pop()
  const rows = [...packs, ...(tasks ? listOf<TaskRow>(task) : [])]
    .filter(({ proType }) => proType !== FLOUR)
    .map((row) => ({ ...row, salesVolume: soldOf(row.proType)?.ordered }))
  const soldFlour = soldOf(FLOUR)
  if (soldFlour) rows.splice(2, 0, { proType: FLOUR, salesVolume: soldFlour.ordered })
  return rows
}

/** The tasks of some months, month by month and as totals. If an answer is missing, its figures are left out. */
export function mergeTasks(answers: TaskAnswers) {
  const { tasks, flour, special, kinds } = answers
  const listed = tasks ?? flour ?? []
  const months = listed.map((one) => ({ month: one.month, rows: mergeMonth(one, answers) }))
  const allRows = months.flatMap(({ rows }) => rows)
  const kindRows = kinds?.flatMap(({ task }) => listOf<TaskRow>(task))

  function totalOf(proType: string, source?: MonthTasks[]): TaskTotal {
    if (!source) return { proType }
    const rows = allRows.filter(isOf(proType))
    const totalSales = special && sumOf(rows, 'salesVolume')
    if (proType === FLOUR) return { proType, totalSales }
    const [totalPlan, totalFinish] = [sumOf(rows, 'quota'), sumOf(rows, 'ordered')]
    const totalPercent = percentOf(totalFinish, totalPlan)
    return { proType, totalPlan, totalFinish, totalPrepare: sumOf(rows, 'prepare'), totalSales, totalPercent }
  }

  const totals = [
    {
      ...totalOf(BIG_PACKS, flour),
      totalGeneral: kindRows && sumOf(kindRows.filter(isOf('通用粉')), 'ordered'),
      totalSpecial: kindRows && sumOf(kindRows.filter(isOf('专用粉')), 'ordered'),
    },
    totalOf(SMALL_PACKS, flour),
    totalOf(FLOUR, tasks ?? flour),
    totalOf('挂面', tasks),
    totalOf('面片', tasks),
  ]
  return { months, totals }
}

const tonnes = (value?: Tonnes) => (value === undefined ? undefined : `${value ?? 0}吨`)
const rate = (percent?: string) => (percent === undefined || percent === '-' ? undefined : `${percent}%`)

export const totalFacts = (total: TaskTotal): Fact[] => [
  { label: '总任务:', value: tonnes(total.totalPlan) },
  { label: '预发货:', value: tonnes(total.totalPrepare) },
  { label: '已发货:', value: tonnes(total.totalFinish) },
  {
    label: '单价大于6.5的销量:',
    value: [BIG_PACKS, SMALL_PACKS].includes(total.proType) ? undefined : tonnes(total.totalSales),
  },
  { label: '完成率:', value: rate(total.totalPercent) },
  { label: '通用粉：', value: tonnes(total.totalGeneral) },
  { label: '专用粉：', value: tonnes(total.totalSpecial) },
]

export function rowFacts({ proType, quota, prepare, ordered, salesVolume }: TaskRow): Fact[] {
  const isShipped = proType !== FLOUR
  const hasTask = numberOf(quota) !== 0
  return [
    { label: '任务量:', value: hasTask ? tonnes(quota) : undefined },
    { label: '预发货:', value: isShipped ? tonnes(prepare ?? 0) : undefined },
    { label: '已发货:', value: isShipped ? tonnes(ordered ?? 0) : undefined },
    { label: '单价大于6.5的销量:', value: numberOf(salesVolume) !== 0 ? tonnes(salesVolume) : undefined },
    { label: '完成率:', value: hasTask ? rate(percentOf(ordered, quota)) : undefined },
  ]
}

/** Writes a month as "2027年01月". */
export const monthTitle = (month = '') => month && `${month.replace('-', '年')}月`

/** The sales of one type of noodles. `data` has the amount for each name. */
export interface NoodleSales {
  type: string
  data: Record<string, number>
  total: number
}

/** Adds up the noodles sold in some months. Types and names keep the order in which they first appear. */
export function sumNoodles(months: { task?: unknown }[]): NoodleSales[] {
  const types: NoodleSales[] = []
  for (const { task } of months) {
    for (const [type, names] of Object.entries(recordOf(task))) {
      const amounts = Object.entries(recordOf(names))
      if (!amounts.length) continue
      let sales = types.find((one) => one.type === type)
      if (!sales) types.push((sales = { type, data: {}, total: 0 }))
      for (const [name, amount] of amounts) {
        sales.data[name] = (sales.data[name] ?? 0) + numberOf(amount)
        sales.total += numberOf(amount)
      }
    }
  }
  return types
}
