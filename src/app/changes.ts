import { effectScope, onScopeDispose, watch } from 'vue'
import { onShow, usePage } from '@/platform/pages'

const nobody = () => new Set<() => void>()

/** The kinds of records that one page shows and another may change, with the listeners of each kind. */
const listeners = {
  orders: nobody(),
  plans: nobody(),
  bankCards: nobody(),
  addresses: nobody(),
  stations: nobody(),
  dayReports: nobody(),
  trips: nobody(),
  vehicles: nobody(),
  medals: nobody(),
}
type Changing = keyof typeof listeners

/** Tells the pages that show records of this kind that some have changed, or may have. */
export const noteChange = (what: Changing) => listeners[what].forEach((listener) => listener())

/** Reads anew what has changed: at once where the page is on top, else at its next show. */
export function onChanged(what: Changing, reload: () => unknown) {
  const { isOnTop } = usePage()
  let isDue = false
  const listener = () => {
    if (isOnTop()) reload()
    else isDue = true
  }
  listeners[what].add(listener)
  onScopeDispose(() => listeners[what].delete(listener))
  onShow(() => {
    if (!isDue) return
    isDue = false
    reload()
  })
}

/** Hands each new value of something back to the opener, also one that comes once the dealer has left the page. */
export function handBackEach(name: string, value: () => unknown) {
  const { handBack } = usePage()
  // The watcher has a scope of its own, since the page's scope ends when the page closes.
  effectScope(true).run(() => watch(value, (latest) => latest !== undefined && handBack(name, latest)))
}
