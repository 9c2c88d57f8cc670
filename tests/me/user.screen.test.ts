import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { globalData } from '@/app/globalData'
import { moveClock } from '@/platform/clock'
import { goBack, openPage, prefetchPage, switchTab, topPage } from '@/platform/pages'
import { holdAnswer, loseAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, question, stack, tapIn, text } from '../support/openScreen'

const tab = 'pages/user/user'
const countPath = '/AssistantToOrder/v1/order/statusCount'
const findtruck = '/dev/my/data/v1/merchant/wechat/salesman/findtruck'
const dialog = page.getByRole('dialog')
/**
 * The factory can be replaced by the options, as they are spread after it.
 */
const open = (options: Parameters<typeof openScreen>[2] = {}) =>
  openScreen(tab, {}, { factory: '99999', ...options })
/** Opens the first shipment. The page shows the shipments in turn, and an ordinary click would wait for this one. */
const openShipments = () => tapIn(() => document.body, /单号:DD200101/)

test('a delivery is signed for and then rated, once', async () => {
  const { asked, fail } = await open({ now: new Date(2027, 2, 10, 10) })
  await openShipments()
  await expect.element(dialog).toHaveTextContent(/1 \/ 2/)
  // Only the first shipment has a transport agreement to show.
  const agreement = page.getByRole('button', { name: '点击查看电子运输协议' })
  expect(agreement.elements()).toHaveLength(1)
  const picture = { code: 0, res: 'https://example.com/agreement.jpg' }
  fail('/v1_gisp8q/api/assistant/viewProtocol', picture)
  await agreement.click()
  await expect.poll(notice).toBe('请下载后查看')

  // Each shipment in the dialog has its own 签收 button; the first belongs to DD200101.
  const sign = button('签收', dialog).first()
  fail('/logistics/delLogistics', { code: 1, msg: '系统繁忙', times: 1 })
  await sign.click()
  await expect.poll(notice).toBe('系统繁忙')
  await sign.click()
  await expect.poll(notice).toBe('签收成功')
  // After signing the dialog closes, and the strip goes on with the remaining shipment.
  await expect.element(dialog).not.toBeInTheDocument()
  expect(text()).toContain('单号:DD200102✓已出厂预计到达:2027-02-2615:00:00')
  expect(text()).not.toContain('DD200101')
  // The rating page opens only some time after the signature. Moving the clock passes this time
  // without waiting.
  moveClock(1500)
  // The stack lists the pages above the tab and not the tab itself. It is empty when only the tab
  // shows.
  await expect.poll(stack).toEqual(['firstPages/evaluation/evaluation'])

  expect(text()).toContain('单号:DD200101金额:98.96元总重:1.144吨司机:赵师傅司机电话:13613211234')
  await button('5星').click()
  await button('守信').click()
  // Another number of stars takes the chosen tags away.
  await button('4星').click()
  await button('准时达').click()
  expect(text()).toContain('满意')
  await page.getByRole('textbox').fill('很快👍')
  const save = button('评价')
  // A broken connection doesn't tell whether the server has the rating. So the page says that it
  // may have arrived, and asks before sending it again.
  fail(`${findtruck}/saveEvaluationInfo`, { network: true, times: 1 })
  await save.click()
  await expect.poll(notice).toBe('请求超时，评价可能已提交')
  await save.click()
  await expect.poll(question).toBe('评价可能已提交，再提交一次吗？')
  // Cancelling sends nothing. Of the three clicks on 评价 only two become requests.
  await button('取消').click()
  await save.click()
  await button('确定').click()
  await expect.poll(notice).toBe('评价成功')
  // Once the rating has succeeded, it can't be sent again during the time until the page closes.
  await expect.element(save).toBeDisabled()
  moveClock(1500)
  await expect.poll(() => topPage.value?.route.path).toBe(tab)
  const sent = asked(`${findtruck}/saveEvaluationInfo`).map(({ body }) => body)
  expect(sent).toHaveLength(2)
  // This remark keeps its emoji, while the one about a salesman is sent without. Of the tags only
  // the one chosen after the last change of stars is left.
  expect(sent[1]).toEqual({
    ...{ orderNo: 'DD200101', phone: '13613211234', userId: '13912345678', userName: '王裕丰' },
    ...{ userType: 1, cargoIntegrity: 4, evaluation: '很快👍' },
    tags: [{ code: 3, name: '准时达', isChecked: true }],
  })
})

test('who rates anew while his first rating is on its way is asked', async () => {
  const path = 'firstPages/evaluation/evaluation'
  const query = { code: { orderCode: 'DD200102' } }
  const standin = await openScreen(path, query)
  const arrive = holdAnswer(standin, `${findtruck}/saveEvaluationInfo`)
  await button('评价').click()
  // The first page is gone and a new one opens for the same order. What is known of the unfinished
  // rating must therefore outlive the page.
  goBack()
  await openPage(path, query)
  await button('评价').click()
  await expect.poll(question).toBe('评价可能已提交，再提交一次吗？')
  await button('取消').click()
  // Lets the held answer go, so that no request is left waiting when the test ends.
  arrive()
})

