import { reactive } from 'vue'
import { flightOf } from '@/app/drawing'
import { after } from '@/platform/clock'
import { usePage } from '@/platform/pages'

const STEP = 60

interface MarkOptions {
  /** The mark starts this many px to the left of the tap and above it. */
  offset?: number
  /** Hides the mark one step before its flight ends. */
  endsEarly?: boolean
}

/** The "+1" that rises from a cart button, drawn by `CartMark`. There is only one at a time. */
export function useCartMark({ offset = 14, endsEarly = false }: MarkOptions = {}) {
  const page = usePage()
  const mark = reactive({ isFlying: false, x: 0, y: 0, size: 30 })

  /**
   * Starts the mark where the dealer has tapped. Answers false if the last one is still flying: then nothing happens.
   */
  function fly({ clientX, clientY }: MouseEvent): boolean {
    if (mark.isFlying) return false
    // On a wide screen the app stands in the middle. The mark's place counts from the app's left edge.
    const corner = page.scroller()?.getBoundingClientRect().left ?? 0
    const start = { x: clientX - corner - offset, y: clientY - offset }
    const points = flightOf(start)
    Object.assign(mark, start, { isFlying: true })
    let size = 12
    const move = (index: number) =>
      after(STEP, () => {
        size++
        if (index >= 0) Object.assign(mark, points[index], { size })
        if (index < 0 || (endsEarly && index === 0)) mark.isFlying = false
        else move(index - 1)
      })
    move(points.length - 1)
    return true
  }
  return { mark, fly }
}
