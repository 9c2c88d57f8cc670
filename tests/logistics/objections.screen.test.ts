/*
 * Follows complaints about goods from the choice across companies, through the form and its
 * photos, to the verdict in the history, and then tests the search there. Many steps make a
 * request fail, hang or lose its answer, because a complaint can be saved without the screen
 * hearing of it. holdAnswer keeps an answer back until the test lets it go, moveClock makes
 * waiting times pass, and world shows what the server has stored.
 */
import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { moveClock } from '@/platform/clock'
import { goBack } from '@/platform/pages'
import { holdAnswer, loseAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, pick, question, stack, text } from '../support/openScreen'

const goodsList = 'secondPages/goodsQuality/goodsList'
const historyList = 'secondPages/goodsQuality/historyList'
const savePath = '/certificate/addCustomerQualityObjection'
const historyPath = '/certificate/getCustomerObjectionHistory'
const photoPath = '/ocr/uploadCustomerObjection'

const photo = (name: string) => new File(['photo'], name, { type: 'image/jpeg' })
const choosePictures = async () => [photo('a.jpg'), photo('b.jpg'), photo('c.jpg')]
const goods = (name: string) => page.getByRole('checkbox', { name, exact: true })
const field = (name: string, at: number) => page.getByRole('textbox', { name }).nth(at)

/**
 * The suffix button is found by its 选择, which a filled row no longer shows, so first() means the
 * first row without a suffix. Rows must therefore be filled from the top. Row 0 gets the batch
 * 20251100, which is sent as 20251100XT.
 */
async function fillIn(at: number, count: string) {
  await field('数量', at).fill(count)
  await field('问题描述', at).fill('封口开裂')
  await field('生产批次', at).fill(`2025110${at}`)
  await button('批次号后缀 选择').first().click()
  await button('XT').click()
}

test('goods of several companies are complained of at once, with photos, and followed to the verdict', async () => {
  const standin = await openScreen(goodsList, {}, { phone: { choosePictures } })
  const { asked, fail, world } = standin
  // The list begins with the goods of the current factory.
  await goods('青麦湾清水挂面').click()
  await pick('公司', '满洲里')
  // A tap on the name chooses the goods just as the checkbox does, which brings the count to 2.
  await page.getByRole('heading', { name: '麦湾硬麦饺子粉' }).click()
  await pick('公司', '邢台')
  await expect.element(goods('青麦湾清水挂面')).toBeChecked()
  expect(text()).toContain('已选择2个商品')

  await button('确定').click()
  await button('添加').first().click()
  // Two chosen goods and one added row make three, so after one deletion there is no 数量 at index
  // 2.
  await button('删除', page.getByRole('main')).nth(2).click()
  await expect.element(field('数量', 2)).not.toBeInTheDocument()
  await field('数量', 0).fill('1x.5')
  await expect.element(field('数量', 0)).toHaveValue('1.5')
  await fillIn(0, '2')
  await button('确定').click()
  await expect.poll(notice).toBe('请输入青麦湾清水挂面的数量')
  await fillIn(1, '1.5')

  // One of the three photos doesn't arrive: the others stay, and the dealer is told.
  fail(photoPath, { network: true, times: 1 })
  await button('上传商品图片').first().click()
  await expect.poll(notice).toBe('上传失败，请稍后再试！')
  // Two of the three photos arrived. Without the first, one is left, and no second can be viewed.
  await button('删除商品图片1').click()
  await expect.element(button('查看商品图片2')).not.toBeInTheDocument()
  // Photos go out one after the other. If one gets no answer in time, the dealer doesn't wait for the rest.
  fail(photoPath, { network: true, times: 1 })
  const giveUp = holdAnswer(standin, photoPath)
  moveClock(500)
  await button('上传商品图片').first().click()
  // The first round sent three requests, and the first photo of this round makes four. The count
  // is still 4 after the time has run out, so the other two photos were never sent.
  await expect.poll(() => asked(photoPath)).toHaveLength(4)
  moveClock(60_000)
  giveUp()
  await expect.poll(notice).toBe('上传失败，请稍后再试！')
  expect(asked(photoPath)).toHaveLength(4)

  // The server saves both complaints, but its answer gets lost. The dealer then corrects one of them, which is sent as
  // a new complaint. The other is sent again only if he wants it.
  loseAnswer(standin, savePath)
  await button('确定').click()
  await expect.poll(notice).toBe('提交失败，请稍后重试')
  await button('单位 袋').first().click()
  await button('箱').click()
  // Before sending again, the screen looks into the history for the same complaints. Holding that
  // answer back puts the second tap and the step back in the middle of the submission, and the
  // question must still come.
  const arrive = holdAnswer(standin, historyPath)
  await button('确定').dblClick()
  await expect.poll(notice).toBe('提交中...')
  goBack()
  arrive()
  await expect.poll(question).toBe('相同的内容已提交过，再提交一次吗？')
  await button('取消', page.getByRole('alertdialog')).click()
  await expect.poll(notice).toBe('提交成功')
  await expect.poll(text).toContain('已选择0个商品')
  moveClock(2000)
  expect(stack()).toEqual([goodsList])
  // The first request carried both complaints, the second only the corrected one, since the dealer
  // declined the repeat.
  expect(asked(savePath)).toHaveLength(2)
  const [corrected, photographed, other] = world.quality.objections
  expect(corrected).toMatchObject({ questionNum: '2', questionUnit: '箱' })
  expect(photographed).toMatchObject({
    ...{ questionNum: '2', questionUnit: '袋', materialProbatch: '20251100XT' },
    ...{ corpCode: '10021', customerCode: '0881230300' },
  })
  // Several addresses would be joined by commas, so a text without one means a single photo.
  expect(photographed.materialImageUploadUrl).toMatch(/^[^,]+$/)
  expect(other).toMatchObject({ questionNum: '1.5', materialImageUploadUrl: '' })

  await button('历史').click()
  await expect.element(page.getByRole('article').first()).toHaveTextContent('青麦湾清水挂面')
  await button('已驳回').click()
  await button('详情').first().click()
  await expect.poll(text).toContain('驳回原因：照片看不出问题，请补充照片')
})

test('only the newest search is shown, and a history that fails is not empty', async () => {
  const standin = await openScreen(historyList)
  const search = page.getByRole('searchbox')
  const arrive = holdAnswer(standin, '/certificate/getCustomerObjectionHistory')
  await search.fill('特一粉')
  await search.fill('没有这种')
  await expect.poll(text).toContain('暂无数据')
  await arrive()
  // The answer for 特一粉 comes after the one for 没有这种. If it were shown, goods would appear that the
  // search field no longer asks for.
  expect(text()).toContain('暂无数据')
  standin.fail('/certificate/getCustomerObjectionHistory', { network: true, times: 1 })
  await button('清空').click()
  await expect.poll(notice).toBe('获取列表请求失败')
  await button(/点此重试/).click()
  await expect.poll(text).toContain('青麦湾特一粉')
})
