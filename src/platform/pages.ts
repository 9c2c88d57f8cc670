import {
  computed,
  inject,
  nextTick,
  onBeforeMount,
  onScopeDispose,
  reactive,
  shallowReactive,
  watch,
  type Component,
  type InjectionKey,
} from 'vue'
import { after } from '@/platform/clock'
import { ask, loading } from '@/platform/feedback'
import { appLayers, Layers, watchLayer } from '@/platform/layers'
import { phone, type ShareCard } from '@/platform/phone'

/** The data that a page gets when it opens: texts, numbers or whole records. They arrive unchanged. */
export type PageQuery = Record<string, unknown>

/** Callbacks by name. The opener of a page gives them, and the opened page calls them to hand back a result. */
type PageResults = Record<string, (value: never) => void>

export interface PageWindow {
  statusBarText?: 'white'
  /** The previous page shows through. */
  transparent?: true
  scrolls?: false
  enter?: 'bottom' | 'fade'
  resizesWithKeyboard?: true
  /** The page gets a plain title bar with this text and a back button. Other pages draw their own. */
  systemTitle?: string
}

export interface PageRoute {
  path: string
  /** The page is one of the tabs. It never opens on top of other pages, and the back key leaves the app there. */
  isTab?: true
  /** A link or text from outside the app may open the page. */
  opensFromOutside?: true
  /** A link in a message of the maker may open the page. */
  opensFromMessages?: true
  window?: PageWindow
}

export interface PageTable {
  routes: PageRoute[]
  /** Fetches the code of a page. */
  load(path: string): Promise<{ default: Component }>
}

interface SharedPage {
  card: ShareCard
  /** What the dealer reads once the card has been sent, or if it couldn't be sent. */
  texts?: { sent?: string; failed?: string }
}

type Hook = 'show' | 'hide' | 'unload'

function runAll(actions: Set<() => void>) {
  for (const action of [...actions]) {
    try {
      action()
    } catch (error) {
      console.error(error)
    }
  }
}

const NEAR = 50

/** An element that scrolls: the contents of a page, or a part of the page that scrolls by itself. */
export class ScrollArea {
  element?: HTMLElement
  readonly bottomActions = new Set<() => void>()
  private wasNear = false
  private heightThen = 0

  /** Scrolls from code. `bottomActions` don't run, even at the bottom: the dealer hasn't scrolled there. */
  scrollTo(top: number) {
    this.element!.scrollTop = top
    this.noteBottom()
  }

  private below() {
    const { scrollHeight, clientHeight, scrollTop } = this.element!
    return scrollHeight - clientHeight - scrollTop
  }

  /**
   * Answers true when the bottom comes near, and again if it is still near after the contents have grown. If they have
   * shrunk, the answer is false: a list shrinks a little when a request for more rows fails, and would repeat this
   * request at once.
   */
  private noteBottom(): boolean {
    const { scrollHeight } = this.element!
    const isNear = this.below() <= NEAR
    const isNews = isNear && (!this.wasNear || scrollHeight > this.heightThen)
    this.wasNear = isNear
    this.heightThen = scrollHeight
    return isNews
  }

  /** Called once the element is in the page. */
  mounted(element: HTMLElement) {
    this.element = element
    const reachBottom = () => runAll(this.bottomActions)
    const checkBottom = () => {
      if (this.noteBottom()) reachBottom()
    }

    // A swipe up at the very bottom also runs `bottomActions`. The last request for more rows may have failed, or the
    // contents may be too short to scroll.
    let wasAtBottom = false
    let touchedAt = 0
    const startTouch = ({ touches }: TouchEvent) => {
      wasAtBottom = this.below() <= 1
      touchedAt = touches[0].clientY
    }
    const endTouch = ({ changedTouches }: TouchEvent) => {
      if (wasAtBottom && touchedAt - changedTouches[0].clientY > 40) reachBottom()
    }

    element.addEventListener('scroll', checkBottom, { passive: true })
    element.addEventListener('touchstart', startTouch, { passive: true })
    element.addEventListener('touchend', endTouch, { passive: true })
  }
}

let pageCount = 0

class Page {
  readonly id = ++pageCount
  readonly layers = new Layers()
  readonly hooks: Record<Hook, Set<() => void>> = {
    show: new Set(),
    hide: new Set(),
    unload: new Set(),
  }
  readonly scrollArea = new ScrollArea()
  readonly state = reactive({
    /** Set by `leaveAfter`: the page closes soon, and takes no other save. */
    isLeaving: false,
    /** How many layers cover the page. */
    covers: 0,
  })
  /**
   * Aborted when the dealer goes back from the page or changes the tab. Pages that he has asked for here, and that are
   * still being fetched, then don't open.
   */
  left = new AbortController()
  share?: () => SharedPage | undefined
  private isMounted = false
  private isShown = false

