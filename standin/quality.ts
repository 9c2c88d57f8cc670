/*
 * Holds sample requests for quality reports and sample complaints, and answers the routes that
 * list, add and look them up. `sampleQuality` builds both lists from goods picked by position. The
 * routes read and change the lists in `world.quality` directly, so a record that one route adds
 * turns up in the next history answer. Uploads are calls of their own: the file is kept in the
 * world, and the answer names where it is shown. Lists are filtered first and then cut into pages
 * by `pageOf`.
 */
import type { BatchSuffix } from '@/features/logistics/batches'
import type { QualityObjection } from '@/features/logistics/objections'
import type { QualityReportHistoryRow, QualityReportInfo } from '@/features/logistics/qualityReports'
import type { Hono } from 'hono'
import { absolute, ok, pageOf, refuse } from './answers'
import { documentPath } from './documents'
import { factoriesOf } from './factories'
import type { Goods } from './goodsData'
import { keep, shownAt } from './uploads'
import type { World } from './world'

/**
 * One record has the fields of both the history row and the single lookup, so both routes can
 * answer from the same list.
 */
type QualityRequest = QualityReportInfo & QualityReportHistoryRow

export interface Quality {
  /** In both lists the latest record comes first. */
  requests: QualityRequest[]
  objections: QualityObjection[]
}

/**
 * The first company is also the one named in the sample requests, so its place in the list
 * matters.
 */
const companies: BatchSuffix[] = [
  ['99999', '河北青麦湾面业有限公司', 'HB'],
  ['10021', '邢台青麦湾食品有限公司', 'XT'],
  ['10035', '满洲里麦湾粮油有限公司', 'MZL'],
  ['88888', '石家庄青麦湾面业有限公司', 'SJZ'],
].map(([code, name, shortName]) => ({ code, name, shortName }))

const dealer = { customerName: '石家庄裕丰粮油商行', customerCode: '0881230300' }

/** Requests for quality reports, answered with up to three files, waiting and rejected. Complaints in every state. */
export function sampleQuality(goods: Goods[]): Quality {
  // `at` is a position in `goods`. The samples use positions 0 to 5, so with fewer than six goods
  // the destructuring throws.
  const identity = (at: number) => {
    const { name, code, materialSpec, materialBarcode } = goods[at]
    return { ...dealer, materialName: name, materialCode: code, materialSpec, materialBarcode }
  }
  // `more` is spread last, so it replaces the defaults. The id becomes the last digit of the
  // batch's day: id 6 gives 20251106HB. An id of two digits would make the date one digit too
  // long.
  const request = (id: number, at: number, more: Partial<QualityRequest>): QualityRequest => ({
    id,
    ...identity(at),
    materialImgurl: goods[at].imgUrl,
    corpName: companies[0].name,
    endDate: '2026-12-31',
    materialProbatch: `2025110${id}HB`,
    certImgList: [],
    ...more,
  })
  const file = (name: string) => ({ name, imgurl: documentPath(name) })
  // The address has a query with percent escapes. Encoding it once more would change it.
  const picture = { name: '批次照片', imgurl: `${goods[4].imgUrl}?Signature=a%2Bb%3D` }
  const objection = (at: number, more: QualityObjection): QualityObjection => ({
    ...identity(at),
    materialImageUrl: goods[at].imgUrl,
    materialProbatch: '20251018HB',
    materialImageUploadUrl: '',
    questionNum: '3',
    questionUnit: '袋',
    questionInfo: '包装袋封口开裂，有少量面粉漏出',
    ...more,
  })
  // The ids run from 6 down to 1, so the first request added later gets 7. The four requests with
  // status 1 differ in their files: three, one, only the picture, and none.
  return {
    requests: [
      request(6, 0, { status: 0 }),
      request(5, 1, { status: 3, remark: '批次照片不清晰，请重新拍摄' }),
      request(4, 2, { status: 1, certImgList: [file('出厂检验报告'), file('型式检验报告'), picture] }),
      request(3, 3, { status: 1, certImgList: [file('出厂检验报告')] }),
      request(2, 4, { status: 1, certImgList: [picture] }),
      request(1, 5, { status: 1 }),
    ],
    objections: [
      objection(0, { status: 0, materialImageUploadUrl: `${goods[0].imgUrl},${goods[1].imgUrl}` }),
      objection(1, { status: 5 }),
      objection(2, {
        ...{ status: 1, dingApproveRemark: '情况属实', dingApproveResult: 'agree' },
        processResult: '下次发货时补发3袋',
      }),
      objection(3, { status: 1, dingApproveResult: 'refuse', processResult: '运输中受潮，不予补发' }),
      objection(4, { status: 3, qualityManagerRemark: '照片看不出问题，请补充照片' }),
      objection(5, { status: 4, qualityManagerRemark: '', salesmanRejectInfo: '该批次不是本公司产品' }),
    ],
  }
}

