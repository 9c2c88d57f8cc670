import { page } from 'vitest/browser'
import { expect, test, vi } from 'vitest'
import { globalData } from '@/app/globalData'
import { store } from '@/app/storage'
import { moveClock } from '@/platform/clock'
import { openPage } from '@/platform/pages'
import { tabBar } from '@/platform/tabBar'
import { phoneCalls } from '@/platform/browserPhone'
import { holdAnswer, loseAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, question, retry, stack, text } from '../support/openScreen'
import { iPhone } from '../support/openSignedOut'

const feedTab = 'pages/content/contentindex/index'
const articlePage = 'firstPages/content/imageText/imageText'

const field = () => page.getByPlaceholder('说点什么...')
const like = () => button(/^喜欢/)

test('what the dealer does with an article shows in the row that he comes back to', async () => {
  const standin = await openScreen(feedTab)
  // A function, so that the row is looked up afresh after the return from the article.
  const row = () => page.getByRole('article').filter({ hasText: '冬季挂面堆头' }).first()
  await row().getByText('冬季挂面堆头这样摆，单店月销翻一番').click()
  await expect.element(page.getByText('14条评论')).toBeVisible()

  await like().click()
  await expect.element(like()).toHaveTextContent('喜欢 2')
  await field().fill('加微信聊')
  await button('发送').click()
  await expect.poll(notice).toBe('评论中含有不允许的内容')
  // A refused comment stays in the field, so the dealer can change it instead of typing it again.
  await expect.element(field()).toHaveValue('加微信聊')
  await field().fill('学到了')
  loseAnswer(standin, '/content/insertcomments')
  await button('发送').click()
  await expect.poll(notice).toBe('请求超时')
  // The server has saved the comment, though its answer got lost. This tap finds the comment and sends nothing.
  await button('发送').click()
  await expect.element(page.getByText('15条评论')).toBeVisible()
  await expect.element(field()).toHaveValue('')
  // The two requests are the refused comment and the one whose answer got lost. A third would mean
  // that the comment had been posted twice.
  expect(standin.asked('/content/insertcomments')).toHaveLength(2)
  const [, sent] = standin.asked('/content/insertcomments')
  // The count sent along is the one before this comment, 14, while the page shows 15 afterwards.
  expect(sent.body).toMatchObject({ comment: '学到了', toUserId: '13600000001', commentsCounts: 14 })

  await button('返回').click()
  // The row in the list takes over the article's new counts, 2 likes and 15 comments, along with
  // the name of the dealer who liked it.
  await expect.element(row().getByRole('button', { name: '喜欢' })).toHaveTextContent('2')
  await expect.element(row().getByRole('button', { name: '评论' })).toHaveTextContent('15')
  await expect.element(row().getByText('王裕丰，王五粮油')).toBeVisible()
})

test('a like whose answer comes after the return shows in the row, and no tap there takes it back', async () => {
  const standin = await openScreen(feedTab)
  const row = () => page.getByRole('article').filter({ hasText: '冬季挂面堆头' }).first()
  await row().getByText('冬季挂面堆头这样摆，单店月销翻一番').click()
  await expect.element(like()).toHaveTextContent('喜欢 1')
  // Set before the tap, so that the like is still on its way when the dealer goes back to the
  // list.
  const arrive = holdAnswer(standin, '/content/insertlike')
  await like().click()
  await button('返回').click()
  const heart = row().getByRole('button', { name: '喜欢' })
  // A tap while the like is under way must be ignored. Taken as a second like it would undo the
  // first, and the count would end at 1 instead of 2.
  await heart.click()
  arrive()
  await expect.element(heart).toHaveTextContent('2')
  await expect.element(heart).toHaveAttribute('aria-pressed', 'true')
  await expect.element(row().getByText('王裕丰，王五粮油')).toBeVisible()
  expect(standin.asked('/content/insertlike')).toHaveLength(1)
})

