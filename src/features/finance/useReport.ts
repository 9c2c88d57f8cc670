import { usePagedList } from '@/app/pagedList'
import { isRecord } from '@/app/records'
import type { Answer, Refusal } from '@/app/servers'

type Answered = Record<string, unknown>

/**
 * A report that comes as one record. It is the only row of a list, so that `PagedList` can draw it, and also show that
 * it is loading or has failed. `read` takes out what the page shows; any member of the answer may be missing.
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
