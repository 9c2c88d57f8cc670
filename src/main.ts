import { createApp } from 'vue'
import App from '@/App.vue'
import { start } from '@/app/start'
import { listenToBrowser } from '@/platform/browserPhone'
import '@/styles/app.css'

listenToBrowser()
createApp(App).mount('#app')
void start()
