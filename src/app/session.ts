import { dealerDefaults, globalData, isSignedIn, thisDealerOnly } from '@/app/globalData'
import { forgetMessages, messages } from '@/app/messages'
import { stopPush } from '@/app/push'
import { recordUserInfo } from '@/app/remoteLog'
import { clearAll, protectedStore, store } from '@/app/storage'
import type { DealerUser, MsgUser } from '@/app/types'
import { now } from '@/platform/clock'
import { phone } from '@/platform/phone'
import { tabBar } from '@/platform/tabBar'

/**
 * What happens after each way of signing in: whether the phone keeps the openId, whether it keeps the names, the phone
 * number and the code of the dealer, and whether the server gets his profile on the chat platform.
 */
const ways = {
  automatic: { keepsOpenId: true, keepsUser: true, recordsProfile: true },
  password: { keepsOpenId: false, keepsUser: false, recordsProfile: false },
  chatIcon: { keepsOpenId: false, keepsUser: false, recordsProfile: true },
  link: { keepsOpenId: false, keepsUser: false, recordsProfile: false },
  troubleReport: { keepsOpenId: true, keepsUser: false, recordsProfile: true },
}

/** The dealer's account of the messaging service: the one that the server gives, else his phone number. */
const messagingAccount = ({ msgUser, staffUser }: DealerUser): MsgUser =>
  msgUser?.name ? msgUser : { name: staffUser, password: staffUser }

/** Makes this the dealer in whose name the app works. */
export function signIn(dealer: DealerUser, way: keyof typeof ways) {
  const { keepsOpenId, keepsUser, recordsProfile } = ways[way]
  const account = messagingAccount(dealer)

  const last = store.get('storageUser')
  const isAnother = last !== undefined && last.userPhone !== dealer.staffUser
  // The data of the dealer who was signed in before must go. Otherwise the next start would sign him in again.
  if (isAnother) void clearAll()
  // When the app started, it read a profile from the phone. This profile stays if it belongs to the same dealer.
  const profile = isSignedIn() || isAnother ? {} : globalData.userInfo
  if (isSignedIn() || messages.account !== account.name) endSession()
  globalData.userInfo = profile

  globalData.dealerUser = dealer
  globalData.openIdCode = dealer.openId ?? ''
  globalData.msgUser = account
  globalData.factoryList = dealer.factoryAndSale ?? []
  const planned = dealer.factoryAndSale?.find(({ saleType }) => Number(saleType) === 2)
  // A copy, since an order may change the current factory. The dealer's list of factories must not change with it.
  globalData.factory = planned ? { ...planned } : null

  if (keepsOpenId && dealer.openId) void protectedStore.set('openid', { value: dealer.openId, time: now() })
  if (keepsUser) {
    store.set('storageUser', {
      userName: dealer.loginUserName,
      userPhone: dealer.staffUser,
      customerCode: dealer.code,
      customerName: dealer.name,
    })
  }
  if (recordsProfile) void recordProfile()
}

/**
 * Sends the server the dealer's profile on the chat platform. If the app doesn't have it yet, it asks the platform
 * first.
 */
async function recordProfile() {
  const isSameDealer = thisDealerOnly()
  if (!globalData.userInfo.nickName) {
    const profile = await phone.chatProfile().catch(() => undefined)
    if (!profile || !isSameDealer()) return
    globalData.userInfo = profile
  }
  globalData.userInfo.phone = globalData.dealerUser.staffUser
  recordUserInfo(globalData.userInfo)
}

/** Removes the dealer's data from the shared state, so that the next dealer starts from the defaults. */
export function endSession() {
  stopPush()
  Object.assign(globalData, dealerDefaults())
  forgetMessages()
  tabBar.marks = []
}

export async function signOut() {
  endSession()
  await clearAll()
}
