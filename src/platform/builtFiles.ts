import { withTimeout } from '@/platform/http'

/** The files that each page needs, by the page's path. */
type FileLists = Partial<Record<string, string[]>>

/**
 * Fetches a file with the web view's own `fetch`, even if the native app sends all other requests, so that the file
 * gets into the web view's cache. A slow file still arrives there after the dealer has given up: his next tap finds it.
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
  // The web view's cache may still have the list from before an update.
  const { text } = await load('files.json', 'no-cache')
  try {
    return JSON.parse(text) as FileLists
  } catch {
    return {}
  }
}

let lists: Promise<FileLists> | undefined

/** The files of each page, from the list that the build writes. Empty in development and where the list is missing. */
export function builtFiles() {
  lists ??= loadLists().catch((error) => {
    lists = undefined
    throw error
  })
  return lists
}

const here = new Set<string>()

/**
 * Fetches one of the files that a page needs, before the app imports the page's script: after a failed import, many web
 * views never ask for the script again.
 */
export async function fetchFile(file: string) {
  if (here.has(file)) return
  if ((await load(file)).statusCode !== 200) throw new Error(`${file} is gone`)
  here.add(file)
}
