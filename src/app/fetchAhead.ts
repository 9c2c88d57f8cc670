import { isWeak } from '@/app/network'
import { builtFiles, fetchFile } from '@/platform/builtFiles'
import { idle } from '@/platform/clock'
import { prefetchPage } from '@/platform/pages'
import { phone } from '@/platform/phone'
import { pagesFetchedAhead } from '@/settings/pages'

/**
 * Fetches the pages one by one while the phone is idle, so that each opens at once. It ends with the first one that
 * doesn't come. Without the list of its files a script that gets lost here would keep a page from ever opening.
 */
export async function fetchAhead() {
  try {
    // On a weak network too: no page opens without it.
    const files = await builtFiles()
    if (isWeak(await phone.networkType())) return
    for (const path of pagesFetchedAhead) {
      if (!files[path]) continue
      await idle()
      // One after the other: the page that the dealer taps meanwhile comes first.
      for (const file of files[path]) await fetchFile(file)
      await prefetchPage(path)
    }
  } catch (error) {
    console.warn('The pages could not be fetched ahead', error)
  }
}
