/*
 * Checks the rules for vehicles without a page: which fault the dealer is told, which place a
 * plate belongs to, and what a photo of the licence fills in or takes away. Most cases start from
 * one sample vehicle and change a few of its values. The places go from plate to text, into the
 * two wheels and back again, so the table of provinces and the functions that read it are tested
 * together.
 */
import { sampleVehicles } from '@standin/vehicles'
import { expect, test } from 'vitest'
import {
  ageFault,
  placeColumns,
  placeOfPlate,
  placeText,
  readLicence,
  toLicence,
  toPlaceColumns,
  vehicleFault,
  withoutRead,
} from '@/features/logistics/vehicles'
import { vehicleProvinces } from '@/settings/vehiclePlaces'

/**
 * This vehicle has no fault as it stands, which the first row for vehicleFault confirms. A fault
 * found later thus comes from the changed values.
 */
const [vehicle] = sampleVehicles()

// The rows stand on both sides of the limits: 1 June 2013 for 国五 with gas, 1 July 2017 for 国六 with
// diesel or petrol. Dates come with and without hyphens. A missing date counts as too old, except
// for 新能源.
test.each([
  ['国五', '天然气', '20130531', true],
  ['国五', '天然气', '2013-06-01', false],
  ['国六', '柴油', '20170630', true],
  ['国六b', '汽油', '2017-06-30', true],
  ['国六', '汽油', '2017-07-01', false],
  ['国六', '柴油', '', true],
  ['国六', '新能源', '', false],
  ['国四', '柴油', '20100101', false],
])('%s, %s, registered on %j: too old is %s', (capacity, fuelType, registDate, isTooOld) => {
  expect(ageFault({ ...vehicle, capacity, fuelType, registDate }) !== undefined).toBe(isTooOld)
})

// Several rows hold two changes, to fix the order of the checks: without plate and brand, for
// example, the dealer reads of the plate first. The age comes last, once all values are there.
test.each([
  [{}, undefined],
  [{ vehicleNo: '', brand: '' }, '请填写车牌号'],
  [{ vehicleNo: '冀a12345', brand: '' }, '请填写正确的车牌号'],
  [{ brand: '', issueDate: '' }, '请填写品牌类型'],
  [{ registDate: '', vinNo: '' }, '请填写注册日期'],
  [{ registAddr: '', fuelType: '' }, '请填写注册地址'],
  [{ fuelType: '燃油', capacity: '' }, '请选择燃料标准'],
  [{ capacity: '国4' }, '请选择排放标准'],
  [{ registDate: '2012-03-08' }, '选择国五以上车辆注册日期不能早于20170701'],
])('with %j the dealer reads %s', (changes, text) => {
  // The list names the emission standards that can be chosen; 国4 is not among them and counts as
  // no choice.
  expect(vehicleFault({ ...vehicle, ...changes }, ['国四', '国五', '国六'])?.text).toBe(text)
})

test.each([
  ['冀A12345', '河北省石家庄市'],
  ['冀E5T678', '河北省邢台市'],
  ['冀S12345', '河北省沧州市'],
  ['京Q12345', '北京市'],
  ['渝C12345', '重庆市永川区'],
  ['沪R12345', '上海市'],
  ['冀Z12345', undefined],
  ['使A12345', undefined],
  ['', undefined],
])('%j is registered at %s, which the wheels can show', (plate, place) => {
  expect(placeOfPlate(plate)).toBe(place)
  // An unknown plate gives an empty text here, which the wheels must also take without throwing.
  const [province, city] = toPlaceColumns(place ?? '')
  const [, cities] = placeColumns([province])
  // If the city isn't on its wheel, the first one is used instead, and the text must still come
  // out unchanged.
  if (place) expect(placeText([province, cities.includes(city) ? city : cities[0]])).toBe(place)
})

test('every province has its own plates, and no letter leads to two cities', () => {
  expect(new Set(vehicleProvinces.map(({ plate }) => plate)).size).toBe(31)
  for (const { cities } of vehicleProvinces) {
    // A letter used twice within a province makes the set smaller than the text: AA has length 2
    // but a set of 1.
    const letters = cities.map((city) => city.letters).join('')
    expect(new Set(letters).size).toBe(letters.length)
  }
})

test('a photo fills in what it says; without it, that goes and what the dealer typed stays', () => {
  const typed = { ...toLicence(), owner: '王裕丰', address: '粮食市场12号', fuelType: '柴油' }
  const res = { vehicleNo: '冀E7K520', owner: '王富', registAddr: '邢台', registDate: '2018-09-25' }
  const read = readLicence({ ...res, fuelType: '汽油', address: null, fileNo: '130500' })
  // Left out are the fuel, the empty address and the date with hyphens. The short 邢台 becomes the
  // full name that the wheels know.
  expect(read).toEqual({ vehicleNo: '冀E7K520', owner: '王富', registAddr: '河北省邢台市', fileNo: '130500' })

  const corrected = { ...typed, ...read, vehicleNo: '冀E7K521' }
  // A value that still equals the one read is emptied: the owner becomes blank and doesn't return
  // to 王裕丰. The plate was corrected by hand, differs from the one read and therefore stays.
  expect(withoutRead(corrected, read)).toEqual({ ...typed, owner: '', vehicleNo: '冀E7K521' })
})
