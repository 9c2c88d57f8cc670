/** Each call sends a new request. Only while a request is under way, further calls wait for its answer instead. */
export function shareAnswer<Res>(ask: () => Promise<Res>) {
  let asked: Promise<Res> | undefined
  return () => (asked ??= ask().finally(() => (asked = undefined)))
}
