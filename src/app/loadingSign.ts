import { watch } from 'vue'
import { loading } from '@/platform/feedback'

/** Shows a loading sign while something loads, at most for as long as the page is there. It keeps no tap away. */
export const useLoadingSign = (isLoading: () => boolean, text = '') =>
  watch(
    isLoading,
    (isNow, _, onEnd) => {
      if (isNow) onEnd(loading(text, { mask: false }).close)
    },
    { immediate: true },
  )
