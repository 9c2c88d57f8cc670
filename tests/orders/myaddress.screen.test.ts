/*
 * Opens the address page twice over the home page and watches its selectedAddress callback: the
 * back arrow must pass nothing, and a tap on a row must pass that address object.
 */
import { sampleWorld } from '@standin/world'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openPage, topPage } from '@/platform/pages'
import { homePage } from '@/settings/pages'
import { startApp } from '../support/startApp'

const path = () => topPage.value?.route.path

test('the chosen address goes back whole, and the back arrow chooses none', async () => {
  await startApp({ world: { ...sampleWorld(), notice: undefined } })
  // The second entry has no name or phone number, and has & and # in its text. It comes back equal
  // only if opening the page keeps such characters.
  const addressInfo = [
    { name: '王裕丰', tel: '13912345678', address: '粮食市场12号', pk: 'a-1' },
    { address: '正定门市部 & 仓库#2', pk: 'a-2' },
  ]
  const chosen: unknown[] = []
  const open = () =>
    openPage(
      'pages/order/myaddress/myaddress',
      { addressInfo },
      { selectedAddress: (one: unknown) => chosen.push(one) },
    )
  await open()
  await page.getByRole('button', { name: '返回' }).click()
  await expect.poll(path).toBe(homePage)
  await open()
  await page.getByRole('button', { name: '正定门市部' }).click()
  await expect.poll(path).toBe(homePage)
  expect(chosen).toEqual([addressInfo[1]])
})