  constructor(
    readonly route: PageRoute,
    readonly component: Component,
    readonly query: PageQuery,
    readonly results: PageResults,
  ) {}

  run(hook: Hook) {
    runAll(this.hooks[hook])
  }

  /** Called by `PageFrame` once the page has been drawn. */
  mounted(scroller: HTMLElement) {
    this.scrollArea.mounted(scroller)
    this.isMounted = true
    if (topPage.value === this) this.show()
  }

  get isSeen() {
    return this.isShown
  }

  show() {
    if (this.isShown || !this.isMounted || isInBackground) return
    this.isShown = true
    this.run('show')
  }

  hide() {
    if (!this.isShown) return
    this.isShown = false
    this.run('hide')
  }

  /** Keeps taps and screen readers off the page while a layer covers it. The returned function ends this. */
  cover() {
    this.state.covers++
    return () => {
      this.state.covers--
    }
  }
}
export type { Page }

interface Stack {
  /** The tab pages that have been opened so far. They stay mounted while another tab shows. */
  tabs: Page[]
  /** The tab at the bottom of the stack. There is none after a relaunch with a page that isn't a tab. */
  tab?: Page
  /** The pages over the tab, the topmost last. */
  above: Page[]
}

const stack = shallowReactive<Stack>({ tabs: [], tab: undefined, above: [] })
const topOf = ({ above, tab }: Stack): Page | undefined => above[above.length - 1] ?? tab

export const topPage = computed(() => topOf(stack))
export const openPages = computed(() => [...stack.tabs, ...stack.above])

/** The pages that can be seen: the topmost, and each one under a transparent page. */
export const visiblePages = computed(() => {
  const pages = stack.tab ? [stack.tab, ...stack.above] : stack.above
  let lowest = pages.length - 1
  while (lowest > 0 && pages[lowest].route.window?.transparent) lowest--
  return new Set(pages.slice(Math.max(0, lowest)))
})

let isInBackground = false

export function pagesToBackground() {
  topPage.value?.hide()
  isInBackground = true
}

export function pagesToForeground() {
  isInBackground = false
  topPage.value?.show()
}

/** Changes the stack. The pages that hide or close run their hooks first, then the page that comes to the top. */
function move(next: Stack) {
  const closed = openPages.value.filter((page) => !next.tabs.includes(page) && !next.above.includes(page))
  const from = topPage.value
  const to = topOf(next)
  if (from !== to && from && !closed.includes(from)) from.hide()
  for (const page of closed.reverse()) page.run('unload')
  Object.assign(stack, next)
  if (from !== to) to?.show()
}

let table: PageTable
const fetched = new Map<string, Component>()

/** Sets the table of all pages. Pages that were open are gone. */
export function installPages(pages: PageTable) {
  table = pages
  fetched.clear()
  Object.assign(stack, { tabs: [], tab: undefined, above: [] })
}

