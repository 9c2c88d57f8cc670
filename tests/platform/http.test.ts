/*
 * Checks how requests are built, sent and read. `setTransport` replaces the network with a
 * function, so each test decides what comes back and sees what was asked, and it is reset after
 * each test. `send` and `download` don't reject when the connection fails: they resolve with
 * `lost`, and `aborted` tells a cancelled request from one that got no answer. Time-outs follow
 * the app's own clock, which `moveClock` drives.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { moveClock, wakeTimers } from '@/platform/clock'
import { download, encodeFields, send, TIMEOUT, setTransport, withQuery } from '@/platform/http'

afterEach(() => setTransport())

test('fields without a value are left out, lists are joined, records travel as JSON', () => {
  // 0, '' and `false` are values and are sent. Only `null` and `undefined` count as having none.
  const fields = { a: 0, b: '', c: null, d: undefined, e: ['0', '09 1'], f: false, g: { x: '1&2' } }
  expect([...encodeFields(fields)]).toEqual([
    ['a', '0'],
    ['b', ''],
    ['e', '0,09 1'],
    ['f', 'false'],
    ['g', '{"x":"1&2"}'],
  ])
  expect(withQuery('/x?y=1', { z: '面' })).toBe('/x?y=1&z=%E9%9D%A2')
  expect(withQuery('/x', { z: null })).toBe('/x')
})

test('an answer of any status comes as an answer, a lost connection as one', async () => {
  // Answers with the cache mode it was given, which shows that `send` asks for `no-store`.
  setTransport(async (_, { cache }) => new Response(`${cache}`, { status: 500 }))
  expect(await send({ url: '/x' })).toEqual({ lost: false, statusCode: 500, data: 'no-store' })
  // Some servers encode their JSON twice.
  setTransport(async () => Response.json('{"code":0,"msg":null}'))
  expect(await send({ url: '/x' })).toEqual({ lost: false, statusCode: 200, data: { code: 0 } })
  setTransport(() => Promise.reject(new TypeError('no network')))
  expect(await send({ url: '/x' })).toMatchObject({ lost: true, aborted: false })
})

test('a request without an answer ends after the time-out, or when it is aborted', async () => {
  let asked = 0
  // Never answers by itself and fails on abort, as `fetch` does, so the request can end only
  // through its signal.
  setTransport((_, { signal }) => {
    asked++
    return new Promise((_, reject) => signal!.addEventListener('abort', () => reject(new Error('aborted'))))
  })
  const late = send({ url: '/x' })
  moveClock(TIMEOUT)
  expect(await late).toMatchObject({ lost: true, aborted: false })
  const control = new AbortController()
  // The second argument, left out here, is the callback for progress.
  const cancelled = download('/file', undefined, control.signal)
  control.abort()
  expect(await cancelled).toMatchObject({ lost: true, aborted: true })
  // Both requests did reach the transport, so neither result comes from a request that was never
  // made.
  expect(asked).toBe(2)
})

test('a file that the cache may not hand over is fetched anew', async () => {
  setTransport(async (_, { cache }) => {
    // The first try, with another cache mode, fails like a lost connection. `download` has to ask
    // again with `reload` to get the file.
    if (cache !== 'reload') throw new TypeError('Failed to fetch')
    return new Response('picture')
  })
  expect(await download('/file')).toMatchObject({ lost: false, statusCode: 200 })
})

test('an upload calls a file without a name by its type, and leaves out fields without a value', async () => {
  let body = new FormData()
  setTransport(async (_, init) => {
    body = init.body as FormData
    return new Response('')
  })
  const named = new File([], '门头.png', { type: 'image/png' })
  const types = ['image/jpeg', 'image/png', 'video/quicktime', 'video/webm;codecs=vp8', '']
  const files = [named, ...types.map((type) => new Blob([], { type }))]
  // Spreading the array gives the fields the names 0 to 5. The two without a value must not appear
  // among the names below.
  await send({ url: '/x', multipart: { ...files, pkCustomer: undefined, mark: null } })
  const names = [...body.values()].map((file) => (file as File).name)
  // A given name is kept. Otherwise the ending follows the type, without parameters such as
  // `codecs=vp8`, and an empty type gives no ending.
  expect(names).toEqual(['门头.png', 'file.jpg', 'file.png', 'file.mov', 'file.webm', 'file'])
})

test('a large file has more time', () => {
  let signal: AbortSignal | null | undefined
  setTransport((_, init) => {
    signal = init.signal
    return new Promise(() => {})
  })
  // The transport never settles, so the promise is left alone and only the signal is looked at.
  void send({ url: '/x', multipart: { name: 'v', file: new Blob([new Uint8Array(500_000)]) } })
  // 500,000 bytes add more than 9 seconds to the usual limit, and the request ends by the tenth.
  moveClock(TIMEOUT + 9_000)
  expect(signal!.aborted).toBe(false)
  moveClock(1_000)
  expect(signal!.aborted).toBe(true)
})

test('what is answered while the app sleeps is not lost', async () => {
  // The real timers matter here, so Vitest's fake ones stand in for them and are taken away when
  // the test ends.
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  let arrive = (_: Response) => {}
  setTransport(
    (_, { signal }) =>
      new Promise((resolve, reject) => {
        arrive = resolve
        signal!.addEventListener('abort', reject)
      }),
  )
  const answer = send({ url: '/x' })
  // Moves the time of day without running a timer, as happens when a phone suspends the app.
  vi.setSystemTime(Date.now() + 2 * TIMEOUT)
  // When the app comes back from the background, the timer of the time-out fires before the answer has come in.
  vi.advanceTimersByTime(TIMEOUT)
  // Waking the timers must not end the request either, although its time is long past. The answer
  // that arrives afterwards still counts.
  wakeTimers()
  vi.advanceTimersByTime(1)
  arrive(new Response('late'))
  expect(await answer).toMatchObject({ lost: false })
})

test('a download tells its progress', async () => {
  setTransport(async () => new Response('12345', { headers: { 'Content-Length': '5' } }))
  const seen: number[][] = []
  const file = await download('/file', (...progress) => seen.push(progress))
  expect(file).toMatchObject({ lost: false, statusCode: 200 })
  // The last call reports 5 of 5 bytes, the total being the `Content-Length`.
  expect(seen[seen.length - 1]).toEqual([5, 5])
})

test('what a record has no value for is left out, so that defaults take its place', async () => {
  // `null` disappears from records, but stays in lists, where dropping it would move the entries
  // behind it.
  setTransport(async () => new Response('{"res":[{"name":null,"days":[1,null]},null],"msg":null}'))
  expect(await send({ url: '/x' })).toEqual({
    lost: false,
    statusCode: 200,
    data: { res: [{ days: [1, null] }, null] },
  })
})
