/*
 * Checks how the settle-in form gets its first values and how it is judged before it is sent.
 * readDefaults cuts the place names out of the address, placeOf follows them down the region tree,
 * and settleInFault gives the first fault of the finished form.
 */
import { expect, test } from 'vitest'
import { placeOf, readDefaults, readRegions, settleInFault, toSettleInForm } from '@/features/team/settleIn'

const regions = readRegions([
  { label: '河北省', value: 13 },
  {
    ...{ label: '山东省', value: 37 },
    children: [{ label: '济南市', value: 3701, children: [{ label: '历下区', value: 370102 }] }],
  },
])

const address = (cityName: string, vsectionName: string) => ({
  defaultAddress: { address: `${vsectionName}文化东路1号`, provinceName: '山东省', cityName, vsectionName },
})

test.each([
  ['山东省济南市', '山东省济南市历下区', ['山东省', '济南市', '历下区']],
  ['山东省济南市', '山东省济南市历下', ['山东省', '济南市']],
  ['山东省济南', '山东省济南历下区', ['山东省']],
])('the form begins with the place of %s, %s as far as its names are known', (city, section, names) => {
  const { place, address: street } = readDefaults(address(city, section), {})
  expect(street).toBe('文化东路1号')
  expect(placeOf(place, regions).map(({ regionName }) => regionName)).toEqual(names)
})

const incomplete = '请将入驻信息补充完整！'
const wrongCode = '请输入正确的统一社会信用代码！'
const wrongPhone = '请输入正确的联系电话！'
const fields = {
  ...{ fullName: '裕丰粮油', ucsi: '91370102MA3C1B2D4E', address: '文化东路1号' },
  ...{ linkman: '王裕丰', phone: '13912345678' },
}
const place = placeOf(readDefaults(address('山东省济南市', '山东省济南市历下区'), {}).place, regions)

// The order of the checks shows where two faults meet. With a place of two levels, a short code is
// told first, but a wrong phone gives way to the missing district.
test.each([
  [{}, place, undefined],
  [{ fullName: '', phone: '1' }, place, incomplete],
  [{ ucsi: '91370102MA3C1B2D4' }, place.slice(0, 2), wrongCode],
  [{ ucsi: '91370102ma3c1b2d4e' }, place, wrongCode],
  [{ ucsi: '91370102MA3C1B2D4I' }, place, wrongCode],
  [{ phone: '1' }, place.slice(0, 2), incomplete],
  [{ phone: '12912345678' }, place, wrongPhone],
])('a form with %o is checked field by field', (change, chosen, fault) => {
  expect(settleInFault(toSettleInForm({ ...fields, ...change }, chosen))?.text).toBe(fault)
})