const bare = (path: string) => path.replace(/^\//, '')
export const findRoute = (path: string) => table.routes.find((route) => route.path === bare(path))

/** Fetches the code of a page, so that it opens at once later. */
export async function prefetchPage(path: string) {
  if (!fetched.has(path)) fetched.set(path, (await table.load(path)).default)
}

/** How long the dealer waits for the code of a page. */
const PATIENCE = 25_000

async function fetchPage(path: string, left?: AbortSignal) {
  let sign: { close(): void } | undefined
  const cancelSign = after(400, () => (sign = loading('')))
  let cancelEnd = () => {}
  try {
    await new Promise((resolve, reject) => {
      prefetchPage(path).then(resolve, reject)
      cancelEnd = after(PATIENCE, () => reject(new Error(`The code of ${path} did not come in time`)))
      left?.addEventListener('abort', resolve)
    })
  } catch (error) {
    console.error(error)
    void offerRestart()
  } finally {
    cancelEnd()
    cancelSign()
    sign?.close()
  }
}

/** Offers to restart the app: some web views never fetch a script again after it has failed to load. */
export async function offerRestart() {
  const content = '页面加载失败，请检查网络后重试。如仍无法打开，请重新启动。'
  if (await ask({ title: '提示', content, confirm: '重新启动' })) phone.restart()
}

const opening = new Set<string>()
let fetching: Promise<unknown> | undefined

/**
 * Opens a page, after any page that is still being fetched. Until it opens, a second tap for this page does nothing.
 * If the dealer leaves the `opener` meanwhile, the page doesn't open. If `opener` is null, it always opens.
 */
async function open(
  path: string,
  query: PageQuery,
  results: PageResults,
  place: (page: Page) => Stack,
  opener: Page | null = topPage.value ?? null,
) {
  const route = findRoute(path)
  if (!route) console.error(`There is no page ${path}`)
  if (!route || (opener && opening.has(route.path))) return false
  opening.add(route.path)
  const left = opener?.left.signal
  try {
    while (fetching) await fetching
    if (!fetched.has(route.path) && !left?.aborted) {
      const fetch = fetchPage(route.path, left)
      fetching = fetch
      await fetch
      fetching = undefined
    }
    const component = fetched.get(route.path)
    if (!component || left?.aborted) return false
    // Turned into JSON and back, the query is a copy: the opened page can't change the records of its opener.
    move(place(new Page(route, component, JSON.parse(JSON.stringify(query)), results)))
    await nextTick()
    return true
  } finally {
    opening.delete(route.path)
  }
}

/** Called when the dealer leaves `pages`. New pages that he has asked for there don't open any more. */
function forgetOpening(pages: Page[]) {
  for (const page of pages) {
    page.left.abort()
    // A tab page stays alive: it needs a new signal for what it opens later.
    page.left = new AbortController()
  }
}

const onTop = (page: Page): Stack => ({ ...stack, above: [...stack.above, page] })

/** Opens a page on top of the current one, or switches to it if it is a tab. Answers whether it opened. */
export function openPage(path: string, query: PageQuery = {}, results: PageResults = {}): Promise<boolean> {
  if (findRoute(path)?.isTab) return switchTab(path, query)
  return open(path, query, results, onTop)
}

/** Opens a page that the dealer must see, even if he goes to another page while it is being fetched. */
export const openAnywhere = (path: string, query: PageQuery = {}) => open(path, query, {}, onTop, null)

/**
 * Closes the topmost pages, as many as `steps` says, and opens this one in their place. It gets the `results` that the
 * topmost page was opened with.
 */
export function replacePage(path: string, query: PageQuery = {}, steps = 1): Promise<boolean> {
  if (findRoute(path)?.isTab) return switchTab(path, query)
  const results = topPage.value?.results ?? {}
  return open(path, query, results, (page) => ({ ...stack, above: [...stack.above.slice(0, -steps), page] }))
}

/**
 * Opens a page in place of all others, the tabs included. These stay until the code of the new page has come. It opens
 * even if the dealer goes elsewhere meanwhile.
 */
export function relaunch(path: string, query: PageQuery = {}): Promise<boolean> {
  const place = (page: Page): Stack =>
    page.route.isTab ? { tabs: [page], tab: page, above: [] } : { tabs: [], tab: undefined, above: [page] }
  forgetOpening(openPages.value)
  return open(path, query, {}, place, null)
}

/** Shows a tab page and closes the pages over the tabs. */
export async function switchTab(path: string, query: PageQuery = {}): Promise<boolean> {
  const shown = stack.tabs.find((page) => page.route.path === bare(path))
  if (!shown) return open(path, query, {}, (page) => ({ tabs: [...stack.tabs, page], tab: page, above: [] }))
  const others = openPages.value.filter((page) => page !== shown)
  leave(others, { tabs: stack.tabs, tab: shown, above: [] })
  return true
}

function leave(pages: Page[], next: Stack) {
  forgetOpening(pages)
  move(next)
}

/** Closes the topmost pages, as many as `steps` says, but never the lowest one. Answers whether a page closed. */
export function closePage(steps = 1): boolean {
  const closing = Math.min(steps, stack.above.length - (stack.tab ? 0 : 1))
  if (closing <= 0) return false
  leave(stack.above.slice(-closing), { ...stack, above: stack.above.slice(0, -closing) })
  return true
}

/**
 * Does what the back key does: closes the topmost layer or, if no layer is open, the page. Answers false only if no
 * layer is open and the page is the lowest one.
 */
export function goBack(): boolean {
  return appLayers.closeTop() || (topPage.value?.layers.closeTop() ?? false) || closePage()
}

/** Runs `action` once nothing holds the dealer on his page, such as a question or an order on its way to the server. */
export function whenFree(action: () => void) {
  const isHeld = () => {
    const layer = topPage.value?.layers.top
    return Boolean(appLayers.top || (layer && !layer.close))
  }
  if (!isHeld()) return action()
  const stop = watch(isHeld, (held) => {
    if (held) return
    stop()
    // Another question may follow at once: after an order is saved, the dealer is asked whether he wants a pickup code.
    after(0, () => whenFree(action))
  })
}

function decoded(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/**
 * Opens the page that a text from outside the app names: a path with its query. Answers false if there is no such
 * page, or if its route lacks the `mark`.
 */
export async function openRouteText(
  text: string,
  mark: 'opensFromOutside' | 'opensFromMessages' = 'opensFromOutside',
): Promise<boolean> {
  const [path, pairs = ''] = text.split(/\?(.*)/s)
  if (!findRoute(path)?.[mark]) return false
  const query = pairs
    .split('&')
    .filter(Boolean)
    .map((pair) => pair.split(/=(.*)/s).map(decoded))
  await openPage(path, Object.fromEntries(query.map(([name, value = '']) => [name, value])))
  return true
}

export const pageKey: InjectionKey<Page> = Symbol('page')
export const scrollAreaKey: InjectionKey<ScrollArea> = Symbol('scroll area')

function currentPage(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('Only a page, or what a page uses while it is set up, has page hooks')
  return page
}

/** Runs once, before the page is drawn for the first time. */
export function onLoad<Query = PageQuery>(action: (query: Query) => void) {
  const { query } = currentPage()
  onBeforeMount(() => action(query as Query))
}

/** The scroll area of the calling component: the nearest `ScrollArea` component around it, or else the whole page. */
const currentScrollArea = () => inject(scrollAreaKey, undefined) ?? currentPage().scrollArea

function addAction(actions: Set<() => void>, action: () => void) {
  actions.add(action)
  onScopeDispose(() => actions.delete(action))
}

/** Runs when the page has been drawn, when it is on top again, and when the app comes back from the background. */
export const onShow = (action: () => void) => addAction(currentPage().hooks.show, action)
export const onHide = (action: () => void) => addAction(currentPage().hooks.hide, action)
/** Runs when the page closes, before the page under it shows. */
export const onUnload = (action: () => void) => addAction(currentPage().hooks.unload, action)
/** Runs when the dealer comes near the bottom of the page, or of the `ScrollArea` component around the caller. */
export const onReachBottom = (action: () => void) => addAction(currentScrollArea().bottomActions, action)

/** Sets what the phone's own share button sends from this page. When `card` returns nothing, nothing is sent. */
export function onShare(card: () => ShareCard | undefined | void, texts?: SharedPage['texts']) {
  currentPage().share = () => {
    const shared = card()
    return shared ? { card: shared, texts } : undefined
  }
}

export const sharedByTopPage = () => topPage.value?.share?.()

export function usePage() {
  const page = currentPage()
  const scrollArea = currentScrollArea()
  const isOnTop = () => topPage.value === page
  return {
    id: page.id,
    path: page.route.path,
    isOnTop,
    /** The page is on top, and the app in the foreground. */
    isSeen: () => page.isSeen,
    /** The element in which the calling component scrolls. */
    scroller: () => scrollArea.element,
    /** Scrolls the element of `scroller` from code: `onReachBottom` doesn't run. */
    scrollTo: (top: number) => scrollArea.scrollTo(top),
    /** True once `leaveAfter` has been called. */
    isLeaving: () => page.state.isLeaving,
    /** Gives a value to the page that opened this one. */
    handBack(name: string, value?: unknown) {
      page.results[name]?.(value as never)
    },
    /**
     * After `ms` runs `action`, which closes the page. The contents of the page are saved already, so from now on it
     * takes no other save. If another page covers it when the time is over, `action` waits until this page shows again.
     */
    leaveAfter(ms: number, action: () => void) {
      page.state.isLeaving = true
      const leave = () => {
        page.hooks.show.delete(leave)
        action()
      }
      after(ms, () => (isOnTop() ? leave() : page.hooks.show.add(leave)))
    },
    /** Waits `ms`, then answers whether the dealer is still on the page. */
    staysFor: (ms: number) => new Promise<boolean>((resolve) => after(ms, () => resolve(isOnTop()))),
    /** While a layer of this page is open, the back key closes it. Without `close` the key does nothing meanwhile. */
    layer: (isOpen: () => boolean, close?: () => void) => watchLayer(page.layers, isOpen, close),
    cover: () => page.cover(),
  }
}
