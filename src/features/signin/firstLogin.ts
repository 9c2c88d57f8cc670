import { isSignedIn } from '@/app/globalData'
import { automaticLogin } from '@/features/signin/automaticLogin'

function begin() {
  let tell = () => {}
  const signedIn = new Promise<void>((resolve) => (tell = resolve))
  return { signedIn, end: automaticLogin(() => tell()) }
}

let begun: ReturnType<typeof begin> | undefined

/** Begins the automatic login ahead of the home tab: its request is out before anything is drawn. */
export function beginLogin() {
  if (!isSignedIn()) begun = begin()
}

/** The home tab's automatic login: the one that has begun, else a new one. What it returns ends it. */
export function joinLogin(onSignedIn: () => void): () => void {
  const { signedIn, end } = begun ?? begin()
  begun = undefined
  void signedIn.then(onSignedIn)
  return end
}
