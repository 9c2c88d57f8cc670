import { isWeak } from '@/app/network'
import { builtFiles, fetchFile } from '@/platform/builtFiles'
import { idle } from '@/platform/clock'
import { prefetchPage } from '@/platform/pages'
import { phone } from '@/platform/phone'
import { pagesFetchedAhead } from '@/settings/pages'

/**
 * Fetches the code of the pages one by one while the phone is idle, so that each page opens at once. It ends with the
 * first page that doesn't come. A page whose files aren't listed is left out: if one of its scripts got lost, many web
 * views would never ask for it again, and the page could never open.
 */
export async function fetchAhead() {
  try {
    // The lists of files are fetched on a weak network too: no page opens without them.
    const files = await builtFiles()
    if (isWeak(await phone.networkType())) return
    for (const path of pagesFetchedAhead) {
      if (!files[path]) continue
      await idle()
      // One file after the other, so that a page that the dealer opens meanwhile hardly has to wait.
      for (const file of files[path]) await fetchFile(file)
      await prefetchPage(path)
    }
  } catch (error) {
    console.warn('The pages could not be fetched ahead', error)
  }
}
