/*
 * Drives the plan calendar, the list of orders of a day and the goods list in a browser, against a
 * simulated server. The tests open a page at a fixed time, tap through it and compare the page on
 * top, its parameters and the bodies of the requests. The main concern is which company a plan
 * belongs to, since it can differ from the current factory of the app. Pages reached from the
 * plans are stubs, apart from the lists under test.
 */
import { expect, test } from 'vitest'
import { noteChange } from '@/app/changes'
import { globalData } from '@/app/globalData'
import { closePage, openPage, topPage } from '@/platform/pages'
import {
  button,
  notice,
  openScreen,
  pick,
  question,
  retry,
  retryButton,
  stack,
  text,
} from '../support/openScreen'
import { stubPages } from '../support/stubPages'

const folder = 'secondPages/fuProductReport'
const calendar = `${folder}/fuReportIndex`
const monthPath = '/AssistantToOrder/v1/getOrderAndActualOrderOfEveryDay'
const dayPath = '/AssistantToOrder/v1/getOrderListOfEveryDay'
const factoriesPath = '/product/v1/factorysAndSaleType'

// The pages that open from the plans are stubs.
stubPages((path) => /addReport|fuCopyOrder|fuconfirm|orderdetail/.test(path))

/**
 * Months count from 0, so this is 10 December 2027.
 */
const now = new Date(2027, 11, 10, 10)
const open = async (path = calendar, query = {}, options = {}) => {
  const standin = await openScreen(path, query, { factory: '99999', now, ...options })
  // Waits for the total of the calendar or an order number of the list, so that no test starts on
  // a page still loading.
  await expect.poll(text).toMatch(/合计共|单号/)
  return standin
}
/**
 * The date must be followed by a space, 无 or the end of the name, otherwise day 2 would also match
 * 20.
 */
const day = (date: number) => button(new RegExp(`^${date}( |无|$)`))
const opened = () => [topPage.value!.route.path.split('/').pop(), topPage.value!.query]

test('days of next month can be planned, and planned days open, for the company shown', async () => {
  const { asked } = await open()
  expect(text()).toContain('合计共52吨，共3车')
  await day(20).click()
  // A day of the current month without orders gives just a notice, while the empty 9 January below
  // opens the form for a new plan.
  await expect.poll(notice).toBe('今日无订单')

  await pick('月份', '2028-01')
  await expect.poll(text).toContain('合计共66.9吨，共3车')
  await expect
    .poll(() => asked(monthPath).pop()!.body)
    .toEqual({
      customerCode: 'pk-0881230300',
      month: '2028-01',
      factoryCode: '99999',
    })
  const seller = expect.objectContaining({ code: '99999', saleType: 2 })
  const unit = { customerCode: 'pk-0881230300', customerName: '石家庄裕丰粮油商行', seller }
  await day(9).click()
  await expect.poll(opened).toEqual(['addReport', { month: '2028-01-09', ...unit }])
  closePage()

  await day(3).click()
  await expect.poll(text).toContain('2.单号:DD300002')
  expect(opened()).toEqual(['reportList', { month: '2028-01-03', ...unit }])
  await button('新建订单').click()
  await expect.poll(opened).toEqual(['addReport', { month: '2028-01-03', ...unit }])
  // Closes the form and the list below it at once, back to the calendar.
  closePage(2)

  // A plan may have been saved on a page above, so the calendar loads again.
  await expect.poll(() => stack()).toHaveLength(1)
  noteChange('orders')
  // December, January, and once more after the noted change.
  await expect.poll(() => asked(monthPath)).toHaveLength(3)
})

test.each([
  ['88888888', '88888888'],
  // 88888 is one of the two factories that sell as a group. The page doesn't begin with it, but with the first company
  // that takes plans.
  ['88888', '10035'],
  ['10021', '10035'],
])('at the current factory %s, plans are those of %s', async (factory, company) => {
  // Starts on another page, so that the list of companies can be replaced before the calendar asks
  // for it.
  const { fail } = await openScreen('pages/user/user', {}, { factory })
  // 10021 has sale type 1 and takes no plans, so the calendar moves on to 10035. The others have
  // the type as text, which must count like the number.
  const res = ['10021', '10035', '88888', '88888888'].map((code) => ({
    code,
    name: code,
    saleType: code === '10021' ? 1 : '2',
  }))
  // With code 0 the call to fail gives a successful answer with these companies.
  fail(factoriesPath, { code: 0, res })
  await openPage(calendar)
  await expect.poll(text).toContain(`公司${company}月份`)
})

test('what did not come is no empty calendar; without a company nothing can be planned', async () => {
  const { fail, heal } = await openScreen(
    calendar,
    {},
    {
      factory: '99999',
      before: ({ fail }) => fail(monthPath, { code: 1, msg: '系统繁忙' }),
    },
  )
  await expect.poll(notice).toBe('系统繁忙')
  // 无 marks a day without orders, so it must not appear when the month could not be read.
  expect(text()).not.toContain('无')
  fail(factoriesPath, { code: 0, res: [] })
  closePage()
  await openPage(calendar)
  await expect.element(retryButton()).toBeVisible()
  heal()
  await retry()
  await day(4).click()
  await expect.poll(notice).toBe('暂无可报计划的公司')
})