test('who goes on to something else after signing is not called away to rate', async () => {
  await open()
  await openShipments()
  await button('签收', dialog).first().click()
  await expect.poll(notice).toBe('签收成功')
  await expect.element(dialog).not.toBeInTheDocument()
  // The dealer opens another page before the delay is over, which has to cancel the way to the
  // rating.
  await tapIn(() => document.body, '税票信息')
  await expect.poll(stack).toEqual(['secondPages/taxInfo/qrCode'])
  moveClock(1500)
  // The rating page could open only once its code has come. So the test fetches the code before it looks.
  await prefetchPage('firstPages/evaluation/evaluation')
  expect(stack()).toEqual(['secondPages/taxInfo/qrCode'])
})

test('a card stays with its delivery when the shipments are asked for again', async () => {
  const standin = await open()
  const strip = () => document.querySelector('.shipment-strip')!.textContent
  await expect.poll(strip).toContain('DD200101')
  // The first delivery is signed for on another phone.
  standin.world.orders.find(({ wayBill }) => wayBill?.isSigned === false)!.wayBill!.isSigned = true
  // The shipments are asked for again when the tab is shown the next time. This answer is held
  // until the second card is open.
  const arrive = holdAnswer(standin, '/logistics/getAllLogistics')
  await switchTab('pages/shopcart/shopcart')
  await switchTab(tab)
  await button(/单号:DD200102/).click()
  await expect.element(dialog).toHaveTextContent(/2 \/ 2/)
  arrive()
  await expect.poll(strip).not.toContain('DD200101')
  // The strip has already dropped the first delivery, but the open dialog keeps both. Otherwise
  // the card under the dealer's finger would change its place.
  await expect.element(dialog).toHaveTextContent(/2 \/ 2/)

  // The answer to the signature gets lost. The app then sees that the delivery is no longer on the server's list.
  loseAnswer(standin, '/logistics/delLogistics')
  // The last button belongs to DD200102. The request checked below shows that this order was
  // signed for and no other.
  await button('签收', dialog).last().click()
  await expect.poll(notice).toBe('签收成功')
  await expect.element(dialog).not.toBeInTheDocument()
  const signed = standin.asked('/logistics/delLogistics').map(({ body }) => body)
  expect(signed).toMatchObject([{ orderCode: 'DD200102' }])
})

test('what comes late moves nothing; room that stays empty goes when the tab shows the next time', async () => {
  const answers: (() => void)[] = []
  await open({
    // The answers are held before the page opens, since its first requests go out at once.
    before(standin) {
      standin.fail('/logistics/getAllLogistics', { code: 0, res: [] })
      answers.push(holdAnswer(standin, '/salesman/getTration'), holdAnswer(standin, '/getAllLogistics'))
    },
  })
  // Plain numbers can be compared with toEqual; the rectangle of the browser keeps its values in
  // getters.
  const place = () => button('收货地址').element().getBoundingClientRect().toJSON()
  const before = place()
  for (const arrive of answers) arrive()
  // This entry comes with the late answers, and the address below may not move for it.
  await expect.element(button('政策申请')).toBeVisible()
  await expect.poll(text).toContain('暂无物流信息')
  expect(place()).toEqual(before)

  await switchTab('pages/shopcart/shopcart')
  await switchTab(tab)
  // The room for shipments stays while the dealer looks at the tab, and goes only when he returns
  // to it.
  await expect.poll(text).not.toContain('物流')
})

test('the counters are those of the current factory, at every moment', async () => {
  const standin = await open()
  // Gives the three numbers as texts, an empty one where a counter shows none, and undefined if
  // the labels aren't there.
  const counters = () =>
    text()
      .match(/待审核(\d*)已审核(\d*)待发货(\d*)/)
      ?.slice(1)
  await expect.poll(counters).toEqual(['5', '5', '2'])
  // This answer still belongs to the first factory and is held until after the change.
  const arrive = holdAnswer(standin, countPath)
  await switchTab('pages/shopcart/shopcart')
  await switchTab(tab)
  await expect.poll(() => standin.asked(countPath)).toHaveLength(2)

  standin.fail(countPath, { network: true })
  globalData.factory = { code: '10035', name: '满洲里麦湾粮油有限公司', saleType: '0' }
  // The old numbers must go at once, even though those of the new factory can't be loaded.
  await expect.poll(counters).toEqual(['', '', ''])
  arrive()
  await expect.poll(() => standin.asked(countPath)).toHaveLength(3)
  // The late answer for the former factory has arrived by now and may not fill the counters.
  expect(counters()).toEqual(['', '', ''])

  globalData.factory = { code: '10021', name: '邢台青麦湾食品有限公司', saleType: 1 }
  // With sale type 1 the tab has other labels, and 已完成 leads to the list of local orders. The
  // counts still fail here, which doesn't matter for the labels.
  await expect.poll(text).toContain('已完成')
  expect(text()).not.toContain('已审核')
  await button(/已完成/).click()
  await expect.poll(() => topPage.value?.query).toEqual({ typeSelected: '3' })
  expect(stack()).toEqual(['pages/order/orderlistlocal/orderlistlocal'])
})

