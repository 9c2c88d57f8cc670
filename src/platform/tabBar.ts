import { onScopeDispose, shallowReactive, watch } from 'vue'
import { after } from '@/platform/clock'

export interface TabItem {
  path: string
  label: string
  icon: string
  selectedIcon: string
}

/** A text beside the icon, or a red dot. */
type TabMark = string | 'dot'

export const tabBar = shallowReactive({ items: [] as TabItem[], marks: [] as TabMark[], isHidden: false })

/** Marks the tab with this index, which counts from 0. An empty text takes the mark away. */
export function markTab(index: number, mark: TabMark) {
  tabBar.marks = Object.assign([...tabBar.marks], { [index]: mark })
}

/** Hides the tab bar for as long as `isHidden` gives true. The page then fills the bar's room. */
export function hideTabBar(isHidden: () => boolean) {
  let cancel = () => {}
  const show = () => (tabBar.isHidden = false)
  const follow = (hidden: boolean) => {
    cancel()
    if (hidden) tabBar.isHidden = true
    // The dealer's tap that brings the bar back isn't over yet. A bar that appeared at once would take this tap.
    else cancel = after(0, show)
  }
  watch(isHidden, follow, { immediate: true })
  onScopeDispose(() => {
    cancel()
    show()
  })
}
