import { nothing, type Answer } from '@/app/servers'
import { ask } from '@/platform/feedback'

/**
 * Gives a function that saves a record, but never adds it twice. If a save gets no answer, the next call first looks
 * with `find` whether the server has the record. If so, `save` gets that record, and changes it or sends nothing.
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
 * Gives a function that sends records, but none of them twice. If a request gets no answer, the next call first looks
 * for its records on the server, also from another page: `find` returns those that need not be sent again. `keyOf`
 * tells which records are the same.
 */
export function sendOnce<Sent>(
  keyOf: (record: Sent) => string,
  find: (doubtful: Sent[]) => Promise<Answer<Sent[]>>,
  send: (records: Sent[]) => Promise<Answer<unknown>>,
) {
  /** The keys of records that have no answer so far, each with the request that sends the record. */
  const unanswered = new Map<string, Promise<unknown>>()

  /**
   * First waits for requests that are still under way, also those of other pages: their records may not be on the
   * server yet.
   */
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
    // After a refusal, the records that were just sent aren't on the server. Those that were found there stay in
    // `unanswered`, so that the next try looks for them again and doesn't send them twice.
    const settled = answer.ok ? records : answer.why === 'refused' ? missing : []
    for (const one of settled) unanswered.delete(keyOf(one))
    return answer
  }
}

/**
 * Asks whether the dealer wants to send a record once more. An earlier try got no answer, and the server has an equal
 * record: it may come from that try, or be an older one.
 */
export const isMeantAgain = () => ask({ title: '提示', content: '相同的内容已提交过，再提交一次吗？' })
