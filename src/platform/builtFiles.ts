import { withTimeout } from '@/platform/http'

/** The files that each page needs, by its path. */
type FileLists = Partial<Record<string, string[]>>

/**
 * The web view itself fetches it, whatever sends the other requests: its own cache is to have it. A slow one still comes
 * once the dealer waits no longer, and his next tap finds it there.
 */
async function load(file: string, cache?: RequestCache) {
  const base = import.meta.env.BASE_URL.replace(/\/?$/, '/')
  const answer = await withTimeout({}, async (signal) => {
    const response = await fetch(base + file, { signal, cache })
    return { lost: false as const, statusCode: response.status, text: await response.text() }
  })
  if (answer.lost || answer.statusCode >= 500) throw new Error(`${file} did not come`)
  return answer
}

async function loadLists(): Promise<FileLists> {
  if (import.meta.env.DEV) return {}
  // The web view may still have the one from before an update.
  const { text } = await load('files.json', 'no-cache')
  try {
    return JSON.parse(text) as FileLists
  } catch {
    return {}
  }
}

let lists: Promise<FileLists> | undefined

/** What the build has made. Nothing is known in development, nor from a server that leaves the list out. */
export function builtFiles() {
  lists ??= loadLists().catch((error) => {
    lists = undefined
    throw error
  })
  return lists
}

const here = new Set<string>()

/** Fetches a plain file: many web views never ask again for a script that once failed to come as one. */
export async function fetchFile(file: string) {
  if (here.has(file)) return
  if ((await load(file)).statusCode !== 200) throw new Error(`${file} is gone`)
  here.add(file)
}
