import { onScopeDispose, ref } from 'vue'
import { phone } from '@/platform/phone'

export const isWeak = (networkType: string) => ['none', '2g'].includes(networkType)

/**
 * Tells whether the network is too weak to work with, and follows its changes while the page is open. `check` asks the
 * phone at once.
 */
export function useNetwork() {
  const isNetworkWeak = ref(false)

  async function check() {
    isNetworkWeak.value = isWeak(await phone.networkType())
  }

  onScopeDispose(
    phone.on(
      'network',
      ({ connected, networkType }) => (isNetworkWeak.value = !connected || isWeak(networkType)),
    ),
  )
  return { isNetworkWeak, check }
}
