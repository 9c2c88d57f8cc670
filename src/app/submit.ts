import { computed, ref } from 'vue'
import { usePage } from '@/platform/pages'

/**
 * Gives a `submit` that calls `save`, but ignores further taps until the save has ended. After a save that closes the
 * page (`leaveAfter`) it ignores them for good.
 */
export function useSubmit<Args extends unknown[]>(save: (...args: Args) => Promise<unknown>) {
  const page = usePage()
  const isOut = ref(false)
  const isBusy = computed(() => isOut.value || page.isLeaving())

  async function submit(...args: Args) {
    if (isBusy.value) return
    isOut.value = true
    try {
      await save(...args)
    } finally {
      isOut.value = false
    }
  }
  return { submit, isBusy }
}
