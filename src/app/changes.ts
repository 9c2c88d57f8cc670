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

/** Calls `reload` when records of this kind have changed: at once if the page is on top, else when it shows again. */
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

/** Hands each new value back to the page that opened this one, even after the dealer has left this page. */
export function handBackEach(name: string, value: () => unknown) {
  const { handBack } = usePage()
  // The watcher has a scope of its own, since the page's scope ends when the page closes.
  effectScope(true).run(() => watch(value, (latest) => latest !== undefined && handBack(name, latest)))
}
