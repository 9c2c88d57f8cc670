import { watch } from 'vue'
import { globalData, isSignedIn } from '@/app/globalData'
import { onShow, usePage } from '@/platform/pages'

/** The factory whose figures a page shows, and how it sells. */
export const factoryMark = () => [globalData.factory?.code, globalData.factory?.saleType].join()

/**
 * Loads each time that the page shows, and when the dealer or the factory changes while it is open: the app may still
 * be signing in when the page first shows.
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
