/*
 * Runs the messages tab and the chat page in a browser, against a simulated server, phone, clock
 * and messaging service. A test opens the list, taps into a chat, sends something and moves the
 * clock by 1500 ms, which brings the salesman's answer. The outcome is read from the page's text,
 * the rows of the list and the mark on the tab bar. Screens change asynchronously, so expectations
 * poll where a change is still on its way.
 */
import { page } from 'vitest/browser'
import { expect, test, vi } from 'vitest'
import { globalData } from '@/app/globalData'
import { countUnread, messages } from '@/app/messages'
import { signOut } from '@/app/session'
import { scriptPhone } from '@/platform/browserPhone'
import { moveClock } from '@/platform/clock'
import { jjim } from '@/platform/messaging'
import { closePage, openPage, replacePage, switchTab } from '@/platform/pages'
import { tabBar } from '@/platform/tabBar'
import { button, notice, openScreen, stack, tapIn, text } from '../support/openScreen'
import { screen } from '../support/startApp'

const list = 'pages/tabMessage/chatindex/chatindex'
const chat = 'pages/tabMessage/chatpage/chatpage'
const field = page.getByLabelText('消息', { exact: true })
const tap = (name: string | RegExp) => tapIn(() => screen().element(), name)
/**
 * Looked up anew at each call, because a successful retry removes its button: after the first
 * click, index 0 is the next part that failed.
 */
const again = () =>
  [...screen().element().querySelectorAll('button')].filter((one) => /加载失败/.test(one.textContent!))
/**
 * Whitespace goes, so a row reads as name, unread count, last text and time in one string, such as
 * `李业务1收到，马上给您安排` and then the time. With nothing unread, the text follows the name directly.
 */
const rows = () =>
  [...screen().element().querySelectorAll('.message-row')].map((row) => row.textContent!.replace(/\s+/g, ''))
const badge = () => tabBar.marks[1] ?? ''

/** Opens the messages tab without messages of the maker, and waits until the salesman and the chats are known. */
async function openList(before = () => {}) {
  // Without threads the badge counts unread chat messages alone: 3 at first, 2 of them from the
  // salesman, unless `before` changes what the service answers.
  const standin = await openScreen(list, {}, { adjust: (world) => (world.threads = []), before })
  await expect.poll(() => globalData.hasSalesmanChat && rows().length).toBeTruthy()
  return standin
}

async function say(words: string) {
  await field.fill(words)
  await tap('发送')
}

test('what the salesman answers shows in the chat, in the list and in the badge', async () => {
  const { asked } = await openList()
  await expect.poll(badge).toBe('3')
  await tap(/^李业务/)
  await expect.poll(text).toContain('订单详情单号：DD100001重量(吨)：32.5')
  for (const shown of ['打卡任务', '总结.excel', '王总，新品到货了']) expect(text()).toContain(shown)
  expect(text()).not.toContain('备注')
  await expect.poll(badge).toBe('1')

  await say('明天能送货吗')
  await expect.poll(text).toContain('明天能送货吗')
  await expect.element(field).toHaveValue('')
  moveClock(1500)
  await expect.poll(text).toContain('收到，马上给您安排')
  expect(badge()).toBe('1')
  // One request is expected though two texts have passed by now: the salesman's answer is reported
  // to the server, the dealer's own text isn't.
  const copies = () => asked('/dev/my/data/v1/merchant/wechat/messaging/getSingleChat')
  await expect.poll(() => copies().length).toBe(1)
  expect(copies()[0].body).toMatchObject({
    fromId: '60021',
    text: '收到，马上给您安排',
    targetId: '60021',
    type: 3,
  })

  await say('谢谢')
  await expect.poll(text).toContain('谢谢')
  closePage()
  // The dealer's own text becomes the last one without an unread count. The next answer comes
  // after the chat is closed, so it does count: 1 from the other chats and this 1 make 2.
  await expect.poll(() => rows()[0]).toMatch(/^李业务谢谢[\d:]+$/)
  moveClock(1500)
  await expect.poll(() => rows()[0]).toMatch(/^李业务1收到，马上给您安排[\d:]+$/)
  expect(badge()).toBe('2')
})

