/**
 * For whatever is asked for again before the answer is there. Call it when asking; what it returns says, once the
 * answer has come, whether that is still the newest request.
 */
export function latestOnly() {
  let newest = 0
  return () => {
    const mine = ++newest
    return () => mine === newest
  }
}
