/*
 * Checks two pure functions behind the plan lists: `dayCells`, which lays records out over the
 * days of a month, and `readPlanOrder`, which prepares an order for display.
 */
import { expect, test } from 'vitest'
import { dayCells, isPlanned, readPlanOrder } from '@/features/orders/lists/plans'

/**
 * Text without a zone is read as local time, so the day holds wherever the tests run.
 */
const at = (day: string) => new Date(`${day}T08:00`).getTime()

test('the calendar has each day of the month, with what is planned for it', () => {
  // February 2028 has 29 days. Of the two records for the 3rd the later one wins, with 40 and not
  // 52.5. The 7th has neither weight nor bills and isn't planned, and a record without a date is
  // dropped.
  const cells = dayCells('2028-02', [
    { planDate: at('2028-02-03'), totalWeight: 12.5, dbills: 1 },
    { planDate: String(at('2028-02-29')), totalWeight: '30', dbills: 0 },
    { planDate: at('2028-02-03'), totalWeight: 40, dbills: 2 },
    { planDate: at('2028-02-07'), totalWeight: 0, dbills: '0' },
    { planDate: null, totalWeight: 9, dbills: 9 },
  ])
  expect(cells).toHaveLength(29)
  expect(cells.filter(isPlanned)).toEqual([
    { date: 3, totalWeight: 40, dbills: 2 },
    { date: 29, totalWeight: '30', dbills: 0 },
  ])
  expect(dayCells('2027-02', undefined)).toHaveLength(28)
})

test('an order goes by its number in the ERP once it has one, and its times are local', () => {
  const order = {
    id: '1',
    code: 'DD1',
    factory: '99999',
    createDate: String(at('2027-03-01')),
    planDate: null,
  }
  expect(readPlanOrder(order)).toMatchObject({ code: 'DD1', createDate: '2027-03-01 08:00:00', planDate: '' })
  expect(readPlanOrder({ ...order, nacCode: '301' })).toMatchObject({ code: '301', planCode: 'DD1' })
})
