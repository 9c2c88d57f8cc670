/*
 * Follows a dealer's request for the quality report of a batch: choosing the goods, filling in the
 * form with two photos, reading the state in the history and sending a rejected request again. The
 * form is reached from the goods as well as from the history. Lost and held answers show that a
 * request isn't repeated unasked and that the history keeps up with the server. The photos must be
 * uploaded one by one, because a later upload can refer to an earlier one.
 */
import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { phoneCalls } from '@/platform/browserPhone'
import { moveClock } from '@/platform/clock'
import { goBack } from '@/platform/pages'
import { holdAnswer, loseAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, pick, question, stack, text } from '../support/openScreen'

const goodsList = 'secondPages/goodsLicence/goodsList'
const historyList = 'secondPages/goodsLicence/historyList'
const savePath = '/certificate/addCustomerUploadRequirement'
const historyPath = '/certificate/getCustomerCertificateHistory'
const infoPath = '/certificate/getCustomerCertificateInfoById'

const choosePictures = async () => [new File(['photo'], 'a.jpg', { type: 'image/jpeg' })]
const batch = () => page.getByRole('textbox', { name: '生产批次' })
const rows = () => page.getByRole('article')

/**
 * Waiting until the photo can be viewed means its upload is done, so the order of the uploads is
 * the order of the calls.
 */
async function takePhoto(label: string) {
  // After a second a tap no longer counts as the second of a double tap.
  moveClock(1000)
  await button(`上传${label}`).click()
  await expect.element(button(`查看${label}`)).toBeVisible()
}

async function fillIn(company: string) {
  await batch().fill('20251101')
  await button('批次号后缀 选择').click()
  await button(company).click()
}

test('the report of a batch is asked for once, with its company and both photos', async () => {
  const standin = await openScreen(goodsList, {}, { phone: { choosePictures } })
  const { asked, world } = standin
  await expect.element(button('质检报告 石门雪花粉')).toBeVisible()
  await pick('公司', '邢台')
  await page.getByRole('searchbox').fill('鸡蛋')
  await button('搜索').click()
  await expect.poll(() => rows().elements().length).toBe(2)
  await expect
    .poll(() => asked('/product/v1/getHalfYearGoods/list').pop()!.query)
    .toMatchObject({
      keyword: '鸡蛋',
      factoryCode: '10021',
    })

  await button('质检报告 青麦湾鸡蛋龙须面').click()
  const save = button('确定')
  // The form names one fault at a time: first the batch, then its suffix, then a photo. A deleted
  // photo counts as missing.
  await save.click()
  await expect.poll(notice).toBe('请输入生产批号')
  await batch().fill('20251101')
  await save.click()
  await expect.poll(notice).toBe('请选择批次号后缀')
  await fillIn('XT')
  await takePhoto('物料正面照')
  await takePhoto('生产批次照')
  await button('删除生产批次照').click()
  await save.click()
  await expect.poll(notice).toBe('请上传生产批次照')
  await takePhoto('生产批次照')
  const uploads = asked('/ocr/updateQualityReport').map(({ body }) => body)
  // The last three uploads are the front photo and two batch photos. The second batch photo names
  // the first in preImgSaveUrl, although that one was deleted; a label's first photo sends an
  // empty text.
  const [, first, second] = Object.keys(world.uploads).slice(-3)
  expect(uploads).toMatchObject([
    { type: '2', preImgSaveUrl: '' },
    { type: '1', preImgSaveUrl: '' },
    { type: '1', preImgSaveUrl: first },
  ])

  // The request arrives, but its answer gets lost. Even a new form doesn't send it again without asking the dealer.
  loseAnswer(standin, savePath)
  await save.click()
  await expect.poll(notice).toBe('提交失败，请稍后重试')
  goBack()
  await button('质检报告 青麦湾鸡蛋龙须面').click()
  await fillIn('XT')
  await takePhoto('物料正面照')
  await takePhoto('生产批次照')
  await save.dblClick()
  await expect.poll(question).toBe('相同的内容已提交过，再提交一次吗？')
  // Declining leaves the request that had already arrived as it is, so this ends in success
  // without another save.
  await button('取消', page.getByRole('alertdialog')).click()
  await expect.poll(notice).toBe('提交成功')
  moveClock(2000)
  await expect.poll(stack).toEqual([goodsList])
  expect(asked(savePath)).toHaveLength(1)
  // The stored batch photo is the one from the first form, which shows that the photos taken for
  // the second form weren't sent with a request.
  expect(world.quality.requests[0]).toMatchObject({
    corpCode: '10021',
    customerCode: '0881230300',
    materialName: '青麦湾鸡蛋龙须面',
    materialProbatch: '20251101XT',
    batchImageUploadUrl: second,
  })
})

test('what a request opens goes by its state and its files', async () => {
  await openScreen(historyList)
  const open = async (at: number) => button('查看', rows().nth(at)).click()
  await open(0)
  await expect.poll(notice).toBe('资质还未上传，暂无详情！')
  // The fourth request opens its document straight from the list, whereas the third leads to a
  // page of its own.
  await open(3)
  const documents = () => phoneCalls.filter(({ name }) => name === 'openDocument')
  await expect.poll(documents).toHaveLength(1)

  await open(2)
  await expect.poll(text).toContain('型式检验报告')
  await button('批次照片').click()
  await expect.poll(() => document.querySelector('.van-image-preview')).toBeTruthy()
  // The batch photo opens in the image preview, so the number of opened documents stays at 1.
  expect(documents()).toHaveLength(1)
})

test('a rejected request is read, sent again for its own customer, and the history hears of it', async () => {
  // Gives the second request to another customer than the usual 0881230300, so that sending it
  // again for the wrong one would show.
  const adjust = ({ quality }: { quality: { requests: { customerCode?: string }[] } }) =>
    (quality.requests[1].customerCode = '0881230301')
  const standin = await openScreen(historyList, {}, { adjust, phone: { choosePictures } })
  const { asked, fail } = standin
  fail(infoPath, { network: true, times: 1 })
  await button('查看', rows().nth(1)).click()
  await expect.poll(notice).toBe('获取详情请求失败')
  // Without the details there is nothing to send again, so the button waits for a successful
  // retry.
  await expect.element(button('重新上报')).not.toBeInTheDocument()
  await button(/点此重试/).click()
  await expect.poll(text).toContain('驳回原因：批次照片不清晰，请重新拍摄')

  await button('重新上报').click()
  await fillIn('HB')
  await takePhoto('物料正面照')
  await takePhoto('生产批次照')
  await button('取消').click()
  await expect.poll(text).toContain('驳回原因')
  await button('重新上报').click()
  // Cancelling has emptied the batch, which is filled in anew. The photos aren't taken again, and
  // the save goes out all the same.
  await expect.element(batch()).toHaveValue('')
  await fillIn('HB')

  // If the dealer goes back before the server has answered, the list shows the new state all the same.
  const arrive = holdAnswer(standin, savePath)
  await button('确定').click()
  await expect.poll(() => asked(savePath)).toHaveLength(1)
  goBack()
  arrive()
  await expect.element(rows().nth(1)).toHaveTextContent('待上传')
  expect(asked(savePath)[0].body).toMatchObject({ id: 5, customerCode: '0881230301' })
  // One request for the history came from opening the list, the other from the save that finished
  // after the dealer had left.
  expect(asked(historyPath)).toHaveLength(2)
  moveClock(2000)
  // The form closes itself some time after a save. As the dealer has already gone back, that must
  // not close the list as well.
  expect(stack()).toEqual([historyList])
})
