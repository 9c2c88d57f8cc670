/*
 * Serves the app already built in `dist` and opens it once in Chromium, to see that the home tab
 * appears and the page reports no error. It builds nothing itself, so a build must come first.
 */
import { existsSync } from 'node:fs'
import { chromium } from 'playwright'
import { preview } from 'vite'
import { expect, test } from 'vitest'
import { chromiumOptions } from '../support/chromium'

test('the built app starts with the home tab, without an error', async () => {
  if (!existsSync('dist/index.html')) throw new Error('There is no built app yet: run "npm run build" first.')

  // Port 0 takes any free port, so the address is read from `resolvedUrls` afterwards.
  const server = await preview({ logLevel: 'warn', preview: { port: 0, host: '127.0.0.1' } })
  const browser = await chromium.launch(await chromiumOptions())
  try {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 }, hasTouch: true })
    const faults: string[] = []
    // The browser reports failed requests there too.
    page.on('console', (message) => {
      if (message.type() === 'error') faults.push(`${message.text()} ${message.location().url}`)
    })
    page.on('pageerror', (error) => faults.push(String(error)))
    // The listeners are set before this, to catch errors from the very start. Waiting for a quiet
    // network lets late scripts report theirs too.
    await page.goto(server.resolvedUrls!.local[0], { waitUntil: 'networkidle' })

    await page.getByRole('heading', { name: '青麦湾ruva' }).waitFor()
    const tabs = await page.getByRole('navigation').getByRole('button').allTextContents()
    // Beside their names stand the numbers of unread messages.
    expect(tabs.join(' ').match(/[^\d\s]+/g)).toEqual(['首页', '消息', '家人', '购物车', '我的'])
    expect(faults).toEqual([])
  } finally {
    await browser.close()
    await server.close()
  }
})
