/** Gives a function that calls `ask`. While an answer is awaited, further calls get this answer and send nothing. */
export function shareAnswer<Res>(ask: () => Promise<Res>) {
  let asked: Promise<Res> | undefined
  return () => (asked ??= ask().finally(() => (asked = undefined)))
}
