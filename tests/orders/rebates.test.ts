/*
 * Checks how rebate accounts pay for part of an order. Raw balances are read, order lines are
 * grouped by the accounts that may pay for them, a group gets a proposed deduction, and that
 * deduction is spread over rebate records, which become order lines with negative prices. The
 * builders at the top make lines and balances with numbered records, so a table row holds just the
 * values that matter. Deductions are strings in yuan, as a dealer types them, while the balance of
 * a group is a number in cents.
 */
import { expect, test } from 'vitest'
import { checkFunds } from '@/features/orders/checks'
import { classWeights, type Line } from '@/features/orders/lines'
import {
  chooseRebates,
  groupLines,
  readBalances,
  rebateLines,
  typedAmount,
  type Balances,
  type GroupKinds,
} from '@/features/orders/pickup/rebates'

const noodle = '0001AA10000000001RC2'
const sheet = '0001AA1000000000WSK4'
const materialMap = Object.fromEntries(
  [
    'flour',
    '1001DS1000000000FKRI',
    '1001DS10000000031UBL',
    '1001DS10000000DWTWRF',
    '1001DS10000000DNNJUA',
  ].map((pk) => [pk, { pkMaterial: pk, code: `c-${pk}`, name: `${pk}折扣` }]),
)

const line = (code: string, money: string, more: Partial<Line> = {}): Line => ({
  code,
  name: code,
  money,
  count: 1,
  bigCount: 0,
  totalMeasRate: '1000.000',
  masterUnitName: '公斤',
  prodType: 'T1',
  discountMaterialPk: 'flour',
  ...more,
})

/**
 * Ids restart at r0 in every account, so two accounts of one test share ids. sumMoney equals the
 * sum of the records here; the test of an account in the red overrides it.
 */
const balance = (...remains: number[]) => ({
  sumMoney: remains.reduce((sum, remain) => sum + remain, 0),
  list: remains.map((remain, index) => ({ rebateId: `r${index}`, remain })),
})

/**
 * The share is fixed at 0.5, so a line of 100.00 takes at most 50.00 from an ordinary account.
 */
const group = (lines: Line[], balances: Balances, kinds?: GroupKinds) =>
  groupLines(lines, balances, 0.5, materialMap, kinds)

// Half of 100.00 is 50.00: an open 80 is cut to it, while an open 30 passes as it is, without
// decimals. Half of 0.05 is 0.025, for which 0.02 is expected, not 0.03.
test.each([
  ['a large balance is capped by the share that must be paid', '100.00', 80, '50.00'],
  ['a small balance is proposed whole', '100.00', 30, '30'],
  ['the share is rounded to the cent', '0.05', 80, '0.02'],
  ['an account in the red gives nothing', '100.00', -34, '0'],
])('%s', (_, money, open, expected) => {
  expect(group([line('020101', money)], { T1: balance(open) }).groups[0].deduction).toBe(expected)
})

test.each([
  ['020101', 'T1', 'all', ['T1']],
  ['020201', 'T1', 'all', [`${noodle}+${sheet}`]],
  ['0205', noodle, 'all', [`${noodle}+${sheet}`]],
  ['020401', noodle, 'all', ['fupi']],
  ['020404', 'T1', 'all', ['tezhi']],
  ['0703', noodle, 'all', ['yibuNoodleFund', 'yibuFlourFund']],
  ['0703', 'T1', 'productTypes', ['T1']],
  ['020401', 'T1', 'productTypes', ['T1']],
] as const)(
  'goods %s of type %s belong to their groups on a form with %s',
  (code, prodType, kinds, expected) => {
    // Every account has money, so a group that does not belong to the goods would show up in the
    // result. Goods 020401 go to fupi on a form with all kinds, but to their type T1 on a form
    // with productTypes.
    const keys = ['T1', noodle, sheet, 'fupi', 'tezhi', 'yibuNoodleFund', 'yibuFlourFund']
    const balances = Object.fromEntries(keys.map((key) => [key, balance(1)]))
    expect(group([line(code, '10.00', { prodType })], balances, kinds).groups.map(({ id }) => id)).toEqual(
      expected,
    )
  },
)

