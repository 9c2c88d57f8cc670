import { Hono } from 'hono'
import { addressRoutes } from './addresses'
import { assistantRoutes } from './assistant'
import { bankCardRoutes } from './bankCards'
import { bankPageRoutes } from './bankPages'
import { bossReportRoutes } from './bossReports'
import { certificateRoutes } from './certificates'
import { chatRoutes } from './chats'
import { contentRoutes } from './content'
import { coreRoutes } from './core'
import { dayReportRoutes } from './dayReport'
import { deliveredRoutes } from './delivered'
import { documentRoutes } from './documents'
import { financeRoutes } from './finance'
import { financeKindRoutes } from './financeKinds'
import { rebateRoutes } from './financeRebates'
import { goodsRoutes } from './goods'
import { homeRoutes } from './home'
import { invoiceRoutes } from './invoices'
import { loginRoutes } from './login'
import { makerMessageRoutes } from './makerMessages'
import { meRoutes } from './me'
import { oceanOrderRoutes } from './oceanOrders'
import { orderListRoutes } from './orderLists'
import { orderRoutes } from './orders'
import { patrolRoutes } from './patrol'
import { pickupPageRoutes } from './pickupPage'
import { pictureRoutes } from './pictures'
import { planRoutes } from './plans'
import { policyRoutes } from './policies'
import { posterRoutes } from './posters'
import { qualityRoutes } from './quality'
import { salesRoutes } from './sales'
import { salesmanRoutes } from './salesman'
import { createServers } from './servers'
import { settleInRoutes } from './settleIn'
import { shopRoutes } from './shops'
import { staffRoutes } from './staff'
import { stationRoutes } from './stations'
import { suggestionRoutes } from './suggestions'
import { surveyRoutes } from './surveys'
import { taskRoutes } from './tasks'
import { tourRoutes } from './tours'
import { tripRoutes } from './trips'
import { uploadRoutes } from './uploads'
import { vehicleRoutes } from './vehicles'
import { packageRoutes, versionRoutes } from './versions'
import { visitFormRoutes } from './visitForms'
import { sampleWorld, type World } from './world'

/** A request that has come to the stand-in server. Tests read it. */
interface SeenRequest {
  method: string
  /** The path without the server's base: "/operation/log/insert". */
  path: string
  server: string
  query: Record<string, string>
  /** The JSON body, or the fields of a form. The field of an uploaded file has the file's name, type and size. */
  body: unknown
  headers: Record<string, string>
}

/** A fault that a test sets for a path: no connection, another status, or an answer with the given code. */
export interface Fault {
  network?: true
  status?: number
  code?: number | string
  msg?: string
  res?: unknown
  /** If set, only requests to this server fail: "main" or "fallback", for instance. */
  server?: string
  /** How many requests fail. If it is left out, all of them do. */
  times?: number
}

async function bodyOf(request: Request): Promise<unknown> {
  const type = request.headers.get('Content-Type') ?? ''
  if (type.startsWith('multipart/')) {
    const fields = [...(await request.formData())]
    return Object.fromEntries(fields.map(([name, value]) => [name, fileFacts(value)]))
  }
  const text = await request.text()
  return type.includes('json') && text ? JSON.parse(text) : Object.fromEntries(new URLSearchParams(text))
}

const fileFacts = (value: string | File) =>
  typeof value === 'string' ? value : { name: value.name, type: value.type, size: value.size }

async function seen(request: Request): Promise<SeenRequest> {
  const url = new URL(request.url)
  const [, server = '', path = ''] = /^\/sample\/([^/]+)(.*)$/.exec(url.pathname) ?? []
  return {
    method: request.method,
    path,
    server,
    query: Object.fromEntries(url.searchParams),
    body: await bodyOf(request.clone()),
    headers: Object.fromEntries(request.headers),
  }
}

/** The maker's servers have different names for message and payload. So the answer has both under each name. */
const refusalOf = ({ code, msg, res }: Fault) => Response.json({ code, msg, message: msg, res, data: res })

/** A server that plays the maker's servers with sample data, for development and tests. */
export function createStandin(world: World = sampleWorld()) {
  const requests: SeenRequest[] = []
  const faults: { path: string; fault: Fault }[] = []

  const servers = createServers()
  const { main } = servers
  bankCardRoutes(main, world)
  bankPageRoutes(servers)
  addressRoutes(main, world)
  assistantRoutes(servers, world)
  bossReportRoutes(servers)
  certificateRoutes(main, world)
  contentRoutes(main, world)
  chatRoutes(servers)
  coreRoutes(main, world)
  dayReportRoutes(main, world)
  financeRoutes(main, world)
  rebateRoutes(main, world)
  financeKindRoutes(main, world)
  goodsRoutes(main, world)
  homeRoutes(main, world)
  invoiceRoutes(main, world)
  loginRoutes(main, world)
  makerMessageRoutes(main, world)
  orderRoutes(main, world)
  deliveredRoutes(main, world)
  orderListRoutes(servers, world)
  planRoutes(main, world)
  policyRoutes(servers, world)
  posterRoutes(main, world)
  salesRoutes(main, world)
  vehicleRoutes(main, world)
  meRoutes(servers, world)
  oceanOrderRoutes(main, world)
  patrolRoutes(servers, world)
  pickupPageRoutes(main)
  qualityRoutes(main, world)
  salesmanRoutes(main, world)
  settleInRoutes(main, world)
  shopRoutes(main, world)
  staffRoutes(servers, world)
  stationRoutes(main, world)
  surveyRoutes(main, world)
  suggestionRoutes(main, world)
  taskRoutes(servers)
  tourRoutes(main, world)
  tripRoutes(main, world)
  versionRoutes(main, world)
  visitFormRoutes(servers, world)

  const app = new Hono().basePath('/sample')
  for (const [name, server] of Object.entries(servers)) app.route(`/${name}`, server)
  app.route('/fallback', main)
  pictureRoutes(app)
  packageRoutes(app)
  documentRoutes(app)
  uploadRoutes(app, world)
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

  let noted: Promise<unknown> = Promise.resolve()

  /** Records requests in the order in which they came, even if the body of an earlier one takes longer to read. */
  function note(request: Request): Promise<SeenRequest> {
    const read = seen(request)
    // Reading fails if the app cancels an upload. Without this catch, the error would end the whole server.
    read.catch(() => {})
    const inTurn = noted.then(async () => {
      const one = await read
      requests.push(one)
      if (requests.length > 1000) requests.shift()
      return one
    })
    noted = inTurn.catch(() => {})
    return inTurn
  }

  async function answer(request: Request): Promise<Response> {
    const one = await note(request)
    const fault = takeFault(one)
    if (fault?.network) throw new TypeError('Failed to fetch')
    if (fault?.code !== undefined) return refusalOf(fault)
    if (fault?.status) return new Response('', { status: fault.status })
    return app.fetch(request)
  }

  return {
    world,
    requests,
    answer,
    /** Makes a path fail, or answer something else. */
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
