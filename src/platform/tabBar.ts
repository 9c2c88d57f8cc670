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

/** Marks a tab, counted from 0; the empty text takes the mark away. */
export function markTab(index: number, mark: TabMark) {
  tabBar.marks = Object.assign([...tabBar.marks], { [index]: mark })
}

/** Takes the tab bar away for as long as `isHidden` says so; the page has its room. */
export function hideTabBar(isHidden: () => boolean) {
  let cancel = () => {}
  const show = () => (tabBar.isHidden = false)
  const follow = (hidden: boolean) => {
    cancel()
    if (hidden) tabBar.isHidden = true
    // The tap that brings the bar back isn't over yet: a bar that came up at once would take it.
    else cancel = after(0, show)
  }
  watch(isHidden, follow, { immediate: true })
  onScopeDispose(() => {
    cancel()
    show()
  })
}
