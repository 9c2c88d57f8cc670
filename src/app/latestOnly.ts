/**
 * For whatever is asked for again before its answer is there: only the newest request may write. `begin()` gives a
 * function that tells, once the answer has come, whether its request is still the newest.
 */
export function latestOnly() {
  let newest = 0
  return {
    begin() {
      const mine = ++newest
      return () => mine === newest
    },
    /** Ignores the answer that is on its way. */
    drop() {
      newest++
    },
  }
}
