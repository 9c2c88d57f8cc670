import { globalData, thisDealerOnly } from '@/app/globalData'
import { store } from '@/app/storage'
import { phone } from '@/platform/phone'

/** Asks the chat platform for the user's profile, to show his picture. If he refuses, the old profile stays. */
export async function askProfile() {
  const isSameDealer = thisDealerOnly()
  const profile = await phone.chatProfile('用于展示头像').catch(() => undefined)
  if (!profile || !isSameDealer()) return
  globalData.userInfo = profile
  store.set('userInfo', profile)
}
