/*
 * Mounts a single component in the real page host, with phone and clock reset. The route is
 * installed before the host is mounted, and `relaunch` then opens it.
 */
import { createApp, type App, type Component } from 'vue'
import { resetPhone } from '@/platform/browserPhone'
import { resetClock } from '@/platform/clock'
import PageHost from '@/platform/PageHost.vue'
import { installPages, relaunch, type PageRoute } from '@/platform/pages'
import '@/styles/app.css'

let running: App | undefined

/** Shows a component alone, as the contents of a page. */
export async function showInPage(component: Component, route: Partial<PageRoute> = {}) {
  running?.unmount()
  document.body.innerHTML = '<div id="app"></div>'
  resetPhone()
  resetClock()
  // A `path` in `route` would replace 'page', which `relaunch` opens below.
  installPages({
    routes: [{ path: 'page', ...route }],
    load: async () => ({ default: component }),
  })
  running = createApp(PageHost)
  running.mount('#app')
  await relaunch('page')
}
