import { usePageLog } from '@/app/remoteLog'
import { takeChange, type ContentItem } from '@/features/content/content'
import type { ContentPage } from '@/features/content/contentPages'
import { openItem } from '@/features/content/openItem'
import { askForLikers } from '@/features/content/useReactions'
import { onShow } from '@/platform/pages'

/** Returns a function that opens an item of a list. New likes and comments on the item's page show in the list too. */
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
      // If the dealer came back to the list before this change, the list still shows the likers from before.
      if (row && opened !== item.id) showLikers(row)
    })
  }
}
