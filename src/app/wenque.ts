import { isIos } from '@/app/globalData'
import { downloadAndInstall, openOutside } from '@/app/update'
import { whileLoading } from '@/platform/feedback'
import { phone } from '@/platform/phone'
import { settings } from '@/settings'

/** Opens 闻雀, the salesmen's app. If the phone doesn't have it, the app is installed, or its page in the store opens. */
export async function openWenque() {
  if (await phone.openUrl('wenque://')) return
  const { appStoreUrl, appUrl, appDigest } = settings
  if (isIos()) return openOutside(appStoreUrl)
  await whileLoading(() => downloadAndInstall(appUrl, appDigest), '您未安装,正在为您下载中')
}
