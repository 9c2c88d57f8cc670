import { textsOf } from '@/app/records'
import { valuesOf, type ChartData } from '@/features/finance/analyses'

/** Whether a report would cover more than six months. Its first and last month come as "YYYY-MM". */
export function isOverSixMonths(start: string, end: string): boolean {
  const [from, to] = [start, end].map((text) => {
    const [year, month] = text.split('-').map(Number)
    return year * 12 + month
  })
  return to - from > 5
}

interface SameMonths extends ChartData {
  /** How much more was sold in each month than a year before, in percent. */
  growth: (number | null)[]
}

const membersOf = (list: unknown, name: string) =>
  valuesOf(Array.isArray(list) ? list.map((one) => one?.[name]) : [])

/** The tonnes sold in each month, beside those of the same month a year before. */
export function readSameMonths({ month, currY, preY }: Record<string, unknown>): SameMonths {
  return {
    labels: textsOf(month),
    series: [
      { name: '去年', colour: '#6A9FFF', data: membersOf(preY, 'totalWeight') },
      { name: '今年', colour: '#FA7A2C', data: membersOf(currY, 'totalWeight') },
    ],
    growth: membersOf(currY, 'rateOfIncrease'),
  }
}

/** What the dealer reads when he touches a month of the chart. */
export function monthTexts({ labels, series: [before, now], growth }: SameMonths, at: number): string[] {
  const [year, month] = labels[at].split('-')
  const lines: [string, number | null | undefined, string][] = [
    [`${Number(year) - 1}-${month}`, before.data[at], '吨'],
    [labels[at], now.data[at], '吨'],
    ['增长率', growth[at], '%'],
  ]
  return lines
    .filter(([, value]) => typeof value === 'number')
    .map(([name, value, unit]) => `${name}：${value}${unit}`)
}
