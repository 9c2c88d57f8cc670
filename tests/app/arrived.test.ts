/*
 * Runs the guards that keep a record from being saved twice when the answer to a save got lost.
 * Scripted answers stand in for the server, and a log or a list of what was sent shows whether a
 * call looked up, saved or held back. A lost answer leaves doubt and leads to a look-up, while a
 * refusal proves that nothing was stored.
 */
import { expect, test } from 'vitest'
import { lookFirst, sendOnce } from '@/app/arrived'
import { nothing, type Answer } from '@/app/servers'

const lost: Answer<never> = { ok: false, why: 'network', code: '', msg: '', body: undefined }
const refused: Answer<never> = { ...lost, why: 'refused' }

// The number in the log is the count of the calls to `save`, including those that saved nothing.
// In the fourth case call 2 gets no answer to its look-up and saves nothing, so call 3 looks for
// save 1 again and then logs 'save 3'.
test.each<[string, Answer<string>[], string[]]>([
  ['a refusal has left nothing', [refused, nothing], ['save 1', 'save 2']],
  [
    'a save without an answer is looked for',
    [lost, { ...nothing, res: 'id' }, nothing],
    ['save 1', 'find 1', 'save 2 id'],
  ],
  ['it may not have arrived', [lost, nothing, nothing], ['save 1', 'find 1', 'save 2']],
  [
    'nothing is saved while that is unknown',
    [lost, lost, nothing, nothing],
    ['save 1', 'find 1', 'find 1', 'save 3'],
  ],
  [
    'what was found stays known until it is saved, and later ones are looked for too',
    [lost, { ...nothing, res: 'id' }, lost, nothing, refused, nothing, nothing],
    ['save 1', 'find 1', 'save 2 id', 'find 2', 'save 3 id', 'save 4 id', 'save 5'],
  ],
])('%s', async (_, answers, asked) => {
  const log: string[] = []
  const answer = async (...words: unknown[]) => {
    log.push(words.filter(Boolean).join(' '))
    return answers.shift()!
  }
  const save = lookFirst(
    (sent: number) => answer('find', sent),
    (sent, found) => answer('save', sent, found),
  )
  // The loop ends when the scripted answers are used up, so a row needs exactly one answer for
  // every line that it expects in the log.
  for (let sent = 1; answers.length; sent++) await save(sent)
  expect(log).toEqual(asked)
})

test('what has arrived without an answer is left out until all is settled, whatever becomes of a look-up or of others', async () => {
  const answers = [lost, nothing, refused]
  const lookUps = [lost]
  const sent: string[][] = []
  const save = sendOnce<string>(
    (record) => record,
    async (doubtful) => lookUps.shift() ?? { ...nothing, res: doubtful },
    async (records) => {
      sent.push(records)
      return answers.shift() ?? nothing
    },
  )
  // Six calls give five sends. The third holds just the doubtful 'a' and sends nothing. The next
  // two leave 'a' out and send 'c', which is refused the first time. Once 'c' is through, 'a'
  // counts as a new record and goes out again.
  for (const records of [['a'], ['b'], ['a'], ['a', 'c'], ['a', 'c'], ['a']]) await save(records)
  expect(sent).toEqual([['a'], ['b'], ['c'], ['c'], ['a']])
})

test('what another page has on its way is waited for, then looked for', async () => {
  const stored: string[] = []
  let arrive = () => {}
  const held = new Promise<void>((resolve) => (arrive = resolve))
  const save = sendOnce<string>(
    (record) => record,
    async (doubtful) => ({ ...nothing, res: doubtful.filter((one) => stored.includes(one)) }),
    async (records) => {
      await held
      stored.push(...records)
      return nothing
    },
  )
  // Both calls start before `arrive()`, so the second one meets 'a' while the first send is still
  // held. Sending it at once would store 'a' twice.
  const answers = [save(['a']), save(['a'])]
  arrive()
  await Promise.all(answers)
  expect(stored).toEqual(['a'])
})
