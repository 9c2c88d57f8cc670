import { nextTick } from 'vue'
import { usePage } from '@/platform/pages'

/**
 * For a tap that makes the page grow above what was tapped, as when goods join the order above their list. The page
 * scrolls along: otherwise the next tap would meet other goods. Some browsers do so by themselves, iPhones don't.
 */
export function useKeepPlace() {
  const { scroller, scrollTo } = usePage()

  return async (tapped: Element, change: () => void) => {
    const before = tapped.getBoundingClientRect().top
    change()
    await nextTick()
    const moved = tapped.getBoundingClientRect().top - before
    const area = scroller()
    if (moved && area) scrollTo(area.scrollTop + moved)
  }
}
