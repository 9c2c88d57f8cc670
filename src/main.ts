import { createApp } from 'vue'
import App from '@/App.vue'
import { followAddressBar } from '@/app/addressBar'
import { start } from '@/app/start'
import { listenToBrowser } from '@/platform/browserPhone'
import { openPage, switchTab } from '@/platform/pages'
import { pageTable } from '@/settings/pages'
import '@/styles/app.css'

if (import.meta.env.DEV) followAddressBar()
listenToBrowser()
createApp(App).mount('#app')
void start()

// `npm run bench` builds with this variable and opens pages through it.
if (import.meta.env.RUVA_BENCH) Object.assign(window, { bench: { openPage, switchTab, pageTable } })
