/*
 * Runs the app's server clients with the server from createStandin behind them instead of the
 * network. mount() has to come before a client is used, since it puts the server in as the
 * transport; fail and asked then script answers and show what arrived.
 */
import { createStandin } from '@standin/index'
import { expect, test, vi } from 'vitest'
import * as clients from '@/app/servers'
import { setTransport } from '@/platform/http'

function mount() {
  const standin = createStandin()
  // The clients may pass an address without a host, which Request cannot take here, so a base is
  // added.
  setTransport((url, init) => standin.answer(new Request(new URL(url, 'http://x'), init)))
  return standin
}

// The last column is the code that means success; wenque uses a text where the others use 0.
test.each([
  ['main', clients.mainServer, 0],
  ['wenque', clients.wenqueServer, 'code_success'],
  ['erp', clients.erpServer, 0],
  ['data', clients.dataServer, 0],
  ['visit', clients.visitServer, 0],
  ['finance', clients.financeServer, 0],
  ['logistics', clients.logisticsServer, 0],
])('%s takes uploads, and answers as a test wants it', async (server, { upload }, code) => {
  const { fail, asked } = mount()
  fail('/files', { code: 5, msg: '图片过大' })
  // The later rule is used first and only once; after that the earlier one applies again, so the
  // second upload is refused.
  fail('/files', { code, res: ['a.png'], server, times: 1 })
  const picture = new File(['12345'], '门头.png', { type: 'image/png' })
  expect(await upload('/files', { kind: '1', picture })).toMatchObject({ ok: true, res: ['a.png'] })
  expect(await upload('/files', { kind: '2' })).toMatchObject({ why: 'refused', msg: '图片过大' })
  // A file is recorded by name, type and size; '12345' makes 5 bytes.
  expect(asked('/files').map(({ body }) => body)).toEqual([
    { kind: '1', picture: { name: '门头.png', type: 'image/png', size: 5 } },
    { kind: '2' },
  ])
})

test('what no server knows is not found, and the console says so', async () => {
  mount()
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  expect(await clients.visitServer.get('/nowhere')).toMatchObject({ ok: false, why: 'status' })
  expect(warn).toHaveBeenCalledWith('The stand-in server has no GET /sample/visit/nowhere')
})

test('the files that the feed names are there; the app opens an attachment only under its whole address', async () => {
  const { answer } = createStandin()
  // The base is ignored for a whole address such as fileUrl and completes one that has only a
  // path.
  const ask = (address: string) => answer(new Request(new URL(address, 'http://x')))
  const { res } = await (await ask('/sample/main/content/show/contents?tag=1')).json()
  const { fileUrl } = res.rows.find((row: { fileUrl?: string }) => row.fileUrl)
  const { contentPath } = res.rows.find((row: { contentPath?: string }) => row.contentPath)
  expect(fileUrl).toMatch(/^http:/)
  const files = await Promise.all([fileUrl, contentPath].map(ask))
  expect(files.map(({ headers }) => headers.get('Content-Type'))).toEqual(['application/pdf', 'video/webm'])
})
