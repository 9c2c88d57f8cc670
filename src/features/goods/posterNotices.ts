import { onScopeDispose, shallowReactive } from 'vue'
import { onPosterNotice, type PosterNotice } from '@/app/push'
import { after } from '@/platform/clock'

/** The poster notices that have come since the page opened, until each has had its time. The first one shows. */
export function usePosterNotices() {
  const posterMsg = shallowReactive<PosterNotice[]>([])
  let cancelTimer = () => {}

  /** Gives the first notice its full time again. One without a time stays. */
  function restartTimer() {
    cancelTimer()
    const seconds = Number(posterMsg[0]?.countDown)
    if (!(seconds > 0)) return
    cancelTimer = after(seconds * 1000, () => {
      posterMsg.shift()
      restartTimer()
    })
  }

  onPosterNotice((notice) => {
    if (!posterMsg.some(({ id }) => String(id) === String(notice.id))) posterMsg.push(notice)
    restartTimer()
  })
  onScopeDispose(() => cancelTimer())
  return { posterMsg }
}
