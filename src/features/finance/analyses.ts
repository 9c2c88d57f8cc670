import { globalData } from '@/app/globalData'
import { isRecord, listOf, textsOf } from '@/app/records'
import { mainServer, type Answer } from '@/app/servers'
import type { ChartSeries } from '@/components/drawChart'
import type { Fields } from '@/platform/http'

/** Asks for an analysis of the dealer's purchases. */
export const askAnalysis = (path: string, more: Fields = {}): Promise<Answer<unknown>> =>
  mainServer.postForm(path, { customerCode: globalData.dealerUser.code, ...more })

/** Reads a value of a chart: a number, a text with a number, or a record that has one of these as its `value`. */
function valueOf(entry: unknown): number | null {
  const value = isRecord(entry) ? entry.value : entry
  const number = typeof value === 'string' ? parseFloat(value) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : null
}

export const valuesOf = (list: unknown) => (Array.isArray(list) ? list.map(valueOf) : [])

export interface ChartData {
  labels: string[]
  series: ChartSeries[]
}

/** Makes a chart from the labels and the series of an answer. A value that is no number becomes null. */
export const readChart = (labels: unknown, dataList: unknown): ChartData => ({
  labels: textsOf(labels),
  series: listOf<{ name?: unknown; data?: unknown }>(dataList).map(({ name, data }) => ({
    name: String(name ?? ''),
    data: valuesOf(data),
  })),
})

/** The dealer's purchases of a goods item under a price policy, by day. The second series is the price that he paid. */
export function readPurchases({
  dateList,
  dataList,
  originalPriceList,
  differenceList,
}: Record<string, unknown>) {
  const chart = readChart(dateList, dataList)
  const [regular, saved] = [valuesOf(originalPriceList), valuesOf(differenceList)]
  const rows = chart.labels.map((day, at) => [day, regular[at], chart.series[1]?.data[at], saved[at]])
  return { ...chart, rows }
}
