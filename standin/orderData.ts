import type { SubCustomer } from '@/app/types'
import type { OrderLine } from '@/features/orders/orderRecord'
import type { RebateLine } from '@/features/orders/pickup/rebates'
import type { Gifts } from '@/features/orders/save'
import { addDays, addMonths, dayText, monthText } from '@/app/dates'
import { cents, halfUp, yuan } from '@/app/money'
import { today } from '@/platform/clock'
import type { Goods } from './goodsData'
import { listedSamples } from './orderListData'
import { plannedSamples } from './planData'

/** An order without its goods. Pick-up orders have an arrival and a vehicle, delivered ones an address. */
export interface OrderHead {
  orderSource: string
  totalPrice: string
  num: number
  customerName: string
  customerCode: string
  totalWeight: string
  weight: number
  memo?: string
  invoice?: string
  transport?: string
  factory?: string
  arriveDate?: string
  arriveTime?: string
  /** The plate of the vehicle, or the driver's phone if the vehicle has no plate. */
  carNo?: string
  tel?: string
  address?: string
  receiptDate?: string
  custStock?: string
  custExpiredProd?: string
  invoiceType?: number
  /** The number of an order that is being changed. */
  code?: string
  /** "2" for a plan order, that is, an order of a monthly plan. */
  orderType?: string
  planDate?: string
  /** The number of the plan order that the dealer confirms. */
  ncOrderCode?: string
  /** The railway station to which the order goes. */
  siteId?: string
}

/** The vehicle that brings a delivered order. */
export interface WayBill {
  /** The number of the transport agreement. */
  code: string
  carNo: string
  driverName: string
  driverTel: string
  leaveTime: string
  receiveTime: string
  /** The freight of a tonne, in yuan. */
  price: number
  isSigned: boolean
}

export interface StoredOrder {
  id: string
  /** The order's number in the maker's ERP. */
  ncOrderCode: string
  createDate: string
  /**
   * 0: waits for the salesman's review; -2: reviewed; 1: a reviewed plan order, which the dealer has to confirm or to
   * refuse; 2: accepted, but the goods haven't left the factory; 3: done; -1: rejected.
   */
  state: number
  factory: string
  order: OrderHead
  items: OrderLine[]
  rebates: RebateLine[]
  gifts: OrderLine[]
  pickUpCode?: string
  wayBill?: WayBill
}

/** The sample data for orders, and the rules by which the factories take them. */
export interface OrderWorld {
  invoicingUnits: SubCustomer[]
  /** The latest order comes first. */
  orders: StoredOrder[]
  /** The gifts that the server offers if an order earns some. */
  gifts: Gifts
  /** By how many yuan a kilogram of by-products costs more if it is fetched on the day of the order. */
  surcharge: number
  orderTips: string[]
  /** Whether new orders wait for the salesman's review. */
  hasReview: boolean
  /** Whether order forms ask the dealer how he transports the goods. */
  isTransportAsked: boolean
  /** The factories that count the dealer as local: he can't fetch goods there on the day of the order. */
  localFactories: string[]
  /**
   * The factories of `factoryCar` let in only vehicles whose data are on file. Some dealers are exempt: those of
   * `customerCar`, and those whose code begins as in `customerStartCar`.
   */
  vehicleRule: { factoryCar: string; customerCar: string; customerStartCar: string }
  threeWheelers: string[]
}

/** The date that lies `ahead` days after today. */
export const day = (ahead = 0) => dayText(addDays(today(), ahead))

/** The days on which the factories hand out goods, and the hours of each day. */
export const arrivalDays = () => [0, 1, 2, 3, 4, 5, 6].map(day)
export const arrivalHours = [
  '08:00-09:00',
  '09:00-10:00',
  '10:00-11:00',
  '13:00-14:00',
  '14:00-15:00',
  '15:00-16:00',
]

export const isByProduct = ({ code }: Goods) => code.startsWith('0204')

/** The price of some units, in cents. A surcharge raises the price of each kilogram of by-products. */
export function moneyOf(goods: Goods, units: number, surcharge = 0): number {
  const price = goods.listingPrice + (isByProduct(goods) ? surcharge : 0)
  return cents(halfUp(units * goods.measRate * price, 2))
}

interface RebateGroup {
  /** The codes of the goods that these rebates pay for. */
  goods: RegExp
  /** The discount material of each product type: the item under which an order books rebates of this type. */
  materials: Record<string, string>
  /** A fund may pay the whole price of the goods, other rebates only a share of it. */
  isFund?: true
}

export const rebateGroups: RebateGroup[] = [
  { goods: /^0201/, materials: { 'type-flour': 'pk-discount-flour' } },
  {
    goods: /^020[23]/,
    materials: {
      '0001AA10000000001RC2': '1001DS1000000000FKRI',
      '0001AA1000000000WSK4': '1001DS10000000031UBL',
    },
  },
  { goods: /^020401/, materials: { fupi: 'pk-discount-byproduct' } },
  { goods: /^020402/, materials: { cifen: 'pk-discount-byproduct' } },
  { goods: /^020404/, materials: { tezhi: 'pk-discount-byproduct' } },
  {
    goods: /^(04|07|0901|0210|10)/,
    materials: { yibuNoodleFund: '1001DS10000000DWTWRF', yibuFlourFund: '1001DS10000000DNNJUA' },
    isFund: true,
  },
]

const invoicingUnits: SubCustomer[] = [
  { code: '0881230300', name: '石家庄裕丰粮油商行', pkCustomer: 'pk-0881230300' },
  { code: '0881230301', name: '石家庄裕丰食品经营部', pkCustomer: 'pk-0881230301' },
  { code: '0881230302', name: '正定县裕丰粮油门市部', pkCustomer: 'pk-0881230302' },
]