test('what could not be sent comes back, also to a dealer who has left the chat', async () => {
  await openList()
  await tap(/^李业务/)
  await expect.poll(text).toContain('王总，新品到货了')
  const sendMsg = vi.spyOn(jjim, 'sendMsg').mockRejectedValueOnce(new Error('offline'))
  await say('要二十吨')
  await expect.poll(notice).toBe('发送失败')
  await expect.element(field).toHaveValue('要二十吨')

  let fail = () => {}
  sendMsg.mockImplementationOnce(() => new Promise((_, reject) => (fail = () => reject(new Error('late')))))
  await tap('发送')
  // The call must have begun before the page closes. Until then `fail` is still the empty
  // function, and calling it would leave the promise pending for good.
  await expect.poll(() => sendMsg.mock.calls.length).toBe(2)
  closePage()
  fail()
  await expect.poll(() => Object.values(messages.unsent)).toEqual(['要二十吨'])
  // The chat is closed, so what the salesman writes from now on counts as unread.
  expect(badge()).toBe('1')
  await jjim.sendMsg('60021', '', '在吗')
  moveClock(1500)
  await expect.poll(badge).toBe('2')
  await tap(/^李业务/)
  await expect.element(field).toHaveValue('要二十吨')

  // A text that the dealer hasn't sent yet also comes back after another chat has taken the place of this one.
  await replacePage(chat, { info: { type: 4, gid: '7', name: '经销商群' } })
  // The kept text belongs to one chat, so the group's field starts empty.
  await expect.element(field).toHaveValue('')
  closePage()
  await tap(/^李业务/)
  await expect.element(field).toHaveValue('要二十吨')

  await field.fill('')
  scriptPhone({ choosePictures: async () => [1, 2, 3].map(() => new Blob(['picture'])) })
  vi.spyOn(jjim, 'sendPic').mockRejectedValueOnce(new Error('offline'))
  await button('更多').click()
  await button('相册').click()
  await button('照片').click()
  await expect.poll(notice).toBe('发送失败')
  expect(button('查看图片').elements()).toHaveLength(3)
  expect(button('打卡').elements()).toHaveLength(0)
})

test('a chat comes back once the service has ended its session, and each message counts once', async () => {
  await openList()
  await expect.poll(badge).toBe('3')
  // The messaging service ends the session, as it does when the dealer signs in on another phone.
  await jjim.loginOut()
  await tap(/^李业务/)
  await expect.poll(() => again().length).toBe(1)
  again()[0].click()
  await expect.poll(text).toContain('王总，新品到货了')
  await jjim.loginOut()
  // The session has ended a second time, now with the chat open. The first attempt fails but keeps
  // the text in the field, so the second tap needs no new input.
  await say('在吗')
  await expect.poll(notice).toBe('发送失败')
  await tap('发送')
  await expect.poll(text).toContain('在吗')
  closePage()
  await expect.poll(badge).toBe('1')
  // The one answer raises the badge from 1 to 2. A listener added again with each new session
  // would count it more than once.
  moveClock(1500)
  await expect.poll(badge).toBe('2')
})

test('a word that the keyboard still offers to change is sent too', async () => {
  await openList()
  await tap(/^李业务/)
  await expect.element(field).toBeVisible()
  const input = field.element() as HTMLInputElement
  // No `compositionend` follows. Vue's `v-model` on a text field ignores input while a composition
  // runs, so a page that relied on it alone would miss the word.
  input.dispatchEvent(new CompositionEvent('compositionstart'))
  input.value = 'OK'
  input.dispatchEvent(new InputEvent('input', { bubbles: true }))
  await tap('发送')
  await expect.poll(text).toContain('OK')
})

