import type { Answer } from '@/app/servers'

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
