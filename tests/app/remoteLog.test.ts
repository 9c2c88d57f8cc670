/*
 * Uses a transport that answers nothing and ends only when aborted, with a clock moved by hand.
 * After 10 s the hanging log is given up and the next goes out. Five wait behind 'a', so 'g', 'h'
 * and 'i' are dropped, and 'z' finds room again later.
 */
import { expect, test } from 'vitest'
import { insertLogInfo } from '@/app/remoteLog'
import { moveClock } from '@/platform/clock'
import { setTransport } from '@/platform/http'

test('a log that hangs takes one connection; what waits is sent after a while, but does not pile up', async () => {
  let sent = ''
  setTransport((_, { body, signal }) => {
    sent += new URLSearchParams(String(body)).get('clickName')
    return new Promise((_, reject) => signal!.addEventListener('abort', reject))
  })
  async function wait(seconds: number) {
    moveClock(seconds * 1000)
    await new Promise((done) => setTimeout(done))
  }
  for (const name of 'abcdefghi') insertLogInfo(name)
  await wait(0)
  expect(sent).toBe('a')
  await wait(10)
  expect(sent).toBe('ab')
  for (let at = 0; at < 5; at++) await wait(10)
  insertLogInfo('z')
  await wait(0)
  expect(sent).toBe('abcdefz')
})
