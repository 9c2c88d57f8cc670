import { ok } from './answers'
import type { Servers } from './servers'
import { webPage } from './webPages'

const bankPage = webPage('银企直联', '示例银行页面', [
  {
    id: 'download',
    text: '下载网银安全控件',
    message: { action: 'download', url: '/sample/files/yinqi.apk' },
  },
  { id: 'close', text: '返回', message: { action: 'close' } },
])

/** The finance service, which signs the dealer in at the bank, and the bank's web pages. */
export function bankPageRoutes({ finance, yinqi }: Servers) {
  finance.post('/hxyd/api/v1/customer/info', (context) => ok(context))
  finance.post('/yinqitong/api/v1/token', async (context) => {
    const { code } = await context.req.parseBody()
    return ok(context, `token-of-${code}`)
  })
  yinqi.get('/:token/index', (context) => context.html(bankPage))
}
