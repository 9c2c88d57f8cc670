/*
 * Checks that pages opened before the sign-in is complete still get their data. Both tests hold
 * back the answer to the sign-in request, look at the page that is already open, then release the
 * answer and wait for the contents. The first test also makes the link itself, by sharing an item
 * from the feed, and starts the app anew with it.
 */
import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { phoneCalls } from '@/platform/browserPhone'
import { switchTab } from '@/platform/pages'
import { loginPath } from '@/features/signin/login'
import { holdAnswer } from '../support/holdAnswer'
import { openScreen, stack, text } from '../support/openScreen'
import { startApp } from '../support/startApp'

const feedTab = 'pages/content/contentindex/index'

test.each([
  ['乡镇市场怎么跑', 'firstPages/content/videoinfo/videoinfo', '次播放'],
  ['冬季挂面堆头', 'firstPages/content/imageText/imageText', '14条评论'],
  ['新品荞麦面上市', 'firstPages/content/contentinfo/contentinfo', '2条评论'],
])('%s: what one dealer shares starts the app of another', async (title, path, shown) => {
  await openScreen(
    feedTab,
    {},
    {
      // The characters %, & and # have a meaning of their own in a URL. A link that carried them
      // without escaping would be cut short or could not be decoded.
      adjust: ({ content }) => content.items.forEach((item) => (item.contentTotal += '？50%&#1')),
    },
  )
  const row = page.getByRole('article').filter({ hasText: title }).first()
  await row.getByRole('button', { name: '分享' }).click()
  const shared = () => phoneCalls.filter(({ name }) => name === 'shareLink')
  await expect.poll(() => shared().length).toBe(1)
  const { url } = shared()[0].args[0] as { url: string }

  let signIn = () => {}
  await startApp({
    adjust: (world) => (world.notice = undefined),
    before: (standin) => (signIn = holdAnswer(standin, loginPath)),
    phone: { takeLaunchArguments: async () => url },
  })
  await expect.poll(stack).toEqual([path])
  signIn()
  await expect.poll(text).toContain(shown)
})

test('who opens the feed while he is being signed in finds its items and chips', async () => {
  let signIn = () => {}
  const standin = await startApp({
    adjust: (world) => (world.notice = undefined),
    before: (server) => (signIn = holdAnswer(server, loginPath)),
  })
  switchTab(feedTab)
  await expect.poll(text).toContain('推荐')
  signIn()
  await expect.poll(text).toContain('乡镇市场怎么跑')
  await expect.poll(text).toContain('政策')
  // A list with one entry proves two things: nothing was asked before the dealer was known, and
  // nothing was asked twice.
  expect(standin.asked('/content/show/contents').map(({ query }) => query.userId)).toEqual(['13912345678'])
})
