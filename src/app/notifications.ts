import { isIos } from '@/app/globalData'
import { ask } from '@/platform/feedback'
import { phone, type AndroidApp } from '@/platform/phone'

/**
 * With these extras, Android's settings open at the notifications of this app. The names of the extras depend on the
 * system's API level.
 */
export const notificationExtras = ({
  apiLevel,
  packageName,
  userId,
}: AndroidApp): Record<string, string | number> =>
  apiLevel >= 26
    ? { 'android.provider.extra.APP_PACKAGE': packageName }
    : { app_package: packageName, app_uid: userId }

/** Offers the system's settings to a dealer whose phone shows no notifications of the app. */
export async function offerNotifications() {
  if (await phone.mayNotify()) return
  const isAgreed = await ask({
    title: '通知权限开启提醒',
    content: '您还没有开启通知权限，无法接受到消息通知，是否前往设置？',
    cancel: '取消',
    confirm: '去设置',
  })
  if (!isAgreed) return
  if (isIos()) return void phone.openUrl('app-settings:')
  const extras = notificationExtras(await phone.androidApp())
  phone.openAndroidSettings('android.settings.APP_NOTIFICATION_SETTINGS', extras)
}
