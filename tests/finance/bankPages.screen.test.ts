/*
 * Drives two bank screens: one that sends a dealer's data to a bank after consent, and one that
 * shows the bank's own page in a frame. In both, a request fails first and is then repeated, so
 * the tests also show what survives a failure. The steps of a test build on each other, so their
 * order matters.
 */
import type { Standin } from '@standin/index'
import { expect, test } from 'vitest'
import { phoneCalls } from '@/platform/browserPhone'
import { settings } from '@/settings'
import { button, notice, openScreen, retry, stack } from '../support/openScreen'

const loan = 'secondPages/bankHXYD/index'
const link = 'firstPages/my/bankEnterpriseLink/bankEnterpriseLink'
const loanPath = '/hxyd/api/v1/customer/info'

test('the bank gets the data of a dealer who has agreed, and of no other', async () => {
  const { asked, fail } = await openScreen(loan)
  const agree = button('同意')
  const line = () => document.querySelector<HTMLInputElement>('input[type=checkbox]')!
  await agree.click()
  await expect.poll(notice).toBe('请先同意授权')
  line().click()
  await button('拒绝').click()
  await expect.poll(notice).toBe('如需拒绝，请取消同意授权')

  fail(loanPath, { network: true, times: 1 })
  await agree.click()
  await expect.poll(notice).toBe('请求失败')
  await agree.click()
  await expect.poll(notice).toBe('授权成功')
  // Success clears the tick, whereas the failure before had to leave it, or the second tap on 同意
  // would have been turned away. The 拒绝 below depends on this, because it closes the screen only
  // without a tick.
  expect(line().checked).toBe(false)
  expect(asked(loanPath).map(({ body }) => body)).toEqual(Array(2).fill({ code: 'pk-0881230300' }))

  await button('拒绝').click()
  await expect.poll(stack).toEqual([])
  const logs = () => asked('/operation/log/insert').map(({ body }) => body as Record<string, string>)
  await expect
    .poll(() => logs().map(({ clickName, pageName }) => [clickName, pageName]))
    .toEqual(
      expect.arrayContaining([
        ['同意', '禾信云贷'],
        ['拒绝', '禾信云贷'],
      ]),
    )
})

/** Waits until the bank's page has loaded, and returns its frame. */
async function bankPage() {
  // A frame that hasn't loaded yet has no element with this id. Reading contentDocument works
  // because the page has the app's own origin.
  const frame = () => document.querySelector('iframe')?.contentDocument?.getElementById('close')
  await expect.poll(frame).toBeTruthy()
  return document.querySelector('iframe')!
}

test("the bank's own page installs its package and closes itself", async () => {
  const refuseOnce = { code: 1, msg: '暂未开通', times: 1 }
  const before = (standin: Standin) => standin.fail('/yinqitong/api/v1/token', refuseOnce)
  const { fail } = await openScreen(link, {}, { before })
  await expect.poll(notice).toBe('暂未开通')
  await retry()
  const frame = await bankPage()
  expect(frame.src).toBe(`${location.origin}${settings.yinqiUrl}token-of-pk-0881230300/index`)

  const tap = (id: string) => frame.contentDocument!.getElementById(id)!.click()
  const installed = () => phoneCalls.filter(({ name }) => name === 'installPackage')
  fail('/yinqi.apk', { status: 404, times: 1 })
  tap('download')
  await expect.poll(notice).toBe('安装失败')
  tap('download')
  // One call after two taps: the download that ended in 404 never reached the installer.
  await expect.poll(installed).toHaveLength(1)

  // The app listens only to messages from the frame, and only while the frame shows a page of the bank.
  const { contentWindow: source } = frame
  const data = { action: 'close' }
  // The first message has the right origin but the wrong sender, the second the right sender but a
  // foreign origin, so each is turned away for one reason alone.
  dispatchEvent(new MessageEvent('message', { data, source: window, origin: location.origin }))
  dispatchEvent(new MessageEvent('message', { data, source, origin: 'https://elsewhere.example.com' }))
  expect(stack()).toEqual([link])
  tap('close')
  await expect.poll(stack).toEqual([])
  // The token is part of the frame's address, and no recorded call to the phone may carry it.
  expect(JSON.stringify(phoneCalls)).not.toContain('token-of')
})
