import { browserPhone } from '@/platform/browserPhone'

export interface SystemInfo {
  /** "android" or "ios". */
  platform: string
  model: string
  /** Name and version of the phone's system. */
  system: string
  windowWidth: number
  windowHeight: number
  statusBarHeight: number
}

export interface AppVersion {
  /** Version text of the installed package, with dots. */
  name: string
  code: number
  /** Version text of the installed resources, which a patch raises. */
  resources: string
}

/** What Android's settings need to know to open the page of one app. */
export interface AndroidApp {
  apiLevel: number
  packageName: string
  userId: number
}

export interface PhoneEvents {
  /** The app comes to the foreground or leaves it. */
  show: undefined
  hide: undefined
  /** The back key, the browser's back button or the swipe from the edge. */
  back: undefined
  network: { connected: boolean; networkType: string }
}

/**
 * What only a phone has. In a browser a stand-in answers; the native app puts its bridge in its place with
 * `installPhone`.
 */
export interface Phone {
  on<Event extends keyof PhoneEvents>(
    event: Event,
    listener: (detail: PhoneEvents[Event]) => void,
  ): () => void
  systemInfo(): Promise<SystemInfo>
  version(): Promise<AppVersion>
  networkType(): Promise<string>
  lockPortrait(): void
  /** Called for each page that comes to the top. */
  setWindow(options: { statusBarText: 'black' | 'white'; resizesWithKeyboard: boolean }): void
  leaveApp(): void

  /** Opens another app by its URL scheme, or an address in the system's browser or store. */
  openUrl(url: string): Promise<boolean>
  installPackage(path: string): Promise<boolean>
  /** MD5 digest of a file in hexadecimal; empty when it can't be computed. */
  fileDigest(path: string): Promise<string>

  mayNotify(): Promise<boolean>
  androidApp(): Promise<AndroidApp>
  openAndroidSettings(action: string, extras: Record<string, string | number>): void

  /** The text of a link that started the app; it is given once. */
  takeLaunchArguments(): Promise<string>

  /** The store for credentials. */
  readProtected(key: string): Promise<string | undefined>
  writeProtected(key: string, text: string): Promise<void>
  clearProtected(): Promise<void>
}

export let phone: Phone = browserPhone

export function installPhone(bridge: Phone) {
  phone = bridge
}
