/*
 * Checks with fake timers that the countdown follows elapsed time: 59 s less 9 s leaves 50, and
 * although the clock then jumps back ten minutes, another 51 s bring it to 0.
 */
import { effectScope } from 'vue'
import { afterEach, expect, test, vi } from 'vitest'
import { useCountdown } from '@/app/countdown'

afterEach(() => void vi.useRealTimers())

test('a phone that sets its clock back makes nobody wait longer', () => {
  vi.useFakeTimers()
  const scope = effectScope()
  const { secondsLeft, start } = scope.run(useCountdown)!
  start(59)
  vi.advanceTimersByTime(9000)
  expect(secondsLeft.value).toBe(50)
  vi.setSystemTime(Date.now() - 600_000)
  vi.advanceTimersByTime(51_000)
  expect(secondsLeft.value).toBe(0)
  scope.stop()
})
