/*
 * Runs the address screens for deliveries and tax receipts against a standin server that can fail,
 * lose an answer or hold it back. A test opens a list or a form, fills it in by its labels,
 * confirms, and compares the requests and the server's own data with what is shown. Much of it is
 * about timing: regions that come late, saves whose answer got lost, and a dealer who leaves
 * before the list has come. In such cases an address must be neither doubled nor mixed up.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { moveClock } from '@/platform/clock'
import { closePage, openPage } from '@/platform/pages'
import { holdAnswer, loseAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, pick, question, retry, stack, text } from '../support/openScreen'

const list = 'secondPages/deliveryAddress/addressList'
const detail = 'secondPages/deliveryAddress/addressDetail'
const regionPath = '/orderAssistant/v1/getRegion'
const savePath = '/orderAssistant/v1/addCustomerAddress'
const changePath = '/orderAssistant/v1/updateCustomerInvoiceAddress'

/**
 * Saving takes two taps, as a question follows the first. It stays open to the test whether the
 * save then succeeds.
 */
const confirm = async (name: string) => {
  await button(name).click()
  await button('确定').click()
}
const fill = (label: string, value: string) => page.getByRole('textbox', { name: label }).fill(value)

test('an address moves to another province as a whole, whatever comes late', async () => {
  const standin = await openScreen(list)
  // A tap on a delivery address does nothing.
  await page.getByText('黄村镇京开路88号').click()
  // `nth` counts from zero, so this is the third address, the one that is later sent with the
  // `billId` ending in 503.
  await button('修改').nth(2).click()
  await expect.poll(text).toContain('所在省份：*北京市所在区县：*大兴区')
  expect(page.getByRole('textbox', { name: '详细地址：' }).element()).toHaveValue(
    '黄村镇京开路88号 粮油批发市场3排7号',
  )

  // Holds back the regions of the province chosen next. They are let through after another
  // province and its city have been picked, and must not replace the districts of that city.
  const arrive = holdAnswer(standin, regionPath)
  await pick('所在省份', '天津市')
  // Another province clears the old district, and saving is refused until a new one is chosen.
  await expect.poll(text).toContain('所在省份：*天津市所在区县：*请选择')
  await confirm('确定修改')
  await expect.poll(notice).toBe('请选择所在区域')
  await pick('所在省份', '河北省')
  await pick('所在城市', '保定市')
  arrive()
  await pick('所在区县', '莲池区')
  await fill('详细地址：', '五四路1号')
  await page.getByRole('checkbox').click()

  // The refusal leaves the form as it is, so the same entries can be confirmed again.
  standin.fail(savePath, { code: 1, msg: '地址超出配送范围', times: 1 })
  await confirm('确定修改')
  await expect.poll(notice).toBe('地址超出配送范围')
  await confirm('确定修改')
  await expect.poll(notice).toBe('修改成功')
  const { addresses, dealer } = standin.world
  await expect
    .poll(() => standin.asked(savePath).pop()!.body)
    .toEqual({
      customerPk: dealer.pkCustomer,
      customerName: dealer.name,
      linkManName: '李建国',
      linkManTel: '13612345678',
      province: 13,
      city: 1312,
      vsection: 131212,
      detailInfo: '五四路1号',
      billId: 'pk-address-503',
      operationFlag: 1,
      defaultFalg: 'Y',
    })
  // The address was changed in place: a save that added one would make four.
  expect(addresses).toHaveLength(3)
  // The page shows its success for a moment and goes back to the list after 1500 ms.
  moveClock(1500)
  await expect.poll(stack).toEqual([list])
  await expect.poll(text).toContain('保定市莲池区五四路1号')

  await button('删除').nth(1).click()
  await button('确定').click()
  await expect
    .poll(() => standin.asked('/orderAssistant/v1/deleteCustomerAddress')[0]?.body)
    .toEqual({ billId: 'pk-address-502', customerPk: dealer.pkCustomer })
})

