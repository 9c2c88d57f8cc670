import { reward } from '@standin/patrol'
import { sampleWorld, type World } from '@standin/world'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { moveClock } from '@/platform/clock'
import { goBack } from '@/platform/pages'
import { holdAnswer, loseAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, retry, retryButton, tapIn, text } from '../support/openScreen'
import { screen } from '../support/startApp'

const folder = 'secondPages/workcircle'
const circle = `${folder}/circleindex/circleindex`
const feedPath = '/patrol/PatrolHistory'
const grantPath = '/boss/task/saveMedalUser'
const rankPath = '/user/achievementAndMedal'

/**
 * Waiting rewards open a dialog over the circle, so the tests about records take them out first.
 */
const withoutRewards = (world: World) => void (world.rewards = [])
const openCircle = () => openScreen(circle, {}, { adjust: withoutRewards })

/**
 * Looks the card up anew at each call. A refresh can replace or move the elements, so a stored one
 * could be stale.
 */
const card = (number: number) => screen().element().querySelectorAll('article')[number]
const cardText = (number: number) => card(number)?.textContent!.replace(/\s+/g, '')

/** How many medals can be handed over on the page that the dealer sees. */
const offers = () => text().split('颁发').length - 1

/** Pulls the list down far enough to load it again. */
function pull(target: Element = card(0)) {
  // The list must stand at its top, since a pull further down is just scrolling.
  target.closest('.page-scroll')!.scrollTop = 0
  const touch = (type: string, clientY: number) => {
    const finger = new Touch({ identifier: 1, target, clientX: 100, clientY })
    // At touchend no finger is on the screen any more, so it is named in changedTouches alone.
    const touches = type === 'touchend' ? [] : [finger]
    target.dispatchEvent(new TouchEvent(type, { bubbles: true, touches, changedTouches: [finger] }))
  }
  touch('touchstart', 250)
  touch('touchmove', 350)
  touch('touchend', 350)
}

test('the dealer likes a record, answers a comment and finds both again', async () => {
  const standin = await openCircle()
  await expect.poll(() => cardText(1)).toContain('显示更多')
  expect(cardText(1)).toContain('例会上一起说说...全文')
  await page.getByText('... 全文').first().click()
  await expect.poll(() => cardText(1)).toContain('各自的想法')

  await tapIn(() => card(1), '更多操作')
  await tapIn(() => card(1), '^赞 2')
  await expect.poll(() => cardText(1)).toContain('周小宁，欧阳立业，王裕丰')
  // The record was opened to its full text above. The like must not fold it up again.
  expect(cardText(1)).toContain('各自的想法')

  await tapIn(() => card(1), '好的，周六上午')
  const field = page.getByPlaceholder('回复 周小宁:')
  await button('发送').click()
  await expect.poll(notice).toBe('您还没有填写评论')
  standin.fail('/comment', { code: 'code_error', msg: '评论太快了', times: 1 })
  await field.fill('一起去')
  await button('发送').click()
  await expect.poll(notice).toBe('评论太快了')
  // A refused comment stays in the field, so the dealer can send it again without typing.
  await expect.element(field).toHaveValue('一起去')
  await button('发送').click()
  await expect.element(field).not.toBeInTheDocument()
  // The request at 0 was the refused one. This is the second, and it names the writer of the
  // comment that is answered.
  expect(standin.asked('/comment')[1].body).toMatchObject({
    content_id: 2,
    to_user_id: 'salesman-1',
    to_user_name: '周小宁',
  })

  // The dealer begins a reply to a comment and closes the field. His next comment is no reply.
  await tapIn(() => card(1), '好的，周六上午')
  await expect.element(field).toBeVisible()
  await goBack()
  await tapIn(() => card(1), '更多操作')
  await tapIn(() => card(1), '^评论')
  await page.getByPlaceholder('说点什么...').fill('大家辛苦')
  // The answer to the next comment gets lost, so the page can't know whether the server has it.
  loseAnswer(standin, '/comment')
  await button('发送').click()
  await expect.poll(notice).toBe('请求超时')
  await button('发送').click()
  await expect
    .poll(() => standin.asked('/comment')[2]?.body)
    .toMatchObject({ to_user_id: '', to_user_name: '' })

  await tapIn(() => card(1), '显示更多')
  // The text has to end with one 大家辛苦, although 发送 was pressed twice. A comment stored twice would
  // stand between the reply and the end.
  await expect.poll(text).toMatch(/王裕丰回复周小宁：一起去王裕丰：大家辛苦$/)
  expect(text()).toContain('周小宁，欧阳立业，王裕丰')

  // On the record's own page the dealer takes back his like, and leaves before the answer comes. The list changes, too.
  const arrive = holdAnswer(standin, '/delete/giveLike')
  await tapIn(() => card(0), '更多操作')
  await tapIn(() => card(0), '^已赞 3')
  await goBack()
  arrive()
  // The answer came when its page was already closed, and still has to change the record in the
  // list behind.
  await expect.poll(() => cardText(1)).not.toContain('欧阳立业，王裕丰')
})

