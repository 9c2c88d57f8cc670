import { withTimeout } from '@/platform/http'

/** The files that the build has made, by the name of their source. */
type BuiltFiles = Record<string, { file: string; css?: string[]; imports?: string[] }>

/**
 * The web view itself fetches it, whatever sends the other requests: its own cache is to have it. A slow one still comes
 * once the dealer waits no longer, and his next tap finds it there.
 */
async function fetchFile(file: string) {
  const answer = await withTimeout({}, async (signal) => {
    const response = await fetch(import.meta.env.BASE_URL + file, { signal })
    return { lost: false as const, statusCode: response.status, text: await response.text() }
  })
  if (answer.lost || answer.statusCode >= 500) throw new Error(`${file} did not come`)
  return answer
}

let built: BuiltFiles | undefined
const here = new Set<string>()

/** The files of a source and of all that it imports. */
function filesOf(source: string, found = new Set<string>()) {
  const { file, css = [], imports = [] } = built![source] ?? {}
  if (!file || found.has(file)) return found
  for (const one of [file, ...css]) found.add(one)
  for (const one of imports) filesOf(one, found)
  return found
}

/** Whether it is known what the build has made: it isn't in development, nor on a server that leaves the list out. */
export async function hasFileList(): Promise<boolean> {
  if (import.meta.env.DEV) return false
  if (!built) {
    const { text } = await fetchFile('files.json')
    try {
      built = JSON.parse(text) as BuiltFiles
    } catch {
      built = {}
    }
    // The app runs by now.
    for (const file of filesOf('index.html')) here.add(file)
  }
  return here.size > 0
}

/**
 * Fetches what was made of some sources, as plain files: many web views never ask again for a script that once failed to
 * come as one.
 */
export async function fetchFiles(...sources: string[]) {
  if (!(await hasFileList())) return
  const files = new Set<string>()
  for (const source of sources) filesOf(source, files)
  const missing = [...files].filter((file) => !here.has(file))
  await Promise.all(
    missing.map(async (file) => {
      if ((await fetchFile(file)).statusCode !== 200) throw new Error(`${file} is gone`)
      here.add(file)
    }),
  )
}
