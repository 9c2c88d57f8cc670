import { computed, ref } from 'vue'
import { usePage } from '@/platform/pages'

/**
 * For whatever saves something: one at a time. The lock holds while the save is out and, once the page is to leave
 * because of it, for good; whatever else comes of it, the dealer can try again.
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
