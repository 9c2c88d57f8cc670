/** How far a finger has to move, in px. */
const FAR = 100

/**
 * Calls `left` or `right` when a finger has moved far to that side on an element: give the element what this returns
 * with `v-bind`. Scrolling doesn't count, and in a field a finger moves the cursor. The style keeps the browser from
 * scrolling sideways.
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
