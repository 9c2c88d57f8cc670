import { recordOf } from '@/app/records'
import { valuesOf } from '@/features/finance/analyses'

/**
 * The months of both lists, in the order of `money`. A month that only `weights` has comes right after the month that
 * stands before it in `weights`.
 */
function monthsOf(money: string[], weights: string[]) {
  const months = [...money]
  let next = 0
  for (const month of weights) {
    if (!months.includes(month)) months.splice(next, 0, month)
    next = months.indexOf(month) + 1
  }
  return months
}

/**
 * What the dealer bought in the last months, the oldest first. The server sends the newest first, with the months as
 * member names. But if these are plain numbers, JavaScript sorts them, and the oldest comes first already.
 */
export function readPurchaseMonths(body: unknown) {
  const { orderSumPrice, totalWeightMap } = recordOf(body)
  const [money, weights] = [recordOf(orderSumPrice), recordOf(totalWeightMap)]
  const months = monthsOf(Object.keys(money), Object.keys(weights))
  if (!months.every((month) => /^[1-9]\d*$/.test(month))) months.reverse()
  return {
    months,
    series: [
      { name: '重量(吨)', data: valuesOf(months.map((month) => weights[month])) },
      { name: '金额(万元)', data: valuesOf(months.map((month) => money[month])) },
    ],
  }
}
