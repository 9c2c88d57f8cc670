import { nextTick } from 'vue'
import { usePage } from '@/platform/pages'

/**
 * Gives a function that makes a change and scrolls the page so that the tapped element keeps its place. Otherwise, when
 * chosen goods join the order above the list, the next tap would meet other goods. Some browsers scroll by themselves,
 * iPhones don't.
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
