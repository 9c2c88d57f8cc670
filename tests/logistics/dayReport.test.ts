import { expect, test } from 'vitest'
import { firstTooLong, rangeQuestion, toRecords, stateOf } from '@/features/logistics/dayReport'

test.each([
  [{ noodlesSales: '123.45' }, undefined],
  [{ noodlesStock: '1234.56', flourSales: '1234.56' }, 'noodlesStock'],
  // Only texts can be too long: the dealer types texts, the server sends numbers. The stock of corn has no limit.
  [{ noodlesSales: 1234.56, cornStock: '1234.56' }, undefined],
  [{ hesiSales: '1234.56' }, 'hesiSales'],
  [{ dataInfo: [{ daySale: 1 }, { daySale: '1234.56' }] }, 'dataInfo'],
])('too long in %j: %s', (report, field) => expect(firstTooLong(report)).toBe(field))

const question = (what: string) => `您近三次上报${what}吨请确认后再提交`

test.each([
  [{ noodlesSales: '40' }, { noodlesSales: '10' }, undefined],
  [{ noodlesSales: '40.5' }, { noodlesSales: '10' }, question('挂面平均销量为10')],
  [{ flourStock: 9.9 }, { noodlesSales: 1, flourStock: '40.00' }, question('面粉平均库存为40.00')],
  [
    { flourSales: 99, noodlesStock: 99 },
    { noodlesSales: 1, noodlesStock: 5, flourSales: 5 },
    question('挂面平均库存为5'),
  ],
  [{ hesiSales: 99 }, { noodlesSales: 1, hesiSales: 5 }, question('禾丝面平均销量为5')],
  // The dealer isn't asked about a value that is empty or 0, or that has no average. If the average of the noodle sales
  // is 0 or missing, he isn't asked about any value.
  [{ noodlesSales: '0', flourSales: '', cornSales: 99 }, { noodlesSales: 90, flourSales: 90 }, undefined],
  [{ flourSales: 99 }, { noodlesSales: '0.00', flourSales: 5 }, undefined],
])('%j, on average %j', (report, average, asked) => expect(rangeQuestion(report, average)).toBe(asked))

test.each([
  [{ reportedDateId: 'r1' }, true, 'rest'],
  [{ flourId: 'f1' }, true, 'report'],
  [{ cornId: 'c1' }, true, 'entry'],
  [{}, false, 'report'],
])('%j, today: %s, is a day of %s', (report, isToday, state) => expect(stateOf(report, isToday)).toBe(state))

test('each group has its row, with its id and what was typed', () => {
  const dataInfo = [{ proType: 1, daySale: 3 }]
  const dealer = { code: 'c', name: '商行', staffUser: '139', loginUserName: '王' }
  const rows = toRecords(
    { noodlesId: 7, noodlesSales: '1.5', flourStock: '', memo: '备注', dataInfo },
    dealer,
  )
  const shared = {
    createPhone: '139',
    createBy: '王',
    customerCode: 'c',
    customerName: '商行',
    memo: '备注',
    detailsParams: dataInfo,
  }
  expect(rows).toHaveLength(5)
  expect(rows[0]).toEqual({ ...shared, id: 7, commodityType: 1, daySale: '1.5', dayInventory: 0 })
  expect(rows[1]).toEqual({ ...shared, id: null, commodityType: 2, daySale: 0, dayInventory: 0 })
})
