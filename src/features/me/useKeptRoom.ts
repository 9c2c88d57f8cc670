import { ref } from 'vue'
import { onShow } from '@/platform/pages'

/**
 * Whether the room of something that may still come is kept. Where it turns out not to be needed, it goes when the page
 * shows the next time: what lies below never moves under the thumb.
 */
export function useKeptRoom(isNeeded: () => boolean) {
  const isKept = ref(true)
  onShow(() => (isKept.value = isNeeded()))
  return isKept
}
