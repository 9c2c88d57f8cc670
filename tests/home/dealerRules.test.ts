/*
 * Checks the short label made from a factory's name and sale type, and two rules about the dealer.
 * One name can give two labels: sale type 2 yields 麦湾, '0' yields 集团.
 */
import { expect, test } from 'vitest'
import { factoryLabel, hasNoFactoryYet, hasSalesStatistics } from '@/features/home/dealerRules'

test.each([
  ['河北青麦湾面业有限公司', 2, '麦湾'],
  ['河北青麦湾面业有限公司', '0', '集团'],
  ['邢台青麦湾食品有限公司', 1, 'zu'],
  ['天津青麦湾面业有限公司', 1, '天津'],
  ['青麦湾集团有限公司', 1, '集团'],
  ['集团直营公司', 1, '集团'],
  ['阿拉山口粮油公司', 1, '山口'],
  ['内蒙古满洲里粮油公司', 1, '满洲里'],
  ['金沙河面业', 1, '金沙'],
])('the chip of %s with sale type %s reads %s', (name, saleType, label) => {
  expect(factoryLabel({ name, saleType })).toBe(label)
})

test('sales statistics depend on the customer code, a missing factory on its own', () => {
  const codes = ['0912', '0881230300', '0882990312', '0881230400', '0883230300', '08', undefined]
  // A code that is too short or undefined gives false instead of an error.
  expect(codes.map(hasSalesStatistics)).toEqual([true, true, true, false, false, false, false])
  expect(hasNoFactoryYet([{ code: -1, name: '', saleType: '' }])).toBe(true)
  expect(hasNoFactoryYet([])).toBe(false)
})