test('an answer that comes after a refresh still finds its record', async () => {
  const standin = await openCircle()
  await expect.poll(() => cardText(1)).toContain('周小宁，欧阳立业')
  const arrive = holdAnswer(standin, '/giveLike')
  await tapIn(() => card(1), '更多操作')
  await tapIn(() => card(1), '^赞 2')
  // The like must be on its way before the world changes, otherwise the refresh would not overtake
  // it.
  await expect.poll(() => standin.asked('/giveLike')).toHaveLength(1)

  // The refreshed list begins with a new record, and the liked record comes without the like.
  const [first, second] = standin.world.patrols
  second.likers = second.likers.slice(0, 2)
  standin.world.patrols.unshift({ ...first, id: 'new', remark: '刚刚签退' })
  pull()
  await expect.poll(() => cardText(0)).toContain('刚刚签退')
  arrive()
  // The liked record has moved from place 1 to place 2. An answer applied by place would put the
  // name on the record that now stands at 1.
  await expect.poll(() => cardText(2)).toContain('周小宁，欧阳立业，王裕丰')
  expect(cardText(1)).not.toContain('王裕丰')
})

test('a record shows once when a new one has moved it on; a pull on the header brings lost sales too', async () => {
  const standin = await openScreen(
    `${folder}/storecircle/storecircle`,
    { customerId: 'shop-1' },
    { before: ({ fail }) => fail('/sales/countSingle', { network: true, times: 2 }) },
  )
  await expect.poll(() => cardText(0)).toContain('正常签退')
  const cards = () => screen().element().querySelectorAll('article').length
  const before = cards()
  const [first] = standin.world.patrols
  standin.world.patrols.unshift({ ...first, id: 'new', remark: '刚刚签退' })
  // The browser limits this value to the real end of the list.
  screen().element().querySelector('.page-scroll')!.scrollTop = 1e6
  // The new record has pushed the last one of the first page onto the second, where it comes
  // again. Shown once, it leaves 2 × before - 1 cards; the new one itself appears after the pull.
  await expect.poll(cards).toBe(2 * before - 1)
  expect(text()).not.toContain('3.20吨')

  pull(screen().element().querySelector('.sales-header')!)
  await expect.poll(() => cardText(0)).toContain('刚刚签退')
  expect(cards()).toBe(2 * before)
  expect(text()).toContain('上月销售:3.20吨')
})

