/*
 * Drives the rebate screen for by-products: the balance with the documents that used it, and the
 * export of a month's materials as a picture. The export depends on the state of the load: failed
 * or pending materials give a notice, and loaded ones a picture that can be saved, shared or
 * closed.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { phoneCalls } from '@/platform/browserPhone'
import { goBack } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, pick, retry, text } from '../support/openScreen'

const path = 'secondPages/rebatePages/myrebatefu/myrebatefu'
const materials = '/salesman/getCustomerRebateInfo'
const december = { now: new Date(2026, 11, 10) }

/**
 * Finds the preview only once its source is a blob, which means that the picture has been made.
 */
const picture = () => document.querySelector<HTMLImageElement>('.picture-preview img[src^="blob:"]')

test('a dealer of by-products reads his rebates and the documents that used them', async () => {
  const standin = await openScreen(path, {}, december)
  // The balance is the total less what was used: 140.00 - 120.00 = 20.00.
  await expect.poll(text).toContain('产品：次粉返利总额：140.00元返利占用：120.00元返利余额：20.00元')
  const first = { customerCodes: '', month: '2026-11', customerCode: '0881230300' }
  expect(standin.asked('/orderAssistant/v1/balance/getFuRebate')[0].body).toEqual(first)

  await button('公司：邢台青麦湾面业').first().click()
  await expect.poll(text).toContain('单据编号：')
  goBack()
  await pick('使用方', '正定县裕丰粮油门市部')
  await expect.poll(text).toContain('暂无返利信息')
})

test('the materials of a month become a picture that is kept in the album', async () => {
  const standin = await openScreen(
    path,
    {},
    {
      ...december,
      phone: { saveToAlbum: async () => {} },
    },
  )
  standin.fail(materials, { code: 1, msg: '月份未结算', times: 1 })
  await button('返利明细').click()
  await expect.poll(notice).toBe('月份未结算')
  await button('导出').click()
  expect(notice()).toBe('加载失败，请稍后重试')

  const arrive = holdAnswer(standin, materials)
  await retry()
  await button('导出').click()
  expect(notice()).toBe('正在加载数据，请稍后再试！')
  arrive()
  await expect.poll(text).toContain('物料：小麦麸皮大片销量：1.600吨奖励：320.00')
  // The materials are asked for December, the current month, although the rebates open on
  // November.
  expect(standin.asked(materials)[1].body).toEqual({ customerCode: '0881230300', month: '2026-12' })

  await button('导出').click()
  // naturalWidth is 0 until the image has loaded, so polling it also waits for that.
  await expect.poll(() => picture()?.naturalWidth).toBe(1500)
  await page.getByText('保存图片').click()
  await expect.poll(notice).toBe('图片已保存到相册')
  expect(phoneCalls.find(({ name }) => name === 'saveToAlbum')?.args).toEqual([picture()!.src])
  await page.getByText('微信好友').click()
  expect(phoneCalls.pop()).toEqual({ name: 'sharePicture', args: [picture()!.src, 'chat'] })
  goBack()
  await expect.poll(picture).toBeNull()

  // If the dealer goes back while the picture is being made, the picture doesn't open over the page below.
  await button('导出').click()
  goBack()
  // The picture must not appear later either, so the test waits first. Polling for its absence
  // would pass at once.
  await new Promise((done) => setTimeout(done, 500))
  expect(picture()).toBeNull()
})
