import { reactive } from 'vue'
import { latestOnly } from '@/app/latestOnly'
import { settings } from '@/settings'

export interface RowsPage<Row> {
  rows: Row[]
  /** How many pages there are, where the server says so. */
  pages?: number
}

interface Options {
  /** The list ends with the last page that the server counts, with a page that isn't full, or with an empty one. */
  endsBy?: 'count' | 'shortPage' | 'emptyPage'
  pageSize?: number
}

export interface PagedRows<Row = unknown> {
  rows: Row[]
  isLoading: boolean
  /** The dealer has reached the end. */
  isDone: boolean
  /** The first page has come. */
  isLoaded: boolean
  more(): Promise<void>
}

/**
 * The rows of a list that the server gives in pages. `fetchPage` answers nothing when it failed: that page is then
 * asked for again. Every page repeats the query of the first, and answers to an older query are dropped.
 */
export function usePagedList<Row, Query = void>(
  fetchPage: (pageNo: number, query: Query) => Promise<RowsPage<Row> | undefined>,
  { endsBy = 'count', pageSize = settings.pageSize }: Options = {},
) {
  const ask = latestOnly()
  let query: Query
  let isAskedFor = false
  let pageNo = 0
  let pages = 1

  async function load(next: number) {
    const isCurrent = ask()
    list.isLoading = true
    const page = await fetchPage(next, query)
    if (!isCurrent()) return
    list.isLoading = false
    if (!page) return
    pageNo = next
    pages = page.pages ?? pages
    list.rows = next === 1 ? page.rows : [...list.rows, ...page.rows]
    list.isLoaded = true
    if (endsBy === 'shortPage') list.isDone = page.rows.length < pageSize
    if (endsBy === 'emptyPage') list.isDone = page.rows.length === 0
  }

  const list = reactive({
    rows: [],
    isLoading: false,
    isDone: false,
    isLoaded: false,
    /** Starts again with the first page, of another query where one is given. */
    async reload(newQuery: Query) {
      query = newQuery
      isAskedFor = true
      pageNo = 0
      pages = 1
      Object.assign(list, { rows: [], isDone: false, isLoaded: false })
      await load(1)
    },
    async more() {
      if (!isAskedFor || list.isLoading || list.isDone) return
      if (endsBy === 'count' && pageNo > 0 && pageNo >= pages) list.isDone = true
      else await load(pageNo + 1)
    },
  }) as PagedRows<Row> & { reload(query: Query): Promise<void> }
  return list
}
