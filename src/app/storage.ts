import type { UserProfile } from '@/app/types'
import { phone } from '@/platform/phone'
import { plainStore } from '@/platform/storage'

/** Every key that the app keeps on the phone, with its value. */
interface StoredValues {
  userInfo: UserProfile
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
}

export const protectedStore = {
  async get<Key extends keyof ProtectedValues>(key: Key): Promise<ProtectedValues[Key] | undefined> {
    const text = await phone.readProtected(key)
    return text === undefined ? undefined : JSON.parse(text)
  },
  set<Key extends keyof ProtectedValues>(key: Key, value: ProtectedValues[Key]) {
    return phone.writeProtected(key, JSON.stringify(value))
  },
}

/** Empties every store of the app. */
export async function clearAll() {
  store.clear()
  await phone.clearProtected()
}
