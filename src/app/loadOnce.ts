import type { Refusal } from '@/app/servers'

/**
 * Gives a function that loads something once. Later calls share the first answer, and ask again only if the request has
 * failed. Then the function returns the refusal, which the page shows in place of its list.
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
