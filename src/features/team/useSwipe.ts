/** How far a finger has to move, in px. */
const FAR = 100

/**
 * Calls `left` or `right` when a finger swipes to that side on an element. Bind the result to this element (`v-bind`).
 * A finger that scrolls or moves the cursor in a field doesn't count. The style keeps the browser from scrolling
 * sideways.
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
