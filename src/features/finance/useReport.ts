import { usePagedList } from '@/app/pagedList'
import { isRecord } from '@/app/records'
import type { Answer, Refusal } from '@/app/servers'

type Answered = Record<string, unknown>

/**
 * A report that comes as one record: the only row of its list, so that `PagedList` draws it, and also tells that it
 * loads or couldn't be loaded. `read` takes out what the page shows; any member may be missing.
 */
export const useReport = <Report extends object, Query = void>(
  ask: (query: Query) => Promise<Answer<unknown>>,
  read: (res: Answered) => Report,
  onFailure?: (answer: Refusal) => void,
) =>
  usePagedList<Report, Query>((_, query) => ask(query), {
    endsBy: 'onePage',
    read: (res) => (isRecord(res ?? {}) ? { rows: [read((res ?? {}) as Answered)] } : undefined),
    onFailure,
  })
