/*
 * Answers the dealer's reports from short lists of fixed figures, which the helpers date back from
 * the current day at each request. Two of the three servers build their monthly answers from the
 * same helpers, so the tonnes and the money of a month agree in both.
 */
import { addDays, addMonths, dayText, monthText } from '@/app/dates'
import { today } from '@/platform/clock'
import { ok } from './answers'
import type { Servers } from './servers'

const tonnes = [86.5, 92.35, 71.2, 104, 98.75, 110.4]
/** The price of a tonne, in units of ten thousand yuan. */
const priceOfTonne = 0.328
const soldKilos = [1250, 980.5, 1430, 1610, 1105, 1890, 2040]

const topGoods = [
  ['青麦湾特一粉', '25kg/袋', 6400],
  ['青麦湾荞麦挂面', '500g*20', 4150.5],
  ['青麦湾馒头专用粉', '25kg/袋', 3300],
  ['青麦湾原味挂面', '1kg*10', 1820],
  ['青麦湾饺子粉', '5kg*4', 640],
] as const

/** What the dealer bought and sold, for the reports of purchases, stock and finance. */
export function bossReportRoutes({ main, erp, data }: Servers) {
  // The newest month comes first: 86.5 tonnes belong to the current month and 110.4 to the one
  // five months ago.
  const months = () => tonnes.map((sumTon, at) => ({ date: monthText(addMonths(today(), -at)), sumTon }))
  // Gives text with three decimals: 86.5 tonnes become '28.372'.
  const money = (tonne: number) => (tonne * priceOfTonne).toFixed(3)
  // The days run the other way, from a week ago to yesterday. `sumMoney` holds whatever `of`
  // returns: plain kilos in one report, money as text in the other.
  const days = (of: (kilos: number) => number | string) =>
    soldKilos.map((kilos, at) => ({
      today: dayText(addDays(today(), at - 7)).slice(5),
      sumMoney: of(kilos),
    }))
  // A divisor of 1 keeps kilos and 1000 gives tonnes, so 6400 becomes 6.4.
  const goods = (kilosInUnit: number) =>
    topGoods.map(([goodsName, standard, kilos]) => ({ goodsName, standard, weight: kilos / kilosInUnit }))

  main.get('/miniprogram/v1/data/inventory/purchaseTon', (context) => ok(context, months()))
  main.get('/miniprogram/v1/data/finance/purchaseMoney', (context) =>
    ok(
      context,
      months().map(({ date, sumTon }) => ({ date, sumMoney: money(sumTon) })),
    ),
  )

  const path = '/dev/erp/v1/bossdata'
  erp.get(`${path}/inventory/selectSalesTonWeek`, (context) =>
    ok(
      context,
      days((kilos) => kilos),
    ),
  )
  erp.get(`${path}/financial/salesMoneyWeek`, (context) =>
    ok(
      context,
      days((kilos) => (kilos * 3.6).toFixed(2)),
    ),
  )
  erp.get(`${path}/inventory/quickSellerTop5`, (context) => ok(context, goods(1)))
  erp.get(`${path}/inventory/inventoryTop5`, (context) => ok(context, goods(1000)))

  // The months are the keys of two objects here, not rows of a list.
  data.get('/dev/my/data/v1/merchant/wechat/sales/situation', (context) =>
    context.json({
      code: 0,
      msg: '',
      orderSumPrice: Object.fromEntries(months().map(({ date, sumTon }) => [date, money(sumTon)])),
      totalWeightMap: Object.fromEntries(months().map(({ date, sumTon }) => [date, sumTon])),
    }),
  )
}
