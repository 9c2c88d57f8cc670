import { ref } from 'vue'
import type { OrderTab } from '@/features/orders/leaveForm'
import { awaitsReview, failureText, type SavedOrder, type SaveOutcome } from '@/features/orders/save'
import { ask, toast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'

/**
 * Tells the dealer what became of his pick-up order, and offers the pickup code of a saved one. In the end it calls
 * `leave` with the state under which the list shows the order.
 */
export function usePickupEnd(leave: (ms: number, state: OrderTab) => Promise<never>) {
  const { isOnTop } = usePage()
  /** The order whose pickup code the dealer wants. */
  const codeOrder = ref<SavedOrder>()
  let closed = () => {}

  /** A new order is saved. One that waits for its review has no pickup code yet. */
  function endNew(order?: SavedOrder) {
    if (!awaitsReview(order)) return offerCode(order)
    toast('下单成功，订单请联系业务员审核', { ms: 2000, mask: true })
    return leave(2000, '0')
  }

  /** A new order isn't saved, or no answer came. If none came, the list opens under the state of most new orders. */
  function failNew(outcome: SaveOutcome, ms: number) {
    if (outcome.kind === 'unanswered') {
      // He needs time to read this: if the connection is still down, the list will only ask him to try again.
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
      await new Promise<void>((resolve) => (closed = resolve))
      codeOrder.value = undefined
    }
    return leave(0, state)
  }

  return { codeOrder, endNew, failNew, offerCode, closeCode: () => closed() }
}
