import { ref } from 'vue'
import { noteChange } from '@/app/changes'
import { postOrder, type AnswerKey, type OrderFields } from '@/features/orders/save'
import { whileLoading } from '@/platform/feedback'
import { usePage } from '@/platform/pages'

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
  const { layer, leaveAfter } = usePage()
  const isHeld = ref(false)
  layer(() => isHeld.value)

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
    try {
      return await hold(() => whileLoading(() => postOrder(path, fields, key), text))
    } finally {
      // The lists of orders reload after every outcome. Without an answer the order may be saved, and after a refusal
      // the lists may be out of date.
      noteChange('orders')
    }
  }

  /** Leaves the page after `ms`. The returned promise never resolves, so the code that awaits it doesn't go on. */
  function leaveForGood(ms: number, way: () => unknown) {
    isHeld.value = true
    leaveAfter(ms, way)
    return new Promise<never>(() => {})
  }

  return { post, hold, leaveForGood }
}
