/*
 * Puts a page address into the hash before the app starts and expects that page to open with its
 * query, then changes the hash in the running app and expects the newly named page to take over.
 */
import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { followAddressBar } from '@/app/addressBar'
import { listenToBrowser } from '@/platform/browserPhone'
import { startApp } from '../support/startApp'

test('the address opens a page at the start, and another when it changes', async () => {
  location.hash = '#pages/goods/goodslist/goodslist?keyword=特一粉'
  followAddressBar()
  listenToBrowser()
  await startApp()
  await expect.element(page.getByRole('heading', { name: '青麦湾特一粉' })).toBeVisible()

  location.hash = '#firstPages/my/userinfo/userinfo'
  await expect.element(page.getByRole('heading', { name: '个人信息' })).toBeVisible()
})
