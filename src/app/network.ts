import { onScopeDispose, ref } from 'vue'
import { phone } from '@/platform/phone'

export const isWeak = (networkType: string) => ['none', '2g'].includes(networkType)

/** Whether the network is too weak to work with, as the phone tells it for as long as the page lives. */
export function useNetwork() {
  const isShowNetFail = ref(false)

  async function check() {
    isShowNetFail.value = isWeak(await phone.networkType())
  }

  onScopeDispose(
    phone.on(
      'network',
      ({ connected, networkType }) => (isShowNetFail.value = !connected || isWeak(networkType)),
    ),
  )
  return { isShowNetFail, check }
}
