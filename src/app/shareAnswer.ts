/** For what is asked for anew each time: who asks while the answer is on its way gets the same one. */
export function shareAnswer<Res>(ask: () => Promise<Res>) {
  let asked: Promise<Res> | undefined
  return () => (asked ??= ask().finally(() => (asked = undefined)))
}
