/*
 * Times a stay on an item's page from the first `start` call until the page unloads, then logs it
 * and posts it without waiting for the answer.
 */
import { globalData } from '@/app/globalData'
import { usePageLog } from '@/app/remoteLog'
import { mainServer } from '@/app/servers'
import type { ContentItem } from '@/features/content/content'
import type { ContentPage } from '@/features/content/contentPages'
import { contentUser } from '@/features/content/useReactions'
import { now } from '@/platform/clock'
import { onUnload } from '@/platform/pages'

/** When the page of an item closes, this tells the server how many seconds the dealer spent there. */
export function useBrowsing(
  id: () => ContentItem['id'] | undefined,
  page: ContentPage,
  { path = (): string => '/content/insertbrowserecords', longest = () => Infinity } = {},
) {
  const log = usePageLog(page.label, page.logForm)
  let startedAt: number | undefined

  onUnload(() => {
    // A page that closes before `start` ran or before its item has an id reports nothing.
    if (startedAt === undefined || !id()) return
    log(page.log.left)
    // Rounds up after capping: 12.3 seconds count as 13, but as 10 if `longest` gives 10.
    void mainServer.postJson(path(), {
      contentId: id(),
      userId: globalData.dealerUser.staffUser,
      runningTime: Math.ceil(Math.min((now() - startedAt) / 1000, longest())),
      ...contentUser(),
    })
  })

  // Later calls keep the first time, so repeated starts don't shorten the stay.
  return { start: () => (startedAt ??= now()) }
}
