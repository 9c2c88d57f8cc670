/*
 * Checks the rules between a poster form and the record the server gets: which kinds are offered,
 * which texts a kind passes on and which entries are refused. `openingForm` starts from the goods,
 * `printedForm` fits the form to the kind, and `posterRecord` makes the record with the dealer's
 * data. Faults are asked for at two points, from `edits` for one part of the form and from
 * `saveFaults` before saving.
 */
import { beforeEach, expect, test } from 'vitest'
import { firstFault } from '@/app/faults'
import { dealerDefaults, globalData } from '@/app/globalData'
import { datesWith, edits } from '@/features/posters/edits'
import { offeredKinds, posterKinds, type EditKey, type KindName } from '@/features/posters/kinds'
import {
  companyLine,
  openingForm,
  posterRecord,
  printedForm,
  saveFaults,
  type PosterTexts,
} from '@/features/posters/posterForm'

const goods = { code: '0201', name: '雪花粉', materialSpec: '25kg/袋', pkMaterial: 'pk1', price: 82 }
const kindOf = (name: KindName) => posterKinds.find((kind) => kind.name === name)!

beforeEach(() => {
  // The customer in a record comes from this shared object, so it is set anew before each test.
  Object.assign(globalData, dealerDefaults())
  globalData.dealerUser = {
    code: 'd1',
    name: '裕丰粮油',
    loginUserName: '老王',
    staffUser: '139',
    pkCustomer: 'pk-d1',
  }
})

test('iOS is not offered 劳动节', () => {
  const names = offeredKinds(false).map(({ name }) => name)
  expect(names).toContain('劳动节')
  expect(offeredKinds(true).map(({ name }) => name)).toEqual(names.filter((name) => name !== '劳动节'))
})

test('the server tells the kinds apart by their codes', () => {
  expect(new Set(posterKinds.map(({ code }) => code)).size).toBe(posterKinds.length)
})

const dates = { startDate: '2027-01-01', endDate: '2027-01-02' }
const noDates = { startDate: '', endDate: '' }

// The price '82' is the goods price of 82 as text. 热卖 keeps the dates, 精美宣传图 loses dates and gift
// picture, and 国庆 saves a price of 0. In 花好月圆 and 端午 the slogan is saved as `giftName`, while 满赠
// keeps the name of its gift. An old price with three decimals becomes the number 0, but an
// entered '0' stays a text.
test.each<[KindName, Partial<PosterTexts>, object]>([
  ['热卖', {}, { ...dates, price: '82', giftUrl: 'gift', salesType: 1 }],
  ['精美宣传图', {}, { ...noDates, price: '82', giftUrl: '', salesType: 19 }],
  ['粽香端午', {}, { ...noDates, price: 0, giftUrl: 'gift' }],
  ['国庆', {}, { ...noDates, price: 0, giftUrl: '', salesType: 34 }],
  ['花好月圆', { slogan: '买一赠一' }, { note: '', giftName: '买一赠一' }],
  ['端午', { slogan: '买一赠一', giftName: '挂面' }, { note: '买一赠一', giftName: '买一赠一' }],
  ['满赠', { slogan: '买一赠一', giftName: '挂面' }, { note: '买一赠一', giftName: '挂面' }],
  ['抢购', { inventory: '500' }, { limit: '500', remainingInventory: '500' }],
  ['热卖', { originalPrice: '12.345' }, { originalPrice: 0 }],
  ['热卖', { originalPrice: '0' }, { originalPrice: '0' }],
])('%s with %o is saved as such', (name, changes, saved) => {
  const kind = kindOf(name)
  const form = printedForm(kind, {
    ...openingForm(goods, 'picture'),
    ...dates,
    giftUrl: 'gift',
    ...changes,
  })
  expect(posterRecord({ kind, goods, form })).toMatchObject({
    templateName: name,
    goodCode: '0201',
    customerName: '裕丰粮油',
    customerCode: 'd1',
    pkCustomer: 'pk-d1',
    ...saved,
  })
})

// '1234.5' has six characters with its point and passes, '1234.56' has seven and is refused. How
// long a slogan may be depends on the kind: 11 characters are too many for 欢度国庆, 12 are fine for
// 端午.
test.each<[EditKey, KindName, Partial<PosterTexts>, string | undefined]>([
  ['price', '热卖', { price: '1234.5' }, undefined],
  ['price', '热卖', { price: '0' }, undefined],
  ['price', '热卖', { price: '0.5' }, undefined],
  ['price', '热卖', { price: '' }, '请输入产品价格'],
  ['price', '热卖', { price: '05' }, '最多两位小数'],
  ['price', '热卖', { price: '1234.56' }, '价钱不能超过6个数字'],
  ['price', '热卖', { originalPrice: '1.' }, '原价最多两位小数'],
  ['limit', '热卖', { eachCeiling: '05' }, '每人限购只能输入整数'],
  ['limit', '热卖', { everySingleCeiling: '5', eachCeiling: '3' }, '每单限购不得大于每人限购'],
  ['price', '热卖', { eachCeiling: '10', inventory: '5' }, '每人限购不得大于本次销售总量'],
  ['slogan', '欢度国庆', { slogan: '十'.repeat(11) }, '活动标语最多10个字'],
  ['slogan', '端午', { slogan: '十'.repeat(12) }, undefined],
  ['company', '国庆', { contactPerson: '王'.repeat(19) }, '联系人最多18个字'],
  ['greeting', '春节拜年', { blessText: '福'.repeat(20) }, '祝福语最多19个字'],
])('an edit of %s for %s with %o', (key, name, changes, text) => {
  const contacts = { contactPerson: '', contact1: '', contact2: '', contact3: '', contact4: '' }
  const edited = { ...openingForm(goods, ''), ...contacts, ...changes }
  expect(firstFault(edits[key].faults!(edited, kindOf(name)))?.text).toBe(text)
})

// In 热卖 a price of 3.456 is refused once it has a unit; without one, or in 拼团 and 国庆, it passes.
// An inventory of seven characters exceeds the six allowed.
test.each<[KindName, Partial<PosterTexts>, string | undefined]>([
  ['热卖', { price: '3.456', unit: '袋' }, '最多两位小数'],
  ['热卖', { price: '3.456', unit: '' }, undefined],
  ['拼团', { price: '3.456', unit: '袋' }, undefined],
  ['国庆', { price: '3.456', unit: '袋' }, undefined],
  ['抢购', { inventory: '1234567' }, '库存单位加起来不得超过6个字'],
])('%s with %o is checked before it is saved', (name, changes, text) => {
  const form = { ...openingForm(goods, ''), ...changes }
  expect(firstFault(saveFaults(kindOf(name), form))?.text).toBe(text)
})

test('a picked date keeps the pair in order and fills in the other', () => {
  // A start after the end pulls the end along, so 2027-01-05 gives way to 2027-02-01. An empty
  // partner takes the picked date.
  expect(datesWith('startDate', '2027-02-01', '2027-01-05')).toEqual({
    startDate: '2027-02-01',
    endDate: '2027-02-01',
  })
  expect(datesWith('endDate', '2027-02-01', '')).toEqual({ startDate: '2027-02-01', endDate: '2027-02-01' })
  expect(companyLine('一二三')).toBe('一 / 二 / 三')
})
