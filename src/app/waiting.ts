import { onScopeDispose } from 'vue'
import { whileLoading } from '@/platform/feedback'

/**
 * `whileLoading` for what only this page needs: whoever leaves the page waits no longer, and nothing is answered. What
 * saves something keeps its loading sign to the end.
 */
export function useWaiting() {
  const left = new Promise<undefined>((resolve) => onScopeDispose(() => resolve(undefined)))
  return <Result>(work: () => Promise<Result>, text?: string): Promise<Result | undefined> =>
    whileLoading(() => Promise.race([work(), left]), text)
}
