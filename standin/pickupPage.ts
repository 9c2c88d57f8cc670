import type { Hono } from 'hono'
import { webPage } from './webPages'

const pickupPage = webPage('本地提货', '示例提货页面', [
  { id: 'open', text: '打开小程序', message: { action: 'open', params: '{"code":"DD100004"}' } },
  { id: 'close', text: '返回', message: { action: 'close' } },
])

/** The maker's web page for dealers who fetch their goods. */
export const pickupPageRoutes = (main: Hono) => main.get('/atmh5/', (context) => context.html(pickupPage))
