import { computed, onScopeDispose, ref } from 'vue'

/**
 * The address of a picture that this phone has made. One that another replaces is let go, and the last with the page,
 * also where it comes only then.
 */
export function useMadePicture() {
  const address = ref('')
  let isClosed = false
  const letGo = () => URL.revokeObjectURL(address.value)
  onScopeDispose(() => {
    isClosed = true
    letGo()
  })

  return computed({
    get: () => address.value,
    set(made) {
      letGo()
      address.value = made
      if (isClosed) letGo()
    },
  })
}
