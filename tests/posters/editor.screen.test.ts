/*
 * Drives the poster editor through its buttons, from a goods item to a finished poster in the
 * sheet 分享. `openEditor` opens the list of goods, picks one and hands back `standin`, which
 * answers the requests and can be told to fail, with readers for what was saved and logged. The
 * tests judge the editor by its requests, its notices and the picture it makes.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { phoneCalls, scriptPhone } from '@/platform/browserPhone'
import { goBack } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, text } from '../support/openScreen'

const savePath = '/poster/information'
const sheet = page.getByRole('dialog', { name: '分享', exact: true })
/** Two buttons are named 分享: one at the head of the page, and a drawn hand in the preview. Both do the same. */
const share = () => button('分享').last()
const kind = (name: string) => page.getByRole('radio', { name, exact: true })

async function openEditor(goods = '青麦湾特精粉') {
  const standin = await openScreen('firstPages/goods/posterGoods/posterGoods', {}, { factory: '99999' })
  await button(`宣传图 ${goods}`).click()
  // The editor is ready once its first kind is chosen, and a test that shares at once relies on
  // that choice.
  await expect.element(kind('双12巅峰钜惠')).toBeChecked()
  const saved = () => standin.asked(savePath).map(({ query }) => query)
  const logged = () =>
    standin.asked('/operation/log/insert').map(({ body }) => (body as Record<string, string>).pageName)
  return { standin, saved, logged }
}

async function photo() {
  // An empty canvas gives a real image file, which the editor can load like a photo.
  const canvas = Object.assign(document.createElement('canvas'), { width: 30, height: 20 })
  return new Promise<Blob>((resolve) => canvas.toBlob((file) => resolve(file!)))
}

test('a dealer sets a price, and sends the poster on', async () => {
  const { saved, logged } = await openEditor()
  await button('价格').click()
  await page.getByRole('textbox', { name: '现价' }).fill('12.345')
  await button('确定').click()
  await expect.poll(notice).toBe('最多两位小数')
  // The form stays open after a refusal, so the same field takes the next price.
  await page.getByRole('textbox', { name: '现价' }).fill('79.5')
  await button('确定').click()
  await expect.poll(text).toContain('活动价￥79.5')

  // The list of saved posters below must match in length too, so a double click that made two
  // posters would show there.
  await share().dblClick()
  await expect.element(sheet).toBeVisible()
  await button('微信好友', sheet).click()
  await button('保存图片', sheet).click()
  await expect.poll(notice).toBe('图片已保存到相册')
  const picture = sheet.getByRole('img', { name: '宣传图' }).element() as HTMLImageElement
  expect([picture.naturalWidth, picture.naturalHeight]).toEqual([1125, 1550])
  expect(phoneCalls.filter(({ name }) => /share|saveTo/.test(name)).map(({ args }) => args)).toEqual([
    [picture.src, 'chat'],
    [picture.src],
  ])
  expect(saved()).toMatchObject([
    {
      templateName: '双12巅峰钜惠',
      salesType: '26',
      price: '79.5',
      startDate: '',
      customerCode: '0881230300',
      pkCustomer: 'pk-0881230300',
    },
  ])
  await expect
    .poll(() => logged().slice(-3))
    .toEqual([
      '确认生成宣传图-双12巅峰钜惠-pk-0201019902',
      '宣传图发送给朋友-pk-0201019902',
      '宣传图保存到相册-pk-0201019902',
    ])
})

test('a poster that fails says why, and the next one is made', async () => {
  const { standin } = await openEditor()
  standin.fail(savePath, { code: 1, msg: '产品已下架', times: 1 })
  await share().click()
  await expect.poll(notice).toBe('产品已下架')
  // Now the saving works and the code picture fails, so the notice is another one, and still no
  // sheet opens.
  standin.fail('/poster/qrcode', { status: 500, times: 1 })
  await share().click()
  await expect.poll(notice).toBe('图片加载失败')
  await expect.element(sheet).not.toBeInTheDocument()
  await share().click()
  await expect.element(sheet).toBeVisible()
})