test('a region without cities is chosen at once; regions that did not come can be asked for again', async () => {
  const standin = await openScreen(
    detail,
    { status: 0, invoice: true },
    {
      // Only the first request for regions fails, which is the one made as the form opens. Tapping
      // the field with the error asks again.
      before: ({ fail }) => fail(regionPath, { network: true, times: 1 }),
    },
  )
  const { asked, world } = standin
  await button(/^所在省份.*加载失败/).click()
  await pick('所在省份', '香港特别行政区')
  await expect.poll(text).not.toMatch(/所在城市|所在区县/)
  await fill('联系人：', '陈小姐')
  await fill('联系电话：', '12912345678')
  await fill('详细地址：', '中环1号')
  await confirm('确定添加')
  await expect.poll(notice).toBe('联系人电话格式不正确')
  await fill('联系电话：', '13912345678')
  await page.getByRole('checkbox').click()
  // The server carries out this request, but the page sees a failure and can't tell the two apart
  // by itself.
  loseAnswer(standin, '/orderAssistant/v1/addCustInvoiceAddress')
  await confirm('确定添加')
  await expect.poll(notice).toBe('添加失败')
  // The server has saved the address, though its answer got lost. So the next save changes this address.
  await fill('详细地址：', '中环2号')
  await confirm('确定添加')
  await expect.poll(notice).toBe('添加成功')
  expect(asked(changePath)[0].body).toMatchObject({ addressDetail: '中环2号' })
  expect(world.mailingAddresses.filter(({ name }) => name === '陈小姐')).toHaveLength(1)
  // A region without cities stands in for its own city and district, so the same key is sent on
  // all three levels.
  const key = 24
  await expect
    .poll(() => asked('/orderAssistant/v1/addCustInvoiceAddress').pop()!.body)
    .toEqual({
      customerPk: 'pk-0881230300',
      ...{ name: '陈小姐', tel: '13912345678', addressDetail: '中环1号', defaultFlag: 1 },
      ...{ province: key, city: key, vsection: key },
      ...{ createrName: '王裕丰', createrTel: '13912345678' },
    })
  // Both requests are for the provinces: the failed one and its repetition. Choosing the region
  // without cities asks for nothing more.
  expect(asked(regionPath).map(({ body }) => body)).toEqual([{ regionPk: '~' }, { regionPk: '~' }])
})

// The columns are the case, the name, the phone, the regions by level, the street and whether
// reading the addresses fails once. An empty region is skipped, as Beijing has no separate city
// level here.
test.each<[string, string, string, string[], string, true?]>([
  ['like one in another town', '王裕丰', '13912345678', ['河北省', '保定市', '莲池区'], '粮食市场12号'],
  ['that ends like an older one nearby', '李建国', '13612345678', ['北京市', '', '大兴区'], '7号'],
  ['beside one that can not be read', '李建国', '13612345678', ['北京市', '', '大兴区'], '7号', true],
])(
  'a new address %s is there once after a lost answer',
  async (_, name, phone, regions, street, isRefused) => {
    const standin = await openScreen(detail)
    // Copies each address, so that a save which wrongly changes an older one shows up in the
    // comparison at the end.
    const old = standin.world.addresses.map((address) => ({ ...address }))
    await fill('收货联系人', name)
    await fill('联系电话：', phone)
    for (const [level, region] of regions.entries())
      if (region) await pick(['所在省份', '所在城市', '所在区县'][level], region)
    await fill('详细地址：', street)
    // After the lost answer the page has to find out whether its address is already there. In two
    // rows an older address has the same name, phone and district and a street ending in '7号', so
    // a comparison by the end alone would take the wrong one.
    loseAnswer(standin, savePath)
    await confirm('确定添加')
    await expect.poll(notice).toBe('添加失败')
    // Here the first attempt to read the addresses after the lost answer is refused, and still the
    // address may not be saved twice.
    if (isRefused) standin.fail('/orderAssistant/v1/getCustomerAddressInfo', { code: 1, times: 1 })
    await confirm('确定添加')
    await expect.poll(notice).toBe('添加成功')
    expect(standin.world.addresses).toEqual([...old, expect.objectContaining({ name, detail: street })])
  },
)

