/** So far a finger has to go, in px. */
const FAR = 100

/**
 * Does something when a finger has gone far to a side, wherever on the element it starts and ends: `v-bind` what it
 * returns. A finger that scrolls does nothing, nor does one in a field, where it moves the cursor; the element leaves
 * scrolling sideways to us.
 */
export function useSwipe(toSide: { left?: () => void; right?: () => void }) {
  let start: number | undefined
  return {
    style: { touchAction: 'pan-y' },
    onPointerdown({ isPrimary, clientX, target }: PointerEvent) {
      start = isPrimary && !(target instanceof HTMLInputElement) ? clientX : undefined
    },
    onPointerup({ clientX }: PointerEvent) {
      if (start === undefined) return
      const way = clientX - start
      start = undefined
      if (way < -FAR) toSide.left?.()
      if (way > FAR) toSide.right?.()
    },
    onPointercancel() {
      start = undefined
    },
  }
}
