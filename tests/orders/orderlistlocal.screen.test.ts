import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { sampleWorld } from '@standin/world'
import { globalData } from '@/app/globalData'
import { store } from '@/app/storage'
import { phoneCalls } from '@/platform/browserPhone'
import { closePage, goBack, relaunch, topPage } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, question, stack, text } from '../support/openScreen'
import { stubPages } from '../support/stubPages'

const list = 'pages/order/orderlistlocal/orderlistlocal'
const platePath = '/android_atm/updcarno'
const vehiclePage = 'firstPages/my/carnoManage/carnoAdd/carnoAdd'

// The pages that open from the list. They are stubs here.
const next = [
  vehiclePage,
  'pages/order/copyorderlocal/copyorderlocal',
  'pages/order/modifyorderlocal/modifyorderlocal',
]
stubPages((path) => next.includes(path))

const card = (code: string) => page.getByRole('article').filter({ hasText: code })
const buttons = (code: string) =>
  card(code)
    .getByRole('button')
    .elements()
    .slice(1)
    .map((one) => one.textContent!.trim())

async function open(
  typeSelected?: string,
  { factory = '88888', ...options }: Parameters<typeof openScreen>[2] = {},
) {
  const standin = await openScreen(list, { typeSelected }, { factory, ...options })
  await expect.poll(text).toContain('单号')
  return standin
}

// Three-wheelers take away 编辑, another current factory takes away 修改订单, and the exempt dealer is
// left with the copy alone.
test.each([
  ['the factory of the orders', {}, ['编辑', '修改订单', '复制订单']],
  ['three-wheelers', { adjust: (world) => (world.hasTricycle = true) }, ['修改订单', '复制订单']],
  ['an exempt dealer', { dealer: { code: '0681230300' } }, ['复制订单']],
  ['another factory', { factory: '10021' }, ['编辑', '复制订单']],
] satisfies [string, Parameters<typeof openScreen>[2], string[]][])(
  'an order that arrives today, with %s: %o',
  async (_, options, shown) => {
    await open('0', options)
    await expect.poll(() => buttons('DD200201')).toEqual(shown)
  },
)

test.each([
  ['arrow', () => button('返回').click()],
  ['back key of the phone', goBack],
])('the %s leads to the me tab, also when the list is the only page', async (_, back) => {
  await open()
  // Relaunching leaves no page below the list, so going back has nothing to return to and must
  // open the tab itself.
  await relaunch(list)
  await back()
  await expect.poll(() => topPage.value?.route.path).toBe('pages/user/user')
})

test('another plate must be one, and its vehicle on file', async () => {
  const { asked, fail } = await open('2')
  const plate = page.getByRole('textbox', { name: '车牌号' })
  const change = button('修改车牌号')
  await button('编辑', card('DD200202')).click()
  // A lower-case letter is refused, and so is a plate of six characters, where the accepted
  // 冀E5T678 has seven.
  const tries = [
    ['', '请填写车牌号'],
    ['冀a12345', '请填写正确的车牌号'],
    ['冀A1234', '请填写正确的车牌号'],
  ]
  for (const [typed, told] of tries) {
    await plate.fill(typed)
    await change.click()
    await expect.poll(notice).toBe(told)
  }
  // The space doesn't count against the plate: it passes the check of its form and gets as far as
  // the question about the vehicle.
  await plate.fill('冀B 99999')
  await change.click()
  await expect.poll(question).toContain('您所填写的司机车牌号未查询到车辆环保资料')
  expect(asked(platePath)).toEqual([])

  // The dealer adds a vehicle on another page. This order takes over the vehicle's plate, but the next order doesn't.
  await button('前往完善').click()
  await expect.poll(() => topPage.value?.route.path).toBe(vehiclePage)
  // The stub can't store a plate, so the test does it. The list takes the entry over when the page
  // above closes, and empties it.
  store.set('carNo', '冀E5T678')
  closePage()
  await expect.element(plate).toHaveValue('冀E5T678')
  expect(store.get('carNo')).toBe('')
  fail(platePath, { code: 1, msg: '订单已完成，不能修改车牌号', times: 1 })
  await change.click()
  await expect.poll(notice).toBe('订单已完成，不能修改车牌号')
  await change.click()
  await expect.poll(notice).toBe('修改成功')
  await expect.element(card('DD200202')).toHaveTextContent('冀E5T678')
  const sent = { carNo: '冀E5T678', orderCode: 'DD200202', factoryCode: '88888' }
  // The refused try and the good one send the same body, so the refusal left the plate in its
  // field.
  expect(asked(platePath).map(({ body }) => body)).toEqual([sent, sent])
})

