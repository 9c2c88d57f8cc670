import { onScopeDispose } from 'vue'
import { after } from '@/platform/clock'

/** How long a finger must rest, in ms. The phone would open its own menu a little later. */
const HOLD = 450
/** A finger that moves further than this, in px, scrolls the page and doesn't press. */
const TAP = 8

/**
 * Drops the click that may come when the finger lifts: it would hit what has opened under the finger meanwhile. Until the
 * next touch, the phone can't select a word there either.
 */
function dropTap() {
  const drop = (event: Event) => {
    event.preventDefault()
    event.stopPropagation()
  }
  const stop = () => {
    window.removeEventListener('click', drop, true)
    window.removeEventListener('selectstart', drop, true)
  }
  window.addEventListener('click', drop, { capture: true, once: true })
  window.addEventListener('selectstart', drop, true)
  window.addEventListener('pointerdown', stop, { capture: true, once: true })
}

/**
 * Calls `action` when a finger rests on an element: `const press = useLongPress((row: Row) => …)`, and in the template
 * `<li v-bind="press(row)">`. The phone then selects no text and opens no menu of its own, and no click follows.
 */
export function useLongPress<Target = void>(action: (target: Target) => void) {
  let cancel = () => {}
  let start = { x: 0, y: 0 }
  onScopeDispose(() => cancel())

  return (target: Target) => ({
    class: 'pressable',
    onPointerdown({ isPrimary, clientX, clientY }: PointerEvent) {
      cancel()
      if (!isPrimary) return
      start = { x: clientX, y: clientY }
      cancel = after(HOLD, () => {
        dropTap()
        action(target)
      })
    },
    onPointermove({ clientX, clientY }: PointerEvent) {
      if (Math.hypot(clientX - start.x, clientY - start.y) > TAP) cancel()
    },
    onPointerup: () => cancel(),
    onPointercancel: () => cancel(),
    onPointerleave: () => cancel(),
    onContextmenu: (event: Event) => event.preventDefault(),
  })
}
