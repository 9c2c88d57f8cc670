import { dealerDefaults, globalData, isSignedIn, thisDealerOnly } from '@/app/globalData'
import { forgetMessages, messages } from '@/app/messages'
import { stopPush } from '@/app/push'
import { recordUserInfo } from '@/app/reports'
import { clearAll, protectedStore, store } from '@/app/storage'
import type { DealerUser, MsgUser } from '@/app/types'
import { now } from '@/platform/clock'
import { phone } from '@/platform/phone'
import { tabBar } from '@/platform/tabBar'

/** What each way of signing in leaves behind. */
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
  // The last dealer's data must go: with them the next start would sign him in again.
  if (isAnother) void clearAll()
  // The start has read a profile from the phone. It is kept if it is this dealer's.
  const profile = isSignedIn() || isAnother ? {} : globalData.userInfo
  if (isSignedIn() || messages.account !== account.name) endSession()
  globalData.userInfo = profile

  globalData.dealerUser = dealer
  globalData.openIdCode = dealer.openId ?? ''
  globalData.msgUser = account
  globalData.factoryList = dealer.factoryAndSale ?? []
  const planned = dealer.factoryAndSale?.find(({ saleType }) => Number(saleType) === 2)
  // A copy: what an order changes about the current factory must not change the dealer's list of them.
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

/** Tells the server the chat platform's profile of the dealer. */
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

/** Leaves no trace of the dealer in the shared state: the next one starts from the defaults. */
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
