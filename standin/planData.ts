import type { SubCustomer } from '@/app/types'
import type { SitePriceEntry } from '@/features/orders/delivered/stationPrices'
import { nextMonth } from '@/features/orders/delivered/deliveryDays'
import { day, type Sample } from './orderData'

const prices = (...amounts: number[]): SitePriceEntry[] =>
  ['020401', '020402', '020404', '020603'].map((productCode, at) => ({ productCode, sitePrice: amounts[at] }))

/** Railway stations with what each adds to the price of a kilogram. The last one has a price only for bran. */
export const railwayStations = [
  { siteId: 'site-01', siteName: '石家庄南站', prices: prices(0.05, 0.06, 0.05, 0.08) },
  { siteId: 'site-02', siteName: '广州大朗站', prices: prices(0.215, 0.22, 0.215, 0.3) },
  { siteId: 'site-03', siteName: '成都青白江站', prices: prices(0.18).slice(0, 1) },
]

/** The plan orders that the dealer has for next month, and one that is due in a few days. */
export function plannedSamples([unit, shop]: SubCustomer[]): Sample[] {
  const [month] = nextMonth().start.split(/-\d+$/)
  const plan = (id: string, day: string, of: SubCustomer, goods: Sample['goods']): Sample => ({
    id,
    state: 0,
    factory: '99999',
    ago: 2,
    unit: of,
    goods,
    head: {
      address: '石家庄市长安区粮食市场12号',
      tel: '13912345678',
      receiptDate: `${month}-${day}`,
      custStock: '8.000',
      orderType: '2',
    },
  })
  const soon = plan('300005', '01', unit, { '小麦麸皮 大片': 600, 小麦次粉: 100, 青麦湾特精粉: 80 })
  Object.assign(soon, { state: 1, ago: 9 })
  Object.assign(soon.head, { planDate: day(4), receiptDate: day(5) })
  return [
    soon,
    plan('300001', '03', unit, { 青麦湾特精粉: 600, 青麦湾饺子专用粉: 300 }),
    plan('300002', '03', unit, { 青麦湾特一粉: 480, 青麦湾龙须挂面: 200 }),
    plan('300003', '12', unit, { 青麦湾馒头专用粉: 1200 }),
    plan('300004', '05', shop, { 青麦湾雪花粉: 400 }),
  ]
}
