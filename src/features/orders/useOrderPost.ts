import { ref } from 'vue'
import { noteChange } from '@/app/changes'
import { store } from '@/app/storage'
import { postOrder, type AnswerKey, type OrderFields } from '@/features/orders/save'
import { whileLoading } from '@/platform/feedback'
import { onShow, usePage } from '@/platform/pages'

interface PostOptions {
  text?: string
  /** How the server's answer is read. By default it is read as for a pick-up order. */
  key?: AnswerKey
}

/**
 * For every page that posts an order. The dealer can't leave the page until he has been told what became of the order:
 * otherwise he might place a saved order again.
 */
export function useOrderPost() {
  const { isOnTop, isSeen, layer, leaveAfter } = usePage()
  const isHeld = ref(false)
  layer(() => isHeld.value)
  let goOn = () => {}
  onShow(() => goOn())

  /** Keeps the dealer on the page until `work` is done. */
  async function hold<Result>(work: () => Promise<Result>) {
    isHeld.value = true
    try {
      return await work()
    } finally {
      isHeld.value = false
    }
  }

  async function post(path: string, fields: OrderFields, { text = '', key }: PostOptions = {}) {
    store.set('isOrderOut', true)
    try {
      return await hold(async () => {
        const outcome = await whileLoading(() => postOrder(path, fields, key), text)
        // While the dealer is in another app, he would miss what he is told now.
        if (isOnTop() && !isSeen()) await new Promise<void>((resolve) => (goOn = resolve))
        return outcome
      })
    } finally {
      store.remove('isOrderOut')
      // The lists of orders reload after every outcome. Without an answer the order may be saved, and after a refusal
      // the lists may be out of date.
      noteChange('orders')
    }
  }

  /** Leaves the page after `ms`. Until then the dealer can't leave it in another way. */
  function leaveForGood(ms: number, way: () => unknown) {
    isHeld.value = true
    leaveAfter(ms, way)
  }

  return { post, hold, leaveForGood }
}
