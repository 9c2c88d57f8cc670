import { nextTick } from 'vue'
import { usePage } from '@/platform/pages'

/**
 * For a tap that moves what it met, as goods do that join the order above them: it stays under the thumb, or the next
 * tap would meet its neighbour. Some browsers hold the place by themselves, iPhones don't.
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
