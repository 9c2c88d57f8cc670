import { onScopeDispose } from 'vue'
import { after } from '@/platform/clock'

/** Before the phone's own menu would come. */
const HOLD = 450
/** A finger that moves further scrolls. */
const TAP = 8

/**
 * Does something when a finger rests: `const press = useLongPress((row: Row) => …)`, and in the template
 * `<li v-bind="press(row)">`. No text gets selected, no menu of the phone's comes, and no tap follows.
 */
export function useLongPress<Target = void>(action: (target: Target) => void) {
  let cancel = () => {}
  let isPressed = false
  let start = { x: 0, y: 0 }
  onScopeDispose(() => cancel())

  return (target: Target) => ({
    class: 'pressable',
    onPointerdown({ isPrimary, clientX, clientY }: PointerEvent) {
      cancel()
      isPressed = false
      if (!isPrimary) return
      start = { x: clientX, y: clientY }
      cancel = after(HOLD, () => {
        isPressed = true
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
    onClickCapture(event: Event) {
      if (isPressed) event.stopPropagation()
      isPressed = false
    },
  })
}
