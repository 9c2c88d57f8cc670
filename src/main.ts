import { createApp, watch } from 'vue'
import App from '@/App.vue'
import { followAddressBar } from '@/app/addressBar'
import { installShell } from '@/app/shell'
import { start } from '@/app/start'
import { beginLogin } from '@/features/signin/firstLogin'
import { listenToBrowser } from '@/platform/browserPhone'
import { after } from '@/platform/clock'
import { openPage, switchTab, topPage } from '@/platform/pages'
import { ignoreStrayTaps } from '@/platform/strayTaps'
import { pageTable } from '@/settings/pages'
import '@/styles/app.css'

ignoreStrayTaps()
if (import.meta.env.DEV) followAddressBar()
listenToBrowser()
installShell(window.ruvaShell)
// The outline in index.html shows until there is a page to draw. `after` lets the requests of the start go out first.
watch(topPage, () => after(0, () => createApp(App).mount('#app')), { once: true })
void start(beginLogin)

// `npm run bench` sets this variable for its build, and opens pages through `window.bench`.
if (import.meta.env.RUVA_BENCH) Object.assign(window, { bench: { openPage, switchTab, pageTable } })
