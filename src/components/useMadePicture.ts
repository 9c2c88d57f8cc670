import { computed, onScopeDispose, ref } from 'vue'

/**
 * Holds the address of a picture that the app has made. The address is released when another one replaces it or when
 * the page closes. If the page has closed before the picture is ready, its address is released at once.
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