test('an address that did not come is no empty form', async () => {
  const { heal } = await openScreen(
    list,
    {},
    {
      // Without `times` the fault lasts until `heal`, so the form stays unfilled until the test
      // allows it.
      before: ({ fail }) => fail('/orderAssistant/v1/getCustomerAddressInfo', { code: 1, msg: '系统繁忙' }),
    },
  )
  await button('修改').first().click()
  await expect.poll(notice).toBe('系统繁忙')
  // Without the button an empty form can't be saved over the address that failed to load.
  expect(button('确定修改').elements()).toHaveLength(0)
  heal()
  await retry()
  await expect.poll(text).toContain('所在省份：*河北省所在城市：*石家庄市所在区县：*长安区')
})

test('a tax receipt gets the address that is chosen, else its own as it is now', async () => {
  const standin = await openScreen('pages/user/user')
  const handed: unknown[] = []
  const open = async (id?: string) => {
    // Empties the array that the callback and the expectations share, so each visit is judged by
    // what it hands over itself.
    handed.length = 0
    await openPage(list, { invoice: true, id }, { defaultAddress: (address) => handed.push(address) })
  }
  // Waits for the list to be shown. Tests that leave earlier use `open` instead.
  const opened = async (id?: string) => {
    await open(id)
    await expect.element(button(/^赵会计/)).toBeVisible()
  }

  await opened('31')
  await button(/^赵会计/).click()
  expect(handed).toEqual([expect.objectContaining({ id: '32', name: '赵会计' })])

  await opened()
  closePage()
  // Without a chosen address, going back hands over an empty object, which the receipt can tell
  // from no call at all.
  expect(handed).toEqual([{}])

  await opened('31')
  await button('修改').first().click()
  await expect.poll(text).toContain('所在区县：*长安区')
  await fill('联系人：', '王老板')
  await confirm('确定修改')
  await expect.poll(() => standin.asked(changePath)).toHaveLength(1)
  expect(standin.asked(changePath)[0].body).toMatchObject({
    ...{ id: '31', name: '王老板', updaterName: '王裕丰' },
    ...{ customerPk: 'pk-0881230300', province: 13, city: 1311, vsection: 131111 },
  })
  // The form closes after its 1500 ms and the list loads again. Going back then hands over the
  // address with its new name, though nothing was tapped in the list.
  moveClock(1500)
  await expect.poll(text).toContain('王老板')
  closePage()
  expect(handed).toEqual([expect.objectContaining({ id: '31', name: '王老板' })])

  // The dealer deletes the chosen address, and goes back before the list has been loaded again.
  await opened('31')
  // Holds back the list that is loaded after the deletion, so the page has to remember by itself
  // that the chosen address is gone.
  const release = holdAnswer(standin, 'getCustInvoiceAddressList')
  await button('删除').first().click()
  expect(question()).toBe('您确定要删除粮食市场12号（王老板）吗？')
  await button('确定').click()
  await expect.poll(notice).toBe('删除成功')
  expect(standin.world.mailingAddresses).toMatchObject([{ id: '32' }])
  closePage()
  release()
  expect(handed).toEqual([{}])

  // The dealer goes back before the list has come. The page can't tell yet whether his address still exists.
  const arrive = holdAnswer(standin, 'getCustInvoiceAddressList')
  await open('32')
  closePage()
  arrive()
  // Nothing is handed over here, not even an empty object: that would mean the address is gone.
  expect(handed).toEqual([])
})

test('one address is the default: the one that the server took', async () => {
  const { fail, asked } = await openScreen('firstPages/my/myaddress/myaddress')
  const path = '/orderAssistant/v1//updateAddRess'
  const defaults = () => text().match(/默认地址/g)
  await expect.poll(defaults).toHaveLength(1)
  fail(path, { network: true, times: 1 })
  await button('设为默认').first().click()
  await expect.poll(notice).toBe('请求超时')
  // After the lost request the former default keeps its mark, as the page goes by the server and
  // not by the tap.
  expect(text()).toMatch(/12号✓默认地址/)
  await button('设为默认').first().click()
  await expect.poll(text).toMatch(/裕丰粮油✓默认地址/)
  expect(defaults()).toHaveLength(1)
  // The failed attempt and its repetition are for the same address, and no other address is sent
  // along to lose its mark.
  expect(asked(path).map(({ query }) => query)).toEqual([{ id: '502' }, { id: '502' }])
})
