import { ref } from 'vue'
import { onShow } from '@/platform/pages'

/**
 * Whether a part of the page takes up room even if it has no contents, for instance since they are still loading. If no
 * contents come, the room disappears only when the page shows the next time. Otherwise the rows below would move while
 * the dealer taps them.
 */
export function useKeptRoom(isNeeded: () => boolean) {
  const isKept = ref(true)
  onShow(() => (isKept.value = isNeeded()))
  return isKept
}