test('without records there are examples, which nobody else hears of; a failure shows none', async () => {
  const standin = await openScreen(
    circle,
    {},
    {
      // The world has no records at all, and the first request for the feed fails. That failure
      // must offer a retry and not be taken for an empty circle.
      adjust(world) {
        withoutRewards(world)
        world.patrols = []
      },
      before: ({ fail }) => fail(feedPath, { status: 500, times: 1 }),
    },
  )
  await expect.element(retryButton()).toBeVisible()
  expect(text()).not.toContain('例子')
  await retry()
  await expect.poll(text).toMatch(/上月销售:1000.00吨.*这是例子.*已无更多内容/)

  await tapIn(() => card(1), '更多操作')
  await tapIn(() => card(1), '^赞 3')
  await expect.poll(() => cardText(1)).toContain('张三，李四，王五，王裕丰')
  await tapIn(() => card(1), '^王五：加油')
  await page.getByPlaceholder('回复 王五:').fill('好')
  await button('发送').click()
  await expect.poll(() => cardText(1)).toContain('王裕丰回复王五：好')
  // Likes and comments on the examples change the page but send no request.
  expect([...standin.asked('/giveLike'), ...standin.asked('/comment')]).toEqual([])

  // The example records stay if a refresh fails. They go once there is a real record.
  standin.fail(feedPath, { network: true, times: 1 })
  pull()
  await expect.element(retryButton()).toBeVisible()
  expect(text()).toContain('这是例子')
  // One real record is enough to drop the examples, and the sales in the header change to real
  // figures with it.
  standin.world.patrols = sampleWorld().patrols.slice(0, 1)
  await tapIn(() => screen().element(), '加载失败，点此重试')
  await expect.poll(text).toMatch(/上月销售:86.50吨.*周小宁.*已无更多内容/)
  expect(text()).not.toContain('例子')
})

test('the examples for a salesman without records lead to examples', async () => {
  const adjust = (world: World) => {
    withoutRewards(world)
    // The records of salesman-1 alone remain, so choosing 欧阳立业 gives a feed without records.
    world.patrols = world.patrols.filter(({ user_id }) => user_id === 'salesman-1')
  }
  await openScreen(circle, {}, { adjust })
  await button('我的业务员').click()
  await button(/欧阳立业/, page.getByRole('dialog')).click()
  await expect.poll(() => cardText(0)).toContain('例子小店')
  await tapIn(() => card(0), '例子小店')
  await expect.poll(text).toMatch(/吨例子小店↓这是例子↓/)
  await tapIn(() => card(0), '业务员')
  await expect.poll(text).toMatch(/吨业务员↓这是例子↓/)
})

test('the dealer deletes his own comment after a long press, which sends no click on Android', async () => {
  await openCircle()
  const own = () => button(/做得好，继续保持/)
  await expect.element(own()).toBeVisible()
  // No pointerup and no click follow, so the deletion has to come from the time that the finger
  // stays down.
  own()
    .element()
    .dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, isPrimary: true }))
  moveClock(500)
  await button('删除').click()
  await expect.element(own()).not.toBeInTheDocument()
})

test('medals are handed over once, with one message for all; a refusal keeps the dialog open', async () => {
  const standin = await openScreen(
    circle,
    {},
    { adjust: (world) => (world.rewards = [reward(0), reward(1)]) },
  )
  await expect.element(page.getByText('现在已经超过上周销售额，鼓励一下吧！')).toBeVisible()
  // The feed is not asked for while the medals wait in the dialog. It comes once they are handed
  // over, as the end of this test shows.
  expect(standin.asked(feedPath)).toEqual([])

  standin.fail(grantPath, { status: 500, times: 1 })
  await page.getByPlaceholder('给他们留言(可不填)...').fill('再接再厉')
  await button('鼓励一下').click()
  await expect.poll(notice).toBe('请求出错')
  // The message may go out only after the medals have been granted.
  expect(standin.asked('/msg/saveReadMsg')).toEqual([])

  // Only the HTTP status tells whether the medals were handed over. The code in the answer doesn't count.
  standin.fail(grantPath, { code: 'code_error', times: 1 })
  const arrive = holdAnswer(standin, grantPath)
  const encourage = button('鼓励一下').element() as HTMLElement
  // Two direct clicks in a row leave the page no time to disable the button in between. The later
  // count of 2 requests is the failed one plus a single one for both clicks.
  encourage.click()
  encourage.click()
  await vi.waitUntil(() => standin.asked(grantPath).length > 1)
  arrive()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(standin.asked(grantPath)).toHaveLength(2)
  // Both medals go in one request with the same remark, which is the text typed before the
  // failure.
  expect(standin.asked(grantPath)[1].body).toEqual([
    { medal_id: 'medal-1', patrol_id: 'grant-1', user_id: 'salesman-1', remark: '再接再厉' },
    { medal_id: 'medal-2', patrol_id: 'grant-2', user_id: 'salesman-2', remark: '再接再厉' },
  ])
  await expect.poll(() => standin.world.rewards).toEqual([])
  moveClock(500)
  await expect.poll(() => cardText(0)).toContain('周小宁')
})

