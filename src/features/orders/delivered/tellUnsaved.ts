import { isOverPlans } from '@/features/orders/leaveForm'
import { failureText, type SaveOutcome } from '@/features/orders/save'
import { toast } from '@/platform/feedback'

interface Unsaved {
  /** The order changes a stored one, so a second try can't order anything twice. */
  changesOrder: boolean
  /** How long the message about a refusal shows. */
  ms: number
}

/**
 * Tells the dealer that his order isn't saved, or that no answer came. Returns how long the page stays open after that.
 * The message may go on over the next page.
 */
export function tellUnsaved(outcome: SaveOutcome, { changesOrder, ms }: Unsaved): number {
  const isUnanswered = outcome.kind === 'unanswered'
  if (isUnanswered && !changesOrder) {
    // The text tells the dealer where to look for his order. The list that opens next may not load, or may show another
    // day: then he might order again.
    const place = isOverPlans() ? '计划' : '订单'
    toast(`请求超时，订单可能已提交，请先查看${place}`, { ms: 4000, mask: true })
    return 4000
  }
  toast(failureText(outcome), { ms: isUnanswered ? 2000 : ms, mask: true })
  return 1500
}
