/*
 * Turns the single sales of the world into the reports on volumes, savings and gifts. Each handler
 * filters `world.sales` when it is asked, groups the result by goods or day and adds it up; no
 * totals are stored. The volume reports choose by billing unit, class of goods and a range of
 * months, while the analysis looks at the last twelve months. Gifts are left out of the bought
 * tonnes and reported separately.
 */
import type { Hono } from 'hono'
import { addMonths, getMonths, monthText, parseDay } from '@/app/dates'
import { ok } from './answers'
import { groupedBy } from './groupedBy'
import type { Sale } from './salesData'
import type { World } from './world'

/**
 * Gives 2026-03 for 2026-03-16. Year and month have a fixed width, so comparing these texts also
 * compares the dates.
 */
const monthOf = ({ day }: Sale) => day.slice(0, 7)
const isGift = ({ paid }: Sale) => paid === 0
const isBought = (sale: Sale) => !isGift(sale)
/**
 * Gifts cost less than the list price too, so `paid > 0` keeps them out. At a price of 3280,
 * paying 3200 counts as a policy, 0 as a gift and 3280 as neither.
 */
const hasPolicy = ({ price, paid }: Sale) => paid > 0 && paid < price

const sumOf = (sales: Sale[], amount: (sale: Sale) => number) =>
  sales.reduce((sum, sale) => sum + amount(sale), 0)
const tonnesOf = (sales: Sale[]) => sumOf(sales, ({ kilograms }) => kilograms) / 1000
/** What the dealer saved, in units of ten thousand yuan. */
const savedOf = (sales: Sale[]) =>
  Number(
    (sumOf(sales, ({ price, paid, kilograms }) => ((price - paid) * kilograms) / 1000) / 10_000).toFixed(3),
  )

/** The month that comes `months` months after `month`. */
const later = (month: string, months: number) => monthText(addMonths(parseDay(`${month}-01`), months))

/** The reports about what the dealer buys, saves and sells. */
export function salesRoutes(main: Hono, world: World) {
  analysisRoutes(main, world)

  main.post('/finance/getCustomerMasterAndSlave', (context) => ok(context, world.invoicingUnits))

  // `codes` is a text with commas between the billing units, and `classes` holds the beginnings of
  // goods codes. Both months belong to the range, so passing the same month twice selects just
  // that month.
  const soldTo = (codes: string, classes: string[], begin: string, end: string) =>
    world.sales.filter(
      (sale) =>
        isBought(sale) &&
        codes.split(',').includes(sale.unitCode) &&
        classes.some((one) => sale.goods.code.startsWith(one)) &&
        monthOf(sale) >= begin &&
        monthOf(sale) <= end,
    )

  main.post('/salesman/getCustomerMonthSalesVolume', async (context) => {
    const { materialCodes, customerCode, beginDate, endDate } = await context.req.json()
    const month: string[] = []
    // Both ends are included: 2026-11 to 2027-01 gives three months. A begin after the end gives
    // an empty list.
    for (let next = beginDate; next <= endDate; next = later(next, 1)) month.push(next)
    const weightOf = (one: string) => tonnesOf(soldTo(customerCode, materialCodes, one, one))
    // The same months one year earlier, in the same order, since the growth below is looked up by
    // position.
    const preY = month.map((one) => ({ totalWeight: weightOf(later(one, -12)) }))
    const currY = month.map((one, at) => {
      const totalWeight = weightOf(one)
      // Going from 100 to 120 tonnes gives '20.00'. With nothing bought the year before there is
      // no rate: the field is undefined and drops out of the JSON, which also avoids a division by
      // zero.
      const before = preY[at].totalWeight
      return {
        totalWeight,
        rateOfIncrease: before ? ((totalWeight / before - 1) * 100).toFixed(2) : undefined,
      }
    })
    return context.json({ code: 9000, msg: '', res: { month, currY, preY } })
  })

  main.post('/salesman/getCustomerSixMonthSalesVolumn', async (context) => {
    const { materialDocCode, customerCode, beginDate, endDate } = await context.req.json()
    const sales = soldTo(customerCode, [materialDocCode], beginDate, endDate)
    // `percent` is a share of 1: 30 of 120 tonnes give 0.25. Without sales there are no groups, so
    // nothing is divided.
    const rows = groupedBy(sales, ({ goods }) => goods.code)
      .map(([, own]) => ({
        packName: own[0].goods.name,
        materialspec: own[0].goods.materialSpec,
        totalWeight: tonnesOf(own),
        percent: tonnesOf(own) / tonnesOf(sales),
      }))
      .sort((one, other) => other.totalWeight - one.totalWeight)
    // The class becomes the key of the answer, so '0201' puts the rows under 面粉.
    const name = { '0202': '挂面', '0201': '面粉', '0203': '面片' }[materialDocCode as string]!
    return context.json({ code: 9000, msg: '', res: { [name]: rows } })
  })
}

