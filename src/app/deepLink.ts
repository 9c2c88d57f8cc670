import { after } from '@/platform/clock'
import { openRouteText } from '@/platform/pages'
import { phone } from '@/platform/phone'

/** Opens the page that a shared link names, when one started the app or brought it to the front. */
export async function followLink() {
  const [, route] = (await phone.takeLaunchArguments()).split(/\.html\?(.*)/s)
  if (route) after(100, () => void openRouteText(route))
}
