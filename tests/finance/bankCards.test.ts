/*
 * Checks the conversion between a stored bank account and its form, the search for the first field
 * still to be filled, and the addresses from which a package may be installed. toForm turns an
 * account into a form and toBankCard turns it back, so one test runs the two in a row. The third
 * sample account is the shared base, which the rows of missing fields copy with their own changes.
 */
import { sampleBankCards } from '@standin/bankCards'
import { expect, test } from 'vitest'
import { missingField, toBankCard, toForm } from '@/features/finance/bankCards'
import { packageAddress } from '@/features/finance/bankPackage'

const dealer = { code: '0881230300', pkCustomer: 'pk-1', name: '裕丰粮油' }
const [, , rejected] = sampleBankCards()

test('a new account is its form; a changed one keeps what the form does not show', () => {
  const photo = (key: string) => ({ key, url: '' })
  const form = {
    ...toForm({ accname: dealer.name }),
    cardNo: '6222 0204 0200 1234 567',
    bankClass: { pkBankType: 'bank-1', name: '中国工商银行' },
    cardBank: { pkBankDoc: 'bank-1-1', name: '长安支行' },
    accountNatureIndex: 0,
    cardPhotoKey: 'card',
    idCardFront: photo('front'),
    idCardBack: photo('back'),
    certificate: photo('certificate'),
  }
  const shown = {
    ...{ accname: '裕丰粮油', accnum: '6222020402001234567', accountproperty: 0, cardCurrency: '人民币' },
    ...{ bankArea: '长安支行', pkBankDoc: 'bank-1-1', bankName: '中国工商银行', pkBankType: 'bank-1' },
    ...{ imageUploadUrl: 'card', idCardFrontImageUploadUrl: 'front', idCardBackImageUploadUrl: 'back' },
    certificateImageUploadUrl: 'certificate',
  }
  expect(toBankCard(form, dealer)).toEqual({
    ...shown,
    ...{ pkCUstomer: 'pk-1', custCode: '0881230300', accclass: 1, contactpsn: '', tel: '' },
    ...{ accstate: 0, enablestate: 2, status: 0, creator: 'pk-1' },
  })
  // With an account given, owner, class, contact and states come from it instead of from the
  // dealer and the defaults: the owner stays pk-0 although the dealer is pk-1. The dealer appears
  // only as updator, and auditOption is dropped.
  const kept = { pkCUstomer: 'pk-0', custCode: '01', accclass: 3, contactpsn: '王', tel: '139' }
  const account = { ...kept, accstate: 1, enablestate: 1, status: '2', id: 7, auditOption: '照片不清晰' }
  expect(toBankCard(form, dealer, account)).toEqual({
    ...{ ...shown, ...kept, accstate: 1, enablestate: 1, status: '2' },
    ...{ id: 7, updator: 'pk-1' },
  })
})

test('an account comes back from its form as it was', () => {
  const { auditOption, ...saved } = rejected
  expect(toBankCard(toForm(rejected), dealer, rejected)).toEqual({ ...saved, updator: 'pk-1' })
})

// Rows with two gaps fix the order of the search: with bank type and card number both missing,
// 银行类别 is reported. A number of blanks counts as missing.
test.each([
  [{}, undefined],
  [{ accname: '' }, '户名'],
  [{ pkBankType: undefined, accnum: ' ' }, '银行类别'],
  [{ accnum: ' ', bankArea: '' }, '银行卡号'],
  [{ bankArea: '', accountproperty: undefined }, '开户银行'],
  [{ accountproperty: undefined }, '账户性质'],
  [{ idCardFrontImageUploadUrl: '', certificateImageUploadUrl: '' }, '身份证人像面'],
  [{ imageUploadUrl: '', certificateImageUploadUrl: '' }, '开票证明'],
])('with %o, the field that is missing is %s', (change, row) => {
  expect(missingField(toForm({ ...rejected, ...change }))?.row).toBe(row)
})

const page = 'https://bank.example.com/yinqi/token/index'

// A relative address is resolved against the page. The rows accept https on the page's host or the
// extra host, compare the whole host name, and look for .apk, in either case, in the path and not
// in the query.
test.each([
  ['https://bank.example.com/files/key.apk?v=2', true],
  ['/files/key.APK', true],
  ['https://files.example.com/key.apk', true],
  ['http://files.example.com/key.apk', false],
  ['http://bank.example.com/key.apk', false],
  ['https://files.example.com.evil.com/key.apk', false],
  ['https://bank.example.com/key.exe?name=key.apk', false],
  ['javascript:key.apk', false],
  [undefined, false],
])('the package %s may be installed: %s', (offered, isTaken) => {
  expect(packageAddress(offered, page, 'files.example.com') !== undefined).toBe(isTaken)
})
