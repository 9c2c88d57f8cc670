import { Hono } from 'hono'
import { coreRoutes } from './core'
import { goodsRoutes } from './goods'
import { homeRoutes } from './home'
import { loginRoutes } from './login'
import { orderRoutes } from './orders'
import { pictureRoutes } from './pictures'
import { salesmanRoutes } from './salesman'
import { packageRoutes, versionRoutes } from './versions'
import { sampleWorld, type World } from './world'

/** What a request to the stand-in server was, for tests. */
export interface SeenRequest {
  method: string
  /** The path without the server's base: "/operation/log/insert". */
  path: string
  server: string
  query: Record<string, string>
  /** The JSON body, or the fields of a form. */
  body: unknown
  headers: Record<string, string>
}

/** How a path behaves instead of answering: no connection, another status, or a refusal with a code. */
export interface Fault {
  network?: true
  status?: number
  code?: number | string
  msg?: string
  res?: unknown
  /** Milliseconds before anything happens. */
  delay?: number
  /** Only on this server: "main" or "fallback", for instance. */
  server?: string
  /** How many requests it meets; all of them without a number. */
  times?: number
}

async function seen(request: Request): Promise<SeenRequest> {
  const url = new URL(request.url)
  const [, server = '', path = ''] = /^\/sample\/([^/]+)(.*)$/.exec(url.pathname) ?? []
  const text = request.method === 'POST' ? await request.clone().text() : ''
  const isJson = request.headers.get('Content-Type')?.includes('json')
  return {
    method: request.method,
    path,
    server,
    query: Object.fromEntries(url.searchParams),
    body: isJson && text ? JSON.parse(text) : Object.fromEntries(new URLSearchParams(text)),
    headers: Object.fromEntries(request.headers),
  }
}

/** A server that plays the maker's servers with sample data, for development and tests. It is no product. */
export function createStandin(world: World = sampleWorld()) {
  const requests: SeenRequest[] = []
  const faults: { path: string; fault: Fault }[] = []

  const main = new Hono()
  coreRoutes(main, world)
  goodsRoutes(main, world)
  homeRoutes(main, world)
  loginRoutes(main, world)
  orderRoutes(main, world)
  salesmanRoutes(main, world)
  versionRoutes(main, world)

  const app = new Hono().basePath('/sample')
  app.route('/main', main)
  app.route('/fallback', main)
  pictureRoutes(app)
  packageRoutes(app)
  app.notFound((context) => {
    console.warn(`The stand-in server has no ${context.req.method} ${context.req.path}`)
    return context.text('not found', 404)
  })

  function takeFault({ path, server }: SeenRequest): Fault | undefined {
    const at = faults.findIndex(
      (one) => path === one.path && (!one.fault.server || one.fault.server === server),
    )
    if (at < 0) return undefined
    const { fault } = faults[at]
    if (fault.times !== undefined && --fault.times <= 0) faults.splice(at, 1)
    return fault
  }

  async function answer(request: Request): Promise<Response> {
    const one = await seen(request)
    requests.push(one)
    if (requests.length > 1000) requests.shift()
    const fault = takeFault(one)
    if (fault?.delay) await new Promise((done) => setTimeout(done, fault.delay))
    if (fault?.network) throw new TypeError('Failed to fetch')
    if (fault?.code !== undefined) return Response.json({ code: fault.code, msg: fault.msg, res: fault.res })
    if (fault?.status) return new Response('', { status: fault.status })
    return app.fetch(request)
  }

  return {
    world,
    requests,
    answer,
    /** Makes a path of any server fail, or answer late. */
    fail(path: string, fault: Fault) {
      faults.unshift({ path, fault: { ...fault } })
    },
    /** Lets every path answer again. */
    heal() {
      faults.length = 0
    },
    /** The requests for a path so far. */
    asked: (path: string) => requests.filter((one) => one.path === path),
  }
}

export type Standin = ReturnType<typeof createStandin>
