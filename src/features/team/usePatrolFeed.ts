import { computed, reactive, ref } from 'vue'
import { globalData } from '@/app/globalData'
import { usePagedList } from '@/app/pagedList'
import { usePageLog } from '@/app/reports'
import { wenqueServer } from '@/app/servers'
import { readSales, type PatrolFeed, type SalesSummary } from '@/features/team/patrol'
import { onReachBottom, onShow } from '@/platform/pages'
import { settings } from '@/settings'

interface Options<Row> {
  read: (value: unknown, known: Row[]) => Row[]
  /** Leaves out the records that stand there already. */
  once: (rows: Row[]) => Row[]
  /** Sample records for an empty feed. They show what salesmen record, and what the dealer can do with it. */
  examples: () => Row[]
  pageSize?: number
  /** Whether a page is the last one, by its rows and those before. By default this is a page that isn't full. */
  isLast?: (rows: Row[], known: Row[]) => boolean
}

/** Whose records or sales: a salesman's, a shop's, or all. */
type Filter = Record<string, string | undefined>

/** The records of a feed, or examples where there are none, with the sales that stand over them. */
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

  /** Whose sales stand over the records. Sales that couldn't be loaded are asked for again with the next records. */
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