test('a pickup code is made for the driver of one order, who can be called', async () => {
  const standin = await open('2', { phone: { call() {}, copyText: async () => {} } })
  await button('提货码', card('DD200202')).click()
  await button('拨打电话').click()
  await expect.poll(notice).toBe('请填写司机手机号！')
  // The dashes are dropped before the number is used: 138-1234-5678 is called as 13812345678.
  await page.getByPlaceholder('请输入手机号').fill('138-1234-5678')
  await button('拨打电话').click()
  expect(phoneCalls.filter(({ name }) => name === 'call').map(({ args }) => args)).toEqual([['13812345678']])
  await button('生成并分享提货码').click()
  await expect.poll(notice).toBe('复制成功，请去微信分享！')
  // The code is read from the world afterwards, because it has to be the one made by the request
  // just answered.
  const { pickUpCode } = standin.world.orders.find(({ id }) => id === '200202')!
  expect(phoneCalls.pop()!.args).toEqual([
    expect.stringContaining(`/atmh5/#/?pickUpCode=${pickUpCode}&tel=13812345678`),
  ])
  // DD200202 goes out as 30200202, with 30 in place of DD.
  expect(standin.asked('/pickup/code')[0].body).toEqual({
    ...{ code: '30200202', tel: '13812345678', corpCode: '88888', custName: '石家庄裕丰食品经营部' },
  })

  const sheet = page.getByRole('dialog', { name: '提货码' })
  await expect.element(sheet).toHaveTextContent('提货码：')
  // The second answer is held until the dialog of another order is open. It belongs to DD200202,
  // so when it arrives it must not put a code or a phone number into the dialog of DD200203.
  const arrive = holdAnswer(standin, '/pickup/code')
  await button('生成并分享提货码').click()
  await expect.poll(() => standin.asked('/pickup/code')).toHaveLength(2)
  await button('关闭').click()
  await expect.element(sheet).not.toBeInTheDocument()
  await button('提货码', card('DD200203')).click()
  await expect.element(sheet).toHaveTextContent('30200203')
  await arrive()
  await expect.element(sheet).not.toHaveTextContent('提货码：')
  await expect.element(page.getByPlaceholder('请输入手机号')).toHaveValue('')
})

test('orders can be changed while their factory is the current one', async () => {
  await open('0', { dealer: { isShowPrice: '0' } })
  await expect.poll(() => buttons('DD200201')).toContain('修改订单')
  expect(text()).not.toMatch(/总金额|[¥￥]/)
  // The factory is replaced while the list stays open, so the buttons have to follow without the
  // page being opened again.
  globalData.factory = { ...globalData.factory!, code: '10021' }
  await expect.poll(() => buttons('DD200201')).toEqual(['编辑', '复制订单'])
  await button(/DD200201/).click()
  await expect.poll(text).toMatch(/DD200201.*重量2.300吨/)
})

test('an order of another factory is copied once the dealer has that factory and agrees to the switch', async () => {
  const { asked } = await open('2', { now: new Date(2027, 2, 10, 10) })
  expect(text()).toContain('到厂时间:2027-03-1009:00-10:00订货厂家:邢台青麦湾食品有限公司')
  expect(text()).toMatch(/车牌号:冀E5T678手机号:13712345678重量\(吨\):2.700.*共2种商品总金额：¥9840.00/)
  const saved = () => asked('/product/v1/set/factorycode').map(({ query }) => query.factoryCode)
  const savedBefore = saved().length
  const copy = () => button('复制订单', card('DD200203')).click()
  // The question comes first, and the missing factory is noticed after the dealer has agreed. The
  // copy ends there, with the list still on top.
  await copy()
  await button('确定').click()
  await expect.poll(notice).toBe('该销售公司未维护！')
  expect(stack()).toEqual([list])

  globalData.factoryList = sampleWorld().dealer.factoryAndSale!
  await copy()
  expect(question()).toContain('邢台青麦湾食品有限公司')
  await button('取消').click()
  // Saying no changes neither the current factory nor the number of saves.
  expect([globalData.factory?.code, saved().length]).toEqual(['88888', savedBefore])
  await copy()
  await button('确定').click()
  await expect
    .poll(() => topPage.value?.query)
    .toEqual({ id: '200203', factorycode: '10021', factoryname: '邢台青麦湾食品有限公司' })
  expect(globalData.factory).toMatchObject({ code: '10021', pkOrg: 'org-10021' })
  // The refused copy and the cancelled one leave no save behind, so the agreed switch accounts for
  // the single entry.
  await expect.poll(() => saved().slice(savedBefore)).toEqual(['10021'])
})
