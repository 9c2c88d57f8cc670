import { globalData } from '@/app/globalData'
import { toast } from '@/platform/feedback'

/** Tells the dealer, if it is so, that the server is still preparing his data: some things have to wait for it. */
export function tellPreparing(): boolean {
  const isPreparing = globalData.isDataReady === false
  if (isPreparing) toast(globalData.preparingText, { ms: 2500 })
  return isPreparing
}
