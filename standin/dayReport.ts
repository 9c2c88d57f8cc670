/*
 * Keeps one report for each day in a record whose keys are dates as text, and lets the dealer
 * read, average, save and cancel them. A day of rest is a report with only `reportedDateId`, and a
 * missed day has no key at all. The routes rely on this difference, and on date texts sorting in
 * the order of time.
 */
import type { Hono } from 'hono'
import { addDays, dayText } from '@/app/dates'
import { groups, type AmountField, type InventoryDayReport } from '@/features/logistics/dayReport'
import { today } from '@/platform/clock'
import { ok } from './answers'
import type { World } from './world'

/** The dealer's daily reports of his sales and his stock. He missed the days that have no report. */
export type DayReports = Record<string, InventoryDayReport>

/**
 * Lower commodity types get larger amounts: sales of 4 give 12 for type 1 and 4 for type 3. From
 * type 4 on they are 0.
 */
const amounts = (sales: number, stock: number) =>
  Object.fromEntries(
    groups.flatMap(({ key, commodityType }) => [
      [`${key}Id`, `${key}-${sales}`],
      [`${key}Sales`, commodityType < 4 ? sales * (4 - commodityType) : 0],
      [`${key}Stock`, commodityType < 4 ? stock * (4 - commodityType) : 0],
    ]),
  )

/** Ten weeks of reports, up to yesterday. Some days were missed, and one day in each week was a day of rest. */
export function sampleDayReports(): DayReports {
  const reports: DayReports = {}
  for (let back = 1; back <= 70; back++) {
    const day = dayText(addDays(today(), -back))
    // Rest is tested first, so day 10 back is a rest day although 10 % 9 is 1. Yesterday counts as
    // missed, and two days back has sales of 4 and stock of 12.
    if (back % 7 === 3) reports[day] = { reportedDateId: `rest-${back}` }
    else if (back % 9 > 1)
      reports[day] = { ...amounts(2 + (back % 3), 14 - (back % 4)), memo: '门店走货正常' }
  }
  return reports
}

export function dayReportRoutes(main: Hono, { dayReports }: World) {
  const path = '/miniprogram/v1/inventory'
  // Both saving routes draw on this count, so the ids they make don't repeat.
  let count = 0

  main.post(`${path}/getMonthReportCustomerList`, async (context) => {
    const { date } = await context.req.parseBody<{ date: string }>()
    const days = Array.from({ length: 31 }, (_, at) => `${date}-${String(at + 1).padStart(2, '0')}`)
    // Leaves out future days and those the month lacks, as 02-30 can't come back as the same text.
    // With the time added, the text is read as local time, not UTC.
    const marked = days.filter((day) => day <= dayText() && dayText(new Date(`${day}T00:00`)) === day)
    // A day of rest counts as reported too.
    return ok(
      context,
      marked.map((day) => ({ date: day, isUp: dayReports[day] ? 1 : 0 })),
    )
  })
  main.post(`${path}/getQueryInventoryByDate`, async (context) => {
    const { createDate } = await context.req.parseBody<{ createDate: string }>()
    return ok(context, dayReports[createDate] ?? {})
  })
  main.post(`${path}/getAverageQueryInventory`, (context) => {
    // Takes the last three days before today with amounts; rest days have no `noodlesId`. Sorting
    // is needed because the samples were added newest first.
    const last = Object.keys(dayReports)
      .filter((day) => day < dayText() && dayReports[day].noodlesId)
      .sort()
      .slice(-3)
    // With the samples untouched, sales of 4, 3 and 4 average '3.67' for type 3. Without reports
    // the divisor 1 gives '0.00'.
    const average = (field: AmountField) =>
      last.reduce((sum, day) => sum + Number(dayReports[day][field] ?? 0), 0) / (last.length || 1)
    const fields = groups.flatMap(({ key }): AmountField[] => [`${key}Sales`, `${key}Stock`])
    return ok(context, Object.fromEntries(fields.map((field) => [field, average(field).toFixed(2)])))
  })
  main.post(`${path}/getSaveInventory`, async (context) => {
    const rows: Record<string, never>[] = await context.req.json()
    const report: InventoryDayReport = { memo: rows[0].memo, other: rows[0].other }
    // Rows carry no key, so they must come in the order of `groups`. At least one is needed, as
    // the first holds the memo.
    rows.forEach(({ id, daySale, dayInventory }, at) => {
      const { key } = groups[at]
      report[`${key}Id`] = id ?? `${key}-${++count}`
      report[`${key}Sales`] = Number(daySale)
      report[`${key}Stock`] = Number(dayInventory)
    })
    dayReports[dayText()] = report
    return ok(context)
  })
  main.post(`${path}/saveInventoryReportingBreak`, async (context) => {
    const { id } = await context.req.parseBody<{ id?: string }>()
    // An id cancels today's record, and a call without one replaces it with a day of rest.
    if (id) delete dayReports[dayText()]
    else dayReports[dayText()] = { reportedDateId: `rest-today-${++count}` }
    return ok(context)
  })
}
