import type { SubCustomer } from '@/app/types'
import type { ShipConfirmWindow } from '@/features/orders/lists/shipWindow'
import { day, type OrderHead, type Sample, type WayBill } from './orderData'

/** The rules for what the dealer can do in the lists of his orders. */
export interface OrderListWorld {
  /** When the dealer decides whether a plan order ships, in days before the order is due. By factory. */
  shipWindows: Record<string, ShipConfirmWindow>
  /** The codes of the billing units that can't pay for another delivery. */
  unitsWithoutFunds: string[]
}

export const sampleOrderListWorld = (): OrderListWorld => ({
  shipWindows: { '99999': { beforeDayLow: 1, beforeDayHigh: 5 }, '10035': { fixDay: 2 } },
  unitsWithoutFunds: ['0881230302'],
})

const address = '石家庄市长安区粮食市场12号'

const delivered = (receivedIn: number, more: Partial<OrderHead> = {}): Partial<OrderHead> => ({
  address,
  tel: '13912345678',
  receiptDate: day(receivedIn),
  custStock: '12.5',
  ...more,
})

/** The head of a plan order. The dealer wants the goods one day later than planned. */
const planned = (dueIn: number, more: Partial<OrderHead> = {}) =>
  delivered(dueIn + 1, { orderType: '2', planDate: day(dueIn), ...more })

const wayBill = (number: number, leftAgo: number, isSigned: boolean): WayBill => ({
  code: `YD${number}`,
  carNo: '冀A88F21',
  driverName: '赵师傅',
  driverTel: '13613211234',
  leaveTime: `${day(-leftAgo)} 07:40:00`,
  receiveTime: `${day(1 - leftAgo)} 15:00:00`,
  price: 86.5,
  isSigned,
})

/** Enough shipped orders for several pages and months: one every eleven days. */
function shippedSamples(units: SubCustomer[]): Sample[] {
  return Array.from({ length: 24 }, (_, at) => ({
    id: String(200101 + at),
    state: 3,
    factory: '99999',
    ago: 4 + at * 11,
    unit: units[at % units.length],
    goods: { 青麦湾饺子专用粉: 40 + at * 5, 青麦湾龙须挂面: 12 + at },
    head: delivered(-2 - at * 11),
    // One delivery has no transport agreement to show, since some carriers sign on paper.
    wayBill: { ...wayBill(7100 + at, 2 + at * 11, at > 1), ...(at === 1 && { code: '' }) },
  }))
}

/** Delivered and pick-up orders in most states. A plan order can be confirmed unless its memo says why not. */
export const listedSamples = ([unit, shop, store]: SubCustomer[]): Sample[] => [
  {
    id: '200001',
    state: 1,
    factory: '99999',
    unit,
    goods: { 青麦湾特精粉: 400, 青麦湾饺子专用粉: 120 },
    head: planned(3),
  },
  {
    id: '200002',
    state: 1,
    factory: '99999',
    unit: store,
    goods: { 青麦湾雪花粉: 300 },
    head: planned(3, { planDate: '', memo: '货款不够' }),
  },
  {
    id: '200003',
    state: 1,
    factory: '99999',
    unit: shop,
    goods: { 青麦湾特一粉: 480 },
    head: planned(12, { memo: '还太早' }),
  },
  {
    id: '200004',
    state: -2,
    factory: '88888',
    ago: 2,
    unit,
    goods: { 石门特精粉: 200, 石门韭叶挂面: 60 },
    head: delivered(3, { transport: 'sea-01' }),
  },
  {
    id: '200005',
    state: 2,
    factory: '10035',
    ago: 2,
    unit: shop,
    goods: { 麦湾硬麦饺子粉: 320 },
    head: delivered(2),
  },
  {
    id: '200006',
    state: 2,
    factory: '99999',
    ago: 3,
    unit,
    goods: { 青麦湾馒头专用粉: 360 },
    head: planned(1),
  },
  {
    id: '200007',
    state: -1,
    factory: '99999',
    ago: 8,
    unit,
    goods: { 小麦次粉: 100 },
    head: delivered(-4, { memo: '超出本月计划' }),
  },
  ...shippedSamples([unit, shop]),
  {
    id: '200201',
    state: 0,
    factory: '88888',
    unit,
    goods: { 石门雪花粉: 80, 石门饺子粉: 30 },
    arrivesIn: 0,
    head: { carNo: '冀A12345', tel: '13812345678', invoice: '粮油批发' },
  },
  {
    id: '200202',
    state: 2,
    factory: '88888',
    unit: shop,
    goods: { 石门麸皮: 150 },
    arrivesIn: 1,
    head: { carNo: '冀AD67890' },
  },
  {
    id: '200203',
    state: 2,
    factory: '10021',
    ago: 2,
    unit,
    goods: { 青麦湾富强粉: 100, 青麦湾烩面片: 20 },
    arrivesIn: 0,
    head: { carNo: '冀E5T678', tel: '13712345678', memo: '下午两点前到' },
  },
  {
    id: '200204',
    state: -1,
    factory: '10021',
    ago: 20,
    unit,
    goods: { 青麦湾自发粉: 40 },
    arrivesIn: -18,
    head: { carNo: '冀A12345' },
  },
]
