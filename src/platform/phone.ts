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
  /** Version text of the app's scripts, styles and pictures, with dots. A patch replaces these files. */
  resources: string
}

/** What Android's settings need to know to open the page of one app. */
export interface AndroidApp {
  apiLevel: number
  packageName: string
  userId: number
}

/** A notice of the push service: its display text, and a payload whose form depends on the phone's system. */
export interface PushNotice {
  content?: string
  payload: unknown
}

export interface PhoneEvents {
  /** The app comes to the foreground or leaves it. */
  show: undefined
  hide: undefined
  /** The back key, the browser's back button or the swipe from the edge. */
  back: undefined
  network: { connected: boolean; networkType: string }
  /** The share button of the phone's own menu. */
  share: undefined
  /** `pushTap`: the dealer has tapped a notice in the system's tray. `pushReceive`: a notice has come. */
  pushTap: PushNotice
  pushReceive: PushNotice
}

/** A page of a mini program inside the chat platform's app. */
export interface MiniProgram {
  appId: string
  path: string
  version: 'release' | 'trial'
}

/** A web page as it shows in a chat. */
export interface SharedLink {
  url: string
  title: string
  summary: string
  picture: string
}

/** A page of the app as it shows in a chat; a tap there opens it. */
export interface ShareCard {
  title: string
  path: string
  imageUrl: string
}

export type Installed = { ok: true } | { ok: false; code: string; message: string }

/**
 * The functions that only a phone has. In a browser `browserPhone` takes their place, and on a phone the native app
 * gives its own (docs/phones.md). A promise is rejected if the phone can't do something or the dealer cancels it.
 */
export interface Phone {
  /**
   * Listens to an event, and returns a function that ends this. One event has many listeners at a time, since each
   * picture adds its own.
   */
  on<Event extends keyof PhoneEvents>(
    event: Event,
    listener: (detail: PhoneEvents[Event]) => void,
  ): () => void
  systemInfo(): Promise<SystemInfo>
  version(): Promise<AppVersion>
  /** "none" and "2g" count as too weak to work with. */
  networkType(): Promise<string>
  lockPortrait(): void
  /** Called for each page that comes to the top. */
  setWindow(options: { statusBarText: 'black' | 'white'; resizesWithKeyboard: boolean }): void
  leaveApp(): void
  restart(): void

  /** Opens another app by its URL scheme, or an address in the system's browser or store. */
  openUrl(url: string): Promise<boolean>
  openMiniProgram(program: MiniProgram): Promise<void>
  call(number: string): void
  copyText(text: string): Promise<void>
  /** Scans a bar code or QR code and gives its text, which may be empty. */
  scanCode(): Promise<string>
  /**
   * Pictures from the camera or the album, upright and at most 2,000 px long. Once the dealer has chosen, the phone
   * keeps taps off the page until the pictures are there, so that no form is sent without them. If he chooses none,
   * some phones never answer: so nothing else may wait for the answer.
   */
  choosePictures(options: { most: number; fromCamera?: true }): Promise<Blob[]>
  /** A video from the camera or the album. */
  chooseVideo(): Promise<Blob>
  /**
   * Shows a web page in `place`, and only while `place` is visible. `onMessages` gets what pages of the same origin as
   * `url` post; the messages of other pages are ignored. The returned function takes the web page away.
   */
  showWebPage(place: HTMLElement, url: string, onMessages: (messages: unknown[]) => void): () => void

  /** Installs an Android package, or a patch of the app's resources. */
  installPackage(path: string): Promise<Installed>
  /** MD5 digest of a file in hexadecimal. */
  fileDigest(path: string): Promise<string>
  /** Moves a downloaded file to where it stays when the app ends, and gives its new path. */
  saveFile(path: string): Promise<string>
  removeFile(path: string): Promise<void>
  /** Shows a downloaded document under this name in the system's viewer. */
  openDocument(path: string, name: string): Promise<void>
  /** Puts a picture or a video into the phone's album. */
  saveToAlbum(path: string): Promise<void>
  albumAccess(): Promise<'granted' | 'refused' | 'notAsked'>
  /** Opens the page of this app in the phone's settings. Fulfilled when the dealer is back. */
  openAppSettings(): Promise<void>

  mayNotify(): Promise<boolean>
  androidApp(): Promise<AndroidApp>
  openAndroidSettings(action: string, extras: Record<string, string | number>): void

  /** The push service: the id that it gives this phone, and the alias and tags by which it reaches the phone. */
  pushClientId(): Promise<string>
  bindPushAlias(alias: string, sequence: string): void
  unbindPushAlias(alias: string): void
  setPushTags(tags: string[], sequence: string): void

  /** The names of the sign-in services that the phone offers. */
  signInProviders(): Promise<string[]>
  hasChatApp(): Promise<boolean>
  /** A server can check the sign-in by its `code`, but only once. Not every sign-in gives a code. */
  chatSignIn(): Promise<{ openId: string; code?: string }>
  /** The phone shows `reason` when it asks the dealer whether the app may read his profile. */
  chatProfile(reason?: string): Promise<Record<string, unknown>>
  appleSignIn(): Promise<void>

  /** Sends a local picture file to a chat, or to the feed of moments. */
  sharePicture(path: string, to: 'chat' | 'moments'): Promise<void>
  shareLink(link: SharedLink): Promise<void>
  /** Answers false if the dealer doesn't send the card after all. */
  shareCard(card: ShareCard): Promise<boolean>

  /** The link that started the app or brought it to the front. It is given only once: after that the text is empty. */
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
