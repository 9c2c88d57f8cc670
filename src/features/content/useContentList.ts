import { globalData } from '@/app/globalData'
import { usePagedList } from '@/app/pagedList'
import { eachOnce, isRecord } from '@/app/records'
import { showRefusal, type Answer } from '@/app/servers'
import { store } from '@/app/storage'
import { readItems, type ContentItem } from '@/features/content/content'
import { settings } from '@/settings'

/** The authors whose items are hidden. Only the test account of the app stores can block authors. */
export const blockedAuthors = () =>
  globalData.dealerUser.code === globalData.testCode
    ? (store.get('shieldingId') ?? '').split(',').filter(Boolean)
    : []

export const withoutBlocked = (items: ContentItem[], blocked = blockedAuthors()) =>
  blocked.length ? items.filter(({ userId }) => !blocked.includes(String(userId))) : items

/**
 * A list of items. After a full page there may be another page. A page counts as full even if some of its items don't
 * show, since their authors are blocked.
 */
export function useContentList<Query = void>(
  ask: (pageNo: number, query: Query) => Promise<Answer<unknown>>,
  hidesBlocked = false,
) {
  let asked = 1
  return usePagedList<ContentItem, Query>(
    (pageNo, query) => {
      asked = pageNo
      return ask(pageNo, query)
    },
    {
      read(res) {
        const rows = readItems(isRecord(res) ? res.rows : undefined)
        const pages = rows.length < settings.pageSize ? asked : asked + 1
        return { rows: hidesBlocked ? withoutBlocked(rows) : rows, pages }
      },
      once: eachOnce,
      onFailure: (answer) => asked > 1 && showRefusal(answer),
    },
  )
}
