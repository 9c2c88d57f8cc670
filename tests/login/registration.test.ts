/*
 * Checks two functions of the sign-in without a page: `registrationFault` finds the first thing
 * wrong with a form, and `dealerOf` brings the dealer in an answer into one shape.
 */
import { expect, test } from 'vitest'
import { dealerOf } from '@/features/signin/login'
import { registrationFault } from '@/features/signin/registration'

const complete = {
  phone: '13912345678',
  userName: '王裕丰',
  password: 'a',
  passwordAgain: 'a',
  isAgreed: true,
}

// Each change is laid over the complete form. If several fields are wrong, the message is for the
// first in the order phone, name, password, repetition, consent.
test.each([
  [{}, ''],
  [{ phone: '', userName: '' }, '手机号不能为空'],
  [{ phone: '12912345678' }, '手机号码有误'],
  [{ userName: '', password: '' }, '姓名不能为空'],
  [{ password: '', passwordAgain: '' }, '请输入密码'],
  [{ passwordAgain: 'b', isAgreed: false }, '两次密码不一致'],
  [{ isAgreed: false }, '请先阅读并同意用户协议'],
])('a registration with %j: %s', (change, fault) => {
  expect(registrationFault({ ...complete, ...change })).toBe(fault)
})

test('what pages compare as a text is one, also when the server sends a number', () => {
  const res = {
    ...{ code: 881230300, isShowPrice: 1, transportType: 1, custFlag: 0, vjob: '2' },
    staffUser: 13912345678,
  }
  // Numbers such as 1 become '1', while '2' stays as it is. The missing `factoryAndSale` becomes
  // an empty list.
  expect(dealerOf({ ok: true, res, msg: '', body: {} }).res).toEqual({
    ...{ code: '881230300', isShowPrice: '1', transportType: '1', custFlag: '0', vjob: '2' },
    staffUser: '13912345678',
    factoryAndSale: [],
  })
})
