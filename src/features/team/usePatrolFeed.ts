import { reactive, ref, watch } from 'vue'
import { globalData } from '@/app/globalData'
import { usePagedList } from '@/app/pagedList'
import { usePageLog } from '@/app/reports'
import { wenqueServer } from '@/app/servers'
import { readSales, type PatrolFeed, type SalesSummary } from '@/features/team/patrol'
import { onReachBottom } from '@/platform/pages'
import { settings } from '@/settings'

interface Options<Row> {
  read: (value: unknown, known: Row[]) => Row[]
  /** What stands where nothing has been recorded yet. */
  examples: () => Row[]
  pageSize?: number
}

/** Whose records or sales: a salesman's, a shop's, or all. */
type Filter = Record<string, string | undefined>

/** The records of a feed, with the sales that stand over them. */
export function usePatrolFeed<Row extends object>(
  { label, nextPage, examples: exampleLog }: PatrolFeed,
  { read, examples: makeExamples, pageSize = settings.pageSize }: Options<Row>,
) {
  const { hideExample } = usePageLog(label)
  const examples = ref<Row[]>([])
  const saleData = ref<SalesSummary>()

  const list = usePagedList<Row, Filter | void>(
    (page_no, filter) => {
      const { code, staffUser } = globalData.dealerUser
      const query = { cj_code: code, page_no, page_size: pageSize, user_phone: staffUser }
      return wenqueServer.get('/patrol/PatrolHistory', { ...query, ...filter })
    },
    { endsBy: 'shortPage', pageSize, read: readPage },
  )

  function readPage(value: unknown): { rows: Row[] } | undefined {
    return Array.isArray(value ?? []) ? { rows: read(value, list.rows) } : undefined
  }

  watch(
    () => list.isLoaded && !list.rows.length,
    (isEmpty) => {
      examples.value = isEmpty ? makeExamples() : []
      if (isEmpty && exampleLog) hideExample(exampleLog)
    },
  )
  onReachBottom(() => nextPage && hideExample(nextPage))

  async function loadSale(filter?: Filter) {
    const query = { cj_code: globalData.dealerUser.code, type: 'boss', ...filter }
    const answer = await wenqueServer.get('/sales/countSingle', query)
    if (answer.ok) saleData.value = readSales(answer.res) ?? saleData.value
  }

  return reactive({ list, examples, saleData, loadSale })
}