test('medals that could not be handed over come again, also when the dealer has closed the dialog', async () => {
  // The world keeps its own reward here, so the dialog opens by itself.
  const standin = await openScreen(circle)
  standin.fail(grantPath, { status: 500, times: 1 })
  const arrive = holdAnswer(standin, grantPath)
  await button('鼓励一下').click()
  await button('关闭', page.getByRole('dialog')).click()
  // The dialog is closed when the failure arrives. The dealer is told all the same, and the reward
  // stays on the server to be offered again.
  arrive()
  await expect.poll(notice).toBe('请求出错')
  expect(standin.asked('/msg/saveReadMsg')).toEqual([])
  expect(standin.world.rewards).toHaveLength(1)
})

test('a medal handed over in the history is not offered on the ranking any more, nor one without an answer', async () => {
  const standin = await openScreen(`${folder}/salerank/salerank`)
  await expect.poll(offers).toBe(2)
  await button('历史').click()
  // The title is checked along with the count, because the ranking also has 2 offers and would
  // pass before the history has opened.
  await expect.poll(() => text().startsWith('勋章发放历史') && offers()).toBe(2)
  // On the server another salesman leads by now. His row must not come to the place that the dealer taps next.
  standin.world.medals.reverse()
  await button('颁发', screen()).first().click()
  await expect.poll(offers).toBe(1)
  await expect.element(button('颁发', screen())).toBeEnabled()
  // The rows keep their old order although the server's is reversed, and the offer that is left
  // belongs to the second man.
  expect(text()).toMatch(/周小宁.*欧阳立业.*颁发/)
  // No medal can be handed over while the ranking is loaded again.
  const arrive = holdAnswer(standin, rankPath)
  await goBack()
  // The ranking first shows its old rows with 2 offers. Their buttons stay disabled until the held
  // answer brings the count down to 1.
  await expect.poll(() => text().startsWith('销售排行') && offers()).toBe(2)
  await expect.element(button('颁发', screen()).first()).toBeDisabled()
  arrive()
  await expect.poll(offers).toBe(1)

  await button('历史').click()
  await expect.poll(() => text().startsWith('勋章发放历史') && offers()).toBe(1)
  loseAnswer(standin, grantPath)
  await button('颁发', screen()).click()
  // The answer is lost, but the medal is no longer offered, neither here nor on the ranking after
  // the way back.
  await expect.poll(offers).toBe(0)
  await goBack()
  await expect.poll(() => text().startsWith('销售排行') && offers()).toBe(0)
})

test.each([
  ['the latest medal', 'salerank/salerank', rankPath, undefined],
  ['a medal that the ranking lacks', 'medalhistory/medalhistory', '/user/medal/grant/history', '2025-01-01'],
])(
  '%s is not handed over twice where the line loses the answer and the table',
  async (_, path, table, day) => {
    // Without a day the medal keeps its date. With 2025-01-01 it is too old for the ranking, so
    // the history is the place to find it.
    const adjust = ({ medals: [medal] }: World) => (medal.create_date = day ?? medal.create_date)
    const standin = await openScreen(`${folder}/${path}`, {}, { adjust })
    await expect.poll(offers).toBe(2)
    loseAnswer(standin, grantPath)
    standin.fail(table, { network: true, times: 1 })
    await button('颁发', screen()).first().click()
    await expect.element(retryButton()).toBeVisible()
    // Neither the grant nor the table has answered, so the page doesn't know the outcome and
    // leaves both offers standing.
    expect(offers()).toBe(2)
    // This tap must first find out what became of the medal. The table now loads and shows it as
    // handed over, so the count of grant requests stays at 1.
    await button('颁发', screen()).first().click()
    await expect.poll(offers).toBe(1)
    expect(standin.asked(grantPath)).toHaveLength(1)
  },
)

