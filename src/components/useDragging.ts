import { globalData } from '@/app/globalData'
import { usePage } from '@/platform/pages'

/** A finger that moves no further than this taps. */
const TAP = 5

const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most))

/**
 * Lets the dealer drag a ball about its page. `moveTo` gets its new place, in px from the right and the bottom edge:
 * under the finger, within the page and below its title bar. `whole` is what moves, where that is more than what is held.
 */
export function useDragging(
  moveTo: (x: number, y: number) => void,
  whole?: () => HTMLElement | null | undefined,
) {
  const page = usePage()
  let start = { x: 0, y: 0 }
  let isDragged = false

  function hold({ currentTarget, isPrimary, pointerId, clientX, clientY }: PointerEvent) {
    if (!isPrimary) return
    isDragged = false
    start = { x: clientX, y: clientY }
    ;(currentTarget as HTMLElement).setPointerCapture(pointerId)
  }

  function drag({ currentTarget, pointerId, clientX, clientY }: PointerEvent) {
    const held = currentTarget as HTMLElement
    if (!held.hasPointerCapture(pointerId)) return
    isDragged ||= Math.hypot(clientX - start.x, clientY - start.y) > TAP
    if (!isDragged) return
    const { right, bottom, width, height } = page.scroller()!.getBoundingClientRect()
    const ball = whole?.() ?? held
    const [x, y] = [ball.offsetWidth / 2, ball.offsetHeight / 2]
    moveTo(
      clamp(right - clientX, x, width - x) - x,
      clamp(bottom - clientY, y, height - y - globalData.barsHeight) - y,
    )
  }

  /** The click that ends a drag is no tap. */
  function tap(action: () => void) {
    if (!isDragged) action()
    isDragged = false
  }

  return { hold, drag, tap }
}
