/*
 * Makes the server address absolute, as for real servers, and installs the shell without a
 * messaging client. The chat page must then offer a retry instead of showing the sample salesman.
 */
import { expect, test } from 'vitest'
import { installShell } from '@/app/shell'
import { settings } from '@/settings'
import { openScreen, retryButton, text } from '../support/openScreen'

test('without a messaging client nobody made up writes to the dealers of real servers', async () => {
  await openScreen(
    'pages/tabMessage/chatindex/chatindex',
    {},
    {
      adjust: (world) => (world.threads = []),
      before() {
        settings.reqUrl = location.origin + settings.reqUrl
        installShell()
      },
    },
  )
  await expect.element(retryButton()).toBeVisible()
  expect(text()).not.toContain('李业务')
})
