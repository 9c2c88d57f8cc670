import { isRecord, recordOf } from '@/app/records'
import { toast } from '@/platform/feedback'
import { send, type Fields, type HttpRequest } from '@/platform/http'
import { settings } from '@/settings'

export interface Refusal {
  ok: false
  /** The server refused, answered with a status other than 200, or its answer got lost. */
  why: 'refused' | 'status' | 'network'
  /** The HTTP status with which the server or a gateway has answered, if one has. */
  status?: number
  /** The server's code as text; empty without one. */
  code: string
  msg: string
  /** `res` is the payload of the refusal, `body` the whole answer. If no answer came, `body` tells why. */
  res?: unknown
  body?: unknown
}

/** The server may accept a request and still send no `res`. */
export type Answer<Res> = { ok: true; res?: Res; msg: string; body: unknown } | Refusal

/** Stands for a successful answer where there was nothing to ask for or to send. */
export const nothing: Answer<undefined> = { ok: true, msg: '', body: undefined }

/** Which code means success, and which members hold the payload and the message. */
interface Envelope {
  success: string
  payload: string
  message: string
}

interface RequestOptions extends Partial<Envelope> {
  contentType?: string
  timeout?: number
  signal?: AbortSignal
}

/** Content types that some requests name although they have no body. */
export const formType = { contentType: 'application/x-www-form-urlencoded' }
export const jsonType = { contentType: 'application/json' }
export const bareJsonType = { contentType: 'json' }

const text = (value: unknown) => (value === undefined || value === null ? '' : String(value))

/** A client of one server. It reads its base address at each call, since the main server's may change. */
function server(base: () => string, own: Partial<Envelope> = {}) {
  async function ask<Res>(path: string, request: Omit<HttpRequest, 'url'>, options: RequestOptions = {}) {
    const { contentType, timeout, signal, ...envelope } = options
    const headers = contentType ? { 'Content-Type': contentType } : undefined
    const answer = await send({ ...request, timeout, signal, headers, url: base() + path })
    return judge<Res>(answer, { success: '0', payload: 'res', message: 'msg', ...own, ...envelope })
  }
  return {
    get: <Res = unknown>(path: string, query?: Fields, options?: RequestOptions) =>
      ask<Res>(path, { query }, options),
    postJson: <Res = unknown>(path: string, json: unknown, options?: RequestOptions) =>
      ask<Res>(path, { method: 'POST', json }, options),
    putJson: <Res = unknown>(path: string, json: unknown, options?: RequestOptions) =>
      ask<Res>(path, { method: 'PUT', json }, options),
    postForm: <Res = unknown>(path: string, form: Fields = {}, options?: RequestOptions) =>
      ask<Res>(path, { method: 'POST', form }, options),
    upload: <Res = unknown>(path: string, multipart: Fields, options?: RequestOptions) =>
      ask<Res>(path, { method: 'POST', multipart }, options),
  }
}

/** A gateway that got no answer from the server sends these. The server may still have done what was asked. */
const lostBehindGateway = [502, 504]

function judge<Res>(
  answer: Awaited<ReturnType<typeof send>>,
  { success, payload, message }: Envelope,
): Answer<Res> {
  if (answer.lost) return { ok: false, why: 'network', code: '', msg: '', body: answer.reason }
  const body = recordOf(answer.data)
  // Some servers send an empty text where there is no payload.
  const res = body[payload] === '' ? undefined : body[payload]
  const told = { code: text(body.code), msg: text(body[message]), res, body: answer.data }
  const { statusCode: status } = answer
  if (lostBehindGateway.includes(status)) return { ok: false, why: 'network', status, ...told }
  if (status !== 200) return { ok: false, why: 'status', status, ...told }
  // Somebody else has answered, such as a Wi-Fi that wants a log-in: the server wasn't reached.
  if (!isRecord(answer.data)) return { ok: false, why: 'network', ...told }
  if (told.code !== success) return { ok: false, why: 'refused', status, ...told }
  return { ok: true, res: told.res as Res, msg: told.msg, body: answer.data }
}

export const mainServer = server(() => settings.reqUrl)
export const wenqueServer = server(() => settings.reqWenQueUrl, { success: 'code_success', payload: 'data' })
export const erpServer = server(() => settings.reqErpUrl)
export const dataServer = server(() => settings.reqDataUrl)
export const visitServer = server(() => settings.visitUrl)
export const financeServer = server(() => settings.financialBaseUrl)
export const logisticsServer = server(() => settings.logisticsUrl)

/** From now on, and until the app is started again, every request to the main server goes to the fallback server. */
export function switchToFallback() {
  settings.reqUrl = settings.reqUrlRight
}

/** Sends a request to the main server. If this can't be reached or fails, the fallback server gets the request. */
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

interface FailureOptions {
  /** How long the text stays. */
  ms?: number
  /** What the dealer reads if the server wasn't reached. With false he reads nothing. */
  lost?: string | false
}

/** Tells the dealer why something failed, if it did: the server's message, else the given text. */
export function showFailure(
  answer: Answer<unknown>,
  text = '请求出错',
  { ms, lost = '请求超时' }: FailureOptions = {},
) {
  if (answer.ok) return
  if (answer.why !== 'network') toast(answer.msg || text, { ms })
  else if (lost) toast(lost, { ms: ms ?? 2000 })
}

/** Like `showFailure`, but says nothing if the server wasn't reached: for requests that nobody waits for. */
export const showRefusal = (answer: Answer<unknown>, text?: string) =>
  showFailure(answer, text, { lost: false })
