import type { Refusal } from '@/app/servers'

/**
 * Asks until it has come, one request at a time. What it gives takes the place of the answer that needs it: the
 * refusal, if there was one.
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
