/*
 * Checks how the form splits an address, and how the form of a station is judged and turned into a
 * request. stationFault names the first thing that keeps a form from being sent, or nothing.
 * filledLists and stationBody together make the body, in which each row of a list names the
 * customer and the station.
 */
import { expect, test } from 'vitest'
import { afterRegions } from '@/features/logistics/addresses'
import { filledLists, stationBody, stationFault, stationForm } from '@/features/logistics/stations'

test.each([
  ['河北省石家庄市长安区粮食市场12号', ['河北省', '石家庄市', '长安区'], '粮食市场12号'],
  ['河北省石家庄市长安区 河北省石家庄市长安区粮食市场', ['河北省', '石家庄市', '长安区'], '粮食市场'],
  // Beijing is a province and a city in one. Addresses name it once or twice.
  ['北京市大兴区黄村镇', ['北京市', '北京市', '大兴区'], '黄村镇'],
  ['北京市北京市大兴区黄村镇', ['北京市', '北京市', '大兴区'], '黄村镇'],
  ['广东省东莞市东莞市万江路1号', ['广东省', '东莞市', '东莞市'], '万江路1号'],
  ['粮食市场12号', ['河北省', '石家庄市', '长安区'], '粮食市场12号'],
  ['粮食市场12号', ['', '', ''], '粮食市场12号'],
])('of the address %s in %j the form shows %s', (address, regions, rest) => {
  // Region names are removed from the front only: 河北省石家庄市长安区粮食市场12号 leaves 粮食市场12号. An address
  // that doesn't begin with them stays whole, as it does with empty regions.
  expect(afterRegions(address, regions)).toBe(rest)
})

const station = { siteId: 'site-01', siteName: '石家庄南站' }
const receiver = { consigneeName: '王裕丰', consigneeTel: '13912345678' }
const mail = (mailAddress = '', recipientName = '', recipientTel = '') => ({
  mailAddress,
  recipientName,
  recipientTel,
})

// A receiver needs both name and phone, while a recipient without an address may be incomplete. A
// phone that is given must fit in either list: 12912345678 has a wrong beginning, 1391234567 only
// 10 digits.
test.each([
  ['请选择车站', { station: {}, receiverList: [] }],
  ['请将收货人信息填写完整', { receiverList: [receiver, { ...receiver, consigneeName: '' }] }],
  ['收货人手机号格式不正确', { receiverList: [{ ...receiver, consigneeTel: '12912345678' }] }],
  ['收货人手机号格式不正确', { receiverList: [{ ...receiver, consigneeTel: '1391234567' }] }],
  ['请将收件人信息填写完整', { addresseeList: [mail('粮食市场12号', '赵会计')] }],
  ['收件人手机号格式不正确', { addresseeList: [mail('', '', '139')] }],
  [undefined, { addresseeList: [mail('', '赵会计')] }],
  [undefined, { addresseeList: [mail('粮食市场12号', '赵会计', '13512345678')] }],
])('a station is refused with %s', (text, changes) => {
  const form = { ...stationForm(), station, receiverList: [receiver], ...changes }
  expect(stationFault(form)?.text).toBe(text)
})

test('of a station every row is sent with its owner, and optional rows only where they say something', () => {
  const form = filledLists({
    ...stationForm(),
    station,
    receiverList: [{ ...receiver, id: 7, siteId: 'old' }],
    companyList: [{ logisticsCompany: '' }, { logisticsCompany: '顺达物流' }],
    specialLineList: [{ zhuanyongName: '' }],
  })
  // The owner is written over each row, so the receiver's old siteId gives way to site-01 while
  // its id 7 stays. The blank mail row is sent, but blank companies and special lines are dropped.
  const owner = { pkCustomer: 'pk-1', ...station }
  expect(
    stationBody(form, { pkCustomer: 'pk-1', staffUser: '13912345678', loginUserName: '王裕丰' }),
  ).toEqual({
    ...owner,
    id: undefined,
    createBy: '13912345678',
    createName: '王裕丰',
    remarks: '',
    consignneeList: [{ ...receiver, id: 7, ...owner }],
    mailList: [{ ...mail(), ...owner }],
    companyList: [{ logisticsCompany: '顺达物流', ...owner }],
    specialLineList: [],
  })
})
