import { isIos } from '@/app/globalData'
import { downloadAndInstall, openDownloadLink } from '@/app/update'
import { loading, toast } from '@/platform/feedback'
import { phone } from '@/platform/phone'
import { settings } from '@/settings'

/** Opens the sibling salesman app, or brings it to a phone that doesn't have it. */
export async function openWenque() {
  if (await phone.openUrl('wenque://')) return
  if (isIos()) return void phone.openUrl(settings.appStoreUrl)

  // Without a digest to compare, the file is not ours to install: the system's browser fetches it.
  if (!settings.appDigest) {
    if (!(await openDownloadLink(settings.appUrl))) toast('安装失败')
    return
  }
  const sign = loading('您未安装,正在为您下载中')
  const outcome = await downloadAndInstall(settings.appUrl, settings.appDigest)
  sign.close()
  if (outcome !== 'installed') toast('安装失败')
}
