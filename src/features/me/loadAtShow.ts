import { watch } from 'vue'
import { globalData, isSignedIn } from '@/app/globalData'
import { onShow, usePage } from '@/platform/pages'

/** A text that changes when the dealer chooses another factory, or when the factory sells in another way. */
export const factoryKey = () => [globalData.factory?.code, globalData.factory?.saleType].join()

/**
 * Calls `load` each time that the page shows. The app may still be signing in then, or the factory may change later. So
 * `load` is also called when the dealer or the factory changes while the page is seen.
 */
export function loadAtShow(load: () => unknown) {
  const { isSeen } = usePage()
  const loadSigned = () => isSignedIn() && load()
  onShow(loadSigned)
  watch(
    () => [globalData.dealerUser.code, factoryKey()].join(),
    () => isSeen() && loadSigned(),
  )
}