/** What the dealer bought and sold in the last twelve months, and what price policies and gifts have saved him. */
function analysisRoutes(main: Hono, world: World) {
  // The oldest month comes first, and `lately` relies on that for its lower limit. The months are
  // worked out on each call, so they move on while the server runs.
  const months = () => getMonths(0, 11).reverse()
  const lately = () => {
    const [first] = months()
    return world.sales.filter((sale) => monthOf(sale) >= first)
  }
  // Searches all sales and not just those of `lately`, because `soldOn` also needs the month
  // before the first one shown. With 10 tonnes bought in a month and 5 in the one before, it gives
  // 6 + 2 = 8.
  const bought = (month: string) =>
    tonnesOf(world.sales.filter((sale) => isBought(sale) && monthOf(sale) === month))
  /** The tonnes that the dealer sold in a month: 60 % of what he bought in it, and 40 % of the month before. */
  const soldOn = (month: string) => Number((bought(month) * 0.6 + bought(later(month, -1)) * 0.4).toFixed(3))
  const total = (amounts: number[]) => Number(amounts.reduce((sum, amount) => sum + amount, 0).toFixed(3))
  const goodsWith = (kind: (sale: Sale) => boolean) =>
    groupedBy(lately().filter(kind), ({ goods }) => goods.code)
  const namesOf = (groups: [string, Sale[]][]) => groups.map(([, [{ goods }]]) => goods.name)

  main.post('/spss/holisticAnalysis', (context) =>
    ok(context, {
      title: '近一年采购与销售',
      purchase: total(months().map(bought)),
      sale: total(months().map(soldOn)),
    }),
  )
  main.post('/spss/businessTrend', (context) =>
    ok(context, {
      dateList: months(),
      dataList: [
        { name: '采购', data: months().map(bought) },
        { name: '销售', data: months().map(soldOn) },
      ],
    }),
  )
  main.post('/spss/shopNum', (context) =>
    ok(context, { policyShop: goodsWith(hasPolicy).length, blargessType: goodsWith(isGift).length }),
  )

  // The sample sales run from the oldest day to the newest and a set keeps that order, so
  // reversing it puts the latest day first.
  main.post('/spss/orderData', (context) =>
    ok(context, [...new Set(lately().map(({ day }) => day))].reverse()),
  )
  main.post('/spss/orderDetail', async (context) => {
    const { data } = await context.req.parseBody()
    const sales = lately().filter((sale) => isBought(sale) && sale.day === data)
    return ok(context, {
      invoiceDetails: groupedBy(sales, ({ goods }) => goods.code).map(([, own]) => ({
        materialName: own[0].goods.name,
        nqtorigtaxPrice: own[0].price,
        activityPrice: own[0].paid,
        nnum: tonnesOf(own),
        savePrice: savedOf(own),
      })),
      weightSum: tonnesOf(sales),
      savePriceSum: savedOf(sales),
    })
  })

  main.post('/spss/policyShop', (context) => {
    // All lists of the answer are made from these groups in the same order. A name, its code and
    // its amounts belong together by position.
    const groups = goodsWith(hasPolicy)
    return ok(context, {
      nameList: namesOf(groups),
      codeList: groups.map(([code]) => code),
      dataList: [
        { name: '购买量', data: groups.map(([, own]) => tonnesOf(own)) },
        { name: '节省', data: groups.map(([, own]) => ({ value: savedOf(own) })) },
      ],
    })
  })
  main.post('/spss/policyShopDetails', async (context) => {
    const { materialCode } = await context.req.parseBody()
    const own = lately().filter((sale) => hasPolicy(sale) && sale.goods.code === materialCode)
    // Price and payment come from the first sale of each day. That is enough because in the sample
    // sales they depend on the goods item and the delivery, not on the billing unit.
    const days = groupedBy(own, ({ day }) => day)
    return ok(context, {
      dateList: days.map(([day]) => day),
      dataList: [
        { name: '采购量', data: days.map(([, sales]) => tonnesOf(sales)) },
        { name: '活动价', data: days.map(([, [{ paid }]]) => paid) },
      ],
      originalPriceList: days.map(([, [{ price }]]) => price),
      differenceList: days.map(([, [{ price, paid }]]) => price - paid),
    })
  })
  main.post('/spss/giftInfo', (context) => {
    // Nothing is paid for a gift, so its full list price counts as saved: 200 kilograms at 3000
    // yuan a tonne are 600 yuan, shown as 0.06.
    const groups = goodsWith(isGift)
    return ok(context, {
      nameList: namesOf(groups),
      dataList: [
        { name: '赠送量', data: groups.map(([, own]) => tonnesOf(own)) },
        { name: '节省', data: groups.map(([, own]) => savedOf(own)) },
      ],
    })
  })
}