test('a like that got lost is taken back, and a deletion that fails gives the count back', async () => {
  const standin = await openScreen(articlePage, { contentid: 'content-2' })
  standin.fail('/content/insertlike', { network: true, times: 1 })
  await like().click()
  // The count is 1 before the tap as well as after the failure. Without waiting for the request,
  // the next checks could pass before anything had happened.
  await expect.poll(() => standin.asked('/content/insertlike').length).toBe(1)
  await expect.element(like()).toHaveTextContent('喜欢 1')
  await expect.element(like()).toHaveAttribute('aria-pressed', 'false')

  // The first tap on a comment begins a reply to it, the second tap ends this reply.
  const comment = button(/丰收粮行 我们县城/)
  await comment.click()
  await expect.element(page.getByPlaceholder('回复 丰收粮行:')).toHaveFocus()
  await comment.click()
  // The field is found by its usual placeholder, which also shows that the reply has ended.
  await field().fill('写错了')
  await button('发送').click()
  const own = button(/写错了/)
  await expect.element(own).toBeVisible()
  standin.fail('/content/delComments', { network: true, times: 1 })
  // The pointer goes down and is never lifted, which is a long press on the dealer's own comment
  // and opens the dialog with the delete button.
  own.element().dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, isPrimary: true }))
  await button('删除', page.getByRole('dialog').filter({ hasText: '写错了' })).click()
  await expect.poll(notice).toBe('请求超时')
  // The deletion never reached the server, so the comment counts again: 14 and the own one make
  // 15.
  await expect.element(page.getByText('15条评论')).toBeVisible()
  loseAnswer(standin, '/content/delComments')
  own.element().dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, isPrimary: true }))
  await button('删除').click()
  // This time the server did delete the comment and only the answer got lost. The dealer must hear
  // of success, and the count falls to 14.
  await expect.poll(notice).toBe('删除成功')
  await expect.element(page.getByText('14条评论')).toBeVisible()
})

test('a report goes out only once it is confirmed', async () => {
  const { asked } = await openScreen(articlePage, { contentid: 'content-2' }, { phone: iPhone })
  await button('举报').click()
  await expect.poll(question).toBe('确定要举报该内容吗？')
  // The tap lands on the layer around the question. That closes it like a refusal, and no report
  // may go out.
  await page.getByRole('alertdialog').element().parentElement!.click()
  expect(question()).toBeUndefined()
  expect(asked('/content/reportContent')).toEqual([])
  await button('举报').click()
  await button('确定').click()
  await expect.poll(notice).toBe('举报成功，平台会在24小时内处理。')
  expect(asked('/content/reportContent')).toHaveLength(1)
})

test('who has answered a survey without hearing so can go on', async () => {
  const path = '/investigate/addQuestionAnswer'
  const standin = await openScreen('pages/user/user')
  const answer = async () => {
    await openPage('secondPages/contentTogether/joinTogether', { id: 'survey-1', title: '大调查' })
    await page.getByText('挂面', { exact: true }).click()
    await page.getByText('口味', { exact: true }).click()
    await button('提交').click()
  }
  loseAnswer(standin, path)
  // The look at the server's record fails too, so after the lost answer the app cannot know that
  // the survey was saved, and has to speak of a failure.
  standin.fail('/investigate/getUserQuestionAndOptionByUserId', { network: true, times: 1 })
  await answer()
  await expect.poll(notice).toBe('提交失败')
  await button('提交').click()
  // The second try meets the answers that the server already has. The dealer is told so, and after
  // a short while the page closes by itself instead of holding him there.
  await expect.poll(notice).toBe('您已经参与过此调研')
  moveClock(1500)
  await expect.poll(stack).toEqual([])

  // Makes the survey unanswered again for the second round, in which the first request does not
  // reach the server at all.
  standin.world.surveys[0].answerFlag = false
  standin.world.surveys[0].answers = undefined
  standin.fail(path, { network: true, times: 1 })
  await answer()
  await expect.poll(notice).toBe('提交失败')
  loseAnswer(standin, path)
  await button('提交').click()
  // Here the record can be read after the lost answer, so the same try ends in success.
  await expect.poll(notice).toBe('提交成功')
})

test('a notice keeps the dealer until the server has his signature', async () => {
  const standin = await openScreen(articlePage, { contentid: 1002 })
  await button('确认').click()
  await expect.poll(notice).toBe('您还没有签字！')
  await button('返回').click()
  await expect.poll(question).toBe('您还没有签字或确认，签字或确认后方可进行其他操作')
  await button('确认', page.getByRole('alertdialog')).click()

  const pad = page.getByRole('img', { name: '签字' }).element() as HTMLCanvasElement
  // The browser knows no active pointer behind events made by hand, and would throw when asked to
  // capture one. Both methods are replaced, so that the pad takes the strokes as those of a
  // captured pointer.
  vi.spyOn(pad, 'setPointerCapture').mockReturnValue()
  vi.spyOn(pad, 'hasPointerCapture').mockReturnValue(true)
  const { left, top } = pad.getBoundingClientRect()
  const draw = (type: string, step: number) =>
    pad.dispatchEvent(
      new PointerEvent(type, { isPrimary: true, clientX: left + step, clientY: top + step, bubbles: true }),
    )
  // One stroke, from 20 to 80 pixels in from the corner, is enough to count as a signature.
  draw('pointerdown', 20)
  draw('pointermove', 80)

  standin.fail('/content/notice/sign', { code: 1, times: 1 })
  await button('确认').click()
  await expect.poll(notice).toBe('保存失败')
  // The signature outlives the failed saving: the second tap sends it without a new stroke.
  await button('确认').click()
  await expect.poll(notice).toBe('保存成功')
  // The first request is the one that failed, so the second is looked at. The page was opened with
  // the number 1002, which is sent as text.
  const [, sent] = standin.asked('/content/notice/sign')
  expect(sent.body).toMatchObject({
    ...{ contentsId: '1002', file: { type: 'image/png' } },
    ...{ customerPk: 'pk-0881230300', signTel: '13912345678' },
  })
  await button('返回').click()
  // The same arrow that raised the question before now leaves the notice.
  await expect.poll(stack).toEqual([])
})

