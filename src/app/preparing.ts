import { globalData } from '@/app/globalData'
import { toast } from '@/platform/feedback'

/** If the server is still preparing the dealer's data, tells him so and answers true: what needs the data must wait. */
export function tellPreparing(): boolean {
  const isPreparing = globalData.isDataReady === false
  if (isPreparing) toast(globalData.preparingText, { ms: 2500 })
  return isPreparing
}
