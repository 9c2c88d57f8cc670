import { expect, test } from 'vitest'
import { firstRefusal, type CheckedOrder } from '@/features/orders/checks'
import type { Line } from '@/features/orders/lines'
import { isPlate, plateText, splitPlate } from '@/features/orders/plate'
import { isRestricted } from '@/features/orders/usePlate'

const line = {
  code: '020101',
  name: '特一粉',
  count: 1,
  bigCount: 0,
  totalMeasRate: '25.000',
  money: '80.00',
}
const plate = { province: '冀', letter: 'A', rest: '12345' }
const driver = { province: '无牌', letter: 'E', rest: '13812345678' }
const fund = (id: string, canUse: string) => ({ id, prodName: '', money: 10000, balance: 12000, canUse })
const complete: CheckedOrder = {
  lines: [line],
  zeroCount: { text: '商品数量不能为0', ms: 1500 },
  unit: { code: '1', name: '裕丰', pkCustomer: 'pk' },
  factoryCode: '10021',
  arrival: { date: '2027-03-02', time: '08:00-09:00', isTooLate: false },
  plate,
  transport: { isShown: true, code: '1' },
  rebates: [fund('yibuNoodleFund', '60'), fund('yibuFlourFund', '40')],
}
const without = (...names: (keyof CheckedOrder)[]) =>
  Object.fromEntries(names.map((name) => [name, undefined]))

test.each<[string | undefined, Partial<CheckedOrder>]>([
  [undefined, {}],
  [undefined, { plate: driver }],
  // A change on the arrival day asks for neither day nor hour.
  [undefined, without('arrival', 'transport', 'rebates')],
  ['请选择下单商品', { lines: [], unit: undefined }],
  ['商品数量不能为0', { lines: [line, { ...line, count: '' }, { ...line, code: '' }] }],
  ['下单商品信息不全', { lines: [{ ...line, code: '', count: 0 }] as Line[] }],
  ['请选择开票单位', { unit: undefined, factoryCode: '' }],
  ['订货厂家为空', { factoryCode: '' }],
  ['请选择到厂日期', { arrival: { date: '', time: '', isTooLate: true } }],
  ['到厂日期只能选择后天及以后日期', { arrival: { date: '2027-03-02', time: '', isTooLate: true } }],
  ['请选择到厂时间', { arrival: { date: '2027-03-02', time: '', isTooLate: false } }],
  ['请填写车牌信息', { factoryCode: '99999', plate: driver }],
  ['请填写车牌信息', { plate: { ...plate, rest: '' } }],
  ['请填写电话号码', { plate: { ...driver, rest: '' } }],
  ['请输入正确车牌号码', { plate: { ...plate, rest: '1234a' } }],
  ['请输入正确手机号码', { plate: { ...driver, rest: '11812345678' } }],
  [undefined, { plate: { ...plate, rest: '1' }, tests: { phone: true, plate: false } }],
  ['请选择运输方式', { transport: { isShown: true } }],
  [undefined, { transport: { isShown: false } }],
  [
    '您的集团一部挂面基金+集团一部面粉基金最多使用100元',
    { rebates: [fund('yibuNoodleFund', '60'), fund('yibuFlourFund', '40.01')] },
  ],
])('%s: %j', (text, changes) => {
  expect(firstRefusal({ ...complete, ...changes })?.text).toBe(text)
})

test.each([
  ['冀A12345', true],
  ['冀AD12345', true],
  ['冀A1234', false],
  ['冀a12345', false],
  ['A冀12345', false],
])('plate %s: %s', (text, isRight) => {
  expect([isPlate(text), plateText(splitPlate(text))]).toEqual([isRight, text])
})

test.each([
  [true, {}],
  [false, { factoryCar: '100211' }],
  [false, { customerCar: '08,0881230300' }],
  [false, { customerStartCar: '06,08' }],
  // An empty entry is the beginning of every code.
  [false, { customerStartCar: '06,' }],
])('vehicles must be on file: %s, %j', (expected, changes) => {
  const rule = { factoryCar: '99999,10021', customerCar: '', customerStartCar: '06', ...changes }
  expect(isRestricted(rule, '10021', '1', '0881230300')).toBe(expected)
  expect(isRestricted(rule, '10021', 2, '0881230300')).toBe(false)
})
