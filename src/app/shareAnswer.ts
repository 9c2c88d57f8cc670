/** Asks anew at each call. Only calls that come while an answer is on its way get that same answer. */
export function shareAnswer<Res>(ask: () => Promise<Res>) {
  let asked: Promise<Res> | undefined
  return () => (asked ??= ask().finally(() => (asked = undefined)))
}
