import { shallowRef } from 'vue'
import { globalData } from '@/app/globalData'
import type { Factory } from '@/app/types'
import { onShow } from '@/platform/pages'

/** The factory whose goods a page shows. When the page shows again and another one is current, it must reload. */
export function useGoodsContext({ onFactoryChanged }: { onFactoryChanged: (factory: Factory) => void }) {
  const factory = shallowRef(globalData.factory)
  onShow(() => {
    const current = globalData.factory
    if (!current || String(current.code) === String(factory.value?.code)) return
    factory.value = current
    onFactoryChanged(current)
  })
  return { factory }
}
