import { after } from '@/platform/clock'
import { openRouteText, whenFree } from '@/platform/pages'
import { phone } from '@/platform/phone'

/** If a shared link has started the app or brought it to the front, opens the page that the link names. */
export async function followLink() {
  const link = await phone.takeLaunchArguments().catch(() => '')
  const [, route] = String(link ?? '').split(/\.html\?(.*)/s)
  if (route) after(100, () => whenFree(() => void openRouteText(route)))
}
