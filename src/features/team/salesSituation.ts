import { recordOf } from '@/app/records'
import { valuesOf } from '@/features/finance/analyses'

/**
 * What the dealer bought in the last months, the oldest first. The server writes the newest first, but for months of digits
 * alone, which JSON puts in rising order.
 */
export function readSituation(body: unknown) {
  const { orderSumPrice, totalWeightMap } = recordOf(body)
  const [money, weights] = [recordOf(orderSumPrice), recordOf(totalWeightMap)]
  const months = Object.keys({ ...money, ...weights })
  if (!months.every((month) => /^[1-9]\d*$/.test(month))) months.reverse()
  return {
    months,
    series: [
      { name: '重量(吨)', data: valuesOf(months.map((month) => weights[month])) },
      { name: '金额(万元)', data: valuesOf(months.map((month) => money[month])) },
    ],
  }
}