const seller = { code: '99999', name: '河北青麦湾面业有限公司', saleType: 2 }
const plans = {
  ...{ month: '2027-12-13', customerCode: 'pk-0881230300', customerName: '石家庄裕丰粮油商行' },
  seller,
}

test('a plan order ships without a look at the funds, or is refused; a copy goes to the group', async () => {
  const { asked, fail, world } = await open()
  // The group has to be among the known factories for the copy to be able to switch to it.
  globalData.factoryList.push({ code: '88888888', name: '河北青麦湾集团', saleType: 2 })
  await openPage(`${folder}/reportList`, plans)
  await expect.poll(text).toContain('1.单号:DD200001已审核')
  expect(text()).not.toContain('总金额')
  expect(text()).toContain('重量(吨)：13.000')
  await button('确认订单').click()
  await button('确定发货').click()
  // Confirming leads straight to the shipping page, with the data of the order as parameters.
  await expect.poll(opened).toEqual([
    'fuconfirm',
    {
      id: '200001',
      factory: '99999',
      ordercode: 'DD200001',
      customername: plans.customerName,
      address: '石家庄市长安区粮食市场12号',
      receiptdate: '2027-12-14',
      plandate: '2027-12-13',
      saleType: 2,
    },
  ])
  closePage()
  await button(/单号/).click()
  const detail = { orderCode: 'DD200001', orderState: '-2', orderType: '2', saleType: 2 }
  await expect.poll(opened).toEqual(['orderdetail', detail])
  closePage()

  await button('复制订单').click()
  expect(question()).toBe('复制订单将会切换订货厂家为“河北青麦湾集团”,确认复制吗？')
  await button('确定').click()
  const group = { code: '88888888', name: '河北青麦湾集团', saleType: 2 }
  await expect.poll(opened).toEqual(['fuCopyOrder', { id: '200001', seller: group }])
  // The copy page gets the group as its seller, but the current factory of the app stays as it
  // was. The list below does move to the group and loads the day again for it.
  expect(globalData.factory!.code).toBe('99999')
  closePage()
  await expect.poll(text).toContain('当前公司：河北青麦湾集团')
  await expect
    .poll(() => asked(dayPath).pop()!.body)
    .toEqual({ customerCode: plans.customerCode, month: plans.month, factoryCode: '88888888' })

  await button('确认订单').click()
  await button('不发货').click()
  await button('确定不发').click()
  await expect.poll(text).toContain('1.单号:DD200001已驳回')
  // Refusing takes three taps, and the server then holds the order with state -1.
  expect(world.orders.find(({ id }) => id === '200001')!.state).toBe(-1)

  // An order with a number in the ERP is decided, even if it has no number in the plan.
  closePage()
  // Planned for tomorrow and in state 1, so neither the date nor the state closes the decision;
  // the nacCode has to do it.
  const decided = { id: '1', nacCode: '301', orderType: '2', state: 1, planDate: now.getTime() + 86_400_000 }
  fail(dayPath, { code: 0, res: [decided] })
  await openPage(`${folder}/reportList`, plans)
  await expect.poll(text).toContain('1.单号:301已审核')
  await expect.element(button('确认订单')).not.toBeInTheDocument()
})

test('goods are chosen at the plan company, one with each tap', async () => {
  const { asked } = await open()
  const added: string[] = []
  const addGoods = ({ name }: { name: string }) => added.push(name)
  // The goods list hands chosen goods back through this callback. The seller is 88888 while the
  // current factory is 99999, which shows whose goods are asked for.
  await openPage(`${folder}/goodsList`, { seller: { ...seller, code: '88888' } }, { addGoods })
  const add = button('点击加入 石门雪花粉')
  await expect.element(add).toBeVisible()
  const double = add.element() as HTMLElement
  // Two clicks by script come before the page can redraw, like a hasty double tap, and must add
  // the goods once.
  double.click()
  double.click()
  expect(added).toEqual(['石门雪花粉'])
  await button('专用粉').click()
  await expect.element(button('点击加入 石门饺子粉')).toBeVisible()
  await expect.element(add).not.toBeInTheDocument()
  // Requests for other factories are left out. What remains is the first page of class 0201, then
  // exactly one request for the class that was tapped.
  const [first, ...others] = asked('/product/v1/newgoods/list').filter(
    ({ query }) => query.factoryCode === '88888',
  )
  expect(first.query).toEqual({
    ...{ customerCode: '0881230300', factoryCode: '88888', custFlag: '1', phone: '13912345678' },
    ...{ keyword: '', pageSize: '10', pageNo: '1', pkMarbasclassCode: '0201' },
  })
  expect(others.map(({ query }) => query.pkMarbasclassCode)).toEqual(['020102'])
})