test('a first message, sent from a goods item, begins one conversation', async () => {
  await openList(() => {
    // With no conversations and no history, the one row comes from the salesman's data, not from
    // the messaging service.
    vi.spyOn(jjim, 'getConversation').mockResolvedValue('')
    vi.spyOn(jjim, 'getMsgs').mockImplementation(async () => [])
  })
  expect(rows()).toHaveLength(1)
  const messageGoods = { type: 'goods', name: '荞麦挂面', materialSpec: '1kg×10', price: '¥45.00/箱' }
  await openPage(chat, { info: globalData.salesmanChat, messageGoods })
  await expect.poll(text).toContain('名称：荞麦挂面规格：1kg×10价格：¥45.00/箱')
  moveClock(1500)
  await expect.poll(text).toContain('收到，马上给您安排')
  closePage()
  await expect.poll(rows).toEqual([expect.stringMatching(/^李业务收到，马上给您安排[\d:]+$/)])
  expect(badge()).toBe('')
})

test('a long chat stays at its end while it grows, and where the dealer reads once he has scrolled up', async () => {
  await openList()
  const [first] = await jjim.getMsgs('60021', 3)
  const history = Array.from({ length: 100 }, (_, at) => ({
    ...first,
    msg_id: `old-${at}`,
    ctime_ms: at,
    content: { ...first.content, msg_body: { text: `第${at}条` } },
  }))
  vi.spyOn(jjim, 'getMsgs').mockResolvedValue(history)
  await tap(/^李业务/)
  const area = () => screen().element().querySelector('.column .scroll-area')!
  // `scrollTop` may be a fraction while the other two are whole numbers, hence the tolerance of 2
  // pixels.
  const isAtEnd = () => area().scrollHeight - area().clientHeight - area().scrollTop < 2
  await expect.poll(() => text().includes('第99条') && isAtEnd()).toBe(true)
  await say('在吗')
  await expect.poll(() => text().includes('在吗') && isAtEnd()).toBe(true)

  const place = () => page.getByText('第41条').element().getBoundingClientRect().top
  area().scrollTop = 100
  await expect.poll(text).toContain('第0条')
  // Measured once the oldest message is on the page, because messages put in above could
  // themselves move 第41条.
  const before = place()
  moveClock(1500)
  await expect.poll(text).toContain('收到，马上给您安排')
  expect(place()).toBe(before)
  expect(isAtEnd()).toBe(false)
})

test('the list says what could not be read, and reads it again', async () => {
  await openScreen(
    list,
    {},
    {
      before: ({ fail }) => {
        vi.spyOn(jjim, 'getConversation').mockRejectedValue(new Error('offline'))
        fail('/msg/listMsgContent', { network: true, times: 1 })
      },
    },
  )
  await expect.poll(() => again().length).toBe(2)
  expect(text()).not.toContain('暂无消息')
  // `fail` ends by itself after one request, but `mockRejectedValue` lasts until the spy is
  // restored. The first retry then brings the 3 chats, the second 8 more rows, and these add 2 to
  // the chats' 3 in the badge.
  vi.restoreAllMocks()
  again()[0].click()
  await expect.poll(() => rows().length).toBe(3)
  again()[0].click()
  await expect.poll(() => rows().length).toBe(11)
  expect(text()).toContain('上拉加载更多')
  expect(badge()).toBe('5')
})

test('a salesman who could not be asked for is no missing one: he is asked for again', async () => {
  await openScreen(
    list,
    {},
    {
      adjust: (world) => (world.threads = []),
      before: ({ fail }) => fail('/salesman/getSalesmanInformation', { network: true, times: 2 }),
    },
  )
  await expect.poll(() => again().length).toBe(1)
  expect(text()).not.toContain('暂无消息')
  again()[0].click()
  await expect.poll(() => rows().length).toBe(3)
})

test('the next dealer sees nothing of the last one', async () => {
  await openList()
  await tap(/^李业务/)
  await say('明天能送货吗')
  await expect.poll(text).toContain('明天能送货吗')
  await signOut()
  // The answer to the text falls due after signing out and must reach neither the list nor the
  // badge.
  moveClock(1500)
  expect([messages.conversations, countUnread(), badge()]).toEqual([[], 0, ''])
  expect(stack()).toEqual([chat])
  await switchTab(list)
  expect(rows()).toEqual([])
  await expect(jjim.sendMsg('60021', '', '')).rejects.toThrow()
})
