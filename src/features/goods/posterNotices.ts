import { onScopeDispose, shallowReactive } from 'vue'
import { onPosterNotice, type PosterNotice } from '@/app/push'
import { after } from '@/platform/clock'

/**
 * The texts that the maker has pushed to the goods pages since this page opened. The first one shows, for as many
 * seconds as its `countDown` says.
 */
export function usePosterNotices() {
  const notices = shallowReactive<PosterNotice[]>([])
  let cancelTimer = () => {}

  /** Starts the time of the first text anew. A text without `countDown` stays. */
  function restartTimer() {
    cancelTimer()
    const seconds = Number(notices[0]?.countDown)
    if (!(seconds > 0)) return
    cancelTimer = after(seconds * 1000, () => {
      notices.shift()
      restartTimer()
    })
  }

  onPosterNotice((notice) => {
    if (!notices.some(({ id }) => String(id) === String(notice.id))) notices.push(notice)
    restartTimer()
  })
  onScopeDispose(() => cancelTimer())
  return { notices }
}
