import { ref } from 'vue'
import { noteChange } from '@/app/changes'
import { postOrder, type AnswerKey, type OrderFields } from '@/features/orders/save'
import { whileLoading } from '@/platform/feedback'
import { usePage } from '@/platform/pages'

interface PostOptions {
  text?: string
  /** How the answer is read, where that isn't as for pick-up orders. */
  key?: AnswerKey
}

/**
 * For every page that posts an order. The dealer can't leave by himself while the order is out, nor once the page is
 * to go: who doesn't know that his order is saved places it once more.
 */
export function useOrderPost() {
  const { layer, leaveAfter } = usePage()
  const isHeld = ref(false)
  layer(() => isHeld.value)

  /** Keeps the dealer on the page for as long as something lasts. */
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
      // Also without an answer, when the order may be saved, and after a refusal, which may tell of a change.
      noteChange('orders')
    }
  }

  /** Nobody gets past this: a save that waits for it keeps its lock for as long as the page stands. */
  function leaveForGood(ms: number, way: () => unknown) {
    isHeld.value = true
    leaveAfter(ms, way)
    return new Promise<never>(() => {})
  }

  return { post, hold, leaveForGood }
}
