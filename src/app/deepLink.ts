import { after } from '@/platform/clock'
import { openRouteText, whenFree } from '@/platform/pages'
import { phone } from '@/platform/phone'

/** Opens the page that a shared link names, when one started the app or brought it to the front. */
export async function followLink() {
  const link = await phone.takeLaunchArguments().catch(() => '')
  const [, route] = String(link ?? '').split(/\.html\?(.*)/s)
  if (route) after(100, () => whenFree(() => void openRouteText(route)))
}
