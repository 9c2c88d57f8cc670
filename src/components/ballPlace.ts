import { globalData } from '@/app/globalData'

/** Where the salesman's ball was left, in px from the right and the bottom edge. */
export function ballPlace(): { right: number; bottom: number } {
  const { right, bottom } = globalData.salesmanPosition
  return { right: parseFloat(right) || 0, bottom: parseFloat(bottom) || 0 }
}

/**
 * Stands the ball where it covers no button of a page. What this returns puts it back to where it was left, unless the
 * dealer has moved it meanwhile.
 */
export function borrowBall({ right, bottom }: { right: number; bottom: number }) {
  const before = globalData.salesmanPosition
  globalData.salesmanPosition = { right: `${right}px`, bottom: `${bottom}px` }
  return () => {
    const left = ballPlace()
    if (left.right === right && left.bottom === bottom) globalData.salesmanPosition = before
  }
}
