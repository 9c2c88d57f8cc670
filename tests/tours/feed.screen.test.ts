import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { topPage } from '@/platform/pages'
import { diningAreas } from '@standin/tours'
import { holdAnswer, loseAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, retry, stack } from '../support/openScreen'

const feed = 'firstPages/my/industrialTour/tourIndex/tourIndex'
const detail = 'firstPages/my/industrialTour/touristAttractions/touristAttractions'
const booking = 'firstPages/my/industrialTour/setTour/setTour'

const card = (name: string) => page.getByRole('article').filter({ hasText: name })

test('a comment that was not taken stands in the field of its own tour again; one that arrived is not sent twice', async () => {
  const standin = await openScreen(feed)
  const field = page.getByPlaceholder('说点什么...')
  await button(/^评论/, card('挂面工厂')).click()
  await field.fill('想去看看')
  // `times: 1` spends the failure on the first send, so the later ones reach the server.
  standin.fail('/tourism/v1/product/comment', { code: 1, msg: '系统繁忙', times: 1 })
  await button('发送').click()
  await expect.poll(notice).toBe('系统繁忙')

  // The unsent text belongs to the first tour, so the field must be empty here, and sending it
  // empty only brings a notice.
  await button(/^评论/, card('面粉工厂')).click()
  await expect.element(field).toHaveValue('')
  await button('发送').click()
  await expect.poll(notice).toBe('您还没有填写评论')
  await page.getByRole('dialog', { name: '评论' }).element().parentElement!.click()

  await button(/^评论/, card('挂面工厂')).click()
  await expect.element(field).toHaveValue('想去看看')
  loseAnswer(standin, '/tourism/v1/product/comment')
  await button('发送').click()
  await expect.poll(notice).toBe('请求超时,请稍后重试')
  await button(/^评论/, card('挂面工厂')).click()
  // The server has saved the comment, though its answer got lost. The next tap first asks for the server's comments.
  // The answer to this request is held back.
  const arrive = holdAnswer(standin, '/tourism/v1/product/comment')
  await button('发送').click()
  // Until that answer has come, no other comment can be sent: the button shows that it is busy.
  await button(/^评论/, card('面粉工厂')).click()
  await expect.element(button('发送')).toHaveAttribute('aria-busy', 'true')
  arrive()
  await expect.element(card('挂面工厂').getByText('想去看看')).toBeVisible()
  // One comment was tapped through twice since the answer got lost. Had the last tap saved it
  // again, the count would be 8.
  await expect.element(button(/^评论/, card('挂面工厂'))).toHaveTextContent('7')
  expect(standin.world.tours[0].comments_num).toBe(7)
})

test('a poster counts as a share once it is made, and one that fails says so', async () => {
  const standin = await openScreen(feed)
  const share = button(/^分享/, card('面粉工厂'))
  standin.fail('/tourism/v1/product/imgUrl', { code: 0, res: '', times: 1 })
  await share.click()
  await expect.poll(notice).toBe('生成失败，请稍后重试')
  // The failed poster came with code 0, not 1, and still no share may be recorded for it.
  expect(standin.asked('/tourism/v1/product/share')).toEqual([])

  await share.click()
  await expect.element(page.getByRole('dialog', { name: '分享' })).toBeVisible()
  expect(standin.asked('/tourism/v1/product/share').map(({ body }) => body)).toEqual([
    expect.objectContaining({ productCode: 'tour-2', userType: '1', productName: '面粉工厂深度参观' }),
  ])
})

test('who signs up at once waits until the tour is known', async () => {
  const standin = await openScreen(
    detail,
    { productcode: 'tour-1' },
    {
      before: ({ fail }) => fail('/tourism/v1/product/detail', { network: true, times: 2 }),
    },
  )
  // The two failures cover the load on opening and the one that this tap starts. The booking page
  // must not open until a third request has brought the tour.
  await button('我要报名').click()
  await expect.poll(() => standin.asked('/tourism/v1/product/detail').length).toBe(2)
  await expect.poll(stack).toEqual([detail])
  await retry()
  await expect.element(page.getByText('挂面工厂一日游')).toBeVisible()
  await button('我要报名').click()
  await expect.poll(stack).toEqual([detail, booking])
  // Only `productcode` was given to the detail page. The area and the dining areas can come only
  // from the loaded tour.
  const query = { productcode: 'tour-1', islive: 0, areacode: 'area-1', diningarr: diningAreas }
  expect(topPage.value!.query).toEqual(query)
})
