/*
 * Runs the app against a scripted phone and checks what it asks of it: system settings, messages,
 * the badge and the sibling app. `phoneCalls` records what reached the phone, and `emitPhone`
 * plays the app going to the background and coming back. Much of the work hangs on that hide and
 * show, since lost requests are repeated there. Scripted answers are in place before the step that
 * needs them.
 */
import { page } from 'vitest/browser'
import { expect, test, vi } from 'vitest'
import { globalData, isSignedIn } from '@/app/globalData'
import { connect, countUnread, messages } from '@/app/messages'
import { endSession } from '@/app/session'
import { protectedStore } from '@/app/storage'
import { openWenque } from '@/app/wenque'
import { emitPhone, phoneCalls, scriptPhone } from '@/platform/browserPhone'
import { installMessaging, type MessagingClient } from '@/platform/messaging'
import { SampleMessaging } from '@/platform/sampleMessaging'
import { settings } from '@/settings'
import { startApp } from '../support/startApp'

const called = (name: string) => phoneCalls.filter((call) => call.name === name).map(({ args }) => args)

/**
 * The salesman has no conversation key yet. It is filled in from the conversation with the same
 * username, which gives 'k1' below.
 */
const identity = {
  userInfo: { username: '13912345678', password: '13912345678', nickname: '王裕丰' },
  salesman: { key: '', username: '60021', nickName: '李业务', type: 3 },
}

test('a phone without notifications is offered the system settings', async () => {
  await startApp({ phone: { mayNotify: async () => false } })
  await expect.element(page.getByRole('alertdialog', { name: '通知权限开启提醒' })).toBeVisible()
  await page.getByRole('button', { name: '去设置' }).click()
  await expect.poll(() => called('openAndroidSettings')).toHaveLength(1)
})

test('unread messages are counted with the stored identity; a failed count is repeated', async () => {
  // The first request for conversations fails and the later ones give 2 + 3 = 5 unread messages.
  const client = Object.assign(new SampleMessaging(), {
    config: vi.fn(),
    getConversation: vi
      .fn<MessagingClient['getConversation']>()
      .mockRejectedValueOnce(new Error('offline'))
      .mockResolvedValue([
        { key: 'k1', type: 3, username: '60021', nickName: '李业务', unread_msg_count: 2, msg_text: '' },
        { key: 'k2', type: 4, gid: 'g', nickName: '群', unread_msg_count: 3, msg_text: '' },
      ]),
    loginOut: vi.fn(),
  })
  await startApp({
    adjust: (world) => (world.threads = []),
    before: async () => {
      // Client and identity have to be there before the app starts, as it connects by itself and
      // signs in with what is stored.
      installMessaging(client)
      await protectedStore.set('jjimInfo', identity)
    },
  })
  await expect.poll(() => client.getConversation.mock.calls.length).toBe(1)
  // A failed count leaves the client signed in. Coming back to the app starts the next attempt,
  // and the sign-out follows once the count has succeeded.
  expect(client.loginOut).not.toHaveBeenCalled()
  emitPhone('hide')
  emitPhone('show')
  await expect.poll(() => countUnread()).toBe(5)
  expect(client.config).toHaveBeenLastCalledWith('13912345678', '13912345678', '王裕丰')
  expect(globalData.salesmanChat.key).toBe('k1')
  expect(client.loginOut).toHaveBeenCalledOnce()

  globalData.dealerUser = { code: '0881' }
  // The dealer signs out while the app waits for his conversations.
  const { conversations } = messages
  // The conversations arrive after the session has ended. Storing them then would show one
  // dealer's messages and salesman to whoever signs in next.
  client.getConversation.mockImplementationOnce(async () => {
    endSession()
    return conversations
  })
  await connect(() => () => {})
  expect([countUnread(), messages.conversations, globalData.salesmanChat, globalData.dealerUser]).toEqual([
    0,
    [],
    {},
    {},
  ])
})

test('the badge is cleared at the next hide after a push, and asked for again when the request got lost', async () => {
  const standin = await startApp({
    // The first request is lost on the network, the next ones get through.
    before: ({ fail }) => fail('/getui/msg/delbadge', { network: true, times: 1 }),
  })
  await expect.poll(isSignedIn).toBe(true)
  Object.assign(globalData, { wasPushTapped: true, pushAlias: '13912345678' })
  const leave = () => {
    emitPhone('hide')
    emitPhone('show')
  }
  // Hiding sends the request, but the mark of the tapped push stays because no answer came.
  emitPhone('hide')
  expect(globalData.isHomeOutdated).toBe(true)
  await expect.poll(() => standin.asked('/getui/msg/delbadge')).toHaveLength(1)
  emitPhone('show')
  // Lets the failure reach the app before the next hide, which may then ask again.
  await new Promise((done) => setTimeout(done))
  leave()
  await expect.poll(() => globalData.wasPushTapped).toBe(false)
  // With the mark cleared, another hide asks for nothing, so two requests remain in total.
  leave()
  expect(standin.asked('/getui/msg/delbadge').map(({ body }) => body)).toEqual(
    Array(2).fill({ alias: '13912345678' }),
  )
})

test('the sibling app is opened, or installed when its package is the right one', async () => {
  const digest = 'ABC1'
  // The phone can't open the sibling app, so the app goes on to its package. The digests 'ABC1'
  // and 'abc1' differ in case alone and count as equal.
  await startApp({ phone: { openUrl: async () => false, fileDigest: async () => digest } })
  settings.appUrl = settings.defaultImg
  settings.appDigest = 'abc1'
  await openWenque()
  expect(called('installPackage')).toHaveLength(1)

  // With a digest that doesn't match, the count of installations stays at one and the user is told
  // that the package is damaged.
  settings.appDigest = 'other'
  await openWenque()
  expect(called('installPackage')).toHaveLength(1)
  await expect.element(page.getByText('安装包格式损坏，请重新下载安装！')).toBeVisible()
  await page.getByRole('button', { name: '取消' }).click()

  // Without a digest nothing can be compared, so the package isn't installed from here and its
  // address is handed to the phone. The script accepts https addresses and turns down the rest.
  Object.assign(settings, { appDigest: '', appUrl: 'https://example.com/wenque.apk' })
  scriptPhone({ openUrl: async (url) => url.startsWith('https:') })
  await openWenque()
  expect(called('openUrl').pop()).toEqual(['https://example.com/wenque.apk'])
})
