/**
 * For requests that are sent again before the earlier answer has come: only the answer to the newest request counts.
 * `begin()` gives a function that tells, once the answer has come, whether its request is still the newest.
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
