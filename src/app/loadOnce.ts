import type { Refusal } from '@/app/servers'

/**
 * For what a page needs before it can ask for its list. Each call asks again until an answer has come, one request at a
 * time. It gives the refusal if there was one, which then takes the place of the list's answer.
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
