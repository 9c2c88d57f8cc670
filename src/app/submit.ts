import { computed, ref } from 'vue'
import { usePage } from '@/platform/pages'

/**
 * For everything that saves: lets one save through at a time. After a save that closes the page (`leaveAfter`) no other
 * follows. After any other outcome the dealer can try again.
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
