import { nothing, type Answer } from '@/app/servers'
import { ask } from '@/platform/feedback'

/**
 * For records that must not be saved twice. If a save gets no answer, the next one first looks whether the record has
 * arrived: `find` gets what was sent, and returns the server's record, if any. `save` gets this record, too. It then
 * changes it, or sends nothing, instead of adding a second one.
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
 * For records that can't be changed once the server has them. If a request gets no answer, its records are looked for
 * on the server before they are sent again, even if their page was closed meanwhile. `keyOf` tells which records are
 * the same. `find` returns those that need not be sent again.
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
 * The server already has an equal record. It may be an older one, so the dealer is asked whether he wants to send
 * another.
 */
export const isMeantAgain = () => ask({ title: '提示', content: '相同的内容已提交过，再提交一次吗？' })