/** The goods that the dealer bought in the last half year, the quality reports of their batches, and complaints. */
export function qualityRoutes(main: Hono, world: World) {
  const { quality } = world

  main.on(
    'GET',
    ['/product/v1/getHalfYearGoods/list', '/product/v1/getHalfYearGoodsForQuality'],
    (context) => {
      // A missing keyword becomes the empty text, which every name includes, so nothing is
      // filtered out by name. What remains in `query` goes to the paging.
      const { factoryCode, keyword = '', ...query } = context.req.query()
      const bought = world.goods.filter(
        (goods) =>
          goods.isOrdered &&
          goods.name.includes(keyword) &&
          (!factoryCode || factoriesOf(factoryCode).includes(goods.factoryCode)),
      )
      return ok(context, pageOf(bought, query))
    },
  )
  main.post('/certificate/getCorpShortName', (context) => ok(context, companies))

  main.post('/ocr/updateQualityReport', async (context) => {
    const { file, type } = await context.req.parseBody()
    const key = keep(world, file as File)
    // The type decides the names of both answer fields: '1' gives `batchImageUploadUrl` and
    // `batchImageOssShowUrl`, any other value gives the two names that begin with `material`.
    const name = type === '1' ? 'batch' : 'material'
    return ok(context, { [`${name}ImageUploadUrl`]: key, [`${name}ImageOssShowUrl`]: shownAt(key) })
  })
  main.post('/certificate/addCustomerUploadRequirement', async (context) => {
    const request: QualityRequest = await context.req.json()
    const { requests } = quality
    const at = requests.findIndex(({ id }) => id === request.id)
    // A known id is replaced as a whole and keeps its place, so fields left out of the body are
    // lost. Status 0 is written last and wins over the one sent: request 5, rejected with status
    // 3, waits again after it is sent anew. Without a match the request goes to the front with the
    // next number as its id.
    if (at >= 0) requests[at] = { ...request, status: 0 }
    else requests.unshift({ ...request, id: requests.length + 1, status: 0 })
    return ok(context)
  })
  main.post('/certificate/getCustomerCertificateHistory', async (context) => {
    const { materialName, ...query } = await context.req.json()
    const found = quality.requests.filter((request) => request.materialName?.includes(materialName))
    // Only the rows of the requested page get absolute addresses, and they get them on copies. The
    // stored records keep their addresses as they were.
    const { rows } = pageOf(found, query)
    return ok(context, {
      rows: rows.map((row) => ({
        ...row,
        certImgList: row.certImgList?.map((file) => ({ ...file, imgurl: absolute(context, file.imgurl) })),
      })),
    })
  })
  main.post('/certificate/getCustomerCertificateInfoById', async (context) => {
    const { id } = await context.req.json()
    // Both ids are compared as text, so '4' from a page's query finds the request with the number
    // 4.
    const request = quality.requests.find((one) => String(one.id) === String(id))
    return request ? ok(context, request) : refuse(context, '该申请不存在')
  })

  main.post('/ocr/uploadCustomerObjection', async (context) => {
    const { file } = await context.req.parseBody()
    return ok(context, { materialImageOssShowUrl: shownAt(keep(world, file as File)) })
  })
  main.post('/certificate/addCustomerQualityObjection', async (context) => {
    const { customerQualityObjectionList } = await context.req.json()
    // The status comes after the spread, so a new complaint starts at 0 whatever the page sent.
    const added = customerQualityObjectionList.map((one: QualityObjection) => ({ ...one, status: 0 }))
    // Spreading the list into one `unshift` keeps its order: a and b sent together stand as a, b
    // before the older ones. Adding them one by one would turn them round.
    quality.objections.unshift(...added)
    return ok(context)
  })
  main.post('/certificate/getCustomerObjectionHistory', async (context) => {
    const { materialName, status, ...query } = await context.req.json()
    // `status` is a text with one or more states, such as '1,5'. It is split so that whole states
    // are compared and not parts of the text.
    const found = quality.objections.filter(
      (one) => one.materialName?.includes(materialName) && status.split(',').includes(String(one.status)),
    )
    return ok(context, { rows: pageOf(found, query).rows })
  })
}
