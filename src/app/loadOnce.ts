import type { Refusal } from '@/app/servers'

/**
 * For data that a page needs before it can ask for its list. The first call of the returned function sends the request.
 * Later calls share its answer, and send it again only if it has failed. After a failure the call returns the refusal,
 * which the page shows in place of its list.
 */
export function loadOnce<Res>(
  request: () => Promise<Refusal | { ok: true; res: Res }>,
  take: (res: Res) => void,
) {
  let asked: Promise<Refusal | undefined> | undefined
  const load = async () => {
    const answer = await request()
    if (answer.ok) return void take(answer.res)
    asked = undefined
    return answer
  }
  return () => (asked ??= load())
}
