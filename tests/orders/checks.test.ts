/*
 * Checks the rules for an order's goods, arrival, plate or phone number, vehicles on file and
 * review. `checkLines`, `checkArrival` and `checkPlate` return one fault with its text, or
 * `undefined` when nothing is wrong, so the expected texts also show which rule goes first.
 */
import { expect, test } from 'vitest'
import { checkArrival, checkLines, checkPlate } from '@/features/orders/checks'
import type { Line } from '@/features/orders/lines'
import { isPlate, plateText, splitPlate } from '@/features/orders/plate'
import { isRestricted } from '@/features/orders/pickup/usePlate'
import { awaitsReview, type SavedOrder } from '@/features/orders/save'

const line = { code: '020101', count: 1 } as Line
const zeroCount = { text: '商品数量不能为0', ms: 1500 }

// An empty count is a zero count, and the caller's own fault comes back with the line's code as
// `row`. In the last case the missing code is reported, not the count of 0.
test.each<[Line[], object | undefined]>([
  [[line], undefined],
  [[], { text: '请选择下单商品' }],
  [[line, { ...line, code: '02', count: '' }, { ...line, code: '' }], { ...zeroCount, row: '02' }],
  [[{ ...line, code: '', count: 0 }, line], { text: '下单商品信息不全', row: '' }],
])('lines %j', (lines, fault) => {
  expect(checkLines(lines, zeroCount)).toEqual(fault)
})

// A missing date goes before lateness, and lateness before a missing time.
test.each([
  ['2027-03-02', '08:00-09:00', false, undefined],
  ['', '', true, '请选择到厂日期'],
  ['2027-03-02', '', true, '到厂日期只能选择后天及以后日期'],
  ['2027-03-02', '', false, '请选择到厂时间'],
])('arrival on %j at %j, too late: %s', (date, time, isTooLate, text) => {
  expect(checkArrival({ date, time, isTooLate })?.text).toBe(text)
})

const all = { phone: true, plate: true }
// With 无牌 in place of the province, `rest` holds a phone number. Factory 99999 doesn't accept that
// and asks for a plate.
test.each([
  ['冀', '12345', '10021', all, undefined],
  ['无牌', '13812345678', '10021', all, undefined],
  ['无牌', '13812345678', '99999', all, '请填写车牌信息'],
  ['冀', '', '10021', all, '请填写车牌信息'],
  ['无牌', '', '10021', all, '请填写电话号码'],
  ['冀', '1234a', '10021', all, '请输入正确车牌号码'],
  ['无牌', '11812345678', '10021', all, '请输入正确手机号码'],
  ['冀', '1', '10021', { phone: true, plate: false }, undefined],
])('plate %s %s at factory %s, tests %j', (province, rest, factory, tests, text) => {
  expect(checkPlate({ province, letter: 'A', rest }, factory, tests)?.text).toBe(text)
})

test.each([
  ['冀A12345', true],
  ['冀AD12345', true],
  ['冀A1234', false],
  ['冀a12345', false],
  ['A冀12345', false],
])('plate %s: %s', (text, isRight) => {
  // A wrong plate also survives splitting and joining unchanged.
  expect([isPlate(text), plateText(splitPlate(text))]).toEqual([isRight, text])
})

// `factoryCar` is compared by whole codes: 10021 isn't found in 100211. `customerStartCar` holds
// beginnings, so 08 exempts 0881230300.
test.each([
  [true, {}],
  [false, { factoryCar: '100211' }],
  [false, { customerCar: '08,0881230300' }],
  [false, { customerStartCar: '06,08' }],
  // After the comma stands an empty text. Every dealer's code begins with it, so the rule applies to nobody.
  [false, { customerStartCar: '06,' }],
])('vehicles must be on file: %s, %j', (expected, changes) => {
  const seller = { code: 10021, name: '', saleType: '1' }
  const rule = { factoryCar: '99999,10021', customerCar: '', customerStartCar: '06', ...changes }
  expect(isRestricted(rule, seller, '0881230300')).toBe(expected)
  expect(isRestricted(rule, { ...seller, saleType: 2 }, '0881230300')).toBe(false)
})

test('an order without a state does not wait for its review', () => {
  // `''` and `[]` equal 0 under `==`, and `null` converts to 0, so a loose comparison or
  // conversion would let some of them through.
  const states = [0, '0', '', null, undefined, [], 1, '1']
  expect(states.filter((state) => awaitsReview({ state } as SavedOrder))).toEqual([0, '0'])
})
