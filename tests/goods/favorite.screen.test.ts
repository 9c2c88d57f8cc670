import { factories } from '@standin/factories'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { globalData } from '@/app/globalData'
import { favouriteEntry } from '@/features/orders/orderEntryList'
import { closePage } from '@/platform/pages'
import { button, notice, openScreen, stack, text } from '../support/openScreen'

const path = 'firstPages/my/favorite/favorite'
const listPath = '/orderAssistant/v1/favorite/goodsList'
const deletePath = '/orderAssistant/v1/favorite/delete'

const tick = (name: string) => page.getByRole('checkbox', { name, exact: true }).click()

// With paper 0 the one unit is a bag: 12.50 and 25 kg. With paper 1 it is a pallet of 40 bags: 40
// × 12.5 = 500 and 40 × 25 = 1000 kg.
test.each([
  ['0', { money: '12.50', totalMeasRate: '25.000' }],
  ['1', { money: '500.00', totalMeasRate: '1000.000' }],
])('one of a favourite with paper %s', (paper, expected) => {
  // The money is reckoned from the dealer's own price of a unit, not from the list price of a kilogram.
  const goods = { code: '1', name: '面粉50%', price: 12.5, listingPrice: 0.6, measRate: 25, thsl: 40, paper }
  expect(favouriteEntry(goods)).toMatchObject({ count: 1, materialCode: '1', price: 12.5, ...expected })
})

test('favourites are ordered from the factory that is shown, and deleted', async () => {
  const { asked, fail } = await openScreen(path, {}, { dealer: { deptType: '一部' } })
  await expect.poll(text).toContain('已选(0)')
  await button('下单').click()
  await expect.poll(notice).toBe('请选择下单商品')
  await button('删除').click()
  await expect.poll(notice).toBe('请选择删除商品')

  // Ticking everything and then one item again takes that item out, which must also clear the mark
  // of 全选.
  await tick('全选')
  await tick('选择 青麦湾特一粉')
  await expect.element(page.getByRole('checkbox', { name: '全选' })).not.toBeChecked()
  expect(text()).toContain('已选(3)')
  await button('下单').click()
  await expect.poll(stack).toEqual([path, 'pages/order/confirmorder/confirmorder'])
  await expect.poll(text).toContain('小麦特制粉')
  expect(text()).not.toContain('青麦湾特一粉')
  closePage()

  // The first deletion is lost, so the favourite has to stay and can be deleted by a second tap.
  // Once it is gone, the remaining ones are all ticked, and 全选 shows this by itself.
  fail(deletePath, { network: true, times: 1 })
  await button('删除 青麦湾特一粉').click()
  await expect.poll(notice).toBe('请求超时')
  await button('删除 青麦湾特一粉').click()
  await expect.element(page.getByRole('checkbox', { name: '全选' })).toBeChecked()
  await page.getByPlaceholder('最低价').fill('6.12345')
  await button('搜索').click()
  // Index 1 means that the list was asked for once before: neither the return from the order form
  // nor the deletion has loaded it again.
  await expect.poll(() => asked(listPath)[1]?.query).toMatchObject({ lowPrice: '6.123', highPrice: '' })
  // The search must have cleared the earlier ticks. Otherwise this tap would untick the item, and
  // the deletion would hit the others.
  await tick('选择 青麦湾面包预拌粉')
  await button('删除').click()
  // After a deletion all other favourites show, even those outside of the price range.
  await expect.poll(text).toContain('小麦特制粉')
  expect(text()).not.toContain('青麦湾面包预拌粉')
})

test('another factory brings its own favourites and its own order form', async () => {
  await openScreen(path)
  await tick('全选')
  await button('青麦湾特一粉').first().click()
  await expect.poll(stack).toEqual([path, 'pages/goods/goodsdetail/goodsdetail'])
  // The factory changes while the goods page lies on top, so the list has to notice it on the
  // return and drop its ticks. Sale type 0 leads to the other order form.
  globalData.factory = factories.find(({ saleType }) => saleType === 0)!
  closePage()
  await expect.poll(text).toContain('麦湾草原雪花粉')
  expect(text()).toContain('已选(0)')
  await tick('全选')
  await button('下单').click()
  await expect.poll(stack).toEqual([path, 'pages/order/nonlocalconfirm/nonlocalconfirm'])
})
