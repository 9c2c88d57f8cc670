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

/** What an opened page is given: texts, numbers or whole records. They arrive exactly as they were given. */
export type PageQuery = Record<string, unknown>

/** Callbacks of the opener, by name, through which the opened page hands something back. */
type PageResults = Record<string, (value: never) => void>

export interface PageWindow {
  statusBarText?: 'white'
  /** The previous page shows through. */
  transparent?: true
  scrolls?: false
  enter?: 'bottom' | 'fade'
  resizesWithKeyboard?: true
  /** The page has the system's title bar, with this title. */
  systemTitle?: string
}

export interface PageRoute {
  path: string
  /** One of the tabs: only ever switched to, and the back key leaves the app there. */
  isTab?: true
  /** A link or text from outside the app may open the page. */
  opensFromOutside?: true
  /** A link in a message of the maker may open it. */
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
  /** What the dealer reads once the card is sent, or when that fails. */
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

/** What scrolls: the contents of a page, or a part of them that scrolls by itself. */
export class ScrollArea {
  element?: HTMLElement
  readonly bottomActions = new Set<() => void>()
  private wasNear = false
  private heightThen = 0

  /** Scrolls without the dealer. The actions for the bottom don't run: he hasn't gone there himself. */
  scrollTo(top: number) {
    this.element!.scrollTop = top
    this.noteBottom()
  }

  private below() {
    const { scrollHeight, clientHeight, scrollTop } = this.element!
    return scrollHeight - clientHeight - scrollTop
  }

  /**
   * Answers whether the bottom has just come near, or is still near though the contents have grown. Shrinking doesn't
   * count: a list shrinks a little when its next page fails, and would ask for that again at once.
   */
  private noteBottom(): boolean {
    const { scrollHeight } = this.element!
    const isNear = this.below() <= NEAR
    const isNews = isNear && (!this.wasNear || scrollHeight > this.heightThen)
    this.wasNear = isNear
    this.heightThen = scrollHeight
    return isNews
  }

  /** Called once the element stands. */
  mounted(element: HTMLElement) {
    this.element = element
    const reachBottom = () => runAll(this.bottomActions)
    const checkBottom = () => {
      if (this.noteBottom()) reachBottom()
    }

    // A swipe up at the very bottom asks again: the last request may have failed, or there is too little to scroll.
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
    /** The page is about to close for good. */
    isLeaving: false,
    /** How many layers cover the page. */
    covers: 0,
  })
  /** Aborted once the dealer has gone back from the page, or on to another tab. */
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

  /** Called by the page's frame once the page stands. */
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

  /** Puts the page out of reach, since a layer lies over it, until the returned function is called. */
  cover() {
    this.state.covers++
    return () => {
      this.state.covers--
    }
  }
}
export type { Page }

