import { isOverPlans } from '@/features/orders/leaveForm'
import { failureText, type SaveOutcome } from '@/features/orders/save'
import { toast } from '@/platform/feedback'

/** Tells that a delivered order isn't saved, or that nobody knows; gives how long its page stays for that. */
export function tellUnsaved(outcome: SaveOutcome, ms?: number): number {
  const isUnanswered = outcome.kind === 'unanswered'
  if (isUnanswered && isOverPlans()) {
    // The plans to which he goes back may be those of another day: he would order again.
    toast('请求超时，订单可能已提交，请先查看计划', { ms: 4000, mask: true })
    return 4000
  }
  toast(failureText(outcome), { ms: isUnanswered ? 2000 : ms, mask: true })
  return 1500
}
