import { nextTick } from 'vue'
import { usePage } from '@/platform/pages'

/**
 * Gives a function that makes a change and scrolls the page so that the tapped element keeps its place. In order forms,
 * a tap on offered goods adds a line above them: without this, the next tap would meet other goods. Some browsers
 * scroll by themselves, iPhones don't.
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
