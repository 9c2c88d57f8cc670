import { watch } from 'vue'
import { globalData, isSignedIn } from '@/app/globalData'
import { onShow, usePage } from '@/platform/pages'

/** The factory whose figures a page shows, and how it sells. */
export const factoryMark = () => [globalData.factory?.code, globalData.factory?.saleType].join()

/**
 * Loads at each show of the page, and when its dealer or factory becomes another one meanwhile: the app may still have
 * been signing in.
 */
export function loadAtShow(load: () => unknown) {
  const { isSeen } = usePage()
  const loadSigned = () => isSignedIn() && load()
  onShow(loadSigned)
  watch(
    () => [globalData.dealerUser.code, factoryMark()].join(),
    () => isSeen() && loadSigned(),
  )
}
