import type { UserProfile } from '@/app/types'
import { phone } from '@/platform/phone'
import { plainStore } from '@/platform/storage'

/** Every key that the app keeps on the phone, with its value. */
interface StoredValues {
  /** The chat platform's profile of the user. */
  userInfo: UserProfile
  /**
   * Whom the automatic login signed in last. The report of a failed login names him, and the next sign-in compares the
   * new dealer with him.
   */
  storageUser: { userName?: string; userPhone?: string; customerCode?: string; customerName?: string }
  /** The traces of the last logins as one text, and the time of the first of them. */
  loginlog: { time: number; text: string }

  /** The ids of the authors whom the dealer has blocked in the content feed, joined by ",". */
  shieldingId: string
  /**
   * The id of a salesman's record that the dealer has liked or commented on, on the record's own page. The page below
   * then loads the record again, and empties this.
   */
  isAlter: string

  /** The plate of a vehicle whose data the dealer has just saved. The order page takes it over, and empties this. */
  carNo: string

  /** Kept while an order is being sent, until the dealer sees the answer. The next start finds it if the app ended. */
  isOrderOut: boolean

  /** The new version that the dealer is offered, and one that was downloaded to be installed later. */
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

/** Values that can sign somebody in. They are kept in the phone's store for credentials. */
interface ProtectedValues {
  jjimInfo: MessagingIdentity
  /** The openId that signs the dealer in without a password, and when it was stored. */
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
