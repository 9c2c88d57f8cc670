import { isWeak } from '@/app/network'
import { idle } from '@/platform/clock'
import { send } from '@/platform/http'
import { prefetchPage } from '@/platform/pages'
import { phone } from '@/platform/phone'
import { pagesFetchedAhead } from '@/settings/pages'

/** The built files, by the name of their source. */
type BuiltFiles = Record<string, { file: string; css?: string[]; imports?: string[] }>

async function fetchFile(file: string): Promise<unknown> {
  const answer = await send({ url: import.meta.env.BASE_URL + file })
  if (answer.lost || answer.statusCode !== 200) throw new Error(`${file} did not come`)
  return answer.data
}

/**
 * Fetches the pages one by one while the phone is idle, so that each opens at once. It ends with the first file that
 * doesn't come.
 */
export async function fetchAhead() {
  if (isWeak(await phone.networkType())) return
  try {
    const built = (await fetchFile('files.json')) as BuiltFiles
    const fetched = new Set(['index.html', ...(built['index.html'].imports ?? [])])

    // As plain files first: many web views never ask again for a script that once failed to come as one.
    const fetchFiles = async (name: string) => {
      if (fetched.has(name) || !built[name]) return
      fetched.add(name)
      const { file, css = [], imports = [] } = built[name]
      await Promise.all([file, ...css].map(fetchFile))
      for (const one of imports) await fetchFiles(one)
    }
    // Without the table of the pages none opens.
    await fetchFiles('src/settings/screens.ts')
    for (const path of pagesFetchedAhead) {
      await idle()
      await fetchFiles(`src/${path}.vue`)
      await prefetchPage(path)
    }
  } catch (error) {
    console.warn('The pages could not be fetched ahead', error)
  }
}
