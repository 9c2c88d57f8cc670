import type { UserProfile } from '@/app/types'
import { phone } from '@/platform/phone'
import { plainStore } from '@/platform/storage'

/** Every key that the app keeps on the phone, with its value. */
interface StoredValues {
  /** The chat platform's profile of the user. */
  userInfo: UserProfile
  /** Whom the automatic login signed in last: for the report of a failed login, and to notice another dealer. */
  storageUser: { userName?: string; userPhone?: string; customerCode?: string; customerName?: string }
  /** The login traces of the last hours; `time` is that of the first. */
  loginlog: { time: number; text: string }

  /** The ids of the authors whom the dealer has blocked in the content feed, joined by ",". */
  shieldingId: string
  /** The id of a work circle's record that has changed on its own page, until the page below shows again. */
  isAlter: string

  /** The plate of the vehicle whose data were filed last, until the order's page has taken it over. */
  carNo: string

  /** The full package on offer, and one that was downloaded for a later install. */
  __package_info__: PackageInfo
  __localFilePath__: SavedPackage
}

export interface PackageInfo {
  /** 101 for a patch of the resources, 102 for a full package. */
  code: 101 | 102
  version: string
  message: string[]
  is_silently: boolean
  url: string
  platform: 'iOS' | 'android'
  type: 'wgt' | 'all'
  is_mandatory: boolean
  packMd5: string
}

interface SavedPackage {
  version: string
  savedFilePath: string
  installed?: boolean
}

export const store = plainStore<StoredValues>()

/** The dealer's account of the messaging service and his salesman's conversation. */
export interface MessagingIdentity {
  userInfo: { username: string; password: string; nickname: string }
  salesman: { key: string; username: string; nickName: string; type: number }
}

/** What signs somebody in is kept in the phone's store for credentials. */
interface ProtectedValues {
  jjimInfo: MessagingIdentity
  /** The openId of the last sign-in and when it was kept: it alone signs the dealer in. */
  openid: { value: string; time: number }
}

export const protectedStore = {
  async get<Key extends keyof ProtectedValues>(key: Key): Promise<ProtectedValues[Key] | undefined> {
    try {
      const text = await phone.readProtected(key)
      return text ? JSON.parse(text) : undefined
    } catch (error) {
      console.warn('A credential could not be read', key, error)
      return undefined
    }
  },
  async set<Key extends keyof ProtectedValues>(key: Key, value: ProtectedValues[Key]) {
    try {
      await phone.writeProtected(key, JSON.stringify(value))
    } catch (error) {
      console.warn('A credential could not be stored', key, error)
    }
  },
}

/** Empties every store of the app. */
export async function clearAll() {
  store.clear()
  await phone.clearProtected().catch((error) => console.warn('The credentials could not be cleared', error))
}
