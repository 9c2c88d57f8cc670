import { nothing, type Answer } from '@/app/servers'
import { ask } from '@/platform/feedback'

/**
 * For what must not be saved twice. After a save without an answer the next one first looks whether it has arrived:
 * `find` gets what was sent and gives what the server has of it, if anything. `save` gets that, to change it or to leave
 * it as it is.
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
 * For records that can't be changed once they are there. What may have arrived is looked for before it is sent again, be
 * it from a page opened anew. `keyOf` tells which are the same, `find` gives those that need not be sent any more.
 */
export function sendOnce<Sent>(
  keyOf: (record: Sent) => string,
  find: (doubtful: Sent[]) => Promise<Answer<Sent[]>>,
  send: (records: Sent[]) => Promise<Answer<unknown>>,
) {
  /** What was sent without an answer so far, and when that try ends. */
  const unanswered = new Map<string, Promise<unknown>>()

  /** What another page has on its way can't be found before it has arrived. */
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
    // A refusal says nothing of what was left out.
    const settled = answer.ok ? records : answer.why === 'refused' ? missing : []
    for (const one of settled) unanswered.delete(keyOf(one))
    return answer
  }
}

/** Where an equal record may be an earlier one, only the dealer can tell whether he means another. */
export const isMeantAgain = () => ask({ title: '提示', content: '相同的内容已提交过，再提交一次吗？' })
