/*
 * Drives the invoice screen: its filters, the merged lines of one invoice with their spreadsheet,
 * and the request for a tax receipt. That request passes several stages: checks on the server, a
 * form with receipt type and address, the linking of the address to the invoice, and the request
 * itself. Where a stage fails, the tests look at the notice and often at what was not sent. Some
 * answers are held back to test late arrivals. The page of addresses is replaced, so the tests
 * hand over its result themselves.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { noteChange } from '@/app/changes'
import { phoneCalls } from '@/platform/browserPhone'
import { closePage, goBack, openPage, topPage } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, pick, retryButton, stack, text } from '../support/openScreen'
import { stubPages } from '../support/stubPages'

const path = 'firstPages/my/myinvoice/myinvoice'
const invoices = '/orderAssistant/v1/balance/getInvoice'
const request = '/orderAssistant/v1/balance/updateInvoice'
/**
 * In a time zone eight hours ahead of UTC, seven in the morning is still 9 December in UTC. There
 * the 26-12-10 in the receipt's note shows that the day is read in local time.
 */
const december = { now: new Date(2026, 11, 10, 7) }
stubPages((page) => page.endsWith('addressList'))

/** The button that asks for a tax receipt, on the invoice of this day in November. */
const receiptOf = (day: string) =>
  page
    .getByRole('article')
    .filter({ hasText: `2026-11-${day}` })
    .getByRole('button', { name: /票$/ })

test('invoices open on the new month of the first unit, and follow each choice', async () => {
  const standin = await openScreen(path, {}, december)
  await expect
    .poll(text)
    .toContain('日期：2026-11-08车号：冀A88F21件数：115重量(公斤)：1389.000金额(元)：4590.40元')
  const first = { customerCodes: ['0881230300'], month: '2026-11', customerCode: '0881230300', corpCode: '' }
  expect(standin.asked(invoices).map(({ body }) => body)).toEqual([first])
  expect(text()).toContain('月份2026-11')

  const arrive = holdAnswer(standin, invoices)
  await pick('公司', '河北青麦湾面业')
  // The old invoices vanish at once, but a list that is still on its way isn't called empty.
  expect(text()).not.toContain('日期：')
  expect(text()).not.toContain('暂无')
  await pick('月份', '2020-02')
  await expect.poll(text).toContain('日期：2020-02-08')
  // Index 2 skips the first load and the held request. The company picked before stays in force
  // when the month changes.
  expect(standin.asked(invoices)[2].body).toEqual({ ...first, month: '2020-02', corpCode: '99999' })
  // The invoices of November come late, and must not replace those of the chosen month.
  await arrive()
  expect(text()).not.toContain('2026-11')

  await pick('开票方', '正定县裕丰粮油门市部')
  await expect.poll(text).toContain('暂无发票信息')
  standin.fail(invoices, { status: 500, times: 1 })
  await button('查询').click()
  await expect.element(retryButton()).toBeVisible()
  expect(text()).not.toContain('暂无')
})

test('companies that are on their way, or got lost, are no empty list', async () => {
  const base = '/orderAssistant/v1/balance/toBalance'
  let arrive = () => {}
  const standin = await openScreen(
    path,
    {},
    {
      ...december,
      // The companies are asked for while the screen opens, so both settings are made before it.
      // Together they make the first answer late and a failure, which shows the sheet loading
      // first and failed afterwards.
      before(standin) {
        standin.fail(base, { status: 500, times: 1 })
        arrive = holdAnswer(standin, base)
      },
    },
  )
  const sheet = page.getByRole('dialog', { name: '公司' })
  await button(/^公司/).click()
  await expect.element(sheet).toHaveTextContent('正在玩命加载ing...')
  arrive()
  await button('加载失败，点此重试', sheet).click()
  await button('河北青麦湾面业', sheet).click()
  await button('查询').click()
  await expect.poll(() => standin.asked(invoices).pop()?.body).toMatchObject({ corpCode: '99999' })
})

test('a dealer without units asks for the invoices of all', async () => {
  const adjust = (world: { invoicingUnits: unknown[] }) => (world.invoicingUnits = [])
  const standin = await openScreen(path, {}, { ...december, adjust })
  await expect.poll(() => standin.asked(invoices)[0]?.body).toMatchObject({ customerCodes: [] })
})