test('the ranking hears of a medal handed over in the history while another is still out', async () => {
  const standin = await openScreen(`${folder}/salerank/salerank`)
  await expect.poll(offers).toBe(2)
  const arrive = holdAnswer(standin, grantPath)
  await button('颁发', screen()).first().click()
  await expect.poll(() => standin.asked(grantPath)).toHaveLength(1)
  await button('历史').click()
  // The first medal is already gone from the history, although the answer to its request is still
  // held.
  await expect.poll(() => text().startsWith('勋章发放历史') && offers()).toBe(1)
  await button('颁发', screen()).click()
  await expect.poll(offers).toBe(0)
  await goBack()
  // Both medals must be gone here before the first answer arrives. It is let go after this check.
  await expect.poll(() => text().startsWith('销售排行') && offers()).toBe(0)
  arrive()
})

test('the circle shows one salesman until he is removed', async () => {
  const standin = await openCircle()
  // A request without user_id asks for the records of all salesmen.
  const askedFor = () => standin.asked(feedPath).map(({ query }) => query.user_id)
  await expect.poll(() => cardText(0)).toContain('周小宁')

  await button('我的业务员').click()
  await button(/欧阳立业/, page.getByRole('dialog')).click()
  await expect.poll(() => cardText(0)).toContain('欧阳立业')

  async function remove(name: string) {
    const member = button(new RegExp(name), page.getByRole('dialog')).element()
    member.dispatchEvent(new PointerEvent('pointerdown', { isPrimary: true, bubbles: true }))
    moveClock(500)
    await button('确定').click()
  }
  await button('我的业务员').click()
  await remove('何去')
  await expect.poll(notice).toBe('此业务员已被删除')
  // Removing 何去 doesn't touch the salesman whose records are shown, so the feed isn't loaded
  // again.
  expect(askedFor()).toEqual([undefined, 'salesman-2'])
  moveClock(1500)
  await remove('立业')
  await expect.poll(notice).toBe('成功删除业务员')
  // Now the salesman on display is removed. The circle can't stay with him and asks for
  // everybody's records.
  await expect.poll(askedFor).toEqual([undefined, 'salesman-2', undefined])
})

test("a salesman's record keeps its pictures open while its page is read, and shows what changed there", async () => {
  await openCircle()
  await tapIn(() => card(0), '周小宁')
  await expect.poll(text).toContain('上月销售:28.60吨本月销售:31.45吨周小宁')
  await button(/挂面陈列/)
    .first()
    .click()
  await button(/查看详情/).click()
  await expect.poll(() => cardText(0)).toContain('挂面陈列')
  await tapIn(() => card(0), '更多操作')
  await tapIn(() => card(0), '^赞 2')
  await expect.poll(() => cardText(0)).toContain('欧阳立业，王裕丰')
  await goBack()
  // The button belongs to the opened pictures. Finding it after the way back shows that they
  // stayed open, and its text shows the change made by the like.
  await expect
    .poll(() =>
      button(/查看详情/)
        .element()
        .textContent!.replace(/\s+/g, ''),
    )
    .toBe('39')
})

test("a salesman's feed goes back to his first day, also where the server repeats its last page", async () => {
  // Without the first record, the first page of the feed ends in the middle of a day.
  const adjust = ({ patrols }: World) => void patrols.shift()
  const standin = await openScreen(
    `${folder}/personalwork/personalwork`,
    { userId: 'salesman-1' },
    { adjust },
  )
  // The original function is taken out before it is replaced, so the new one can call it without
  // calling itself.
  const { answer } = standin
  standin.answer = (request) => {
    const { url } = request
    // A request for page 7 is answered with page 6, as a server does that repeats its last page
    // instead of sending an empty one.
    return answer(url.includes('page_no=7') ? new Request(url.replace('page_no=7', 'page_no=6')) : request)
  }
  // The first record was already removed by adjust, so this is what the feed should show.
  const own = standin.world.patrols.filter(({ user_id }) => user_id === 'salesman-1')
  const times = () => [...screen().element().querySelectorAll('time')].map((time) => time.textContent)
  await expect
    .poll(() => {
      // Scrolls again at each poll to fetch page after page until the closing line appears.
      screen().element().querySelector('.page-scroll')!.scrollTop = 1e6
      return text()
    })
    .toContain('已无更多内容')
  // The repeated page must add no dates, and a day that is split between two pages must lose none.
  expect(times()).toEqual(own.map(({ date }) => date))
})
