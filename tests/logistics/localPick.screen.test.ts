/*
 * Runs the pick-up page, which lives in an iframe, from its address to its closing. Buttons inside
 * the frame reach the app around it, which opens the mini program or leaves the page.
 */
import { expect, test } from 'vitest'
import { phoneCalls } from '@/platform/browserPhone'
import { openScreen, stack } from '../support/openScreen'

const path = 'secondPages/localPick/localPick'

test('the pick-up page is signed in, opens its mini program and closes itself', async () => {
  await openScreen(path, {}, { dealer: { vjob: '', staffUser: '139&1' } })
  const frame = () => document.querySelector('iframe')!
  await expect.poll(() => frame()?.contentDocument?.getElementById('close')).toBeTruthy()
  // The & of the phone must arrive as %26, or the 1 behind it would start another parameter.
  expect(frame().src).toMatch(
    /\/atmh5\/#\/\?customerCode=0881230300&pkCustomer=pk-0881230300&phone=139%261&vjob=&v=\d+$/,
  )

  const tap = (id: string) => frame().contentDocument!.getElementById(id)!.click()
  const opened = () => phoneCalls.filter(({ name }) => name === 'openMiniProgram').map(({ args }) => args[0])
  tap('open')
  const params = encodeURIComponent('{"code":"DD100004"}')
  await expect
    .poll(opened)
    .toMatchObject([{ path: `pages/login/login?pageType=11&param=${params}`, version: 'trial' }])
  tap('close')
  await expect.poll(stack).toEqual([])
  // The frame's address holds pkCustomer, but no recorded phone call may carry it.
  expect(JSON.stringify(phoneCalls)).not.toContain('pkCustomer')
})
