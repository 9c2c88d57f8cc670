import { shallowRef, watch } from 'vue'
import { globalData } from '@/app/globalData'
import type { Factory } from '@/app/types'
import { onShow, usePage } from '@/platform/pages'

/**
 * The factory whose goods a page shows. If the dealer changes the factory, `onFactoryChanged` must load the new goods.
 */
export function useGoodsContext({ onFactoryChanged }: { onFactoryChanged: (factory: Factory) => void }) {
  const factory = shallowRef(globalData.factory)
  const { isSeen } = usePage()
  function follow() {
    const current = globalData.factory
    if (!current || String(current.code) === String(factory.value?.code)) return
    factory.value = current
    onFactoryChanged(current)
  }
  onShow(follow)
  // A dealer without a factory chooses one in a dialog over the open page. Then `onShow` doesn't run, so the change is
  // watched.
  watch(
    () => globalData.factory,
    () => isSeen() && follow(),
  )
  return { factory }
}
