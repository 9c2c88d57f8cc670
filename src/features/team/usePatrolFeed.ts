import { computed, reactive, ref } from 'vue'
import { globalData } from '@/app/globalData'
import { usePagedList } from '@/app/pagedList'
import { usePageLog } from '@/app/remoteLog'
import { wenqueServer } from '@/app/servers'
import { readSales, type PatrolFeed, type SalesSummary } from '@/features/team/patrol'
import { onReachBottom, onShow } from '@/platform/pages'
import { settings } from '@/settings'

interface Options<Row> {
  read: (value: unknown, known: Row[]) => Row[]
  /** Leaves out records that came twice. */
  once: (rows: Row[]) => Row[]
  /** Sample records for an empty list. They show what salesmen record, and what the dealer can do with it. */
  examples: () => Row[]
  pageSize?: number
  /**
   * Whether a page of records is the last one. `known` has the rows of the pages before. By default a page is the last
   * one if it isn't full.
   */
  isLast?: (rows: Row[], known: Row[]) => boolean
}

/** Whose records or sales are asked for: those of one salesman, of one shop, or of all. */
type Filter = Record<string, string | undefined>

/** What salesmen have recorded in shops, or sample records if there is nothing, and the sales that show above them. */
export function usePatrolFeed<Row extends object>(
  { label, nextPage, examples: exampleLog }: PatrolFeed,
  {
    read,
    once,
    examples,
    pageSize = settings.pageSize,
    isLast = (rows) => rows.length < pageSize,
  }: Options<Row>,
) {
  const log = usePageLog(label)
  const hasNone = ref(false)
  const saleData = ref<SalesSummary>()

  let asked = 1
  const list = usePagedList<Row, Filter | void>(
    (page_no, filter) => {
      asked = page_no
      if (isSaleLost) void loadSale()
      const { code, staffUser } = globalData.dealerUser
      const query = { cj_code: code, page_no, page_size: pageSize, user_phone: staffUser }
      return wenqueServer.get('/patrol/PatrolHistory', { ...query, ...filter })
    },
    { endsBy: 'count', read: readPage, once },
  )

  function readPage(value: unknown): { rows: Row[]; pages: number } | undefined {
    if (!Array.isArray(value ?? [])) return undefined
    const rows = read(value, list.rows)
    hasNone.value = asked === 1 && !rows.length
    if (!hasNone.value) return { rows, pages: isLast(rows, list.rows) ? asked : asked + 1 }
    log(exampleLog)
    return { rows: examples(), pages: 1 }
  }

  onReachBottom(() => nextPage && log(nextPage))
  onShow(() => isSaleLost && loadSale())

  /**
   * Whose sales show above the records. If they couldn't be loaded, they are asked for again with the next records, or
   * when the page shows again.
   */
  let saleOf: Filter | undefined
  let isSaleLost = false

  async function loadSale(filter = saleOf) {
    saleOf = filter
    isSaleLost = false
    const query = { cj_code: globalData.dealerUser.code, type: 'boss', ...filter }
    const answer = await wenqueServer.get('/sales/countSingle', query)
    isSaleLost = !answer.ok
    if (answer.ok) saleData.value = readSales(answer.res) ?? saleData.value
  }

  const showsExamples = computed(() => hasNone.value && list.rows.length > 0)

  return reactive({ list, showsExamples, saleData, loadSale })
}
