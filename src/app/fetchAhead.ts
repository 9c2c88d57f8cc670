import { isWeak } from '@/app/network'
import { hasFileList } from '@/platform/builtFiles'
import { idle } from '@/platform/clock'
import { prefetchPage } from '@/platform/pages'
import { phone } from '@/platform/phone'
import { pagesFetchedAhead } from '@/settings/pages'

/**
 * Fetches the pages one by one while the phone is idle, so that each opens at once. It ends with the first one that
 * doesn't come. Without the list of files a script that gets lost here would keep its page from ever opening.
 */
export async function fetchAhead() {
  if (isWeak(await phone.networkType())) return
  try {
    if (!(await hasFileList())) return
    for (const path of pagesFetchedAhead) {
      await idle()
      await prefetchPage(path)
    }
  } catch (error) {
    console.warn('The pages could not be fetched ahead', error)
  }
}
