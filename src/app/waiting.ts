import { onScopeDispose, watch } from 'vue'
import { loading, whileLoading } from '@/platform/feedback'

/**
 * Gives a `whileLoading` for what only this page needs: when the dealer leaves the page, the loading sign goes, and the
 * caller gets `undefined`. Where a save must hold the dealer until it is done, use `whileLoading` itself.
 */
export function useWaiting() {
  const left = new Promise<undefined>((resolve) => onScopeDispose(() => resolve(undefined)))
  return <Result>(work: () => Promise<Result>, text?: string, ms?: number): Promise<Result | undefined> =>
    whileLoading(() => Promise.race([work(), left]), text, ms)
}

/** Shows a loading sign while something loads, at most for as long as the page is there. Taps still reach the page. */
export const useLoadingSign = (isLoading: () => boolean, text = '') =>
  watch(
    isLoading,
    (isNow, _, onEnd) => {
      if (isNow) onEnd(loading(text, { mask: false }).close)
    },
    { immediate: true },
  )
