import { isSignedIn } from '@/app/globalData'
import { automaticLogin } from '@/features/signin/automaticLogin'

/** An automatic login that the home tab may join at any time. */
function begin() {
  let isDone = false
  let tell = () => {}
  const end = automaticLogin(() => {
    isDone = true
    tell()
  })
  return {
    end,
    // A callback, not a promise: a promise would tell a moment later, and by then the home tab would have been drawn
    // for a dealer without a factory.
    join(onSignedIn: () => void) {
      if (isDone) onSignedIn()
      else tell = onSignedIn
    },
  }
}

let begun: ReturnType<typeof begin> | undefined

/** Begins the automatic login ahead of the home tab: its request is out before anything is drawn. */
export function beginLogin() {
  if (!isSignedIn()) begun = begin()
}

/**
 * Joins the automatic login that `beginLogin` has begun. If there is none, begins one, unless somebody is signed in
 * already: then `onSignedIn` gets true at once. The returned function ends the login.
 */
export function joinLogin(onSignedIn: (wasSignedIn: boolean) => void): () => void {
  if (!begun && isSignedIn()) {
    onSignedIn(true)
    return () => {}
  }
  const login = begun ?? begin()
  begun = undefined
  login.join(() => onSignedIn(false))
  return login.end
}
