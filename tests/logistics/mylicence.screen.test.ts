/*
 * Drives the certificate screen through its search, the opening of different kinds of resources,
 * the saving of a picture and the recovery from a failed start. The requests in asked show what
 * the screen wants of the server, and phoneCalls shows what it wants of the phone. Both fill up
 * while a test taps, so the checks poll until the expected entry is there.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { phoneCalls } from '@/platform/browserPhone'
import { topPage } from '@/platform/pages'
import { button, notice, openScreen, pick, question, retry, stack, text } from '../support/openScreen'
import { stubPages } from '../support/stubPages'

const path = 'firstPages/my/mylicence/mylicence'
const list = '/product/v1/queryCerts'
const record = '/certificate/saveCustomerDownLoadSource'

stubPages((one) => /videoinfo|orderlist/.test(one))

const calls = (name: string) => phoneCalls.filter((call) => call.name === name).map(({ args }) => args)

test('certificates are found by type, company and name', async () => {
  const { asked } = await openScreen(path)
  const query = () => asked(list).pop()!.body
  await expect.poll(text).toContain('食品生产许可证')
  // Filters that aren't in use go out as empty texts, and the numbers of the paging go out as
  // texts too.
  expect(query()).toEqual({
    corpName: '',
    name: '',
    certTypeId: 'licence',
    state: '1',
    pageNo: '1',
    limit: '10',
    materialName: '',
  })

  await page.getByLabelText('物料名称').fill('挂面')
  await button('检验报告').click()
  await button('挂面', page.getByRole('navigation', { name: '资源类型' })).click()
  // Once 特精粉 is gone, the narrower list has arrived, and the company is picked on top of it.
  await expect.poll(text).not.toContain('特精粉')
  await pick('公司', '河北青麦湾集团')
  await expect.poll(text).toContain('厂家还未上传相关信息')
  expect(query()).toMatchObject({ corpName: '河北青麦湾集团', certTypeId: 'noodles', materialName: '挂面' })

  await button('点击上报').click()
  await expect.poll(stack).toEqual([path, 'pages/order/orderlistlocal/orderlistlocal'])
})

test('a tap opens what a resource is: scans, a document, a video, or files to download', async () => {
  // Both phone functions succeed without doing anything; phoneCalls still records them with their
  // arguments.
  const { asked } = await openScreen(
    path,
    {},
    { phone: { openDocument: async () => {}, copyText: async () => {} } },
  )
  await button('营业执照').click()
  await expect.element(page.getByText('1 / 2')).toBeVisible()
  await button('关闭').click()
  await expect.poll(() => asked(record)).toHaveLength(1)

  await button('宣传资料').click()
  await button('产品手册').click()
  await expect.poll(() => calls('openDocument')).toMatchObject([[expect.anything(), 'document.pdf']])

  // A zip has no view in the app: a tap on the file only gives a hint, and the download copies a
  // link to paste into a browser.
  await button('门店陈列图片包').click()
  const viewer = page.getByRole('dialog')
  await viewer.getByText('门店陈列图片包.zip').click()
  await expect.poll(notice).toBe('请下载后查看')
  await expect.poll(notice).toBeUndefined()
  await button('下载').click()
  await expect.poll(notice).toBe('复制成功,请到浏览器中粘贴下载')
  expect(calls('copyText')[0][0]).toMatch(/downLoadFile\?filePath=http.*display.zip$/)
  await button('关闭').click()

  await button('挂面生产线').click()
  await expect.poll(() => topPage.value!.query).toMatchObject({ contentDesc: '挂面生产线' })
  expect(topPage.value!.query.contentPath).toMatch(/line.mp4$/)
})

test('where the album is closed to the app, the way leads to the settings', async () => {
  // Both phone functions below share this variable: openAppSettings grants what albumAccess
  // reports from then on.
  let access: 'refused' | 'granted' = 'refused'
  const picture = {
    name: '海报',
    showImg: '/sample/images/logo.png',
    certUrl: [{ imgUrl: '/sample/images/logo.webp' }],
  }
  await openScreen(
    path,
    {},
    {
      // Given a whole answer, fail serves it in place of the usual one, here a list with a single
      // picture.
      before: ({ fail }) => fail(list, { code: 0, res: { rows: [picture], pages: 1 } }),
      phone: {
        albumAccess: async () => access,
        openAppSettings: async () => {
          access = 'granted'
        },
        saveToAlbum: async () => {},
      },
    },
  )
  await button('海报').click()
  await button('下载').click()
  await expect.poll(question).toBe('保存图片请去设置允许访问相册')
  // The refusal has to be noticed before saving, so the phone hasn't been asked to save yet.
  expect(calls('saveToAlbum')).toEqual([])
  await button('确定').click()
  await expect.poll(notice).toBe('授权成功')
  await button('下载').click()
  await expect.poll(notice).toBe('保存成功')
})

test('types that did not come are asked for again', async () => {
  await openScreen(
    path,
    {},
    { before: ({ fail }) => fail('/product/v1/getCertTypeTree', { network: true, times: 1 }) },
  )
  await expect.poll(notice).toBe('请求超时,请稍后重试')
  await retry()
  await expect.poll(text).toContain('营业执照')
})
