/*
 * Checks the orders of containers at sea and above all the payment of their freight, which must go
 * out once even if the dealer taps twice or the answer is lost. The list from the server decides
 * whether payment is offered, so the cases follow each payment or failure by looking at the list
 * again.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { button, notice, openScreen, pick, question, retry, text } from '../support/openScreen'

const listPath = '/finance/getCustomerOceanInfo'
const payPath = '/finance/sendOceanFreight'
const cards = () => page.getByRole('article')
/**
 * A locator searches anew at each use, so it can be made before a screen is open.
 */
const pay = button('确认付款')

const open = () => openScreen('secondPages/oceanOrder/oceanOrder')

test('the freight of a container at sea is paid once', async () => {
  const { asked } = await open()
  await expect.element(cards()).toHaveTextContent('箱号：封号：车队：')
  expect(text()).not.toContain('总运费')
  await button('已开船').click()
  await expect.poll(() => cards().elements().length).toBe(2)
  expect(text()).toContain('总运费：6850.00港口：广州南沙港')
  await pay.click()
  await expect.poll(question).toBe('您确定要为TCLU4821062付款吗?')
  await button('确定').dblClick()
  await expect.poll(notice).toBe('确认付款成功')
  await expect.element(pay).not.toBeInTheDocument()
  expect(asked(payPath).map(({ body }) => body)).toEqual([
    { customercode: '0881230300', containerId: 'container-2' },
  ])

  await pick('当前客户', '石家庄裕丰食品经营部')
  await expect.poll(text).toContain('暂无订单')
  // The chosen state outlives the change of customer: status is still 2.
  await expect.poll(() => asked(listPath).pop()!.body).toEqual({ customercode: '0881230301', status: '2' })
})

test('a payment without an answer is not offered again before the server has told', async () => {
  const { fail, asked } = await open()
  await button('已开船').click()
  fail(payPath, { network: true, times: 1 })
  // The list must have loaded before its failure is set, or the failure would hit this first load
  // instead of the one after the payment.
  await expect.element(pay).toBeVisible()
  fail(listPath, { network: true, times: 1 })
  await pay.click()
  await button('确定').click()
  await expect.poll(notice).toBe('请求超时，可能已付款')
  await expect.element(pay).not.toBeInTheDocument()
  await retry()
  await expect.element(pay).toBeVisible()
  // The retry asks for the list again, not for the payment.
  expect(asked(payPath)).toHaveLength(1)
})

test('units that did not come are asked for again with the list', async () => {
  const unitPath = '/orderAssistant/v1/balance/toBalance'
  await openScreen(
    'secondPages/oceanOrder/oceanOrder',
    {},
    { before: ({ fail }) => fail(unitPath, { status: 500, times: 1 }) },
  )
  await expect.element(button(/^当前客户/)).toHaveTextContent('请选择客户')
  await retry()
  await expect.element(cards()).toHaveTextContent('石家庄裕丰粮油商行')
})
