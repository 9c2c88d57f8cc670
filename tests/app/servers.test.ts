/*
 * Checks how raw responses become answers of the app, and when a request is repeated on the
 * fallback server. The transport is replaced in each test, and both it and the main address are
 * put back afterwards, because a switch to the fallback changes the shared settings.
 */
import { afterEach, expect, test } from 'vitest'
import { mainServer, onceMoreOnFallback, wenqueServer } from '@/app/servers'
import { setTransport } from '@/platform/http'
import { settings } from '@/settings'

const { reqUrl } = settings
afterEach(() => {
  setTransport()
  settings.reqUrl = reqUrl
})

// A body that is no readable record counts as a network failure whatever the status, so the page
// of a Wi-Fi login is not taken for a refusal. A readable body with status 500 gives 'status',
// even if its code is 0. A missing code is a refusal, and an empty `res` becomes undefined.
test.each([
  [200, { code: 0, res: [1] }, { ok: true, res: [1] }],
  [200, { code: '0', res: 1 }, { ok: true, res: 1 }],
  [200, { code: 6, msg: '请重新授权' }, { ok: false, why: 'refused', code: '6', msg: '请重新授权' }],
  [200, { code: '' }, { ok: false, why: 'refused', code: '' }],
  [200, { res: [1] }, { ok: false, why: 'refused', code: '' }],
  [200, null, { ok: false, why: 'network', msg: '' }],
  [200, '<html>Wi-Fi</html>', { ok: false, why: 'network' }],
  [200, { code: 0, res: '' }, { ok: true, res: undefined }],
  [500, { code: 0, res: 1 }, { ok: false, why: 'status', code: '0' }],
  [502, '<html>Gateway</html>', { ok: false, why: 'network', status: 502 }],
  [504, '<html>Gateway</html>', { ok: false, why: 'network', status: 504 }],
])('status %i with %j', async (status, body, expected) => {
  setTransport(async () => new Response(typeof body === 'string' ? body : JSON.stringify(body), { status }))
  expect(await mainServer.get('/x')).toMatchObject(expected)
})

test('the sibling app has codes and a payload of its own', async () => {
  setTransport(async () => Response.json({ code: 'code_success', data: 7 }))
  expect(await wenqueServer.get('/x')).toMatchObject({ ok: true, res: 7 })
})

test('a failed request goes once more to the fallback, a refused one does not', async () => {
  const asked: string[] = []
  setTransport(async (url) => {
    asked.push(url)
    if (url.startsWith(reqUrl)) throw new TypeError('no network')
    return Response.json({ code: 1 })
  })
  await onceMoreOnFallback(() => mainServer.get('/x'))
  await onceMoreOnFallback(() => mainServer.get('/y'))
  // After the first failure the fallback stays in use, so '/y' goes there directly. Its code 1 is
  // a refusal, which is an answer and not repeated.
  expect(asked).toEqual([`${reqUrl}/x`, `${settings.reqUrlRight}/x`, `${settings.reqUrlRight}/y`])
})
