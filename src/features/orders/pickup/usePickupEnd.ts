import { ref } from 'vue'
import type { OrderTab } from '@/features/orders/leaveForm'
import { awaitsReview, failureText, type SavedOrder, type SaveOutcome } from '@/features/orders/save'
import { ask, toast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'

/**
 * Tells the dealer what became of his pick-up order, and offers the pickup code of a saved one. In the end it calls
 * `leave` with the state under which the list shows the order.
 */
export function usePickupEnd(leave: (ms: number, state: OrderTab) => void) {
  const { isOnTop } = usePage()
  /** The order whose pickup code the dealer wants. */
  const codeOrder = ref<SavedOrder>()
  let goOn = () => {}

  /** Tells the dealer that his new order is saved. Unless the order awaits its review, he can get its pickup code. */
  function endNew(order?: SavedOrder) {
    if (!awaitsReview(order)) return offerCode(order)
    toast('下单成功，订单请联系业务员审核', { ms: 2000, mask: true })
    return leave(2000, '0')
  }

  /**
   * Tells the dealer that his new order isn't saved, or that no answer came. Without an answer, the list of orders
   * opens at the tab where most new orders are.
   */
  function failNew(outcome: SaveOutcome, ms: number) {
    if (outcome.kind === 'unanswered') {
      // The dealer needs time to read this. If the connection is still down, the list can't show him whether the order
      // is there.
      toast('请求超时，订单可能已提交，请先查看待审核和待发货', { ms: 4000, mask: true })
      return leave(4000, '2')
    }
    toast(failureText(outcome), { ms, mask: true })
    return leave(2000, '0')
  }

  async function offerCode(order?: SavedOrder) {
    const state = awaitsReview(order) ? '0' : '2'
    if (!order?.ncOrderCode || !isOnTop()) {
      toast('下单成功', { ms: 2000, mask: true })
      return leave(2000, state)
    }
    const isWanted = await ask({
      title: '提示',
      content: '提交订单成功，是否立即生成提货码？',
      cancel: '稍后生成',
      confirm: '立即生成',
    })
    if (isWanted) {
      codeOrder.value = order
      await new Promise<void>((resolve) => (goOn = resolve))
      codeOrder.value = undefined
    }
    return leave(0, state)
  }

  return { codeOrder, endNew, failNew, offerCode, closeCode: () => goOn() }
}
