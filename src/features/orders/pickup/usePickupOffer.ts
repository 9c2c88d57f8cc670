import { ref } from 'vue'
import type { SavedOrder } from '@/features/orders/save'
import { ask, toast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'

/** Offers the pickup code of an order that has just been saved. `leave` follows, whatever the dealer chooses. */
export function usePickupOffer(leave: (ms: number) => Promise<never>) {
  const { isOnTop } = usePage()
  /** The order whose code is asked for. */
  const codeOrder = ref<SavedOrder>()
  let closed = () => {}

  async function offerCode(order?: SavedOrder) {
    if (!order?.ncOrderCode || !isOnTop()) {
      toast('下单成功', { ms: 2000, mask: true })
      return leave(2000)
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
    return leave(0)
  }

  return { codeOrder, offerCode, closeCode: () => closed() }
}
