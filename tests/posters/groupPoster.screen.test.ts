/*
 * Makes posters for three goods at once, without the editor, and checks the size of the picture,
 * the records sent to the server and the notices after a failure. `makeGroupPoster` gives the
 * address of a picture, or undefined once it has told the dealer what went wrong.
 */
import { expect, test } from 'vitest'
import { makeGroupPoster } from '@/features/posters/groupPoster'
import { groupKinds } from '@/features/posters/layouts/group'
import { notice, openScreen } from '../support/openScreen'

const savePath = '/poster/informationlist'

async function sizeOf(address?: string) {
  const picture = Object.assign(new Image(), { src: address })
  await picture.decode()
  return [picture.naturalWidth, picture.naturalHeight]
}

test('several goods come on one poster, which the server keeps; a failure is told', async () => {
  const standin = await openScreen('pages/goods/goodsnew/goodsnew')
  const goods = standin.world.goods.slice(0, 3).map((one) => ({ ...one, posterPrice: '9.9' }))
  const [hot, , spring] = groupKinds
  // The picture is one and a half times as large as its layout: three goods of this kind are 2358
  // high there, which makes 3537.
  expect(await sizeOf(await makeGroupPoster(hot, goods))).toEqual([1125, 3537])
  expect(await sizeOf(await makeGroupPoster(spring, goods))).toEqual([1125, 3696])
  expect(standin.asked(savePath).map(({ body }) => body)).toMatchObject([
    goods.map(({ code }) => ({
      goodCode: code,
      price: '9.9',
      salesType: '18',
      templateName: '热卖(多个商品)',
      customerCode: '0881230300',
      pkCustomer: 'pk-0881230300',
    })),
    goods.map(({ code }) => ({ goodCode: code, salesType: 30, originalPrice: 0 })),
  ])

  standin.fail('/poster/qrcode', { status: 500, times: 1 })
  expect(await makeGroupPoster(hot, goods)).toBeUndefined()
  expect(notice()).toBe('图片加载失败')
  standin.fail(savePath, { code: 1, msg: '产品已下架', times: 1 })
  expect(await makeGroupPoster(hot, goods)).toBeUndefined()
  expect(notice()).toBe('产品已下架')
})