test('a poster with pinyin waits for its script; if that is lost, the dealer is told', async () => {
  await openEditor()
  // A spy without an implementation still calls the real method, so the poster is drawn while its
  // lines are noted.
  const printed = vi.spyOn(CanvasRenderingContext2D.prototype, 'fillText')
  const addScript = vi.spyOn(document.head, 'append')
  // The script for pinyin fails to load twice: for the preview and for the poster.
  for (const _ of ['preview', 'poster']) {
    // `onerror` is called in place of the real `append`, so the script does not get into the page.
    // This is queued twice; the next script is added for real, which lets the last share succeed.
    addScript.mockImplementationOnce((script) => (script as HTMLScriptElement).onerror!(new Event('error')))
  }
  await kind('粽香端午').click()
  await share().click()
  await expect.poll(notice).toBe('图片加载失败')

  await share().click()
  await expect.element(sheet).toBeVisible()
  expect(printed.mock.calls.map(([line]) => line)).toContain('SHI JIA ZHUANG YU FENG LIANG YOU SHANG HANG')
  vi.restoreAllMocks()
})

test('what changes while a poster is being made stays out of it; who closes the editor hears no more', async () => {
  const { standin, saved } = await openEditor()
  let arrive = holdAnswer(standin, savePath)
  await share().click()
  await expect.element(page.getByText('努力生成中...')).toBeVisible()
  // The request is out, so the kind picked now must not reach this poster: the first record below
  // still names 双12巅峰钜惠, and the height is that of its picture.
  await kind('拼团').click()
  arrive()
  await expect.element(sheet).toBeVisible()
  const picture = sheet.getByRole('img', { name: '宣传图' }).element() as HTMLImageElement
  await expect.poll(() => picture.naturalHeight).toBe(1550)
  await sheet.getByRole('img', { name: '宣传图' }).click()

  arrive = holdAnswer(standin, savePath)
  await share().click()
  // Leaving before the second request is out would test nothing, as no answer would be left to
  // come late.
  await expect.poll(saved).toHaveLength(2)
  goBack()
  await button('宣传图 青麦湾雪花粉').click()
  await expect.poll(text).toContain('青麦湾雪花粉')
  arrive()
  await share().click()
  await expect.poll(saved).toHaveLength(3)
  await expect.element(sheet).toBeVisible()
  expect(saved().map(({ templateName, goodName }) => [templateName, goodName])).toEqual([
    ['双12巅峰钜惠', '青麦湾特精粉'],
    ['拼团', '青麦湾特精粉'],
    ['双12巅峰钜惠', '青麦湾雪花粉'],
  ])
})

test('own pictures, a gift found by its name, and what a change of kind leaves', async () => {
  const { standin, saved } = await openEditor()
  const file = await photo()
  scriptPhone({ choosePictures: async () => [file] })
  await button('点击上传二维码').click()
  await expect.element(button('清除二维码')).toBeVisible()
  // The goods picture is uploaded under the code of the goods. The match below is on the whole
  // list, so the code picture chosen before must not have been uploaded by then.
  await button('商品图片').click()
  await expect
    .poll(() => standin.asked('/content/uploadImg'))
    .toMatchObject([{ body: { goodCode: '0201019902' } }])

  await kind('满赠').click()
  await expect.element(page.getByText('分享后生成二维码')).toBeVisible()
  await button('时间').click()
  await page.getByRole('textbox', { name: '赠品' }).fill('龙须')
  await button('青麦湾龙须挂面').click()
  await page.getByRole('textbox', { name: '数量' }).fill('2')
  await button('清除时间').click()
  await expect.poll(text).toContain('青麦湾龙须挂面×2')
  expect(text()).not.toContain('活动时间')

  await button('分享后生成二维码').click()
  await expect.element(sheet).toBeVisible()
  // The change to 满赠 dropped the own code picture, so `codeUrl` is empty, but it kept the own
  // goods picture as a blob address.
  expect(saved()).toMatchObject([
    { codeUrl: '', giftName: '青麦湾龙须挂面', giftNum: '2', goodsUrl: expect.stringMatching(/^blob:/) },
  ])
})