test.each(['020101', '020401'])('goods %s without a discount material use no rebate', (code) => {
  const balances = { T1: balance(1), fupi: balance(1) }
  const { groups, lacksMaterial } = group([line(code, '10.00', { discountMaterialPk: '' })], balances)
  // An empty material is no error: lacksMaterial stays false, unlike for an account whose material
  // is absent from the map.
  expect([groups, lacksMaterial]).toEqual([[], false])
})

test.each([
  [[30, 50, 40], '45', [['r1', 45]]],
  [
    [30, 20, 40],
    '45',
    [
      ['r0', 30],
      ['r1', 15],
    ],
  ],
  [
    [10, 20],
    '30',
    [
      ['r0', 10],
      ['r1', 20],
    ],
  ],
  [
    [0.1, 0.2],
    '0.3',
    [
      ['r0', 0.1],
      ['r1', 0.2],
    ],
  ],
  [[10, 20], '0', []],
  [[33.336], '33.34', [['r0', 33.336]]],
  [
    [33.336, 33.336, 33.334],
    '100.01',
    [
      ['r0', 33.336],
      ['r1', 33.336],
      ['r2', 33.334],
    ],
  ],
])('records of %j cover %s', (remains, deduction, expected) => {
  const [{ ...one }] = group([line('020101', '1000.00')], { T1: balance(...remains) }).groups
  // The deduction is set by hand, so the rows test the spreading alone, whatever groupLines would
  // propose.
  const { T1 } = chooseRebates([{ ...one, deduction }], { T1: balance(...remains) })
  expect(T1.map(({ rebateId, used }) => [rebateId, used])).toEqual(expected)
})

// No record covers 35, so they go in order: 20, 10, and 5 of the 30. The rule of the single record
// applies to the whole deduction, not to the 15 left after the first account.
test.each([
  ['35', [20], [10, 5]],
  ['15', [15], []],
])(
  '%s yuan of noodles and sheets come from both accounts, each record once',
  (deduction, noodles, sheets) => {
    const balances = { [noodle]: balance(20), [sheet]: balance(10, 30) }
    const { groups, accounts } = group([line('020201', '1000.00')], balances)
    // 20 + 10 + 30 = 60 yuan, held as 6000 cents.
    expect(groups[0].balance).toBe(6000)
    const choice = chooseRebates([{ ...groups[0], deduction }], balances)
    expect([noodle, sheet].map((key) => choice[key].map(({ used }) => used))).toEqual([noodles, sheets])
    const sent = rebateLines([{ ...groups[0], deduction }], accounts)
    expect(sent.reduce((sum, { price }) => sum + price, 0)).toBe(-Number(deduction))
    expect(sent[0]).toMatchObject({
      pkMaterial: '1001DS1000000000FKRI',
      paper: 0,
      assistNum: 1,
      rebateId: 'r0',
    })
  },
)

test('an account in the red leaves its records alone, though its group has money', () => {
  // The debt counts in the group, 90 - 34 = 56, but the record of 100 in the indebted account must
  // stay untouched. All 56 therefore come from the other account, under its material.
  const balances = { [noodle]: { ...balance(100), sumMoney: -34 }, [sheet]: balance(90) }
  const { groups, accounts } = group([line('020201', '1000.00')], balances)
  expect(groups[0].deduction).toBe('56')
  expect(rebateLines(groups, accounts)).toMatchObject([{ price: -56, pkMaterial: '1001DS10000000031UBL' }])
})

test('the funds may use their balance, but together no more than the money of their lines', () => {
  const balances = { yibuNoodleFund: balance(120), yibuFlourFund: balance(60) }
  const { groups, accounts } = group([line('0703', '100.00', { prodType: noodle })], balances)
  // Neither the share of 0.5 nor the 100.00 of the line caps the proposals for the funds. Their
  // sum, 180, is left for checkFunds to refuse; after the change, 40 + 60 = 100 is just allowed.
  expect(groups.map(({ deduction }) => deduction)).toEqual(['120', '60'])
  const text = '您的集团一部挂面基金+集团一部面粉基金最多使用100元'
  expect(checkFunds(groups)).toEqual({ text, ms: 3500, row: '集团一部挂面基金' })
  groups[0].deduction = '40'
  expect(checkFunds(groups)).toBeUndefined()
  expect(rebateLines(groups, accounts).map(({ price }) => price)).toEqual([-40, -60])
})

