import { ref } from 'vue'
import { noteChange } from '@/app/changes'
import { postOrder, type OrderFields } from '@/features/orders/save'
import { whileLoading } from '@/platform/feedback'
import { onShow, usePage } from '@/platform/pages'

/**
 * For every page that posts an order. The dealer can't leave by himself while the order is out, nor once the page is
 * to go: who doesn't know that his order is saved places it once more.
 */
export function useOrderPost() {
  const { layer, leaveAfter } = usePage()
  const isHeld = ref(false)
  let wayOut: (() => unknown) | undefined
  layer(() => isHeld.value)

  async function post(path: string, fields: OrderFields, text = '') {
    isHeld.value = true
    try {
      return await whileLoading(() => postOrder(path, fields), text)
    } finally {
      isHeld.value = false
      // Also without an answer, when the order may be saved, and after a refusal, which may tell of a change.
      noteChange('orders')
    }
  }

  function go() {
    const leave = wayOut
    wayOut = undefined
    leave?.()
  }
  // Another page may lie over this one when its time has come.
  onShow(go)

  /** Nobody gets past this: a save that waits for it keeps its lock for as long as the page stands. */
  function leaveForGood(ms: number, way: () => unknown) {
    isHeld.value = true
    wayOut = way
    leaveAfter(ms, go)
    return new Promise<never>(() => {})
  }

  return { post, leaveForGood }
}
