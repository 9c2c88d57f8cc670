/*
 * Builds a fixed set of certificates and answers searches in it. The samples hold paths without a
 * host, and a search turns them into full addresses for the request at hand just before it cuts
 * out the page asked for. A certificate points to its type by id, and the type tree decides which
 * ids a search for a parent type covers.
 */
import type { Hono } from 'hono'
import type { LicenceFile, LicenceResource } from '@/features/logistics/certificates'
import { absolute, formOf, ok, pageOf } from './answers'
import { documentPath } from './documents'
import { factories } from './factories'
import type { World } from './world'

/** A licence, test report or advertisement of a factory. `material` names the goods that it is about, if any. */
export type Certificate = LicenceResource & { typeId: string; material: string }

const types = [
  {
    id: 'licence',
    name: '证照',
    children: [
      { id: 'business', name: '营业执照' },
      { id: 'permit', name: '生产许可证' },
    ],
  },
  {
    id: 'report',
    name: '检验报告',
    children: [
      { id: 'flour', name: '面粉' },
      { id: 'noodles', name: '挂面' },
    ],
  },
  { id: 'material', name: '宣传资料' },
]

/**
 * A search for a parent type also finds its children: 'licence' gives licence, business and
 * permit. A child's id, or one that isn't in the tree, gives just itself.
 */
const typeIds = (id: string) => [
  id,
  ...(types.find((type) => type.id === id)?.children ?? []).map((child) => child.id),
]

/**
 * One path serves as picture, download and id, so two files with the same path also share their
 * `certId`.
 */
const file = (path: string, fileName?: string): LicenceFile => ({
  imgUrl: path,
  downloadUrl: path,
  certId: path,
  fileName,
})

/**
 * The number of files picks the factory, so all the reports, with one file each, belong to the
 * same one.
 */
export function sampleCertificates(): Certificate[] {
  const certificate = (name: string, typeId: string, certUrl: LicenceFile[], material = ''): Certificate => ({
    name,
    typeId,
    material,
    certUrl,
    corpName: factories[certUrl.length % factories.length].name,
    endDate: '2029-12-31',
  })
  // The query after '.jpg' means that the path doesn't end in its file extension.
  const scan = (name: string) => file(`/sample/images/certificates/${name}.jpg?Signature=a%2Bb%3D`)
  // Even positions are flour and odd ones noodles, which makes 12 and 11 reports, numbered from 1.
  const reports = Array.from({ length: 23 }, (_, at) => {
    const [type, material] = at % 2 ? ['noodles', '鸡蛋挂面'] : ['flour', '特精粉']
    const name = `${material}检验报告 第${at + 1}批`
    return certificate(name, type, [file(documentPath(name))], material)
  })
  return [
    certificate('营业执照', 'business', [scan('business-1'), scan('business-2')]),
    certificate('食品生产许可证', 'permit', [scan('permit'), file(documentPath('食品生产许可证明细'))]),
    ...reports,
    certificate('挂面生产线', 'material', [file('/sample/videos/line.mp4'), scan('line')]),
    certificate('门店陈列图片包', 'material', [
      file('/sample/files/display.zip'),
      file('/sample/files/more.rar'),
    ]),
    certificate('价格签模板', 'material', [
      file(documentPath('价格签').replace('.pdf', '.xlsx'), '价格签.xlsx'),
    ]),
    {
      ...certificate('产品手册', 'material', [file(documentPath('产品手册'))]),
      showImg: '/sample/images/banner/flour.png',
    },
  ]
}

export function certificateRoutes(main: Hono, { certificates }: World) {
  main.get('/product/v1/getCertTypeTree', (context) => ok(context, { corps: factories, map: types }))
  main.post('/product/v1/queryCerts', async (context) => {
    const { corpName, name, certTypeId, materialName, pageNo, limit } = await formOf(context)
    // An empty field doesn't narrow the search, since each text includes ''. A certificate without
    // a material drops out as soon as `materialName` has text.
    const found = certificates.filter(
      (one) =>
        (!corpName || one.corpName === corpName) &&
        (!certTypeId || typeIds(certTypeId).includes(one.typeId)) &&
        one.name.includes(name) &&
        one.material.includes(materialName),
    )
    // The rows are copies, so the stored certificates keep their short paths for the next request.
    const rows = found.map((one) => ({
      ...one,
      certUrl: one.certUrl.map((each) => ({
        ...each,
        imgUrl: absolute(context, each.imgUrl),
        downloadUrl: absolute(context, each.imgUrl),
      })),
    }))
    return ok(context, pageOf(rows, { pageNo, pageSize: limit }))
  })
  main.get('/product/v1/downLoadFile', (context) => context.redirect(context.req.query('filePath') ?? '/'))
  main.post('/certificate/saveCustomerDownLoadSource', (context) => ok(context))
}