test('each chip has its own list, a search holds for the next ones, and a draft outlives them', async () => {
  const standin = await openScreen(feedTab)
  await button('反馈').click()
  await page.getByPlaceholder(/就在这里输入/).fill('多些小包装')
  await button('政策').click()
  await expect.element(page.getByText('12月份政策解读')).toBeVisible()
  await page.getByPlaceholder('搜你想搜').fill('11月')
  await button('搜索').click()
  await expect.poll(() => tabBar.isHidden).toBe(false)
  // The search narrows the list to November, so the December entry has to disappear.
  await expect.poll(text).not.toContain('12月份政策解读')
  await expect.element(page.getByText('11月份政策解读')).toBeVisible()

  standin.fail('/content/show/contents', { network: true, times: 1 })
  await button('推荐').click()
  await retry()
  await expect.element(page.getByText('精彩内容正在马不停蹄的赶来~')).toBeVisible()
  // The chip has changed but the search word has not: the request for the new list still carries
  // it. That is why the list above is empty until the search is cleared.
  expect(standin.asked('/content/show/contents').pop()!.query).toMatchObject({ tag: '1', contentTag: '11月' })
  await button('清空').click()
  await expect.element(page.getByText('乡镇市场怎么跑？老经销商的三个办法').first()).toBeVisible()
  await button('反馈').click()
  // The draft was typed before three changes of chip and a search, and is still there.
  await expect.element(page.getByPlaceholder(/就在这里输入/)).toHaveValue('多些小包装')
})

test('a shared item names nobody by his phone, and a notice is not shared', async () => {
  await openScreen(feedTab)
  const share = (title: string) =>
    page.getByRole('article').filter({ hasText: title }).first().getByRole('button', { name: '分享' })
  await share('关于新春价格政策').click()
  await expect.poll(notice).toBe('公告暂不支持分享')
  await share('乡镇市场怎么跑').click()
  await expect.poll(() => phoneCalls.filter(({ name }) => name === 'shareLink').length).toBe(1)
  const [{ args }] = phoneCalls.filter(({ name }) => name === 'shareLink')
  const { url } = args[0] as { url: string }
  // The item travels in the link as encoded JSON, between `videoInfo=` and the next `&`.
  const [, route] = url.split('videoInfo=')
  expect(JSON.parse(decodeURIComponent(route.split('&')[0]))).toMatchObject({ id: 'content-1' })
  // Looks at the whole link, not just the decoded item, for the beginning of the authors' phone
  // numbers and for the fields that name people.
  expect(url).not.toMatch(/1360000|userId|praisePeople/)
})

test('the test account of the app stores blocks an author, and what is left fills the screen', async () => {
  const standin = await openScreen(feedTab)
  // The block button is tried with both conditions met: the dealer's code is the test code, and
  // the phone is an iPhone.
  Object.assign(globalData, { testCode: globalData.dealerUser.code, phoneModel: 'iPhone' })
  const asked = () => standin.asked('/content/show/contents').map(({ query }) => query.pageNo)
  await page.getByText('冬季挂面堆头这样摆，单店月销翻一番').first().click()
  await button('屏蔽').click()
  await button('确定', page.getByRole('alertdialog')).click()
  await expect.poll(text).toContain('乡镇市场怎么跑')
  expect(text()).not.toContain('鸿运商行2026')
  // The blocked author's items leave the list at once, without loading the first page again.
  expect(asked()).toEqual(['1'])

  store.set('shieldingId', '13600000001,maker')
  await button('推荐').click()
  // With two authors blocked, the first page leaves too few items to fill the screen, so the
  // second page is asked for without any scrolling.
  await expect.poll(asked).toEqual(['1', '1', '2'])
})
