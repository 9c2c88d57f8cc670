import { watch } from 'vue'
import { globalData, isSignedIn } from '@/app/globalData'
import { openPage } from '@/platform/pages'

function openNamedPage() {
  const [path, query] = location.hash.slice(1).split(/\?(.*)/s)
  if (path) void openPage(path, Object.fromEntries(new URLSearchParams(query)))
}

/**
 * In development, `#path?query` in the address opens that page: as soon as the dealer is signed in and has a factory,
 * and again whenever somebody changes the address.
 */
export function followAddressBar() {
  let { hash } = location
  const isReady = () => isSignedIn() && Boolean(globalData.factory)
  watch(isReady, openNamedPage, { once: true })

  // Browsers send `popstate` for a changed address, too. The app would take it for the back button, so it is stopped
  // here.
  const follow = (event: Event) => {
    if (location.hash === hash) return
    hash = location.hash
    event.stopImmediatePropagation()
    if (isReady()) openNamedPage()
  }
  addEventListener('popstate', follow, { capture: true })
}
