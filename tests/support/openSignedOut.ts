import { expect } from 'vitest'
import { isSignedIn } from '@/app/globalData'
import { signOut } from '@/app/session'
import { readSystem } from '@/app/system'
import { scriptPhone } from '@/platform/browserPhone'
import { relaunch, type PageQuery } from '@/platform/pages'
import type { Phone } from '@/platform/phone'
import { startApp } from './startApp'

export const iPhone: Partial<Phone> = {
  systemInfo: async () => ({
    platform: 'ios',
    model: 'iPhone 14',
    system: 'iOS 16.4',
    windowWidth: 390,
    windowHeight: 844,
    statusBarHeight: 47,
  }),
}

/** Starts the app, signs the dealer out and opens a page. `script` has the functions with which the phone answers. */
export async function openSignedOut(path: string, query?: PageQuery, script: Partial<Phone> = {}) {
  const standin = await startApp()
  await expect.poll(isSignedIn).toBe(true)
  await signOut()
  standin.requests.length = 0
  scriptPhone(script)
  await readSystem()
  await relaunch(path, query)
  return standin
}
