import { ref } from 'vue'
import { onShow } from '@/platform/pages'

/**
 * Whether a part of the page keeps its room while its contents may still come. Room that turns out not to be needed
 * goes only when the page shows the next time, so that what lies below doesn't move under the dealer's thumb.
 */
export function useKeptRoom(isNeeded: () => boolean) {
  const isKept = ref(true)
  onShow(() => (isKept.value = isNeeded()))
  return isKept
}
