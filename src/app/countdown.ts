import { onScopeDispose, ref } from 'vue'
import { after, now } from '@/platform/clock'

/** Counts seconds down to 0, by the time that has passed: the phone may have been in the background. */
export function useCountdown() {
  const secondsLeft = ref(0)
  let end = 0
  let left = 0
  let cancelTick = () => {}

  function tick() {
    // A phone may set its clock back meanwhile: what is left never grows.
    end = Math.min(end, now() + left)
    left = Math.max(0, end - now())
    secondsLeft.value = Math.ceil(left / 1000)
    if (left > 0) cancelTick = after(left % 1000 || 1000, tick)
  }

  function start(seconds: number) {
    cancelTick()
    left = seconds * 1000
    end = now() + left
    tick()
  }

  onScopeDispose(() => cancelTick())
  return { secondsLeft, start }
}