test('an invoice shows its merged lines, which come as a spreadsheet', async () => {
  const standin = await openScreen(path, {}, { ...december, phone: { openDocument: async () => {} } })
  await button('石家庄裕丰粮油商行').nth(2).click()
  await expect.poll(text).toContain('青麦湾特一粉规格：25kg/袋')
  // The cells run together here: 43 pieces, 1075 kilograms (43 times 25), a price of 82 and an
  // amount of 3280.00. That amount pays for 40 pieces, so the other 3 came free.
  expect(text()).toContain('431075823280.00')

  await button('导出明细').click()
  await button('带价格的明细表').click()
  await expect.poll(() => phoneCalls.map(({ name }) => name)).toContain('openDocument')
  const { body } = standin.asked('/product/v1/exportInvoice')[0]
  expect(body).toMatchObject({ vJob: '1', lookTel: '13912345678', body: { length: 4 } })

  // The export has its own notices: a lost connection and a refusal by the server are told apart.
  for (const [fault, told] of [
    [{ network: true }, '请求超时'],
    [{ code: 1 }, '文件加载失败'],
  ] as const) {
    standin.fail('/product/v1/exportInvoice', { ...fault, times: 1 })
    await button('不带价格的明细表').click()
    await expect.poll(notice).toBe(told)
  }
})

test('a dealer who sees no prices has the spreadsheet without them at once', async () => {
  const standin = await openScreen(path, {}, { ...december, dealer: { isShowPrice: '0' } })
  await button('石家庄裕丰粮油商行').nth(2).click()
  await expect.poll(text).toContain('发票明细')
  expect(text()).not.toContain('(元)')
  await button('导出明细').click()
  // vJob is 0 for a file without prices, where the choice with prices above sent 1.
  await expect.poll(() => standin.asked('/product/v1/exportInvoice')[0]?.body).toMatchObject({ vJob: '0' })
})

test('a receipt that can be had is asked for once, with the address to which it is mailed', async () => {
  const standin = await openScreen(path, {}, { ...december, factory: '10035' })
  await expect.element(receiptOf('08')).toBeVisible()
  // Both clicks run without a pause between them, so the second comes before any answer. The
  // screen must therefore block repeats from the first click on, and not only once the server has
  // replied.
  const tapTwice = async (name: string) => {
    const element = button(name).last().element() as HTMLElement
    element.click()
    element.click()
  }

  await tapTwice('开税票')
  await expect.poll(notice).toBe('对公款余额不足，请联系业务员处理')
  expect(standin.asked('/finance/getCustomerGatherBill')).toHaveLength(1)

  const tooOld = { code: 1, msg: '发票已超过60天，不能申请开税票', times: 1 }
  standin.fail('/orderAssistant/v1/isAbleInvoiceApply', tooOld)
  await receiptOf('08').click()
  await expect.poll(notice).toBe(tooOld.msg)

  // Until the tax data of this unit have come, the form must not show those of another unit.
  const arriveData = holdAnswer(standin, '/finance/getCustomerInvoiceFromNC')
  await receiptOf('08').click()
  await expect.poll(text).toContain('税票邮寄地址(必填)>王裕丰13912345678粮食市场12号')
  expect(text()).toMatch(/2026-11-08冀A88F21[\d.]+公斤/)
  expect(text()).not.toContain('纳税人登记号')
  arriveData()
  await expect.poll(text).toContain('纳税人登记号：91130102MA007K5X2')

  const remark = page.getByPlaceholder('开税票')
  await remark.fill('下月再开')
  // Cancelling throws the remark away, so the next form starts empty.
  await button('取消').click()
  await receiptOf('08').click()
  await expect.element(remark).toHaveValue('')

  await button('确定').click()
  expect(notice()).toBe('请选择税票类型')
  await page.getByLabelText('专用税票').click()
  await remark.fill('月底前')

  const linkPath = '/orderAssistant/v1/saveCustAndInvoiceAddressRelation'
  // The address is linked to the invoice first. If that fails, the receipt itself must not be
  // requested, or it would go ahead without its address.
  standin.fail(linkPath, { code: 1, msg: '地址已删除', times: 1 })
  await button('确定').click()
  await expect.poll(notice).toBe('地址已删除')
  expect(standin.asked(request)).toEqual([])

  standin.fail(request, { network: true, times: 1 })
  await button('确定').click()
  await expect.poll(notice).toBe('请求失败')

  // The answer is held so that the form is still sending during the second tap and the step back.
  // Neither may send again or close the form: the two recorded requests are the lost one and this
  // one.
  const arrive = holdAnswer(standin, request)
  await tapTwice('确定')
  await expect.poll(() => standin.asked(request)).toHaveLength(2)
  goBack()
  // That nothing happens can't be polled for, so the wait gives the step back time to act.
  await new Promise((done) => setTimeout(done, 50))
  expect(text()).toContain('请填写税票信息')
  arrive()
  await expect.poll(notice).toBe('申请开税票成功,税票将寄到所选地址')
  expect(standin.asked(request)).toHaveLength(2)
  expect(standin.asked(linkPath).pop()!.body).toMatchObject({
    invoiceCode: 'FP2026113',
    orderNum: '302026113',
    addressId: '31',
    customerPk: 'pk-0881230300',
  })
  // The note holds the current day without its century, then type, remark and operator, in the
  // order that receiptNote gives them.
  expect(standin.asked(request)[1].body).toMatchObject({
    customerCode: '0881230300',
    vbillcode: 'FP2026113',
    vdef16: '26-12-10开税票,专用税票,月底前,操作人王裕丰',
  })

  // receiptOf finds the button after the change too, because both of its texts end in 票.
  await expect.element(receiptOf('08')).toHaveTextContent('已开票')
  await receiptOf('08').click()
  await expect.poll(notice).toBe('已申请开票,不允许再次申请')
})

