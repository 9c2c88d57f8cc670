import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { financeCard } from '@/features/team/invitations'
import { loginPath } from '@/features/signin/login'
import { moveClock } from '@/platform/clock'
import { goBack, topPage } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, question, retry, stack, text } from '../support/openScreen'
import { screen, startApp } from '../support/startApp'

const stocks = 'firstPages/energize/shopvisit/stocks/stocks'
const invitePath = '/dev/erp/v1/appuser/invite/role'
const removePath = '/dev/erp/v1/energize/remove'
const staffPath = '/dev/erp/v1/manage/user/list'
const busy = { code: 1, msg: '系统繁忙', times: 1 }

test('the dealer invites a stock keeper and sends him a card, and removes two', async () => {
  const shareCard = vi.fn(async () => true)
  const standin = await openScreen(stocks, {}, { phone: { shareCard } })
  await button(/^邀请库管使用/).click()
  const field = page.getByPlaceholder('请输入库管手机号码')

  // A refused number stays in the field, so that the dealer can correct it. Neither of the two may
  // reach the server, which the check after the loop proves.
  for (const [typed, told] of [
    ['', '请输入手机号码'],
    ['11800001234', '请输入正确手机号码'],
  ]) {
    await field.fill(typed)
    await button('添加库管').click()
    await expect.poll(notice).toBe(told)
    await expect.element(field).toHaveValue(typed)
  }
  expect(standin.asked(invitePath)).toEqual([])

  standin.fail(invitePath, busy)
  await field.fill('13800001234')
  await button('添加库管').click()
  await expect.poll(notice).toBe('系统繁忙')
  // The list with the new keeper is still on its way when the dealer removes another one.
  const arrive = holdAnswer(standin, staffPath)
  await field.fill('13800001234')
  await button('添加库管').click()
  await expect.element(page.getByText('添加库管成功,点击确定通知他!')).toBeVisible()
  const invited = { phoneNum: '13800001234', roleType: '1', customerCode: '0881230300' }
  // The first request is the one that the server refused as busy. It already carried the full
  // invitation.
  expect(standin.asked(invitePath)[0].body).toMatchObject(invited)
  await button('确定').click()
  await expect.poll(notice).toBe('转发成功')
  expect(shareCard).toHaveBeenCalledWith(expect.objectContaining({ title: '邀请我的库管' }))
  await expect.element(field).toHaveValue('')

  // The failure holds for one request, so the first try on 马守仓 is refused and the second one
  // succeeds.
  standin.fail(removePath, busy)
  // In the sample data somebody else has already removed 何离.
  for (const [name, told] of [
    ['马守仓', '系统繁忙'],
    ['马守仓', '成功删除库管'],
    ['何离', '此库管已被删除'],
  ]) {
    const member = button(new RegExp(name), screen())
    await expect.element(member).toBeVisible()
    // The previous sheet may still be closing.
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
    // No pointerup follows. The clock moved on by 500 ms turns the touch into the long press that
    // asks about the removal.
    member.element().dispatchEvent(new PointerEvent('pointerdown', { isPrimary: true, bubbles: true }))
    moveClock(500)
    await button('确定', page.getByRole('dialog')).click()
    await expect.poll(notice).toBe(told)
  }
  // The held list comes after both removals. It must bring the new keeper, shown with the last
  // four digits of his number, without bringing back the two who are gone.
  await arrive()
  await expect.element(button(/员工1234/)).toBeVisible()
  expect(text()).not.toMatch(/马守仓|何离/)
})

test('a swipe leads to the next report, but not in the telephone field', async () => {
  await openScreen(stocks)
  await button(/^邀请库管使用/).click()
  async function swipe(target: Element) {
    const point = (type: string, clientX: number) =>
      target.dispatchEvent(new PointerEvent(type, { bubbles: true, isPrimary: true, clientX }))
    point('pointerdown', 100)
    point('pointerup', 300)
    // A page that stays where it is gives nothing to poll for. The pause lets an unwanted change
    // of page happen before the stack is read.
    await new Promise((done) => setTimeout(done, 100))
  }
  await swipe(page.getByPlaceholder('请输入库管手机号码').element())
  expect(stack()).toEqual([stocks])
  await swipe(button(/^邀请库管使用/).element())
  await expect.poll(stack).toEqual(['firstPages/energize/shopvisit/performance/performance'])
})

test('a curve that could not be loaded is not one without data', async () => {
  const standin = await openScreen(
    stocks,
    {},
    {
      before: (server) => {
        server.fail('/miniprogram/v1/data/inventory/purchaseTon', { status: 500, times: 1 })
        // An answer of code 0 with an empty list is a success without data, unlike the status 500
        // above. The three sections must each tell their own case.
        server.fail('/dev/erp/v1/bossdata/inventory/selectSalesTonWeek', { code: 0, res: [] })
        server.fail('/dev/erp/v1/bossdata/inventory/quickSellerTop5', { code: 0, res: [] })
      },
    },
  )
  const [halfYear, sevenDays, sellers] = screen().element().querySelectorAll('section')
  await expect.poll(() => halfYear.textContent).toContain('加载失败，点此重试')
  await expect.poll(() => sevenDays.textContent).toContain('暂无数据')
  await expect.poll(() => sellers.textContent).toContain('商品5')
  await retry()
  await expect.poll(() => halfYear.querySelector('canvas')).toBeTruthy()
  // One request failed and one came from the retry.
  expect(standin.asked('/miniprogram/v1/data/inventory/purchaseTon')).toHaveLength(2)
})

test('whoever follows an invitation reads it without an account; only then the app asks him to sign in', async () => {
  const { path } = financeCard({ code: '10001', loginUserName: '张&李' })
  // The real function exists only once before has run inside startApp, so an empty one stands here
  // until then.
  let arrive = () => {}
  await startApp({
    phone: { takeLaunchArguments: vi.fn(async () => '').mockResolvedValueOnce(`/a.html?${path}`) },
    before(standin) {
      standin.fail(loginPath, { code: 5, msg: '您还不是经销商' })
      arrive = holdAnswer(standin, loginPath)
    },
  })
  moveClock(100)
  await expect.poll(text).toContain('张&李邀请文员使用禾账房')
  arrive()
  await new Promise((done) => setTimeout(done, 100))
  // The refused login has arrived by now, yet no question may cover the invitation. It is asked
  // after goBack leaves that page.
  expect([stack(), question()]).toEqual([['firstPages/energize/registered/toprogram/toprogram'], undefined])

  goBack()
  await expect.poll(question).toBe('您还不是经销商')
  await button('确定').click()
  await expect.poll(() => topPage.value?.route.path).toBe('pages/login/login')
})
