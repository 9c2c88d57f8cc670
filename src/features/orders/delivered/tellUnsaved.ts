import { isOverPlans } from '@/features/orders/leaveForm'
import { failureText, type SaveOutcome } from '@/features/orders/save'
import { toast } from '@/platform/feedback'

interface Unsaved {
  /** The order changes a stored one, so a second try can't order anything twice. */
  isChange: boolean
  /** How long a refusal is read. */
  ms: number
}

/** Tells that a delivered order isn't saved, or that no answer came. Returns how long its page stays open for that. */
export function tellUnsaved(outcome: SaveOutcome, { isChange, ms }: Unsaved): number {
  const isUnanswered = outcome.kind === 'unanswered'
  if (isUnanswered && !isChange) {
    // The text says where to look. The list may not load, or show the plans of another day, and he would order again.
    const place = isOverPlans() ? '计划' : '订单'
    toast(`请求超时，订单可能已提交，请先查看${place}`, { ms: 4000, mask: true })
    return 4000
  }
  toast(failureText(outcome), { ms: isUnanswered ? 2000 : ms, mask: true })
  return 1500
}
