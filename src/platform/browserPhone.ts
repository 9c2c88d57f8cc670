import { choosePictures, chooseVideo } from '@/platform/browserPictures'
import type { Phone, PhoneEvents } from '@/platform/phone'

type Listener = (detail: never) => void
const listeners = new Map<keyof PhoneEvents, Set<Listener>>()

/** Tells the app of an event, as the phone would. */
export function emitPhone<Event extends keyof PhoneEvents>(event: Event, detail?: PhoneEvents[Event]) {
  listeners.get(event)?.forEach((listener) => listener(detail as never))
}

const credentials = new Map<string, string>()
let leaving = false

function save(path: string, name: string) {
  const link = document.createElement('a')
  link.href = path
  link.download = name
  link.click()
}

/**
 * Browsers offer the clipboard only to pages with a secure address. If a phone loads the app from a developer's
 * machine, the address is insecure: then the text is copied from a field that is added for a moment.
 */
async function copyText(text: string) {
  if (navigator.clipboard) return navigator.clipboard.writeText(text)
  const field = document.createElement('textarea')
  field.value = text
  field.readOnly = true
  field.style.position = 'fixed'
  document.body.append(field)
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  if (!isCopied) throw new Error('Nothing was copied')
}

const answers: Phone = {
  on(event, listener) {
    const all = listeners.get(event) ?? new Set()
    listeners.set(event, all.add(listener))
    return () => all.delete(listener)
  },
  systemInfo: async () => ({
    platform: 'android',
    model: 'Browser',
    system: 'Android 13',
    windowWidth: document.getElementById('app')?.clientWidth ?? innerWidth,
    windowHeight: innerHeight,
    statusBarHeight: 24,
  }),
  version: async () => ({ name: '4.4.8', code: 448, resources: '4.4.8' }),
  networkType: async () => (navigator.onLine ? 'wifi' : 'none'),
  lockPortrait() {},
  setWindow() {},
  leaveApp() {
    leaving = true
    history.back()
  },

  restart: () => location.reload(),

  async openUrl(url) {
    return /^https?:/.test(url) && window.open(url, '_blank', 'noopener') !== undefined
  },
  openMiniProgram: () => Promise.reject(new Error('A browser has no mini programs')),
  call: (number) => void window.open(`tel:${number}`, '_self'),
  copyText,
  scanCode: async () => window.prompt('扫码结果') ?? Promise.reject(new Error('cancelled')),
  choosePictures: ({ most, fromCamera }) => choosePictures(most, fromCamera),
  chooseVideo,
  showWebPage(place, url, onMessages) {
    const frame = Object.assign(document.createElement('iframe'), { src: url, title: '网页' })
    const { origin } = new URL(url, location.href)
    const hear = (event: MessageEvent) => {
      if (event.source === frame.contentWindow && event.origin === origin) onMessages([event.data])
    }
    addEventListener('message', hear)
    place.append(frame)
    return () => {
      removeEventListener('message', hear)
      frame.remove()
    }
  },

  async installPackage(path) {
    save(path, 'package.apk')
    return { ok: true }
  },
  async fileDigest(path) {
    const { md5 } = await import('hash-wasm')
    const file = await fetch(path)
    return md5(new Uint8Array(await file.arrayBuffer()))
  },
  saveFile: async (path) => path,
  removeFile: async (path) => URL.revokeObjectURL(path),
  // When the dealer's tap was too long ago, a browser opens no new tab: the file is saved instead.
  async openDocument(path, name) {
    if (!window.open(path, '_blank')) save(path, name)
  },
  saveToAlbum: async (path) => save(path, 'picture.jpg'),
  albumAccess: async () => 'granted',
  openAppSettings: async () => {},

  mayNotify: async () => true,
  androidApp: async () => ({ apiLevel: 33, packageName: 'ruva', userId: 0 }),
  openAndroidSettings() {},

  pushClientId: async () => 'browser',
  bindPushAlias() {},
  unbindPushAlias() {},
  setPushTags() {},

  signInProviders: async () => ['weixin'],
  hasChatApp: async () => true,
  chatSignIn: async () => ({ openId: 'sample-openid-of-wang-yufeng', code: 'sample-code' }),
  chatProfile: async () => ({ nickName: '裕丰粮油老王', avatarUrl: '' }),
  appleSignIn: async () => {},

  // A browser can't share to chats: these calls are only recorded.
  sharePicture: async () => {},
  shareLink: async () => {},
  shareCard: async () => true,

  takeLaunchArguments: async () => '',

  // A browser has no store for credentials: they last as long as the page.
  readProtected: async (key) => credentials.get(key),
  async writeProtected(key, text) {
    credentials.set(key, text)
  },
  async clearProtected() {
    credentials.clear()
  },
}

interface PhoneCall {
  name: keyof Phone
  args: unknown[]
}

/** Calls that aren't recorded: the address of a web page, for instance, can hold a token. */
const unrecorded: (keyof Phone)[] = ['on', 'showWebPage']

/** The last 200 recorded calls of `Phone` functions, the newest at the end. Tests read them. */
export const phoneCalls: PhoneCall[] = []
let scripted: Partial<Phone> = {}

/** For tests: the functions of `script` replace the browser's own. */
export function scriptPhone(script: Partial<Phone>) {
  Object.assign(scripted, script)
}

/** For tests: forgets all listeners, recorded calls, replaced functions and credentials. */
export function resetPhone() {
  scripted = {}
  phoneCalls.length = 0
  listeners.clear()
  credentials.clear()
}

export const browserPhone = new Proxy(answers, {
  get(_, name: keyof Phone) {
    const answer = (scripted[name] ?? answers[name]) as (...args: unknown[]) => unknown
    if (unrecorded.includes(name)) return answer
    return (...args: unknown[]) => {
      phoneCalls.push({ name, args })
      if (phoneCalls.length > 200) phoneCalls.shift()
      return answer(...args)
    }
  },
})

/** Passes the browser's events on to the app as events of the phone. */
export function listenToBrowser() {
  document.addEventListener('visibilitychange', () => emitPhone(document.hidden ? 'hide' : 'show'))
  // iPhones show that a button is pressed only if the page listens for touches.
  document.addEventListener('touchstart', () => {}, { passive: true })
  const network = () =>
    emitPhone('network', { connected: navigator.onLine, networkType: navigator.onLine ? 'wifi' : 'none' })
  addEventListener('online', network)
  addEventListener('offline', network)

  // The browser's history gets one extra entry. The back button removes it, the app closes its topmost layer or page,
  // and the entry is added again.
  const keepEntry = () => history.pushState('open', '')
  addEventListener('pointerdown', () => history.state !== 'open' && keepEntry(), { capture: true })
  addEventListener('popstate', () => {
    emitPhone('back')
    if (!leaving) keepEntry()
  })
}
