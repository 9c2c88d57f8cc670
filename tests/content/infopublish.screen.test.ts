import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { moveClock } from '@/platform/clock'
import { goBack, openPage } from '@/platform/pages'
import { loseAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, stack, text } from '../support/openScreen'
import { iPhone } from '../support/openSignedOut'

const path = 'firstPages/content/infopublish/infopublish'
const harvest = 'firstPages/content/riches/riches'

const picture = () => new File(['picture'], 'picture.jpg', { type: 'image/jpeg' })
const field = () => page.getByPlaceholder('这一刻 想分享给大家的...')

test('a refused picture holds up its post alone; a lost one is left out, and the dealer is told', async () => {
  const phone = { choosePictures: async () => [picture(), picture(), picture()] }
  const standin = await openScreen(path, {}, { phone })
  await button('发布').click()
  await expect.poll(notice).toBe('分享点什么吧')

  await field().fill('今天的新堆头')
  await button('上传图片').click()
  await button('照片').click()
  await expect.element(button('查看图片3')).toBeVisible()
  // Only one of the three uploads is refused, and that is enough to stop the post. Text and
  // pictures must stay in the form, since the next taps on 发布 send them again without a new
  // choice.
  standin.fail('/content/insertcontents', { code: 1, times: 1 })
  await button('发布').click()
  await expect.poll(notice).toBe('包含非法信息请修改')

  // Three failures use up one try for each of the three pictures. With no picture left the post
  // itself must not go out, so no request to insertfacsimile is recorded.
  standin.fail('/content/insertcontents', { network: true, times: 3 })
  await button('发布').click()
  await expect.poll(notice).toBe('3张图片上传失败')
  await expect.element(button('发布')).toBeEnabled()
  expect(standin.asked('/content/insertfacsimile')).toEqual([])

  standin.fail('/content/insertcontents', { network: true, times: 1 })
  await button('发布').click()
  await expect.poll(notice).toBe('1张图片上传失败')
  await button('你的分享很赞！').click()
  await expect.poll(stack).toEqual([harvest])
  await expect.poll(text).toMatch(/待审核今天的新堆头/)
  // One of three uploads was lost, so contentPath, which joins the paths with commas, holds 3 - 1
  // = 2 of them.
  const [{ body }] = standin.asked('/content/insertfacsimile')
  const { contentPath } = body as { contentPath: string }
  expect(contentPath.split(',')).toHaveLength(2)
  // The message of thanks opens the dealer's posts at a tap, or after three seconds. It must not do both.
  moveClock(3000)
  expect(stack()).toEqual([harvest])
})

test('a post without an answer stays as a draft, and the dealer sees whether it is there', async () => {
  const standin = await openScreen(path)
  await field().fill('周末活动')
  // The server does take the post, as the list shows further down; only its answer is lost. The
  // page can't know this, so it says 可能已发布 and keeps the draft.
  loseAnswer(standin, '/content/insertfacsimile')
  await button('发布').click()
  await expect.poll(notice).toMatch('可能已发布')
  moveClock(2500)
  // The list opens on top of the form, so that going back finds the draft. After a certain success
  // the list takes the place of the form, and the stack is the list alone.
  await expect.poll(stack).toEqual([path, harvest])
  await expect.poll(text).toMatch(/待审核周末活动/)
  goBack()
  await expect.element(field()).toHaveValue('周末活动')
  await button('发布').click()
  await expect.element(button('你的分享很赞！')).toBeVisible()
  moveClock(3000)
  await expect.poll(stack).toEqual([harvest])
})

test('a video stands alone, and goes out with its text', async () => {
  const phone = { chooseVideo: async () => new File(['video'], 'video.mp4', { type: 'video/mp4' }) }
  const standin = await openScreen(path, {}, { phone })
  await button('上传图片').click()
  await button('视频').click()
  await expect.element(button('删除视频')).toBeVisible()
  // query() gives null at once for a missing element, where element() would throw.
  expect(button('上传图片').query()).toBeNull()
  standin.fail('/content/insertcontents', { code: 1, times: 1 })
  await button('发布').click()
  await expect.poll(notice).toBe('请检查您发布的内容是否合法')
  await button('发布').click()
  await expect.element(button('你的分享很赞！')).toBeVisible()
  const { body } = standin.asked('/content/insertcontents').pop()!
  expect(body).toMatchObject({ isInsertion: '1', contentType: '1', file: { type: 'video/mp4' } })
})

test('an iPhone shows once how personal data are handled', async () => {
  await openScreen(path, {}, { phone: iPhone })
  await button('我知道了').click()
  goBack()
  await openPage(path)
  await expect.element(field()).toBeVisible()
  // A page that isn't drawn yet has no button either. The two waits above the last check keep it
  // from passing too early.
  await expect.poll(text).toContain('发布')
  expect(button('我知道了').query()).toBeNull()
})
