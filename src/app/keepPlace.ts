import { nextTick } from 'vue'
import { usePage } from '@/platform/pages'

/**
 * For a tap that adds something above the tapped place. For instance, the chosen goods join the order, which stands
 * above the list of goods. The page scrolls by as much, so that the next tap doesn't meet other goods. Some browsers do
 * this by themselves, iPhones don't.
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
