/*
 * Fills in the registration form on an iPhone and follows it to its confirmation. The login page
 * then opens on top of the form, so closing it brings the form back with its entries.
 */
import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { moveClock } from '@/platform/clock'
import { closePage, topPage } from '@/platform/pages'
import { iPhone, openSignedOut } from '../support/openSignedOut'

const route = () => topPage.value?.route.path
const button = (name: string) => page.getByRole('button', { name })

test('a complete registration is confirmed and leads to the login page over the filled form', async () => {
  const standin = await openSignedOut('pages/login/login', {}, iPhone)
  await button('新用户注册').click()
  await page.getByLabelText('手机号：').fill('13912345678')
  await page.getByLabelText('姓名：').fill('王裕丰')
  // '密码：' is also part of '确认密码：', so the label finds two fields, and `first` picks the password
  // itself.
  await page.getByLabelText('密码：').first().fill('secret')
  await page.getByLabelText('确认密码：').fill('secret')
  // This button only opens the terms. Reading them does not tick the checkbox, which is why the
  // first submission is turned down.
  await button('我已阅读并同意以上条款').click()
  await expect.element(page.getByRole('heading', { name: '三、隐私保护' })).toBeInTheDocument()
  await button('关闭').click()
  await button('提交').click()
  await expect.element(page.getByText('请先阅读并同意用户协议')).toBeVisible()

  await page.getByRole('checkbox').click()
  // The count must be the same after the confirmation, since submitting the form sends no request.
  const before = standin.requests.length
  await button('提交').click()
  await expect.element(page.getByText('提交成功~请等待管理员审核通过')).toBeVisible()
  expect(standin.requests).toHaveLength(before)
  moveClock(3000)
  await expect.poll(route).toBe('pages/login/login')
  closePage()
  await expect.element(page.getByLabelText('姓名：')).toHaveValue('王裕丰')
  await button('返回').click()
  await expect.poll(route).toBe('pages/login/login')
})
