import type { MonthTasks, TaskRow } from '@/features/team/tasks'
import { ok } from './answers'
import type { Servers } from './servers'

const tonnes = (value: number) => Number(value.toFixed(3))

/** How many tonnes of each group of goods the dealer should order in a month. */
const quotas = { 大包装面粉: 20, 小包装面粉: 10, 面粉: 30, 挂面: 12, 面片: 2.5 }
type Group = keyof typeof quotas
const groups = Object.keys(quotas) as Group[]
const packs: Group[] = ['大包装面粉', '小包装面粉']

/** The task of a month, and what was ordered. Future months have orders too, or pages would be empty in January. */
function rowOf(proType: Group, month: string) {
  const quota = quotas[proType]
  const kind = Math.max(0, groups.indexOf(proType) - 2)
  const ordered = tonnes(quota * (0.6 + ((Number(month.slice(5)) + kind) % 6) / 10))
  return { proType, quota, ordered, prepare: tonnes(quota / 20) }
}

/** The tasks of a month, or for "2027-00" the sums of all months of that year. */
export function tasksOf(asked: string): TaskRow[] {
  const months = asked.endsWith('-00')
    ? monthsBetween(`${asked.slice(0, 5)}01`, `${asked.slice(0, 5)}12`)
    : [asked]
  return groups
    .filter((group) => !packs.includes(group))
    .map((proType) => {
      const rows = months.map((month) => rowOf(proType, month))
      const sum = (member: 'quota' | 'ordered') => tonnes(rows.reduce((all, row) => all + row[member], 0))
      return { proType, quota: sum('quota'), ordered: sum('ordered') }
    })
}

function monthsBetween(start: string, end: string): string[] {
  const numbers = Array.from({ length: 12 }, (_, at) => String(at + 1).padStart(2, '0'))
  return numbers.map((number) => `${start.slice(0, 5)}${number}`).filter((one) => one >= start && one <= end)
}

interface Asked {
  proType?: string[]
  queryDate?: string
  startDate?: string
  endDate?: string
}

const noodles = { 原味类: { 宽面: 2.4, 细面: 3.1 }, 鸡蛋类: { 鸡蛋龙须面: 1.255 } }
/** Goods that are sold only in every second month. */
const oats = { 杂粮类: { 荞麦挂面: 0.8 } }

/** The dealer's monthly sales tasks, and the coins that his salesmen earn. */
export function taskRoutes({ main, erp }: Servers) {
  /** Adds a path that answers with the tasks of each month, for the product groups that are asked for. */
  const answerMonths = (name: string, rowsOf: (month: string) => TaskRow[]) =>
    main.post(`/salesman/${name}`, async (context) => {
      const {
        proType = [],
        queryDate = '',
        startDate = queryDate,
        endDate = queryDate,
      }: Asked = await context.req.json()
      const isAskedFor = (row: TaskRow) => !proType.length || proType.includes(row.proType)
      const months = monthsBetween(startDate, endDate).map((month): MonthTasks => ({
        month,
        task: rowsOf(month).filter(isAskedFor),
      }))
      return ok(context, months)
    })

  answerMonths('customerTask', (month) =>
    groups.filter((group) => !packs.includes(group)).map((group) => rowOf(group, month)),
  )
  answerMonths('customerFlourBigAndSmallSalesTask', (month) => packs.map((group) => rowOf(group, month)))
  answerMonths('customerSpecialPriceSaleValumn', (month) =>
    groups.slice(2).map((proType) => ({ proType, ordered: tonnes(rowOf(proType, month).ordered / 8) })),
  )
  answerMonths('customerSpecialAndGeneralFlourSaleValumn', (month) => {
    const { ordered } = rowOf('大包装面粉', month)
    return [
      { proType: '通用粉', ordered: tonnes(ordered * 0.7) },
      { proType: '专用粉', ordered: tonnes(ordered * 0.3) },
    ]
  })
  main.post('/salesman/getCustNoodleTag2AndDef2SaleVolumn', async (context) => {
    const { startDate, endDate } = await context.req.json()
    const months = monthsBetween(startDate, endDate)
    return ok(
      context,
      months.map((month) => ({
        month,
        task: Number(month.slice(5)) % 2 ? noodles : { ...noodles, ...oats },
      })),
    )
  })

  const coins = '/dev/erp/v1/bossdata/performance'
  const salesmen = ['李建国', '张晓梅', '赵志强', '刘洋', '陈立新'].map((userName, at) => ({
    userId: `sales-${at + 1}`,
    userName,
    photo: '',
    maiCoinTotal: [260, 180, 120, 40, null][at],
  }))
  erp.get(`${coins}/userRanking`, (context) => ok(context, salesmen))
  erp.get(`${coins}/maiCoin`, (context) => {
    const { userId, pageNo, pageSize } = context.req.query()
    const total = salesmen.find((one) => one.userId === userId)?.maiCoinTotal ?? 0
    const gains = Array.from({ length: total / 20 }, (_, at) => ({
      amount: 20,
      obtainDate: `2026-12-${String(28 - at).padStart(2, '0')}`,
      sourceMemo: at % 3 ? '拜访门店' : '新开发门店',
    }))
    const start = Number(pageNo) * Number(pageSize)
    return ok(context, gains.slice(start, start + Number(pageSize)))
  })
}
