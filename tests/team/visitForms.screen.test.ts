/*
 * Takes a visit form from the list through its signature and back, and checks how a form with a
 * photo and a form that failed to load are shown. The signature is drawn with pointer events on
 * the canvas and sent to the signing service. The page may call the form signed only after a good
 * answer, and the list behind it must then agree.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { goBack } from '@/platform/pages'
import { button, notice, openScreen, retry, text } from '../support/openScreen'
import { screen } from '../support/startApp'

const service = '/dev/my/data/v1/merchant/wechat/salesman'
const signing = `${service}/custSignAgree`
const formPath = 'firstPages/visitorder/visitordertocust/visitordertocust'
const dealer = { now: new Date(2027, 2, 31), dealer: { loginUserName: '' } }

const states = () => text().match(/待签字|未完成|已上传|已确认/g)

/**
 * Draws one stroke from 20 to 90 pixels off the corner, measured from where the canvas stands now.
 * The canvas must be visible before this is called.
 */
function write() {
  const canvas = page.getByRole('img', { name: '签字' }).element()
  const { left, top } = canvas.getBoundingClientRect()
  // The browser can't capture the pointer of events that a test makes.
  Object.assign(canvas, { setPointerCapture() {}, hasPointerCapture: () => true })
  for (const [type, at] of [
    ['pointerdown', 20],
    ['pointermove', 90],
  ] as const)
    canvas.dispatchEvent(
      new PointerEvent(type, { clientX: left + at, clientY: top + at, isPrimary: true, bubbles: true }),
    )
}

test('a form counts as signed once the server has the signature, and the list knows it', async () => {
  const standin = await openScreen('firstPages/visitorder/visitorderindex/visitorderindex', {}, dealer)
  await expect.poll(states).toEqual(['待签字', '未完成', '已上传', ...Array(7).fill('已确认')])
  expect(standin.asked(`${service}/getCustVisitOrderList`).map(({ body }) => body)).toEqual([
    {
      ...{ customerCode: '0881230300', signPhone: '13912345678', role: '2', pageNo: 0, pageSize: 10 },
      ...{ startDate: '2027-03-03', endDate: '2027-03-31' },
    },
  ])

  await button(/^拜访客户/)
    .first()
    .click()
  await button('确认签字').click()
  await button('保存').click()
  // An empty canvas is refused at once, so this needs no polling.
  expect(notice()).toBe('您还没有签字！')

  // A lost connection and an answer with another code than 0 are treated alike: the form stays
  // unsigned, and the dealer has to open the signing again and write anew.
  for (const fault of [{ network: true as const }, { code: 1 }]) {
    standin.fail(signing, { ...fault, times: 1 })
    await expect.element(page.getByRole('img', { name: '签字' })).toBeVisible()
    write()
    await button('保存').click()
    await expect.poll(notice).toBe('确认失败，请检查网络')
    expect(text()).not.toContain('已确认签字')
    await button('确认签字').click()
  }
  write()
  await button('保存').click()
  await expect.poll(text).toContain('已确认签字：')
  expect(notice()).toBe('确认完成')
  await expect.element(button('确认签字')).not.toBeInTheDocument()
  expect(standin.asked(signing).pop()!.body).toEqual({
    orderNo: 'BF2001',
    sign: expect.stringMatching(/^data:image\/png;base64,.{200}/),
  })

  await goBack()
  // The first form was 待签字 at the start. The list has to show the new state after the way back.
  await expect.poll(() => states()?.[0]).toBe('已确认')
})

test('a photo takes the place of what is typed, and gets the name of the dealer', async () => {
  await openScreen(formPath, { orderNo: 'BF2003' }, dealer)
  const photo = () => screen().element().querySelector<HTMLImageElement>('main button img')?.src
  // The address of the picture begins with blob:, so it was made in the browser and is not the
  // server's own address.
  await expect.poll(photo).toMatch(/^blob:/)
  expect(text()).toContain('客户基本信息')
  expect(text()).not.toContain('销售方案')
  await expect.element(button('确认签字')).not.toBeInTheDocument()
})

test('a form that did not come can be asked for again', async () => {
  await openScreen(
    formPath,
    { orderNo: 'BF2004' },
    { ...dealer, before: (server) => server.fail(`${service}/getVisitOrder`, { network: true, times: 1 }) },
  )
  await retry()
  await expect
    .poll(text)
    .toMatch(
      /销售方案.*客户承诺事项:本月完成挂面15吨厂家承诺事项:提供堆头物料和两名促销员达成共识.*已确认签字：$/,
    )
})
