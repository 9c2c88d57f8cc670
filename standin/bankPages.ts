import { ok } from './answers'
import type { Servers } from './servers'

/** What the bank's own page looks like, and what its buttons tell the app that shows it. */
const bankPage = `<!doctype html>
<html lang="zh-CN">
  <meta charset="UTF-8" />
  <meta name="viewport" content="width=device-width, initial-scale=1" />
  <title>银企直联</title>
  <style>
    body { margin: 0; padding: 24px; font: 16px/1.6 sans-serif; text-align: center; }
    button { display: block; width: 100%; height: 48px; margin-top: 16px; font: inherit; }
  </style>
  <h1>银企直联</h1>
  <p>示例银行页面</p>
  <button id="download">下载网银安全控件</button>
  <button id="close">返回</button>
  <script>
    const post = (message) => parent.postMessage(message, '*')
    const url = new URL('/sample/files/yinqi.apk', location.href).href
    document.getElementById('download').onclick = () => post({ action: 'download', url })
    document.getElementById('close').onclick = () => post({ action: 'close' })
  </script>
</html>`

/** The finance service, which lets the dealer in at the bank, and the bank's web pages. */
export function bankPageRoutes({ finance, yinqi }: Servers) {
  finance.post('/hxyd/api/v1/customer/info', (context) => ok(context))
  finance.post('/yinqitong/api/v1/token', async (context) => {
    const { code } = await context.req.parseBody()
    return ok(context, `token-of-${code}`)
  })
  yinqi.get('/:token/index', (context) => context.html(bankPage))
}