test('no receipt is asked for before it is known whether it is mailed', async () => {
  const standin = await openScreen('pages/user/user', {}, { ...december, factory: '10035' })
  // The question fails twice and is answered by the second tap, so it has to be asked again after
  // a failure. Starting on another page allows this to be set up before the invoices open.
  standin.fail('/product/v1/factorysAndSaleType', { network: true, times: 2 })
  await openPage(path)
  await receiptOf('08').click()
  await expect.poll(notice).toBe('请稍后重试！')
  expect(text()).not.toContain('请填写税票信息')
  await receiptOf('08').click()
  await expect.poll(text).toContain('税票邮寄地址(必填)')
})

test("a request that got no answer isn't sent again once its note is there", async () => {
  const standin = await openScreen(path, {}, december)
  await receiptOf('08').click()
  await page.getByLabelText('普通税票').click()
  // The server notes the request on the invoice, but its answer gets lost.
  standin.world.invoices.find(({ invoiceCode }) => invoiceCode === 'FP2026113')!.invoiceDesc = '开税票'
  standin.fail(request, { network: true, times: 1 })
  await button('确定').click()
  await expect.poll(notice).toBe('请求失败')

  // The list is loaded again after the failure, while the form is still open. The next 确定 finds
  // the note, closes the form and sends nothing.
  await expect.element(receiptOf('08')).toHaveTextContent('已开票')
  await button('确定').click()
  await expect.poll(notice).toBe('已申请开票,不允许再次申请')
  expect(text()).not.toContain('请填写税票信息')
  expect(standin.asked(request)).toHaveLength(1)
})

test('the address that the dealer has chosen stays, and makes way for the default one when it is gone', async () => {
  const standin = await openScreen(path, {}, { ...december, factory: '10035' })
  // While the default address is on its way the form has none, and 确定 is refused.
  const arrive = holdAnswer(standin, '/orderAssistant/v1/getCustDefaultInvoiceAddress')
  await receiptOf('08').click()
  await expect.poll(text).toContain('请填写税票邮寄地址(必填)去填写')
  await button('确定').click()
  expect(notice()).toBe('请选择邮寄地址')

  // Plays the page of addresses: opens it from the form, checks which address it is told is
  // chosen, hands over a result and closes it. toEqual passes over undefined values, so the first
  // call also holds when the query has no id.
  const handBack = async (id: unknown, address: object) => {
    await button(/税票邮寄地址/).click()
    await expect.poll(stack).toHaveLength(2)
    expect(topPage.value!.query).toEqual({ invoice: true, id })
    topPage.value!.results.defaultAddress(address as never)
    closePage()
  }
  await handBack(undefined, { id: 7, name: '李会计' })
  // The default address arrives after the choice and must not replace it.
  await arrive()
  expect(text()).toContain('李会计')
  // An empty object means that the chosen address is gone, so the form returns to the default.
  await handBack(7, {})
  await expect.poll(text).toContain('王裕丰13912345678')

  // The list of addresses may hand back old data of an address. The form must show the new data.
  const { id } = standin.world.mailingAddresses[0]
  await button(/税票邮寄地址/).click()
  await expect.poll(stack).toHaveLength(2)
  standin.world.mailingAddresses[0].name = '王老板'
  // Only the server has the new name, so the form must show what is loaded after this call and not
  // what is handed back.
  noteChange('addresses')
  topPage.value!.results.defaultAddress({ id, name: '王裕丰' } as never)
  closePage()
  await expect.poll(text).toContain('王老板13912345678')
})