test('the salesman is appraised by stars, tags or a remark, and nobody in his place', async () => {
  const { asked, fail, heal } = await open({
    // The request succeeds but names no salesman, so there is nobody to appraise until heal is
    // called.
    before: ({ fail }) => fail('/logistics/getContractor', { code: 0 }),
  })
  const appraise = async () => {
    await button('评价').click()
    await expect.element(dialog).toBeVisible()
  }
  // Chains the clicks, so that each one waits for the one before.
  const tap = (...names: string[]) =>
    names.reduce((before, name) => before.then(() => button(name, dialog).click()), Promise.resolve())
  const ticked = () =>
    [...document.querySelectorAll('[role=dialog] .tag-chips [aria-pressed=true]')].map(
      (one) => one.textContent,
    )

  await appraise()
  // Without its emoji this remark is empty, so it counts as no content.
  await page.getByRole('textbox').fill('👍')
  await tap('评价')
  await expect.poll(notice).toBe('请输入评价内容')
  await tap('有经验', '5星')
  // Tapping 5星 leaves the chosen tag alone here, whereas 4星 takes it away at the end of the test.
  expect(ticked()).toEqual(['有经验'])
  await tap('评价')
  await expect.poll(notice).toBe('暂无业务员信息')
  // The appraisal is filled in, but without a salesman it may not be sent at all.
  expect(asked(`${findtruck}/saveAgentEvaluationInfo`)).toEqual([])

  heal()
  await tap('2星', '不够专业', '1星')
  // From two stars to one the tag stays.
  expect(ticked()).toEqual(['不够专业'])
  await page.getByRole('textbox').fill('电话没人接😠')
  fail(`${findtruck}/saveAgentEvaluationInfo`, { code: 1, msg: '系统繁忙', times: 1 })
  await tap('评价')
  await expect.poll(notice).toBe('系统繁忙')
  await tap('评价')
  await expect.poll(notice).toBe('评价成功')
  await expect.element(dialog).not.toBeInTheDocument()
  // The first request is the refused one. The second holds the last number of stars and the remark
  // without its emoji.
  expect(asked(`${findtruck}/saveAgentEvaluationInfo`)[1].body).toEqual({
    ...{ userId: 60021, userName: '李业务', cargoIntegrity: 1, evaluation: '电话没人接' },
    ...{ customerPhone: '13912345678', customerName: '王裕丰', utype: 1 },
    tags: [{ code: 9, name: '不够专业', isChecked: true }],
  })

  // After a success the dialog opens empty, without the former remark.
  await appraise()
  expect(text()).not.toContain('电话没人接')
  await tap('有经验', '4星')
  expect(ticked()).toEqual([])
})

test('loans open once their notice is accepted, and from then on at once', async () => {
  const { fail } = await open()
  const loans = button('禾信云贷')
  // The first tap fails and opens nothing; the next one simply tries again and brings up the
  // notice.
  fail('/operation/log/customerOper', { status: 500, times: 1 })
  await loans.click()
  await expect.poll(notice).toBe('请求失败')
  await loans.click()
  await button('立即使用').click()
  await expect.poll(notice).toBe('请先同意协议')
  await page.getByRole('checkbox').click()
  await button('立即使用').click()
  await expect.poll(stack).toEqual(['secondPages/bankHXYD/index'])
  goBack()
  await expect.poll(stack).toEqual([])
  await loans.click()
  // The second visit passes the notice, because the acceptance was kept.
  await expect.poll(stack).toEqual(['secondPages/bankHXYD/index'])
})

test('the header leads to the personal information, also while it gets its picture', async () => {
  const avatarUrl = '/sample/images/logo.png'
  await open({ phone: { chatProfile: async () => ({ nickName: '老王', avatarUrl }) } })
  // Without personal data the header offers the button 显示头像.
  globalData.userInfo = {}
  await button('显示头像').click()
  await expect.poll(stack).toEqual(['firstPages/my/userinfo/userinfo'])
  // The picture is stored although the dealer is already on the next page, so the page doesn't
  // wait for it.
  await expect.poll(() => globalData.userInfo.avatarUrl).toBe(avatarUrl)
})
