import type { DeliveryInvoice, DeliveryInvoiceLine } from '@/features/finance/invoices'
import type { TaxInfo } from '@/features/finance/taxInfo'
import type { SubCustomer } from '@/app/types'
import { sumYuan, yuan } from '@/app/money'
import type { Goods } from './goodsData'
import { day, moneyOf } from './orderData'

interface InvoiceLine extends DeliveryInvoiceLine {
  /** The code of the goods item. It begins with the class of the goods. */
  code: string
}

export interface Invoice extends DeliveryInvoice {
  invoiceCode: string
  factoryCode: string
  printTime: string
  body: InvoiceLine[]
  /** The id of the address to which the tax receipt is mailed. */
  addressId?: string
}

/** The sample data for invoices and tax receipts. */
export interface InvoiceWorld {
  invoices: Invoice[]
  /** The tax data of billing units, by their `pkCustomer`. For some units the maker has none. */
  taxInfo: Record<string, TaxInfo>
}

type Delivery = {
  on: number
  unit: number
  factory: string
  /** The lines of the invoice, in their order. A goods item may stand there more than once. */
  goods: [name: string, pieces: number, isGift?: 'gift'][]
} & Partial<DeliveryInvoice>

const corps: Record<string, string> = {
  '99999': '河北青麦湾面业',
  '88888': '邢台青麦湾面业',
  '10021': '邢台青麦湾食品有限公司',
}

/** The deliveries of a month. They are the same in every month. */
const deliveries: Delivery[] = [
  {
    on: 1,
    unit: 0,
    factory: '88888',
    goods: [
      ['石门麸皮', 60],
      ['石门次粉', 25],
    ],
    materialClassDesc: '副产品',
  },
  {
    on: 1,
    unit: 0,
    factory: '10021',
    goods: [['小麦特制粉', 40]],
    materialClassDesc: '副产品',
    invoiceDesc: '25-03-07开税票,普通税票,,操作人王裕丰',
  },
  {
    on: 8,
    unit: 0,
    factory: '99999',
    goods: [
      ['青麦湾龙须挂面', 2, 'gift'],
      ['青麦湾特一粉', 30],
      ['青麦湾特一粉', 3, 'gift'],
      ['青麦湾龙须挂面', 20],
      ['青麦湾特一粉', 10],
      ['青麦湾购物袋', 50, 'gift'],
    ],
    materialClassDesc: '面粉、挂面',
    orderMemo: '上午送到，走东门',
  },
  // This delivery costs more than the dealer's balance, so he can't ask for a tax receipt.
  {
    on: 16,
    unit: 0,
    factory: '99999',
    goods: [['青麦湾饺子专用粉', 400]],
    materialClassDesc: '面粉',
  },
  {
    on: 20,
    unit: 1,
    factory: '99999',
    goods: [['青麦湾原味挂面 宽面', 36]],
    materialClassDesc: '挂面',
  },
]

const sampleInvoices = (months: string[], units: SubCustomer[], sold: Goods[]): Invoice[] =>
  months.flatMap((month) =>
    deliveries
      .map(({ on, unit, factory, goods, ...more }, at): Invoice => {
        const body = goods.map(([name, pieces, isGift]): InvoiceLine => {
          const one = sold.find(({ factoryCode, name: own }) => factoryCode === factory && own === name)!
          return {
            code: one.code,
            name,
            spec: one.materialSpec,
            materialbarcode: one.materialBarcode,
            blargessflag: isGift ? 'Y' : 'N',
            assistNum: pieces,
            masterNum: (pieces * one.measRate).toFixed(3),
            price: one.price,
            money: isGift ? '0.00' : yuan(moneyOf(one, pieces)),
          }
        })
        const number = `${month.replace('-', '')}${at + 1}`
        return {
          invoiceCode: `FP${number}`,
          orderNum: `30${number}`,
          customerPK: units[unit].pkCustomer,
          custName: units[unit].name,
          factoryCode: factory,
          corpName: corps[factory],
          printTime: `${month}-${String(on).padStart(2, '0')}`,
          carNo: '冀A88F21',
          assistNum: body.reduce((sum, { assistNum }) => sum + Number(assistNum), 0),
          masterNum: body.reduce((sum, { masterNum }) => sum + Number(masterNum), 0).toFixed(3),
          money: sumYuan(body.map(({ money }) => money)),
          orderMemo: '',
          invoiceDesc: '~',
          ...more,
          body,
        }
      })
      .filter(({ printTime }) => printTime <= day()),
  )

export const sampleInvoiceWorld = (months: string[], units: SubCustomer[], goods: Goods[]): InvoiceWorld => ({
  invoices: sampleInvoices(months, units, goods),
  taxInfo: Object.fromEntries(
    units.slice(0, 2).map(({ pkCustomer, name }, at) => [
      pkCustomer,
      {
        custname: name,
        taxpayerid: `91130102MA0${at}7K5X2`,
        address: '石家庄市长安区粮食市场12号',
        phone: '0311-85001234',
        bank: '中国银行石家庄长安支行',
        account: `10045612345${at}`,
      },
    ]),
  ),
})
