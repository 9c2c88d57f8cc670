import { dealerDefaults, globalData } from '@/app/globalData'
import { forgetMessages } from '@/app/messages'

/** Leaves no trace of the dealer in the shared state: the next one starts from the defaults. */
export function endSession() {
  Object.assign(globalData, dealerDefaults())
  forgetMessages()
}
