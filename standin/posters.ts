import type { Hono } from 'hono'
import { ok, refuse } from './answers'
import { qrCode } from './drawing'
import { keep } from './uploads'
import type { World } from './world'

/** The posters that the dealer has saved: of one goods item, and of several. The first of a list has the id 1. */
export interface Posters {
  single: Record<string, string>[]
  groups: unknown[][]
}

/** How many further pictures goods items have: the first item 3, the second 0, the third 1, the fourth 3 again … */
const further = [3, 0, 1]

/** Saves posters, draws their QR codes, lists further pictures of goods, and stores the dealer's own pictures. */
export function posterRoutes(main: Hono, world: World) {
  const { single, groups } = world.posters

  main.get('/poster/information', (context) => {
    const record = context.req.query()
    if (!record.goodCode) return refuse(context, '请选择产品')
    return ok(context, single.push(record))
  })
  main.post('/poster/informationlist', async (context) => {
    const records = await context.req.json()
    if (!Array.isArray(records) || !records.length) return refuse(context, '请选择产品')
    return ok(context, groups.push(records))
  })
  main.get('/poster/qrcode', (context) => {
    const { posterId, def1 } = context.req.query()
    const isSaved = posterId ? single[Number(posterId) - 1] : groups[Number(def1) - 1]
    return isSaved
      ? context.body(qrCode(), 200, { 'Content-Type': 'image/svg+xml' })
      : context.text('no such poster', 404)
  })

  const views = (goodsCode: string, names: string[]) =>
    names.map((name) => `/sample/images/goods/${goodsCode}${name}.png`)
  const placeOf = (goodsCode: string) => world.goods.findIndex(({ code }) => code === goodsCode)

  main.get('/product/v1/goods/imgs', (context) => {
    const { goodsCode } = context.req.query()
    const count = further[placeOf(goodsCode) % further.length]
    return ok(context, views(goodsCode, ['_pallet', '_cut', ''].slice(0, count)))
  })
  main.get('/product/v1/goods/imgs/transparent', (context) => {
    const { goodsCode } = context.req.query()
    return ok(context, views(goodsCode, placeOf(goodsCode) % 2 ? [] : ['_cut']))
  })

  main.post('/content/uploadImg', async (context) => {
    const { file } = await context.req.parseBody()
    return file instanceof File ? ok(context, keep(world, file)) : refuse(context, '请选择图片')
  })
}
