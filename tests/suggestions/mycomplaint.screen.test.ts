import type { World } from '@standin/world'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { moveClock } from '@/platform/clock'
import { goBack } from '@/platform/pages'
import { holdAnswer, loseAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, question, stack, text } from '../support/openScreen'

const path = 'firstPages/my/mycomplaint/mycomplaint'
const savePath = '/disclosed/save'
const filePath = '/disclosed/insertcontents'
const thanks = '感谢您的建议'

const photo = (name: string) => new File(['photo'], name, { type: 'image/jpeg' })
const phone = {
  // Gives three pictures at most, and fewer if the app has less room: with `most` 2 only a.jpg and
  // b.jpg come. So one tap can add several files.
  choosePictures: async ({ most }: { most: number }) => ['a.jpg', 'b.jpg', 'c.jpg'].slice(0, most).map(photo),
  chooseVideo: async () => new File(['video'], 'v.mp4', { type: 'video/mp4' }),
}
const field = () => page.getByRole('textbox')
const send = () => {
  // After half a second a tap no longer counts as the second of a double tap.
  moveClock(500)
  return button('发送建议').click()
}

/**
 * Pictures need a form without a video, since the button asks for the kind only then. They also
 * need a form without pictures, or the wait for 删除图片1 would end before the new ones are there.
 */
async function add(kind: '照片' | '视频') {
  await button('上传图片').click()
  await button(kind).click()
  await expect.element(button(kind === '视频' ? '删除视频' : '删除图片1')).toBeVisible()
  // After half a second a tap no longer counts as the second of a double tap.
  moveClock(500)
}

test('pictures and a video are saved by the last request alone, and nothing is lost before', async () => {
  const standin = await openScreen(path, {}, { phone })
  const { asked, fail, world } = standin
  await send()
  await expect.poll(notice).toBe('分享点什么吧')

  await field().fill('袋子加一条拉线')
  await add('照片')
  await add('视频')
  await button('删除图片2').click()
  // Two pictures and the video are left. The fault hits only the first of the three uploads, and
  // the hold keeps back that same answer, so the page is still uploading when the dealer tries to
  // leave.
  fail(filePath, { status: 500, times: 1 })
  const arrive = holdAnswer(standin, filePath)
  await send()
  await expect.poll(notice).toBe('正在上传...')
  goBack()
  expect(stack()).toEqual([path])
  arrive()
  await expect.poll(notice).toBe(`${thanks}，1张图片上传失败`)
  // The pictures go first, each with `isCanSave` 'false'. Only the video, as the last file, brings
  // the text, along with the address of the one picture that was stored. The pattern without a
  // comma proves that it is a single address.
  const [lost, stored, video] = asked(filePath).map(({ body }) => body as Record<string, string>)
  expect(lost).toMatchObject({ contentType: '2', isCanSave: 'false', imgUrls: '', userId: '13912345678' })
  expect(stored).toMatchObject({ contentType: '2', isCanSave: 'false', imgUrls: '' })
  expect(video).toMatchObject({ contentType: '1', contentDesc: '袋子加一条拉线', file: { name: 'v.mp4' } })
  expect(video.custCode).toBe('0881230300')
  expect(video.imgUrls).toMatch(/^[^,]+$/)
  expect(video).not.toHaveProperty('isCanSave')
  await expect.element(field()).toHaveValue('')
  await expect.element(page.getByRole('article').first()).toHaveTextContent('袋子加一条拉线')
  // Looks up the newest suggestion, at index 0, at each call. So the poll at the end can wait
  // until the second suggestion has taken that place.
  const kinds = () => world.suggestions[0].imgUrls!.map(({ type }) => type)
  expect(kinds()).toEqual(['image', 'video'])

  await field().fill('纸箱破了')
  await add('照片')
  await send()
  await expect.poll(kinds).toEqual(['image', 'image', 'image'])
})

