import { globalData } from '@/app/globalData'
import { listOf } from '@/app/records'
import { bareJsonType, erpServer, mainServer, type Answer } from '@/app/servers'
import { valuesOf } from '@/features/finance/analyses'

/** A curve of the dealer's purchases or sales: its texts, the request for its values, and how to read the answer. */
export interface Curve {
  title: string
  unit: string
  /** What the values are called when the dealer touches the curve. */
  name: string
  ask: () => Promise<Answer<unknown>>
  label: 'date' | 'today'
  value: 'sumTon' | 'sumMoney'
  /** The server sends the newest value first. On the curve it stands at the right. */
  isNewestFirst: boolean
}

const MOST = 7

const ask = (server: typeof mainServer, path: string) => () =>
  server.get(path, { customerCode: globalData.dealerUser.code }, bareJsonType)

const halfYear = { label: 'date', isNewestFirst: true } as const
const sevenDays = { label: 'today', value: 'sumMoney', isNewestFirst: false } as const

export const curves = {
  boughtTonnes: {
    ...halfYear,
    title: '半年采购量月曲线',
    unit: '(吨)',
    name: '采购量(吨)',
    ask: ask(mainServer, '/miniprogram/v1/data/inventory/purchaseTon'),
    value: 'sumTon',
  },
  boughtMoney: {
    ...halfYear,
    title: '半年采购额月曲线',
    unit: '(万元)',
    name: '采购额(万元)',
    ask: ask(mainServer, '/miniprogram/v1/data/finance/purchaseMoney'),
    value: 'sumMoney',
  },
  soldWeight: {
    ...sevenDays,
    title: '七天销售量曲线',
    unit: '(公斤)',
    name: '销售量(公斤))',
    ask: ask(erpServer, '/dev/erp/v1/bossdata/inventory/selectSalesTonWeek'),
  },
  soldMoney: {
    ...sevenDays,
    title: '七天销售额曲线',
    unit: '(元)',
    name: '销售额(元)',
    ask: ask(erpServer, '/dev/erp/v1/bossdata/financial/salesMoneyWeek'),
  },
} satisfies Record<string, Curve>

/** The labels from left to right, and their values as numbers and as the server wrote them. */
export function readCurve(res: unknown, { label, value, isNewestFirst }: Curve) {
  const rows = listOf<Record<string, unknown>>(res).slice(0, MOST)
  if (isNewestFirst) rows.reverse()
  return {
    labels: rows.map((row) => String(row[label] ?? '')),
    data: valuesOf(rows.map((row) => row[value])),
    texts: rows.map((row) => String(row[value] ?? '')),
  }
}
