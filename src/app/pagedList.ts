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
   * Which page is the last. `count`: the server tells how many pages there are. `shortPage`: one that isn't full.
   * `emptyPage`: one without rows. `onePage`: the first, since the server sends all rows at once.
   */
  endsBy?: 'count' | 'shortPage' | 'emptyPage' | 'onePage'
  pageSize?: number
  /**
   * Makes the rows from an answer. Without `read`, the answer must be a list, or a record with the list in `rows`. If
   * `read` gives nothing, the page counts as failed.
   */
  read?: (res: unknown) => RowsPage<Row> | undefined
  /**
   * Leaves out rows that came twice. A new row on the server moves the others down, and the last row of a page comes
   * again with the next page.
   */
  once?: (rows: Row[]) => Row[]
  /** Called when a request for rows has failed, to tell the dealer more than the list itself does. */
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
  /** The last request has failed. `more` repeats it. */
  isFailed: boolean
  more(): Promise<void>
}

/** Some servers send nothing in place of an empty list. A text or a number in place of a list counts as a failure. */
function rowsOf<Row extends object>(res: unknown): RowsPage<Row> | undefined {
  if (res === undefined || res === null || Array.isArray(res)) return { rows: listOf<Row>(res) }
  if (!isRecord(res)) return undefined
  return { rows: listOf<Row>(res.rows), pages: Number(res.pages) || undefined }
}

/**
 * The rows of a list that the server gives in pages, or at once. After a failure `more` repeats the failed request. All
 * pages are asked for with the query that `reload` got. Answers to an earlier query are dropped.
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
  /** Repeats the request that failed last. */
  let tryAgain = () => Promise.resolve()

  const isLast = ({ rows }: RowsPage<Row>, number: number) =>
    ({
      count: number >= pages,
      shortPage: rows.length < pageSize,
      emptyPage: rows.length === 0,
      onePage: true,
    })[endsBy]

  /** Gives nothing if the answer can't be read: the page then counts as failed. */
  function readOrFail(res: unknown) {
    try {
      return read(res)
    } catch (error) {
      console.error(error)
    }
  }

  /**
   * Loads the pages from `from` to `to`, one after the other, if there are so many. The rows change only once all of
   * these pages have come.
   */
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
    /** Loads anew the pages that the list already has. The old rows stay until the new ones have come. */
    async refresh() {
      if (list.isAskedFor) await load(1, Math.max(1, pageNo))
    },
    async more() {
      if (!list.isAskedFor || list.isLoading) return
      // Comes before `isDone`, since the refresh of a complete list may have failed, too.
      if (list.isFailed) await tryAgain()
      else if (!list.isDone) await load(pageNo + 1)
    },
  }) as PagedRows<Row> & { reload(query: Query): Promise<void>; refresh(): Promise<void> }
  return list
}
