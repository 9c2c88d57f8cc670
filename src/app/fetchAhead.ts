import { isWeak } from '@/app/network'
import { builtFiles, fetchFile } from '@/platform/builtFiles'
import { idle } from '@/platform/clock'
import { prefetchPage } from '@/platform/pages'
import { phone } from '@/platform/phone'
import { pagesFetchedAhead } from '@/settings/pages'

/**
 * Fetches the code of the pages one by one while the phone is idle, so that each page opens at once. Stops as soon as a
 * page can't be fetched.
 */
export async function fetchAhead() {
  try {
    // The lists of files are fetched on a weak network too: no page opens without them.
    const files = await builtFiles()
    if (isWeak(await phone.networkType())) return
    for (const path of pagesFetchedAhead) {
      // A page without a list of files can only be imported. If an import fails, many web views never ask for the
      // script again.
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
