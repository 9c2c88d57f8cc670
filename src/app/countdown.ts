import { onScopeDispose, ref } from 'vue'
import { after, now } from '@/platform/clock'

/** Counts seconds down to 0. It reads the clock, since timers stand still while the app is in the background. */
export function useCountdown() {
  const secondsLeft = ref(0)
  let end = 0
  let left = 0
  let cancelTick = () => {}

  function tick() {
    // If the phone's clock is set back meanwhile, the end moves back too: the seconds left never grow.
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
