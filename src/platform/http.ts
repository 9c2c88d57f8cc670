import { after } from '@/platform/clock'

export type Fields = Record<string, unknown>

export interface HttpRequest {
  /** GET if missing. */
  method?: 'POST' | 'PUT'
  url: string
  query?: Fields
  /** The body of the request. Give only one of the three: `json`, `form` (fields) or `multipart` (fields and files). */
  json?: unknown
  form?: Fields
  multipart?: Fields
  headers?: Record<string, string>
  timeout?: number
  signal?: AbortSignal
}

/** An answer with any status, or `lost` after a lost connection, a time-out or an abort: `send` never rejects. */
type HttpAnswer =
  { lost: false; statusCode: number; data: unknown } | { lost: true; aborted: boolean; reason: string }

export const TIMEOUT = 60_000

export type Transport = (url: string, init: RequestInit) => Promise<Response>

const network: Transport = (url, init) => fetch(url, init)
let transport = network

/** From now on `replacement` sends every request. Without a `replacement`, the web view does. */
export function setTransport(replacement: Transport = network) {
  transport = replacement
}

const isGiven = (value: unknown) => value !== undefined && value !== null

function fieldText(value: unknown): string {
  if (Array.isArray(value)) return value.map(fieldText).join(',')
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}

/** Encodes form fields or a query. Fields without a value are left out, and a list is joined by ",". */
export function encodeFields(fields: Fields): URLSearchParams {
  const given = Object.entries(fields).filter(([, value]) => isGiven(value))
  return new URLSearchParams(given.map(([name, value]) => [name, fieldText(value)]))
}

export function withQuery(url: string, query?: Fields): string {
  const text = query ? encodeFields(query).toString() : ''
  if (!text) return url
  return url + (url.includes('?') ? '&' : '?') + text
}

/** Servers tell the type of a file by the ending of its name. Here are the endings that differ from the type. */
const endings: Record<string, string> = { jpeg: 'jpg', quicktime: 'mov' }

/** A file that the app has made, or the phone has handed over, may have no name: it gets one by its type. */
function fileName(file: Blob) {
  if (file instanceof File && file.name) return file.name
  const [, kind = ''] = /^(?:image|video)\/(\w+)/.exec(file.type) ?? []
  return kind ? `file.${endings[kind] ?? kind}` : 'file'
}

function bodyOf(request: HttpRequest): { body?: BodyInit; type?: string } {
  if (request.json !== undefined) return { body: JSON.stringify(request.json), type: 'application/json' }
  if (request.form) {
    return { body: encodeFields(request.form).toString(), type: 'application/x-www-form-urlencoded' }
  }
  if (request.multipart) {
    const body = new FormData()
    for (const [name, value] of Object.entries(request.multipart)) {
      if (value instanceof Blob) body.append(name, value, fileName(value))
      else if (isGiven(value)) body.append(name, fieldText(value))
    }
    return { body }
  }
  return {}
}

/**
 * Runs `read` and aborts its signal when nothing has arrived for the length of the time-out, or when the caller aborts
 * the request. `read` calls `goOn` each time that something arrives.
 */
export async function withTimeout<T>(
  request: Pick<HttpRequest, 'timeout' | 'signal'>,
  read: (signal: AbortSignal, goOn: () => void) => Promise<T>,
) {
  const control = new AbortController()
  const abort = () => control.abort()
  let cancelTimer = () => {}
  const goOn = () => {
    cancelTimer()
    cancelTimer = after(request.timeout ?? TIMEOUT, abort)
  }
  goOn()
  request.signal?.addEventListener('abort', abort)
  if (request.signal?.aborted) abort()
  try {
    return await read(control.signal, goOn)
  } catch (error) {
    return { lost: true as const, aborted: request.signal?.aborted ?? false, reason: String(error) }
  } finally {
    cancelTimer()
    request.signal?.removeEventListener('abort', abort)
  }
}

function start(request: HttpRequest, signal: AbortSignal, cache?: RequestCache) {
  const { body, type } = bodyOf(request)
  const headers: Record<string, string> = { Accept: 'application/json', ...request.headers }
  if (type) headers['Content-Type'] ??= type
  return transport(withQuery(request.url, request.query), {
    method: request.method ?? 'GET',
    headers,
    body,
    signal,
    cache,
  })
}

/** Removes the null fields of records, so that defaults take their place. Null elements of a list stay. */
function withoutNulls(value: unknown): unknown {
  if (Array.isArray(value)) value.forEach(withoutNulls)
  else if (typeof value === 'object' && value) {
    const record = value as Fields
    for (const name of Object.keys(record)) {
      if (record[name] === null) delete record[name]
      else withoutNulls(record[name])
    }
  }
  return value
}

function parsed(text: string): unknown {
  try {
    const value: unknown = JSON.parse(text)
    // Some servers turn a record into JSON twice.
    return typeof value === 'string' && value.startsWith('{') ? parsed(value) : withoutNulls(value)
  } catch {
    return text
  }
}

/** Bytes that a slow connection carries in a millisecond. */
const SLOW = 50

/** The time-out of a request grows with the files that it sends. */
const withTimeForFiles = ({ timeout = TIMEOUT, multipart = {}, signal }: HttpRequest) => {
  const sizes = Object.values(multipart).map((value) => (value instanceof Blob ? value.size : 0))
  return { signal, timeout: sizes.reduce((sum, size) => sum + size / SLOW, timeout) }
}

export function send(request: HttpRequest): Promise<HttpAnswer> {
  return withTimeout(withTimeForFiles(request), async (signal) => {
    // Without "no-store" the web view may give an old answer to a GET from its cache. With other requests "no-store"
    // would only make the web view ask the server for permission (CORS) each time.
    const response = await start(request, signal, request.method ? undefined : 'no-store')
    return { lost: false, statusCode: response.status, data: parsed(await response.text()) }
  })
}

type Download =
  { lost: false; statusCode: number; path: string } | { lost: true; aborted: boolean; reason: string }

/** Gets the number of bytes received so far and the number expected, which is 0 if the server doesn't tell it. */
type Progress = (written: number, expected: number) => void

/** Downloads a file. The `path` in the answer is valid until the app ends. */
export function download(url: string, onProgress?: Progress, signal?: AbortSignal): Promise<Download> {
  return withTimeout({ signal }, async (ending, goOn) => {
    const ask = (cache?: RequestCache) => start({ url, headers: { Accept: '*/*' } }, ending, cache)
    const response = await ask().catch((error) => {
      if (ending.aborted) throw error
      // An <img> may have put the file into the cache without the server's permission to read it (CORS), which some
      // servers give only when asked. So the file is fetched again, past the cache.
      goOn()
      return ask('reload')
    })
    const expected = Number(response.headers.get('Content-Length')) || 0
    const parts: Uint8Array<ArrayBuffer>[] = []
    const reader = response.body?.getReader()
    let written = 0
    for (let part = await reader?.read(); part && !part.done; part = await reader?.read()) {
      parts.push(part.value)
      written += part.value.length
      goOn()
      onProgress?.(written, expected)
    }
    const file = new Blob(parts, { type: response.headers.get('Content-Type') ?? '' })
    return { lost: false, statusCode: response.status, path: URL.createObjectURL(file) }
  })
}