/** The line that an order stores for some units of a goods item. */
const orderLine = (goods: Goods, units: number): OrderLine => ({
  pkMaterial: goods.pkMaterial,
  code: goods.code,
  paper: goods.paper,
  price: goods.price,
  masterUnitName: goods.masterUnitName,
  masterNum: (units * goods.measRate).toFixed(3),
  assistUnitName: goods.assistUnitName,
  measRate: goods.measRate,
  assistNum: units,
})

export interface Sample {
  id: string
  state: number
  factory: string
  /** Days since the order was placed; 1 if left out. */
  ago?: number
  unit: SubCustomer
  /** How many units of each goods item are ordered, by its name. */
  goods: Record<string, number>
  /** In how many days the dealer's vehicle arrives at the factory. Not set for a delivered order. */
  arrivesIn?: number
  head: Partial<OrderHead>
  wayBill?: WayBill
}

function sampleOrder(
  { id, state, factory, ago = 1, unit, goods, arrivesIn, head, wayBill }: Sample,
  sold: Goods[],
): StoredOrder {
  const ordered = Object.entries(goods).map(([name, units]) => ({
    units,
    goods: sold.find((one) => one.factoryCode === factory && one.name === name)!,
  }))
  const tonnes = ordered.reduce((sum, { units, goods: { measRate } }) => sum + units * measRate, 0) / 1000
  const order: OrderHead = {
    orderSource: '3',
    totalPrice: yuan(ordered.reduce((sum, one) => sum + moneyOf(one.goods, one.units), 0)),
    num: ordered.length,
    customerName: unit.name,
    customerCode: unit.code,
    totalWeight: tonnes.toFixed(3),
    weight: tonnes,
    memo: '',
    ...head,
  }
  if (arrivesIn !== undefined) {
    Object.assign(order, { factory, arriveTime: '09:00-10:00' })
    // Tests move the clock after these data are made. So the arrival day is worked out each time it is read.
    Object.defineProperty(order, 'arriveDate', { get: () => day(arrivesIn), enumerable: true })
  }
  return {
    id,
    ncOrderCode: `30${id}`,
    createDate: `${day(-ago)} 09:26:40`,
    state,
    factory,
    order,
    items: ordered.map((one) => orderLine(one.goods, one.units)),
    rebates: [],
    gifts: [],
    wayBill,
  }
}

const [mainUnit, shop] = invoicingUnits
const samples: Sample[] = [
  {
    id: '100005',
    state: 0,
    factory: '99999',
    unit: mainUnit,
    goods: { 青麦湾特一粉: 80, 青麦湾雪花粉: 20, '青麦湾原味挂面 宽面': 30, 青麦湾面包预拌粉: 6 },
    arrivesIn: 1,
    head: { carNo: '冀A12345', transport: '1', invoice: '粮油批发', memo: '请安排上午装车' },
  },
  {
    id: '100004',
    state: 2,
    factory: '99999',
    unit: shop,
    goods: { 青麦湾馒头专用粉: 120, '小麦麸皮 大片': 50, 青麦湾手擀宽面片: 15 },
    arrivesIn: 0,
    head: { carNo: '冀AD67890', transport: '2' },
  },
  {
    id: '100003',
    state: 3,
    factory: '10021',
    unit: mainUnit,
    goods: { 青麦湾特一粉: 60, '小麦麸皮 细片': 25 },
    arrivesIn: -3,
    head: { tel: '13812345678', transport: '1' },
  },
  {
    id: '100002',
    state: 3,
    factory: '10021',
    unit: shop,
    goods: { 青麦湾清水挂面: 40, 青麦湾麻叶面片: 12 },
    arrivesIn: -9,
    head: { carNo: '冀E5T678', transport: '1' },
  },
  {
    id: '100001',
    state: 0,
    factory: '99999',
    unit: mainUnit,
    goods: { 青麦湾高筋特精粉: 100 },
    head: {
      address: '石家庄市正定县燕赵南大街206号 裕丰粮油',
      tel: '13712345678',
      receiptDate: `${monthText(addMonths(today(), 1))}-15`,
      custStock: '8.25',
      custExpiredProd: '0.5吨饺子粉',
      invoiceType: 1,
      memo: '卸货需要叉车',
    },
  },
]

function sampleGifts(sold: Goods[]): Gifts {
  const gift = (name: string, assistNum: number) => ({
    ...sold.find((goods) => goods.name === name)!,
    assistNum,
  })
  return {
    showGifts: [gift('青麦湾购物袋', 10)],
    selectGifts: [
      { goods: [gift('青麦湾中筋家用粉', 2), gift('青麦湾棉布围裙', 1), gift('青麦湾不锈钢和面盆', 1)] },
      { goods: [gift('青麦湾龙须挂面', 1), gift('青麦湾荞麦挂面', 1)] },
    ],
    activityIds: ['activity-11', 'activity-12'],
  }
}

export const sampleOrderWorld = (goods: Goods[]): OrderWorld => ({
  invoicingUnits: [...invoicingUnits],
  orders: [...samples, ...listedSamples(invoicingUnits), ...plannedSamples(invoicingUnits)].map((sample) =>
    sampleOrder(sample, goods),
  ),
  gifts: sampleGifts(goods),
  surcharge: 0.05,
  orderTips: ['提货车辆请按预约时间到厂，迟到请重新排队。', '面粉整托下单可优先装车。'],
  hasReview: false,
  isTransportAsked: true,
  localFactories: ['99999'],
  vehicleRule: { factoryCar: '10021,88888', customerCar: '0881239999', customerStartCar: '06,09' },
  threeWheelers: ['冀E30011', '冀E30027'],
})
