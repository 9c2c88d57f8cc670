import { onScopeDispose, ref } from 'vue'
import { phone } from '@/platform/phone'

export const isWeak = (networkType: string) => ['none', '2g'].includes(networkType)

/** Whether the network is too weak to work with, as the phone tells it for as long as the page lives. */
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
