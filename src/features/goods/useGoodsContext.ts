import { shallowRef, watch } from 'vue'
import { globalData } from '@/app/globalData'
import type { Factory } from '@/app/types'
import { onShow, usePage } from '@/platform/pages'

/** The factory whose goods a page shows. When the dealer changes to another one, the page has to load its goods. */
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
  // A dealer who has no factory yet chooses one over the open page, which then gets no new `onShow`.
  watch(
    () => globalData.factory,
    () => isSeen() && follow(),
  )
  return { factory }
}
