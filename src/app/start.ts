import { watch } from 'vue'
import { answerShareMenu } from '@/app/cards'
import { followLink } from '@/app/deepLink'
import { fetchAhead } from '@/app/fetchAhead'
import { globalData, thisDealerOnly } from '@/app/globalData'
import { countWithStoredIdentity } from '@/app/messages'
import { offerNotifications } from '@/app/notifications'
import { loadReferenceData } from '@/app/referenceData'
import { client } from '@/app/remoteLog'
import { mainServer } from '@/app/servers'
import { store } from '@/app/storage'
import { readSystem } from '@/app/system'
import { checkUpdate } from '@/app/update'
import { after, followDay, wakeTimers } from '@/platform/clock'
import { tell } from '@/platform/feedback'
import {
  goBack,
  installPages,
  pagesToBackground,
  pagesToForeground,
  relaunch,
  topPage,
} from '@/platform/pages'
import { phone } from '@/platform/phone'
import { tabBar } from '@/platform/tabBar'
import { homePage, pageTable, tabItems } from '@/settings/pages'

/**
 * Starts the app. It waits only for what the first page needs; the rest goes on meanwhile. `beforeFirstPage` is called
 * before the first page is drawn.
 */
export async function start(beforeFirstPage: () => void) {
  void checkUpdate()
  followDay()
  installPages(pageTable)
  tabBar.items = tabItems
  phone.lockPortrait()
  const profile = store.get('userInfo')
  if (profile?.avatarUrl) globalData.userInfo = profile
  await readSystem()
  listenToPhone()

  void loadReferenceData()
  void offerNotifications()
  appShown()
  beforeFirstPage()
  await relaunch(homePage)
  tellLostOrder()
  // A second later, since the home tab asks for its goods first: the files of other pages would delay them.
  if (import.meta.env.PROD) after(1000, () => void fetchAhead())
}

/** The app may have ended while an order was being sent. The dealer then doesn't know whether it is saved. */
function tellLostOrder() {
  if (!store.get('isOrderOut')) return
  store.remove('isOrderOut')
  void tell('提示', '上次提交的订单可能已保存，请先查看订单')
}

function listenToPhone() {
  phone.on('show', () => {
    wakeTimers()
    appShown()
    pagesToForeground()
  })
  phone.on('hide', () => {
    pagesToBackground()
    appHidden()
  })
  phone.on('back', () => {
    if (!goBack()) phone.leaveApp()
  })
  phone.on('network', ({ connected }) => {
    if (connected) reloadPictures()
  })
  answerShareMenu()
  watch(topPage, (page) => {
    const { statusBarText = 'black', resizesWithKeyboard = false } = page?.route.window ?? {}
    phone.setWindow({ statusBarText, resizesWithKeyboard })
  })
}

/** Asks again for the pictures that got lost on a bad line. */
function reloadPictures() {
  for (const picture of document.images) {
    const { src, complete, naturalWidth } = picture
    if (!src || !complete || naturalWidth) continue
    // Without this, iPhones try a lost picture only once more, and then never again.
    picture.removeAttribute('src')
    picture.src = src
  }
}

function appShown() {
  if (['android', 'ios'].includes(globalData.system)) client.signType = 'app'
  void followLink()
  void countMessages()
}

async function countMessages() {
  if ((await phone.networkType()) !== 'none') await countWithStoredIdentity()
}

function appHidden() {
  globalData.isHomeOutdated = true
  if (globalData.wasPushTapped) void clearBadge()
}

/**
 * Asks the server to clear the number on the app's icon. If the request gets lost, it is sent again when the app next
 * goes to the background.
 */
async function clearBadge() {
  const isSameDealer = thisDealerOnly()
  const answer = await mainServer.postForm('/getui/msg/delbadge', { alias: globalData.pushAlias })
  const isAnswered = answer.ok || answer.why !== 'network'
  if (isAnswered && isSameDealer()) Object.assign(globalData, { wasPushTapped: false, pushAlias: '' })
}
