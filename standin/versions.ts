import type { Hono } from 'hono'
import type { VersionEntry, VersionInfo } from '@/app/update'
import { absolute, ok } from './answers'
import type { World } from './world'

const notes = '新增下单日历，选日期更方便|优化商品图片的加载速度|修复了一些已知问题'

const entry = (download_link: string, check_code: string): VersionEntry => ({
  update: false,
  version_num: '449',
  version_explain: notes,
  download_link,
  type: 1,
  check_code,
})

/** The next version of the app. It is offered to the dealer only if a test sets `update` to true. */
export const sampleVersions = (): Required<VersionInfo> => ({
  android: entry('/sample/files/ruva.apk', '250340cefa88ed8f82f8b46d4fa943ec'),
  ios: entry('https://apps.apple.com/', ''),
  andwgt: entry('/sample/files/ruva.wgt', 'd0f0c5adb320bedaad1f809b63d4bc8a'),
  ioswgt: entry('/sample/files/ruva.wgt', 'd0f0c5adb320bedaad1f809b63d4bc8a'),
})

export function versionRoutes(main: Hono, world: World) {
  main.get('/version/selectVersion', (context) => ok(context, world.versions))
  main.get('/version/getUpdateUrl', (context) => {
    const { android, ios } = world.versions
    const { download_link } = context.req.query('phoneSystem') === 'ios' ? ios : android
    return ok(context, [{ downloadLink: absolute(context, download_link) }])
  })
}

/** App packages to download. Each is a short text that never changes, so `check_code` above can hold its digest. */
export function packageRoutes(app: Hono) {
  app.get('/files/:name', (context) => {
    const text = `Sample package ${context.req.param('name')}`
    return context.body(text, 200, { 'Content-Length': String(text.length) })
  })
}
