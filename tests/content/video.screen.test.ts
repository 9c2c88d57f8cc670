import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { moveClock } from '@/platform/clock'
import { goBack, openRouteText, pagesToBackground, pagesToForeground } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, retryButton, stack } from '../support/openScreen'

const feedTab = 'pages/content/contentindex/index'
const videoPage = 'firstPages/content/videoinfo/videoinfo'

const row = (title: string) => page.getByRole('article').filter({ hasText: title }).first()
const video = () => document.querySelector('video')
/**
 * Without a video element this is false too, since undefined is not false. So a result of false
 * doesn't prove that a video is there and paused.
 */
const isPlaying = () => video()?.paused === false

test('what the dealer does with a video shows in the row that he comes back to', async () => {
  const standin = await openScreen(feedTab)
  await row('乡镇市场怎么跑').getByText('乡镇市场怎么跑').click()
  await expect.element(page.getByText('@青麦湾集团')).toBeVisible()
  await button(/^喜欢/).click()
  await expect.element(button(/^喜欢/)).toHaveTextContent('32')

  await button(/^评论/).click()
  await page.getByPlaceholder('说点什么...').fill('学到了')
  await button('发送').click()
  await expect.element(page.getByText('1条评论')).toBeVisible()
  expect(standin.asked('/content/insertcomments')[0].body).toMatchObject({
    contentId: 'content-1',
    toUserId: 'maker',
    videoWidth: 360,
    arrIndex: 1,
  })
  // The first step back closes only the comments, the second leaves the page. Waiting for the
  // comments to go keeps the two steps apart.
  goBack()
  await expect.element(page.getByText('1条评论')).not.toBeInTheDocument()
  moveClock(20_000)
  goBack()
  await expect.poll(stack).toEqual([])
  const counts = row('乡镇市场怎么跑')
  await expect.element(button(/^喜欢/, counts)).toHaveTextContent('32')
  await expect.element(button(/^评论/, counts)).toHaveTextContent('1')
  // The dealer has stayed for 20 seconds, but a video of four seconds counts only for four.
  await expect
    .poll(() => standin.asked('/content/insertbrowserecords')[0]?.body)
    .toMatchObject({ contentId: 'content-1', runningTime: 4 })
})

test('a video sounds only while its page is seen', async () => {
  await openScreen(feedTab, {}, { dealer: { isShowPrice: '0' } })
  await row('跟着业务员走一天').getByText('跟着业务员走一天').click()
  await expect.poll(isPlaying).toBe(true)
  pagesToBackground()
  // There is no poll here, so the video must already be paused when the call returns. Playing
  // starts later, which is why the checks for it wait.
  expect(isPlaying()).toBe(false)
  pagesToForeground()
  await expect.poll(isPlaying).toBe(true)

  await expect.element(page.getByText('@丰收粮行')).toBeVisible()
  moveClock(3000)
  // This dealer has isShowPrice '0', so the goods under the video must appear without a price.
  await expect.element(button(/规格:25kg/)).not.toHaveTextContent('¥')
  await button(/规格:25kg/).click()
  await expect.poll(stack).toEqual([videoPage, 'pages/goods/goodsdetail/goodsdetail'])
  expect(isPlaying()).toBe(false)
  goBack()
  await expect.poll(isPlaying).toBe(true)
})

test('a link plays what the server has under its number, whatever else it says', async () => {
  const standin = await openScreen(feedTab)
  const arrive = holdAnswer(standin, '/content/info')
  // The number is right, but the path and the author are made up. No video may appear before the
  // server has answered, and then its src must be the server's path, not the one in the link.
  const made = { id: 'content-1', contentPath: 'https://example.com/foreign.mp4', userName: '假冒' }
  await openRouteText(`/${videoPage}?videoInfo=${encodeURI(JSON.stringify(made))}&isShareIn=1`)
  await expect.poll(() => standin.asked('/content/info').length).toBe(1)
  expect(video()).toBeNull()
  arrive()
  await expect.element(page.getByText('@青麦湾集团')).toBeVisible()
  expect(video()!.getAttribute('src')).toBe('/sample/videos/content-1.webm')
  await button('返回').click()

  // The JSON breaks off, so it can't be parsed. The page must open all the same, without a video
  // and with a way back.
  await openRouteText(`/${videoPage}?videoInfo={"id":`)
  await expect.poll(stack).toEqual([videoPage])
  expect(video()).toBeNull()
  await button('返回').click()
  await expect.poll(stack).toEqual([])
})

test('a certificate video goes into the album', async () => {
  await openScreen(
    'firstPages/my/videoinfo/videoinfo',
    { contentPath: '/sample/images/logo.png', contentDesc: '挂面生产线' },
    { phone: { saveToAlbum: async () => {} } },
  )
  await expect.element(page.getByText('挂面生产线')).toBeVisible()
  await button('下载').click()
  await expect.poll(notice).toBe('保存成功')
})

test('a video that can not be loaded says so', async () => {
  // A data URL with nothing after the comma holds no video, so loading fails without any server
  // being involved.
  await openScreen('firstPages/my/videoinfo/videoinfo', { contentPath: 'data:video/webm,' })
  await expect.element(retryButton()).toBeVisible()
})
