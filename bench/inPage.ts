import type { openPage, PageQuery, PageTable, switchTab } from '@/platform/pages'

// Playwright runs these functions in the page and sends only their source text. So they can't call each other.

/** The global variable that src/main.ts sets when the app is built for the bench. */
declare const bench: { openPage: typeof openPage; switchTab: typeof switchTab; pageTable: PageTable }

/** Marks the time at which a text first stands on the screen. */
export function markText({ name, text }: { name: string; text: string }) {
  function look() {
    if (document.body?.textContent?.includes(text)) setTimeout(() => performance.mark(name))
    else requestAnimationFrame(look)
  }
  look()
}

export const hasStarted = () =>
  ['first-contentful-paint', 'goods'].every((name) => performance.getEntriesByName(name).length)

export function readStart() {
  const timeOf = (name: string) => performance.getEntriesByName(name)[0].startTime
  const homeTab = timeOf('homeTab')
  const requested = performance.getEntriesByType('resource').filter(({ startTime }) => startTime < homeTab)
  return {
    firstPaint: timeOf('first-contentful-paint'),
    homeTab,
    goods: timeOf('goods'),
    files: requested.map(({ name }) => new URL(name).pathname.slice(1)),
  }
}

/** The paths of all pages, the home tab first. */
export function allPages() {
  return bench.pageTable.routes.map(({ path }) => path)
}

interface Openings {
  home: string
  pages: { path: string; query?: PageQuery }[]
}

/**
 * Opens the pages one after the other, each from the home tab. Returns for each page how many milliseconds pass from
 * the call to the first frame that shows it.
 */
export async function openPages({ home, pages }: Openings) {
  const painted = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
  const isSeen = () => {
    const page = [...document.querySelectorAll('.page:not(.hidden)')].pop()!
    return getComputedStyle(page).opacity !== '0' && page.getBoundingClientRect().top < innerHeight
  }
  const times: number[] = []
  for (const { path, query } of pages) {
    const start = performance.now()
    if (!(await bench.openPage(path, query))) throw new Error(`${path} did not open`)
    do await painted()
    while (!isSeen())
    times.push(performance.now() - start)
    // Gives the server time to answer the first requests of the page.
    await new Promise((resolve) => setTimeout(resolve, 30))
    await bench.switchTab(home)
    await painted()
    await new Promise((resolve) => requestIdleCallback(resolve, { timeout: 500 }))
  }
  return times
}
