import { isWeak } from '@/app/network'
import { builtFiles, fetchFile } from '@/platform/builtFiles'
import { idle } from '@/platform/clock'
import { prefetchPage } from '@/platform/pages'
import { phone } from '@/platform/phone'
import { pagesFetchedAhead } from '@/settings/pages'

/**
 * Fetches the code of the pages one by one while the phone is idle, so that each page opens at once. It stops as soon
 * as a page can't be fetched. Pages whose files aren't listed are left out: only listed files can be fetched as plain
 * files first. If the import of a script fails, many web views never ask for the script again.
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
