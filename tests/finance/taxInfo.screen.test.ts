/*
 * Checks that the tax page shows fresh data once the app has been hidden and shown again.
 */
import { expect, test } from 'vitest'
import { emitPhone } from '@/platform/browserPhone'
import { openScreen, text } from '../support/openScreen'

test('the tax data are read anew at each return to the page', async () => {
  const { world } = await openScreen('secondPages/taxInfo/qrCode')
  await expect.poll(text).toContain('注册电话：0311-85001234开户行：中国银行石家庄长安支行账号：100456123450')
  expect(text()).toContain('请使用微信扫码以更正您的税票信息')

  // The new record has a name alone, so the other labels must stand empty and keep nothing of the
  // old record.
  world.taxInfo['pk-0881230300'] = { custname: '裕丰粮油' }
  emitPhone('hide')
  emitPhone('show')
  await expect.poll(text).toContain('客户名称：裕丰粮油纳税人登记号：注册地址：')
})
