import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { moveClock } from '@/platform/clock'
import { feedback } from '@/platform/feedback'
import { goBack } from '@/platform/pages'
import { holdAnswer, loseAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, pick, stack, text } from '../support/openScreen'

const path = 'secondPages/settleIn/settleIndex'
const base = '/orderAssistant/v1'
const judge = `${base}/judgeInsertByCustPK`
const insert = `${base}/insertCustomerCenter`
const open = `${base}/openServerCustomerCenter`
const field = (name: string) => page.getByRole('textbox', { name, exact: true })
const service = (name: string) => page.getByRole('checkbox', { name })

/**
 * The phone number comes from the app, not from the dealer, so its arrival shows that the form is
 * filled in. Region and street are left as the app proposes them.
 */
async function fillIn() {
  await expect.element(field('手机号')).toHaveValue('13912345678')
  await field('企业名称').fill('石家庄裕丰粮油商行')
  await field('统一社会信用代码').fill('91130102MA0A1B2C3D')
}

/**
 * Taps the button, waits until only toasts are left among the notices, and returns the text of the
 * notice. It is read before the clock moves on, since the notice may be gone afterwards.
 */
async function confirm() {
  await button('确定入驻').click()
  await expect.poll(() => feedback.notices.every(({ kind }) => kind === 'toast')).toBe(true)
  const told = notice()
  moveClock(1600)
  return told
}

test('a company is registered once, though the answer is lost and its services open only at the third try', async () => {
  const standin = await openScreen(path)
  await fillIn()
  await button('下一步').click()
  await expect.element(service('电子合同')).toBeVisible()
  goBack()
  await expect.element(field('企业名称')).toHaveValue('石家庄裕丰粮油商行')
  await button('下一步').click()
  await service('电子合同').click()

  standin.fail(insert, { code: 1, msg: '信用代码有误', times: 1 })
  expect(await confirm()).toBe('信用代码有误')
  goBack()
  await button('下一步').click()
  await expect.element(service('电子合同')).toBeChecked()

  // The server registers the company now, but the app hears nothing of it. So `insert` has been
  // asked twice, once refused and once lost, and must not be asked again.
  loseAnswer(standin, insert)
  expect(await confirm()).toBe('入驻失败，请稍后重试!')
  // Without an answer to `judge` the app can't know whether the company exists, so this try asks
  // for neither `insert` nor `open`.
  standin.fail(judge, { network: true, times: 1 })
  expect(await confirm()).toBe('入驻失败，请稍后重试!')
  standin.fail(open, { code: 1, msg: '服务繁忙', times: 1 })
  expect(await confirm()).toBe('服务繁忙')
  expect(await confirm()).toBe('开通成功!')
  moveClock(500)
  await expect.poll(stack).toEqual([])

  expect(standin.asked(insert)).toHaveLength(2)
  expect(standin.world.cloud.company).toMatchObject({
    ...{ fullName: '石家庄裕丰粮油商行', district: '河北省/石家庄市/长安区', address: '粮食市场12号' },
    ...{ provinceCode: '13', cityCode: '1311', areaCode: '131111' },
    ...{ pkCustomer: 'pk-0881230300', createBy: '王裕丰' },
  })
  const openings = standin.asked(open).map(({ body }) => body)
  expect(openings).toHaveLength(2)
  // The request lists only the chosen service, under the id of the company whose registration went
  // unanswered.
  expect(openings[1]).toEqual([
    {
      ...{ cc_id: 'company-1', server_id: 'server-4', app_name: '电子合同' },
      ...{ pk_customer: 'pk-0881230300', create_by: '王裕丰' },
    },
  ])
})

test('nobody registers before the server has said that the company is missing', async () => {
  const standin = await openScreen(
    path,
    {},
    {
      adjust: ({ cloud }) => (cloud.companyId = 'company-7'),
      // The company exists, but the app can't learn it at first. Both faults are used up before
      // the second tap on 下一步, which then leads on to the services.
      before: ({ fail }) => fail(judge, { network: true, times: 2 }),
    },
  )
  await button('下一步').click()
  await expect.poll(notice).toBe('请求数据失败！')
  await expect.element(field('企业名称')).toBeVisible()
  await button('下一步').click()

  await expect.element(service('进销存')).toBeDisabled()
  expect(text()).not.toContain('填写信息')
  await button('车辆调度的审核结果').click()
  expect(text()).toContain('已驳回营业执照已过期')
  // A service that was turned down can be chosen again, unlike 进销存 above.
  await service('车辆调度').click()
  expect(await confirm()).toBe('开通成功!')
  expect(standin.asked(insert)).toEqual([])
  expect(standin.asked(open)[0].body).toMatchObject([{ cc_id: 'company-7', server_id: 'server-3' }])
})

test('what comes late takes the place of nothing that the dealer has typed', async () => {
  let arrive = async () => {}
  await openScreen(
    path,
    {},
    {
      // The hold has to be in place before the page opens, because `openScreen` returns only after
      // that.
      before(standin) {
        standin.fail(`${base}/getAddressAndVjob`, { code: 1, msg: '' })
        arrive = holdAnswer(standin, `${base}/getAddressAndVjob`)
      },
    },
  )
  await field('姓名').fill('李红')
  await arrive()
  await expect.poll(notice).toBe('获取默认地址失败！')
  await expect.element(field('手机号')).toHaveValue('13912345678')
  await expect.element(field('姓名')).toHaveValue('李红')
})

// Each half holds back another answer. In the first, the dealer picks a province before the
// address comes: the phone number is still filled in, but the street of the other address is not.
// In the second, he changes the street before the regions come, so the province stays open for him
// to choose.
test('regions and street are those of one address, whichever comes late', async () => {
  const answers: (() => Promise<void>)[] = []
  const openHeld = (...names: string[]) =>
    openScreen(
      path,
      {},
      { before: (one) => void answers.push(...names.map((name) => holdAnswer(one, `${base}/${name}`))) },
    )
  await openHeld('getAddressAndVjob')
  await pick('所在省', '山东省')
  await answers.pop()!()
  await expect.element(field('手机号')).toHaveValue('13912345678')
  await expect.element(field('详细地址')).toHaveValue('')

  // This starts the app afresh with a new server, so nothing of the first half is left.
  await openHeld('getcustomerCenterAreaInfo')
  await expect.element(field('详细地址')).toHaveValue('粮食市场12号')
  await field('详细地址').fill('和平路1号')
  await answers.pop()!()
  expect(text()).toContain('请选择企业所在省份')
})
