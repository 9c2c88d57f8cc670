import { usePageLog } from '@/app/reports'
import { takeChange, type ContentItem } from '@/features/content/content'
import type { ContentPage } from '@/features/content/contentPages'
import { openItem } from '@/features/content/openItem'
import { askForLikers } from '@/features/content/useReactions'
import { onShow } from '@/platform/pages'

/** Opens the items of a list; what happens to them on their pages shows in the list that the dealer comes back to. */
export function useOpenItem(rows: () => ContentItem[], page: ContentPage, open = openItem) {
  const log = usePageLog(page.label, page.logForm)
  let opened: ContentItem['id'] = ''

  function showLikers(row: ContentItem) {
    if (!page.showsLikers) return
    log('查询点赞的人')
    void askForLikers(row)
  }

  onShow(() => {
    const row = rows().find(({ id }) => id === opened)
    opened = ''
    if (row) showLikers(row)
  })

  return (item: ContentItem, index: number) => {
    const text = page.itemOpened?.[Number(item.contentType)]
    log(text)
    item.read = '1'
    opened = item.id
    void open(item, index, (change) => {
      const row = takeChange(rows(), change)
      // The dealer came back to the list before this change: the list shows the likers from before.
      if (row && opened !== item.id) showLikers(row)
    })
  }
}
