import type { PagedRows } from '@/app/pagedList'
import { nothing, type Answer } from '@/app/servers'
import { ask, whileLoading } from '@/platform/feedback'

type List<Row> = PagedRows<Row> & { refresh(): Promise<void> }

/** The question names the row, since another row may have moved to where the dealer taps. */
export const askToDelete = (name = '') => ask({ title: '提示', content: `您确定要删除${name}吗？` })

/** Reads a list anew and tells whether a row is gone from it. */
export async function isGone<Row>(list: List<Row>, isRow: (one: Row) => boolean): Promise<boolean> {
  await list.refresh()
  return !list.isFailed && !list.isLoading && !list.rows.some(isRow)
}

/**
 * Takes a deleted row out of a list. If the list is loading just now, it is read once more: the answer that is on its way
 * may still have the row.
 */
export function dropRow<Row>(list: List<Row>, isRow: (one: Row) => boolean) {
  list.rows = list.rows.filter((one) => !isRow(one))
  if (list.isLoading) void list.refresh()
}

/**
 * Deletes a row of a list. After a failure the list is read anew, and the row may be gone all the same: the answer to
 * this try, or to an earlier one, may have got lost. `idOf` finds the row in the new list.
 */
export async function deleteRow<Row>(
  list: List<Row>,
  row: Row,
  idOf: (row: Row) => unknown,
  send: () => Promise<Answer<unknown>>,
): Promise<Answer<unknown>> {
  const isRow = (one: Row) => idOf(one) === idOf(row)
  return whileLoading(async () => {
    const answer = await send()
    if (!answer.ok) return (await isGone(list, isRow)) ? nothing : answer
    dropRow(list, isRow)
    return answer
  })
}
