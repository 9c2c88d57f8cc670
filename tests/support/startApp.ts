import { createStandin, type Standin } from '@standin/index'
import { sampleWorld, type World } from '@standin/world'
import { createApp, type App as VueApp } from 'vue'
import { page } from 'vitest/browser'
import App from '@/App.vue'
import { dealerDefaults, globalData } from '@/app/globalData'
import { endSession } from '@/app/session'
import { start } from '@/app/start'
import type { DealerUser } from '@/app/types'
import { beginLogin } from '@/features/signin/firstLogin'
import { resetPhone, scriptPhone } from '@/platform/browserPhone'
import { resetClock } from '@/platform/clock'
import { resetFeedback } from '@/platform/feedback'
import { setTransport } from '@/platform/http'
import { installMessaging } from '@/platform/messaging'
import { installPages } from '@/platform/pages'
import type { Phone } from '@/platform/phone'
import { tabBar } from '@/platform/tabBar'
import { settings } from '@/settings'
import { pageTable } from '@/settings/pages'
import '@/styles/app.css'

export interface Start {
  /** The data of the stand-in server. By default they are the sample data. */
  world?: World
  /** Changes the data of the stand-in server. Runs once the clock is set. */
  adjust?: (world: World) => unknown
  /** Changes to the sample dealer. */
  dealer?: Partial<DealerUser>
  /** Functions that answer in place of the phone's own. */
  phone?: Partial<Phone>
  /** The time at which the app starts. */
  now?: Date
  /** Runs before the app starts, to let the server fail, for instance. */
  before?: (standin: Standin) => unknown
}

const shared = JSON.stringify({ ...globalData, ...dealerDefaults() })
const deployment = { ...settings }
let running: VueApp | undefined

/** Starts the real app afresh, against a new stand-in server. */
export async function startApp({ world: given, adjust, dealer, phone = {}, now, before }: Start = {}) {
  running?.unmount()
  document.body.innerHTML = '<div id="app"></div>'
  localStorage.clear()
  resetPhone()
  resetClock(now)
  installMessaging()
  // This also closes the pages that the previous test has left open.
  installPages(pageTable)
  Object.assign(settings, deployment)
  Object.assign(globalData, JSON.parse(shared))
  endSession()
  tabBar.marks = []
  resetFeedback()

  const world = given ?? sampleWorld()
  Object.assign(world.dealer, dealer)
  adjust?.(world)
  const standin = createStandin(world)
  setTransport((url, init) => standin.answer(new Request(new URL(url, location.href), init)))
  scriptPhone(phone)
  await before?.(standin)

  running = createApp(App)
  running.mount('#app')
  await start(beginLogin)
  return standin
}

let marked = 0

/**
 * The page that the dealer sees. It gets a test id of its own, by which a locator finds it. Otherwise the locator would
 * go by the page's text, which changes.
 */
export function screen() {
  const shown = [...document.querySelectorAll<HTMLElement>('.page:not(.hidden)')].pop()!
  shown.dataset.testid ??= `page ${++marked}`
  return page.getByTestId(shown.dataset.testid)
}
