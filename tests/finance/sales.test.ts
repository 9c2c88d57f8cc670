import { createStandin } from '@standin/index'
import { expect, test } from 'vitest'
import { getMonths } from '@/app/dates'
import { readPurchases } from '@/features/finance/analyses'
import { isOverSixMonths, readSameMonths, monthTexts } from '@/features/finance/sales'

// Both ends count: August to January is six months and passes, July to January is seven. December
// 2022 to January 2024 shows that the years must count too. A reversed range is not refused by
// this function.
test.each([
  ['2023-08', '2024-01', false],
  ['2023-07', '2024-01', true],
  ['2024-01', '2024-06', false],
  ['2024-01', '2024-07', true],
  ['2022-12', '2024-01', true],
  ['2024-05', '2024-03', false],
])('from %s to %s are more than six months: %s', (start, end, isRefused) => {
  expect(isOverSixMonths(start, end)).toBe(isRefused)
})

test('a month is told with the same one of the year before; what is missing is left out', () => {
  // The second month has no counterpart in `preY`, so only its own line remains, and its weight of
  // 0 is still told. In the first month 12.5 against 10 gives the 25%. The text 12.50 loses its
  // last zero.
  const months = readSameMonths({
    month: ['2024-04', '2024-05'],
    currY: [{ totalWeight: '12.50', rateOfIncrease: 25 }, { totalWeight: 0 }],
    preY: [{ totalWeight: 10 }],
  })
  expect(monthTexts(months, 0)).toEqual(['2023-04：10吨', '2024-04：12.5吨', '增长率：25%'])
  expect(monthTexts(months, 1)).toEqual(['2024-05：0吨'])
})

test('the price of a purchase is the second series; a value may stand in a record', () => {
  const { rows } = readPurchases({
    dateList: ['2024-04-01', '2024-05-01'],
    dataList: [
      { name: '采购量', data: [3, 4] },
      { name: '活动价', data: [{ value: 3520 }, '3500'] },
    ],
    originalPriceList: [3600],
    differenceList: [80, 100],
  })
  // A row holds date, original price, price and difference. The price is read from the record and
  // from the text alike, as a number. The second date has no original price and keeps a gap, so
  // the later columns don't shift.
  expect(rows).toEqual([
    ['2024-04-01', 3600, 3520, 80],
    ['2024-05-01', undefined, 3500, 100],
  ])
})

test('the reports of the sample data agree with one another', async () => {
  const standin = createStandin()
  const ask = async (path: string, body: object) => {
    const request = new Request(`http://x/sample/main${path}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    })
    // The first await yields the response, the second its parsed body.
    return (await (await standin.answer(request)).json()).res
  }
  const sum = (values: number[]) => values.reduce((all, value) => all + value, 0)
  // `getMonths` begins with the latest month, so the first entry ends the period and the fourth
  // begins it.
  const [endDate, , , beginDate] = getMonths(0, 3)
  const months = { customerCode: '0881230300,0881230301', beginDate, endDate }
  // Together these three make up the class 0202 that the second report is asked for, so both must
  // give the same weight.
  const noodles = { materialCodes: ['020201', '020202', '020203'] }
  const { currY } = await ask('/salesman/getCustomerMonthSalesVolume', { ...months, ...noodles })
  const { 挂面: items } = await ask('/salesman/getCustomerSixMonthSalesVolumn', {
    ...months,
    materialDocCode: '0202',
  })
  const weights = (rows: { totalWeight: number }[]) => sum(rows.map(({ totalWeight }) => totalWeight))
  // Two empty reports would agree as well, so the sum must first be shown to be above zero. The
  // comparison then allows for rounding in the added fractions.
  expect(weights(items)).toBeGreaterThan(0)
  expect(weights(items)).toBeCloseTo(weights(currY), 3)

  const { purchase } = await ask('/spss/holisticAnalysis', {})
  const { dataList } = await ask('/spss/businessTrend', {})
  expect(sum(dataList[0].data)).toBeCloseTo(purchase, 3)
})
