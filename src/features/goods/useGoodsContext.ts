import { shallowRef, watch } from 'vue'
import { globalData } from '@/app/globalData'
import type { Factory } from '@/app/types'
import { onShow, usePage } from '@/platform/pages'

/** The factory whose goods a page shows: it follows the current one, and must reload when that is another. */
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
  // A dealer who had none yet chooses his first one on the page itself.
  watch(
    () => globalData.factory,
    () => isSeen() && follow(),
  )
  return { factory }
}