// Half of 100.00 caps at 50, unless the balance is smaller, as in the row with 30. Going over the
// cap gives a message, while rounding to the cent and an empty field, which becomes 0, do not.
// Text that is no amount, or a negative one, silently gives back the previous deduction of 50.00.
test.each<[string, string, string, number?]>([
  ['60', '50', '您的flour折扣返利金额最多使用50元'],
  ['50', '50', ''],
  ['40', '30', '您的flour折扣返利金额最多使用30元', 30],
  ['12.345', '12.35', ''],
  ['0', '0', ''],
  ['', '0', ''],
  ['1a', '50.00', ''],
  ['-5', '50.00', ''],
])('a typed amount of %j becomes %s', (text, deduction, message, open = 80) => {
  const [one] = group([line('020101', '100.00')], { T1: balance(open) }).groups
  expect(typedAmount(one, text, one.deduction, 0.5)).toEqual({ deduction, message })
})

// An account without its material can not be sent as a line, so its money must not be proposed
// either. With both accounts 75 is open and the cap of 50.00 splits into 45 and 5; without the
// second, 45 remains.
test.each([
  [[], ['50.00'], [-45, -5]],
  [['1001DS10000000031UBL'], ['45'], [-45]],
  [['1001DS10000000031UBL', '1001DS1000000000FKRI'], [], []],
])('without the materials %j the amounts shown are those sent', (missing, shown, sent) => {
  const balances = { [noodle]: balance(45), [sheet]: balance(30) }
  const known = Object.entries(materialMap).filter(([pk]) => !missing.includes(pk))
  const lines = [line('020201', '100.00')]
  const { groups, accounts, lacksMaterial } = groupLines(lines, balances, 0.5, Object.fromEntries(known))
  expect(groups.map(({ deduction }) => deduction)).toEqual(shown)
  expect(rebateLines(groups, accounts).map(({ price }) => price)).toEqual(sent)
  expect(lacksMaterial).toBe(missing.length > 0)
})

test('the smaller of a balance and its records counts, without those that can not be deducted', () => {
  const whole = { rebateId: 'r0', remain: 20 }
  // Only the second entry has both an id and an amount, and its text '20' becomes a number. That
  // leaves 20 of the stated 50 in T1, while T4 keeps its 15, being less than its record.
  const list = [null, { ...whole, remain: '20' }, 'r1', { remain: 30 }, { rebateId: 'r2' }]
  const T4 = { sumMoney: 15, list: [whole] }
  expect(readBalances({ T1: { sumMoney: 50, list }, T2: null, T3: { sumMoney: 5 }, T4 })).toEqual({
    T1: { sumMoney: 20, list: [whole] },
    T3: { sumMoney: 0, list: [] },
    T4,
  })
  expect(readBalances(null)).toEqual({})
})

test('the order weighs in its classes, gifts and other units apart', () => {
  const lines = [
    line('020101', '0', { totalMeasRate: '1250.500' }),
    line('020102', '0', { totalMeasRate: '0.100' }),
    line('0415', '0', { totalMeasRate: '20.000' }),
    line('0301', '0', { masterUnitName: '箱' }),
  ]
  const classes = ['04', '0301', '0201', '0202'].map((code) => ({ code, name: `类${code}` }))
  // Goods belong to a class by the start of their code, and the result follows the order of the
  // classes. Kilograms are added before rounding: 1250.5 + 0.1 = 1250.6, or 1.251 tonnes. Goods
  // counted in 箱 have no weight here, and classes without weight are left out.
  expect(classWeights(lines, classes)).toEqual([
    { name: '类04', weight: '0.020' },
    { name: '类0201', weight: '1.251' },
  ])
})
