import { getMonths } from '@/app/dates'
import { cents } from '@/app/money'
import type { Account, AccountKind, Book, Booking } from './financeBook'
import { day } from './orderData'

/** The last half year, and some earlier months whose rebate statements look different. */
const sampleMonths = () => [...getMonths(0, 5), '2020-06', '2020-02', '2019-06', '2018-12']

/** A sample booking that has no date yet. `on` is the day of the month. */
type Draft = Omit<Booking, 'id' | 'time'> & { on: number }

const draft = (on: number, type: string, yuan: number, more: Partial<Draft> = {}): Draft => ({
  on,
  type,
  amount: cents(yuan),
  ...more,
})

const graded = (category: string, name: string, tonnes: number, price: number) =>
  draft(4, '分级奖励', tonnes * price, { tonnes, grade: { category, name } })

/** The further bookings of a month, beside its main income. They vary with `at`, the number of earlier months. */
const extras: Record<AccountKind, (month: string, at: number, product: string) => Draft[]> = {
  money: () => [],
  noodle: (month, at, product) => [
    ...(at % 3 === 1 ? [draft(5, '转入', 60, { reason: '提前使用下月返利' })] : []),
    ...(at % 3 === 2 ? [draft(5, '转出', -45.5, { reason: '填平上月负数返利' })] : []),
    ...(product === '挂面' && at % 3 !== 1
      ? [
          graded('原味类', '一级', 2, 10),
          graded('原味类', '二级', 1.5, 16),
          graded('鸡蛋类', '一级', 1 + at / 10, 20),
          graded('荞麦类', '一级', 0.8, 25),
          draft(6, '追回奖励', -12.5),
        ]
      : []),
    ...(month < '2021'
      ? [draft(3, '订单计划', 150), draft(3, '按时汇款', 90), draft(3, '库存日期', 90)]
      : []),
    ...(month < '2020-04' ? [draft(3, '库存精准', 120)] : []),
    ...(month < '2019'
      ? [
          draft(3, '炮灰品', 25),
          draft(2, '冻结返利', 120, { tonnes: 0.6 }),
          draft(2, '解冻返利', 80, { tonnes: 0.4 }),
        ]
      : []),
  ],
  fund: (_, at) => [draft(6, '基金奖励', 35), draft(7, '基金调整', at % 2 ? 12.4 : -8.6)],
  flour: (_, at) => [
    draft(1, '冻结金额', 50),
    draft(6, '解冻金额', 50),
    ...(at % 2 ? [draft(7, '调整金额', -20.5)] : []),
  ],
  byProduct: (_, at) => (at % 2 ? [draft(7, '调整金额', 15)] : []),
  corn: () => [],
}

const mainTypes: Record<AccountKind, string> = {
  money: '上账',
  noodle: '发货返利',
  fund: '基金金额',
  flour: '返利金额',
  byProduct: '返利金额',
  corn: '返利金额',
}

interface Sample extends Omit<Account, 'bookings'> {
  /** The main income of a month in yuan. `open` is added to it, and up to 120 yuan that vary from month to month. */
  earns: number
  /** How many yuan of the income of the last months are still unused, the latest month at the end. */
  open: number[]
  /** The first month with bookings. */
  since?: string
}

function sampleAccount(
  { earns, open, since = '', ...account }: Sample,
  months: string[],
  number: number,
): Account {
  const { kind, product } = account
  const bookings = [...months].reverse().flatMap((month, at) => {
    if (month < since) return []
    const left = open[at - months.length + open.length] ?? 0
    const earned = earns + (at % 4) * 40 + left
    const income = [
      draft(2, mainTypes[kind], earned, { open: cents(left), tonnes: earned / 200 }),
      ...extras[kind](month, at, product),
    ]
    const sum = income.reduce((all, { type, amount }) => all + (type.startsWith('冻结') ? 0 : amount), 0)
    // Two invoices use up the month's income, except for the amount in `left`.
    const first = Math.round((sum - cents(left)) * 0.6)
    const outgo = [first, sum - cents(left) - first].map((amount, place): Draft => {
      const code = `30${month.replace('-', '')}${number}${place + 1}`
      return { on: 15 + place * 5, type: '发票占用', amount: -amount, document: { code, total: amount * 8 } }
    })
    return [...income, ...outgo]
      .sort((one, other) => one.on - other.on)
      .map(({ on, ...booking }, place): Booking => {
        const date = `${month}-${String(on).padStart(2, '0')}`
        const id = `${number}-${month}-${place + 1}`
        // No booking is dated in the future.
        return { id, time: `${date < day() ? date : day()} 09:${10 + place}:00`, ...booking }
      })
  })
  return { ...account, bookings }
}

const north = { code: '99999', name: '河北青麦湾面业' }
const south = { code: '88888', name: '邢台青麦湾面业' }
const food = { code: '10021', name: '邢台青麦湾食品有限公司' }
const [mainUnit, shop, stall] = ['0881230300', '0881230301', '0881230302']

/** The accounts of one kind that a billing unit has at a company, one for each row of `list`. */
const rebates = (
  kind: AccountKind,
  unitCode: string,
  corp: Account['corp'],
  list: [product: string, productType: string, earns: number, open: number[]][],
  since?: string,
): Sample[] =>
  list.map(([product, productType, earns, open]) => {
    return { kind, unitCode, corp, product, productType, earns, open, since }
  })

const noodles = '0001AA10000000001RC2'
const sheets = '0001AA1000000000WSK4'

/** The first billing unit has rebates of every kind, the second for noodles, sheets and flour, the third none. */
const samples: Sample[] = [
  ...[south, north, food].flatMap((corp) =>
    rebates('money', mainUnit, corp, [['', '', 48000, [12600.5, -3200, 880.35]]]),
  ),
  ...[south, north].flatMap((corp) => rebates('money', shop, corp, [['', '', 15000, [2400, 36.8]]])),
  ...rebates('money', stall, north, [['', '', 6000, [0.4]]]),
  ...rebates('noodle', mainUnit, north, [
    ['挂面', noodles, 600, [60, 145.8]],
    ['面片', sheets, 420, [45.25, 30]],
  ]),
  ...rebates(
    'noodle',
    shop,
    north,
    [
      ['挂面', noodles, 220, [24.6]],
      ['面片', sheets, 160, [10, 30]],
    ],
    '2020-06',
  ),
  ...rebates('fund', mainUnit, north, [
    ['挂面', 'yibuNoodleFund', 180, [120]],
    ['面粉', 'yibuFlourFund', 140, [60, 15.5]],
  ]),
  ...rebates('flour', mainUnit, north, [['面粉', 'type-flour', 800, [320.5, 1200, 86.35]]]),
  ...rebates('flour', shop, north, [['面粉', 'type-flour', 300, []]]),
  ...rebates('byProduct', mainUnit, south, [
    ['麸皮', 'fupi', 260, [500]],
    ['次粉', 'cifen', 120, [20, 0]],
  ]),
  ...rebates('corn', mainUnit, south, [['玉米', 'corn', 90, [75.2, 18]]]),
]

export function sampleBook(): Book {
  const months = sampleMonths()
  return { months, accounts: samples.map((sample, number) => sampleAccount(sample, months, number + 10)) }
}