// Each fault works once, so the second `send` succeeds and `asked` counts two requests to the same
// path. In the first row the dealer reads the app's own words and not the server's 'x'.
test.each([
  ['a text', undefined, savePath, { code: 1, msg: 'x' }, '包含非法信息请修改'],
  ['a picture', '照片', filePath, { network: true }, '请求超时'],
  ['a video', '视频', filePath, { code: 1 }, '请检查您发布的内容是否合法'],
] as const)('%s that was not saved stays, and can be sent again', async (_, kind, to, fault, told) => {
  const one = { ...phone, choosePictures: async () => [photo('a.jpg')] }
  const { asked, fail } = await openScreen(path, {}, { phone: one })
  await field().fill('换厚一点的纸箱')
  if (kind) await add(kind)
  fail(to, { ...fault, times: 1 })
  await send()
  await expect.poll(notice).toBe(told)
  await expect.element(field()).toHaveValue('换厚一点的纸箱')
  await send()
  await expect.poll(notice).toBe(thanks)
  expect(asked(to)).toHaveLength(2)
  // A lone picture is also the last file, so its request saves the suggestion by itself.
  if (kind === '照片') expect(asked(to)[1].body).toMatchObject({ isCanSave: 'true' })
})

test('a suggestion that arrived without an answer is not sent again', async () => {
  const one = { choosePictures: async () => [photo('a.jpg')] }
  // The dealer has sent the same text before, in another suggestion.
  const adjust = ({ suggestions }: World) => (suggestions[0].contentDesc = '纸箱破了\r\n请看照片')
  const standin = await openScreen(path, {}, { phone: one, adjust })
  const { world } = standin
  const before = world.suggestions.length
  // The older suggestion has to be on the page before the first attempt, so that the app can tell
  // it from one that arrives later.
  await expect.poll(text).toContain('纸箱破了')
  await field().fill('纸箱破了\n请看照片')
  await add('照片')
  standin.fail(filePath, { network: true, times: 1 })
  await send()
  await expect.poll(notice).toBe('请求超时')
  // The first attempt stored nothing, and the equal older text must not pass for it. This attempt
  // is stored, but the app hears nothing of it. The third tap must notice that and thank the
  // dealer without storing a second copy.
  loseAnswer(standin, filePath)
  await send()
  await expect.poll(() => world.suggestions.length).toBe(before + 1)
  await expect.element(button('发送建议')).toBeEnabled()
  await send()
  await expect.poll(notice).toBe(thanks)
  expect(world.suggestions).toHaveLength(before + 1)
  await expect.element(field()).toHaveValue('')
})

test('where the history had not come, he is asked whether he means an equal suggestion again', async () => {
  const historyPath = '/disclosed/getTeaseByPhone'
  // Set in `before`, the fault already meets the first request for the history, and it lasts until
  // `heal`. The second request comes after the answer to the saving is lost.
  const standin = await openScreen(path, {}, { before: ({ fail }) => fail(historyPath, { network: true }) })
  const { asked, heal, world } = standin
  const earlier = world.suggestions.length
  await field().fill('换厚一点的纸箱')
  loseAnswer(standin, savePath)
  await send()
  await expect.poll(() => asked(historyPath)).toHaveLength(2)
  await expect.element(button('发送建议')).toBeEnabled()
  heal()

  const answer = async (choice: string) => {
    await send()
    await expect.poll(question).toBe('相同的内容已提交过，再提交一次吗？')
    await button(choice, page.getByRole('alertdialog')).click()
  }
  loseAnswer(standin, savePath)
  await answer('确定')
  await expect.poll(() => world.suggestions.length).toBe(earlier + 2)
  await expect.element(button('发送建议')).toBeEnabled()
  // Both sends so far were stored, hence `earlier + 2`. After 取消 nothing more is stored, yet the
  // dealer is thanked and the field is emptied.
  await answer('取消')
  await expect.poll(notice).toBe(thanks)
  expect(world.suggestions).toHaveLength(earlier + 2)
  await expect.element(field()).toHaveValue('')
})

test('nine files are the most, with one video among them; answers open one suggestion at a time', async () => {
  await openScreen(path, {}, { phone })
  await add('视频')
  // The number in the label counts the video, too: 1 + 3 = 4, then 4 + 3 = 7, and then only two
  // more fit, which makes 9.
  for (const last of [4, 7, 9]) {
    // There is a video already, so the button adds pictures and doesn't ask which kind of file.
    await button('上传图片').click()
    await expect.element(button(`删除图片${last}`)).toBeVisible()
    moveClock(500)
  }
  await expect.element(button('上传图片')).not.toBeInTheDocument()
  await button('删除视频').click()
  await expect.element(button('上传图片')).toBeVisible()

  await button('显示更多').first().click()
  await expect.poll(text).toContain('感谢您的建议，已为您申请样品。')
  // The button of the opened suggestion has changed its name, so `first()` now finds another one.
  await button('显示更多').first().click()
  await expect.poll(() => button('合上回复').elements().length).toBe(1)
})
