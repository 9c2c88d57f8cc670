/*
 * Checks in which order `uploadBatch` sends three pictures, which one it repeats and which
 * addresses it hands on. The callback plays the server and takes its statuses by the number of the
 * request, not by the picture.
 */
import { expect, test } from 'vitest'
import type { Answer } from '@/app/servers'
import { addressesOf, uploadBatch } from '@/features/suggestions/uploadBatch'

const lost = { ok: false, why: 'network', code: '', msg: '' } as const

/** The server's answer with this status, or a lost request if there is no status. */
const answerOf = (status: number | undefined, picture: string): Answer<string> => {
  if (status === undefined) return lost
  if (status === 200) return { ok: true, res: picture, msg: '', body: undefined }
  return { ...lost, why: 'status', status }
}

// In the first row a gets 400 and then 200, b gets 200 and c gets 400, which is final: sent
// 'aabc', stored 'ab'.
test.each([
  ['the first 400 is repeated, no later one', [400, 200, 200, 400], 'aabc', 'ab'],
  ['a repeated picture may fail again', [400, 400, 200, 400], 'aabc', 'b'],
  ['nothing else is repeated', [500, undefined, 200], 'abc', 'c'],
])('%s', async (_, statuses, sent, stored) => {
  const names = new Map([...'abc'].map((name) => [new Blob([name]), name]))
  const asked: string[] = []
  const known: string[] = []
  const answers = await uploadBatch([...names.keys()], async (picture, earlier) => {
    asked.push(names.get(picture)!)
    known.push(addressesOf(earlier).join(''))
    return answerOf(statuses[asked.length - 1], names.get(picture)!)
  })
  expect(asked.join('')).toBe(sent)
  expect(answers).toHaveLength(3)
  expect(addressesOf(answers).join('')).toBe(stored)
  // The last request is for c and knows only the addresses stored before it.
  expect(known[known.length - 1]).toBe(stored.replace('c', ''))
})