interface Stack {
  /** The tab pages shown so far; they stay alive. */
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

/** Changes the stack. The pages that hide or close run their hooks before the page that comes to the top. */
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

/** Starts with these pages, none of them open. */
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

/** For code that couldn't be fetched. Some web views never fetch a script again that failed once. */
export async function offerRestart() {
  const content = '页面加载失败，请检查网络后重试。如仍无法打开，请重新启动。'
  if (await ask({ title: '提示', content, confirm: '重新启动' })) phone.restart()
}

const opening = new Set<string>()
let fetching: Promise<unknown> | undefined

/**
 * Opens pages in the order asked for. A second tap on an entry does nothing while its page is still being fetched. If
 * the dealer has left the `opener` by then, the page doesn't open. Without an `opener` it always does.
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
    // The only place where a query is turned into text and back: the opened page gets records of its own.
    move(place(new Page(route, component, JSON.parse(JSON.stringify(query)), results)))
    await nextTick()
    return true
  } finally {
    opening.delete(route.path)
  }
}

/** Stops the opening of pages that were asked for from the given ones and are still being fetched. */
function forgetOpening(pages: Page[]) {
  for (const page of pages) {
    page.left.abort()
    // A tab page stays alive: it needs a new signal for what it opens later.
    page.left = new AbortController()
  }
}

const onTop = (page: Page): Stack => ({ ...stack, above: [...stack.above, page] })

/** Opens a page on top of the current one; a tab page is switched to. Answers whether it opened. */
export function openPage(path: string, query: PageQuery = {}, results: PageResults = {}): Promise<boolean> {
  if (findRoute(path)?.isTab) return switchTab(path, query)
  return open(path, query, results, onTop)
}

/** Opens a page on top, wherever the dealer has gone meanwhile: for what he must see. */
export const openAnywhere = (path: string, query: PageQuery = {}) => open(path, query, {}, onTop, null)

/** Opens a page in the place of the topmost ones. It gets the `results` that the topmost page was opened with. */
export function replacePage(path: string, query: PageQuery = {}, steps = 1): Promise<boolean> {
  if (findRoute(path)?.isTab) return switchTab(path, query)
  const results = topPage.value?.results ?? {}
  return open(path, query, results, (page) => ({ ...stack, above: [...stack.above.slice(0, -steps), page] }))
}

/** Closes every page, the tabs included, and opens this one, whatever the dealer does meanwhile. */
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

/** Closes the topmost pages; the bottom of the stack stays. Answers whether a page closed. */
export function closePage(steps = 1): boolean {
  const closing = Math.min(steps, stack.above.length - (stack.tab ? 0 : 1))
  if (closing <= 0) return false
  leave(stack.above.slice(-closing), { ...stack, above: stack.above.slice(0, -closing) })
  return true
}

/** What the back key does: closes the topmost open layer, else the page. False if there is nothing left to close. */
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
    // Looks again a moment later: a saved order, for instance, leads at once to the question for its pickup code.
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
 * Opens the page that a text from outside names, a path with its query. Answers whether the text names one that may be
 * opened from there.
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

/** What scrolls the caller: the nearest `ScrollArea` component around it, else the page. */
const currentScrollArea = () => inject(scrollAreaKey, undefined) ?? currentPage().scrollArea

function addAction(actions: Set<() => void>, action: () => void) {
  actions.add(action)
  onScopeDispose(() => actions.delete(action))
}

/** Runs when the page has been drawn, and each time it is on top again. */
export const onShow = (action: () => void) => addAction(currentPage().hooks.show, action)
export const onHide = (action: () => void) => addAction(currentPage().hooks.hide, action)
/** Runs when the page closes, before the page under it shows. */
export const onUnload = (action: () => void) => addAction(currentPage().hooks.unload, action)
/** Runs when the dealer comes near the bottom of the page, or of the `ScrollArea` component around the caller. */
export const onReachBottom = (action: () => void) => addAction(currentScrollArea().bottomActions, action)

/** Tells what the phone's own share button sends from this page. When `card` returns nothing, nothing is sent. */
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
    /** The element that scrolls the caller. */
    scroller: () => scrollArea.element,
    /** Scrolls that element without the dealer: `onReachBottom` doesn't run. */
    scrollTo: (top: number) => scrollArea.scrollTo(top),
    /** True from `leaveAfter` on. */
    isLeaving: () => page.state.isLeaving,
    /** Gives a value to the page that opened this one. */
    handBack(name: string, value?: unknown) {
      page.results[name]?.(value as never)
    },
    /**
     * Runs `action`, which leaves the page for good, after `ms`. From now on the page takes no other save, since its
     * contents are saved already. If another page lies over it by then, `action` waits until this page shows again.
     */
    leaveAfter(ms: number, action: () => void) {
      page.state.isLeaving = true
      const leave = () => {
        page.hooks.show.delete(leave)
        action()
      }
      after(ms, () => (isOnTop() ? leave() : page.hooks.show.add(leave)))
    },
    /** Waits, and answers whether the dealer is still on the page. */
    staysFor: (ms: number) => new Promise<boolean>((resolve) => after(ms, () => resolve(isOnTop()))),
    /** While a layer of this page is open, the back key closes it. Without `close` the key does nothing meanwhile. */
    layer: (isOpen: () => boolean, close?: () => void) => watchLayer(page.layers, isOpen, close),
    cover: () => page.cover(),
  }
}
