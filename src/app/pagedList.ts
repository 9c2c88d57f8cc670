import { reactive } from 'vue'
import { latestOnly } from '@/app/latestOnly'
import { isRecord, listOf } from '@/app/records'
import type { Answer, Refusal } from '@/app/servers'
import { settings } from '@/settings'

interface RowsPage<Row> {
  rows: Row[]
  /** How many pages there are, where the server says so. */
  pages?: number
}

interface Options<Row> {
  /**
   * The list ends with the last page that the server counts, with a page that isn't full, with an empty one, or with
   * the only one.
   */
  endsBy?: 'count' | 'shortPage' | 'emptyPage' | 'onePage'
  pageSize?: number
  /** Takes the rows out of an answer that has them elsewhere than in `rows`, or is more than a list. */
  read?: (res: unknown) => RowsPage<Row> | undefined
  /**
   * Leaves out rows that came twice. A new row on the server moves the others down, and the last row of a page comes
   * again with the next page.
   */
  once?: (rows: Row[]) => Row[]
  /** Hears of a page that didn't come, to tell the dealer more than the list itself does. */
  onFailure?: (answer: Refusal) => void
}

export interface PagedRows<Row = unknown> {
  rows: Row[]
  /** `reload` has been called. */
  isAskedFor: boolean
  isLoading: boolean
  /** There is no further page. */
  isDone: boolean
  /** The first page has come. */
  isLoaded: boolean
  /** The page asked for last didn't come. `more` asks again. */
  isFailed: boolean
  more(): Promise<void>
}

/** An empty list may come as nothing at all. A text or a number in place of a list is a failure. */
function rowsOf<Row extends object>(res: unknown): RowsPage<Row> | undefined {
  if (res === undefined || res === null || Array.isArray(res)) return { rows: listOf<Row>(res) }
  if (!isRecord(res)) return undefined
  return { rows: listOf<Row>(res.rows), pages: Number(res.pages) || undefined }
}

/**
 * The rows of a list that the server gives in pages, or at once. A page that failed is asked for again. Every page
 * repeats the query of the first, and answers to an older query are dropped.
 */
export function usePagedList<Row extends object, Query = void>(
  ask: (pageNo: number, query: Query) => Promise<Answer<unknown>>,
  {
    endsBy = 'count',
    pageSize = settings.pageSize,
    read = rowsOf,
    once = (rows) => rows,
    onFailure,
  }: Options<Row> = {},
) {
  const requests = latestOnly()
  let query: Query
  let pageNo = 0
  let pages = 1
  /** Repeats what failed last. */
  let tryAgain = () => Promise.resolve()

  const isLast = ({ rows }: RowsPage<Row>, number: number) =>
    ({
      count: number >= pages,
      shortPage: rows.length < pageSize,
      emptyPage: rows.length === 0,
      onePage: true,
    })[endsBy]

  /** An answer that can't be read is a page that didn't come. */
  function readOrFail(res: unknown) {
    try {
      return read(res)
    } catch (error) {
      console.error(error)
    }
  }

  /** Asks for some pages in turn, as far as there are any. Nothing changes before all of them have come. */
  async function load(from: number, to = from) {
    const isCurrent = requests.begin()
    Object.assign(list, { isLoading: true, isFailed: false })
    const come: Row[] = []
    let page: RowsPage<Row> | undefined
    let isDone = false
    for (let next = from; next <= to; next++) {
      const answer = await ask(next, query)
      if (!isCurrent()) return
      page = answer.ok ? readOrFail(answer.res) : undefined
      if (!page) {
        tryAgain = () => load(from, to)
        Object.assign(list, { isLoading: false, isFailed: true })
        return answer.ok ? undefined : onFailure?.(answer)
      }
      come.push(...page.rows)
      pages = page.pages ?? pages
      isDone = isLast(page, next)
      if (isDone) break
    }
    pageNo = to
    // `list.rows` is read only now, since rows may have been deleted while the request was out.
    const rows = once(from === 1 ? come : [...list.rows, ...come])
    Object.assign(list, { rows, isLoading: false, isLoaded: true, isDone })
  }

  const list = reactive({
    rows: [],
    isAskedFor: false,
    isLoading: false,
    isDone: false,
    isLoaded: false,
    isFailed: false,
    /** Empties the list and asks for the first page of a query. */
    async reload(newQuery: Query) {
      query = newQuery
      pageNo = 0
      pages = 1
      Object.assign(list, { rows: [], isAskedFor: true, isDone: false, isLoaded: false })
      await load(1)
    },
    /** Brings the pages that are there up to date. The old rows stay until the new ones have come. */
    async refresh() {
      if (list.isAskedFor) await load(1, Math.max(1, pageNo))
    },
    async more() {
      if (!list.isAskedFor || list.isLoading) return
      // A refresh may have failed even if the list was complete.
      if (list.isFailed) await tryAgain()
      else if (!list.isDone) await load(pageNo + 1)
    },
  }) as PagedRows<Row> & { reload(query: Query): Promise<void>; refresh(): Promise<void> }
  return list
}
