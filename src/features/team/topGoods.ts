import { numberOf, twoDecimals } from '@/app/numbers'
import { listOf } from '@/app/records'

interface TopRow {
  name: string
  /** The amount with its unit, or the text that there is none. */
  amount: string
  /** The width of the row's bar, on a screen that is 750 wide. */
  width: number
}

const WIDEST = 520

/** The server sends the largest amount first. Its bar is the widest, and the other bars are drawn in proportion. */
export function readTopGoods(res: unknown, unit: string): TopRow[] {
  const rows = listOf<{ goodsName?: string; standard?: string; weight?: number | string }>(res)
  const largest = numberOf(rows[0]?.weight)
  return rows.map(({ goodsName = '', standard, weight }) => ({
    name: standard ? `${goodsName}(${standard})` : goodsName,
    amount: twoDecimals(weight) + unit,
    width: largest > 0 ? Math.min(1, Math.max(0, numberOf(weight) / largest)) * WIDEST : 0,
  }))
}

/** Sample rows that show if there are no goods. */
export const exampleGoods: TopRow[] = [800, 1000, 700, 800, 400].map((amount, at) => ({
  name: `商品${at + 1}`,
  amount: '暂无数据',
  width: (amount / 1000) * WIDEST,
}))
