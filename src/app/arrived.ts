import { nothing, type Answer } from '@/app/servers'
import { ask } from '@/platform/feedback'

/**
 * For records that must not be saved twice. After a save without an answer, the next one first looks whether the record
 * has arrived: `find` gets what was sent, and gives the server's record if there is one. `save` gets that too, and
 * changes the record or leaves it as it is.
 */
export function lookFirst<Sent, Found, Res>(
  find: (sent: Sent) => Promise<Answer<Found | undefined>>,
  save: (sent: Sent, found?: Found) => Promise<Answer<Res>>,
) {
  let unanswered: { sent: Sent } | undefined
  let found: Found | undefined

  return async (sent: Sent): Promise<Answer<Res>> => {
    if (unanswered) {
      const answer = await find(unanswered.sent)
      if (!answer.ok) return answer
      found = answer.res ?? found
    }
    const answer = await save(sent, found)
    unanswered = answer.ok || answer.why === 'refused' ? undefined : { sent }
    if (answer.ok) found = undefined
    return answer
  }
}

/**
 * For records that can't be changed once the server has them. A record that got no answer is looked for before it is
 * sent again, even if its page was closed meanwhile. `keyOf` tells which records are the same, `find` gives those that
 * need not be sent again.
 */
export function sendOnce<Sent>(
  keyOf: (record: Sent) => string,
  find: (doubtful: Sent[]) => Promise<Answer<Sent[]>>,
  send: (records: Sent[]) => Promise<Answer<unknown>>,
) {
  /** The keys of records that have no answer so far, each with the request that sends the record. */
  const unanswered = new Map<string, Promise<unknown>>()

  /** Waits for requests that are still out, another page's for instance: their records can't be found before. */
  async function findArrived(doubtful: Sent[]) {
    await Promise.all(doubtful.map((one) => unanswered.get(keyOf(one))))
    return find(doubtful)
  }

  return async (records: Sent[]): Promise<Answer<unknown>> => {
    const doubtful = records.filter((one) => unanswered.has(keyOf(one)))
    const found = doubtful.length ? await findArrived(doubtful) : nothing
    if (!found.ok) return found
    const missing = records.filter((one) => !found.res?.includes(one))
    const sending = missing.length ? send(missing) : Promise.resolve(nothing)
    for (const one of missing) unanswered.set(keyOf(one), sending)
    const answer = await sending
    // A refusal settles only the records that were just sent. Those found on the server are looked for again next time.
    const settled = answer.ok ? records : answer.why === 'refused' ? missing : []
    for (const one of settled) unanswered.delete(keyOf(one))
    return answer
  }
}

/** The server has an equal record, perhaps an older one: only the dealer knows whether he wants to send another. */
export const isMeantAgain = () => ask({ title: '提示', content: '相同的内容已提交过，再提交一次吗？' })
