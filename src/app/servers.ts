import { toast } from '@/platform/feedback'
import { send, type Fields, type HttpRequest } from '@/platform/http'
import { settings } from '@/settings'

export interface Refusal {
  ok: false
  /** The server refused, answered with a status other than 200, or was not reached. */
  why: 'refused' | 'status' | 'network'
  /** The server's code as text; empty without one. */
  code: string
  msg: string
  /** What came with the refusal, and the whole body; of a lost connection the reason. */
  res?: unknown
  body?: unknown
}

export type Answer<Res> = { ok: true; res: Res; msg: string; body: unknown } | Refusal

type Body = Record<string, unknown>

interface Envelope {
  success: string
  payload: string
}

interface RequestOptions {
  contentType?: string
  timeout?: number
  signal?: AbortSignal
}

/** The types that some requests without a body name all the same. */
export const formType = { contentType: 'application/x-www-form-urlencoded' }
export const jsonType = { contentType: 'application/json' }
export const bareJsonType = { contentType: 'json' }

const text = (value: unknown) => (value === undefined || value === null ? '' : String(value))

/** A client of one server. It reads its base address at each call, since the main server's may change. */
function server(base: () => string, envelope: Envelope = { success: '0', payload: 'res' }) {
  async function ask<Res>(path: string, request: Omit<HttpRequest, 'url'>, options: RequestOptions = {}) {
    const { contentType, ...rest } = options
    const headers = contentType ? { 'Content-Type': contentType } : undefined
    const answer = await send({ ...request, ...rest, headers, url: base() + path })
    return judge<Res>(answer, envelope)
  }
  return {
    get: <Res = unknown>(path: string, query?: Fields, options?: RequestOptions) =>
      ask<Res>(path, { query }, options),
    postJson: <Res = unknown>(path: string, json: unknown, options?: RequestOptions) =>
      ask<Res>(path, { method: 'POST', json }, options),
    postForm: <Res = unknown>(path: string, form: Fields = {}, options?: RequestOptions) =>
      ask<Res>(path, { method: 'POST', form }, options),
    upload: <Res = unknown>(
      path: string,
      multipart: Record<string, string | Blob>,
      options?: RequestOptions,
    ) => ask<Res>(path, { method: 'POST', multipart }, options),
  }
}

function judge<Res>(answer: Awaited<ReturnType<typeof send>>, { success, payload }: Envelope): Answer<Res> {
  if (answer.lost) return { ok: false, why: 'network', code: '', msg: '', body: answer.reason }
  const isRecord = typeof answer.data === 'object' && answer.data !== null
  const body = isRecord ? (answer.data as Body) : {}
  const told = { code: text(body.code), msg: text(body.msg), res: body[payload], body: answer.data }
  if (answer.statusCode !== 200) return { ok: false, why: 'status', ...told }
  if (told.code !== success) return { ok: false, why: 'refused', ...told }
  return { ok: true, res: told.res as Res, msg: told.msg, body: answer.data }
}

export const mainServer = server(() => settings.reqUrl)
export const wenqueServer = server(() => settings.reqWenQueUrl, { success: 'code_success', payload: 'data' })
export const erpServer = server(() => settings.reqErpUrl)
export const dataServer = server(() => settings.reqDataUrl)
export const visitServer = server(() => settings.visitUrl)
export const financeServer = server(() => settings.financialBaseUrl)
export const logisticsServer = server(() => settings.logisticsUrl)

/** From now on, and until the app is started again, every request to the main server goes to the fallback. */
export function switchToFallback() {
  settings.reqUrl = settings.reqUrlRight
}

/** Sends a request of the main server; when the server can't be reached or fails, once more to the fallback. */
export async function onceMoreOnFallback<Res>(
  request: () => Promise<Answer<Res>>,
  beforeRetry?: (failure: Refusal) => void,
): Promise<Answer<Res>> {
  const answer = await request()
  if (answer.ok || answer.why === 'refused') return answer
  beforeRetry?.(answer)
  switchToFallback()
  return request()
}

/** Tells the dealer why something failed: the server's message, else the given text. */
export function showFailure(answer: Refusal, text = '请求出错', ms = 1500) {
  if (answer.why === 'network') toast('请求超时', { ms: 2000 })
  else toast(answer.msg || text, { ms })
}

/** The same, where nothing is said of a request that got lost. */
export function showRefusal(answer: Answer<unknown>, text?: string) {
  if (!answer.ok && answer.why !== 'network') showFailure(answer, text)
}
