import { gzipSync } from 'node:zlib'
import { getRequestListener } from '@hono/node-server'
import { chromium, type Browser, type CDPSession, type Page } from 'playwright'
import { build, preview, type Plugin, type Rolldown } from 'vite'
import { createStandin } from '../standin'
import { queries } from '../standin/queries'
import { sampleWorld } from '../standin/world'
import { chromiumOptions } from '../tests/support/chromium'
import { allPages, hasStarted, markText, openPages, readStart } from './inPage'

// Measures the built app at phone size, and prints the values beside the targets of docs/architecture.md.

const SLOWDOWN = 4
const STARTS = 7
const OPENINGS = 300
const outDir = 'dist-bench'

type Chunks = Map<string, Rolldown.OutputChunk>

async function buildApp(): Promise<Chunks> {
  // `npm run bench` runs this file through Vite, which has set NODE_ENV to "development".
  Object.assign(process.env, { NODE_ENV: 'production', RUVA_BENCH: '1' })
  const built = (await build({ logLevel: 'warn', build: { outDir } })) as Rolldown.RolldownOutput
  return new Map(built.output.flatMap((file) => (file.type === 'chunk' ? [[file.fileName, file]] : [])))
}

/** Serves the app to a dealer who has no factory to choose and no notice to read: so no dialog covers his goods. */
async function serveApp() {
  const world = sampleWorld()
  world.dealer.factoryAndSale?.splice(1)
  world.notice = undefined
  const answer = getRequestListener(createStandin(world).answer, { overrideGlobalObjects: false })
  const plainDealer: Plugin = {
    name: 'plain-dealer',
    enforce: 'pre',
    configurePreviewServer({ middlewares }) {
      middlewares.use((request, response, next) => {
        if (request.url?.startsWith('/sample/')) void answer(request, response)
        else next()
      })
    },
  }
  return preview({
    logLevel: 'warn',
    plugins: [plainDealer],
    build: { outDir },
    preview: { port: 0, host: '127.0.0.1' },
  })
}

const slowDown = (devtools: CDPSession, rate: number) =>
  devtools.send('Emulation.setCPUThrottlingRate', { rate })

/** Starts the app with an empty cache, as on a phone that opens it for the first time. */
async function startApp(browser: Browser, url: string) {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    hasTouch: true,
  })
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await slowDown(devtools, SLOWDOWN)
  await page.addInitScript(markText, { name: 'homeTab', text: '首页' })
  await page.addInitScript(markText, { name: 'goods', text: '￥' })
  await page.goto(url, { waitUntil: 'networkidle' })
  await page.waitForFunction(hasStarted)
  return { page, devtools, start: await page.evaluate(readStart) }
}

/** Waits until the app has fetched its other pages, that is, until it has sent no request for two seconds. */
async function fetchedAhead(page: Page) {
  let last = Date.now()
  page.on('request', () => (last = Date.now()))
  while (Date.now() - last < 2000) await page.waitForTimeout(100)
}

/** The memory of the app's objects in MB, and its DOM nodes. Compiled code isn't counted, since it grows with use. */
async function memory(devtools: CDPSession) {
  const parts: string[] = []
  const take = ({ chunk }: { chunk: string }) => parts.push(chunk)
  devtools.on('HeapProfiler.addHeapSnapshotChunk', take)
  await devtools.send('HeapProfiler.collectGarbage')
  await devtools.send('HeapProfiler.takeHeapSnapshot')
  await devtools.send('HeapProfiler.disable')
  devtools.off('HeapProfiler.addHeapSnapshotChunk', take)

  // `numbers` is one flat list, in which each object has as many numbers as there are fields.
  const { snapshot, nodes: numbers } = JSON.parse(parts.join(''))
  const { node_fields: fields, node_types: types } = snapshot.meta
  const [type, size] = [fields.indexOf('type'), fields.indexOf('self_size')]
  let heap = 0
  for (let row = 0; row < numbers.length; row += fields.length) {
    if (types[type][numbers[row + type]] !== 'code') heap += numbers[row + size]
  }
  const { nodes } = await devtools.send('Memory.getDOMCounters')
  return { heap: heap / 1024 / 1024, nodes }
}

/** Compressed size of scripts in KB. */
function sizeOf(chunks: Chunks, files: Iterable<string>) {
  const sizes = [...files].map((file) => gzipSync(chunks.get(file)?.code ?? '').length)
  return sizes.reduce((sum, size) => sum + size, 0) / 1024
}

/** The scripts that a page needs, except those that are loaded already. */
function scriptsOf(chunks: Chunks, path: string, loaded: string[]) {
  const page = [...chunks.values()].find(({ facadeModuleId }) => facadeModuleId?.endsWith(`/src/${path}.vue`))
  const files = new Set(page ? [page.fileName] : [])
  for (const file of files) chunks.get(file)?.imports.forEach((name) => files.add(name))
  return [...files].filter((file) => !loaded.includes(file))
}

function median(values: number[]) {
  return [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]
}

type Row = [what: string, target: string, value: string]

/** Two rows: the median of all pages, and the worst page with its name. */
function rowsOf(what: string, target: string, paths: string[], values: number[], unit: string): Row[] {
  const worst = Math.max(...values)
  return [
    [`${what}: median`, target, `${median(values).toFixed()} ${unit}`],
    [`${what}: worst`, target, `${worst.toFixed()} ${unit}  ${paths[values.indexOf(worst)]}`],
  ]
}

/** Starts the app and waits until it has fetched all pages. `openAll` then opens each page and gives the times. */
async function openApp(browser: Browser, url: string) {
  const started = await startApp(browser, url)
  await fetchedAhead(started.page)
  const [home, ...paths] = await started.page.evaluate(allPages)
  const pages = paths.map((path) => ({ path, query: queries[path] }))
  return { ...started, paths, openAll: () => started.page.evaluate(openPages, { home, pages }) }
}

async function measure(chunks: Chunks, browser: Browser, url: string): Promise<Row[]> {
  const starts = []
  for (let count = 0; count < STARTS; count++) {
    const { page, start } = await startApp(browser, url)
    starts.push(start)
    await page.context().close()
  }
  const seconds = (times: number[]) => `${(median(times) / 1000).toFixed(2)} s`

  const { start, paths, openAll, devtools, page } = await openApp(browser, url)
  const firsts = [await openAll()]
  const before = await memory(devtools)
  const rounds: number[][] = []
  while (rounds.length * paths.length < OPENINGS) rounds.push(await openAll())
  const after = await memory(devtools)
  await page.context().close()
  // How long first openings take can only be measured in an app that has just started.
  while (firsts.length < 3) {
    const fresh = await openApp(browser, url)
    firsts.push(await fresh.openAll())
    await fresh.page.context().close()
  }
  const medians = (all: number[][]) => paths.map((_, at) => median(all.map((times) => times[at])))

  const shared = [...chunks.values()].filter(({ name }) => name === 'kit').map(({ fileName }) => fileName)
  const loaded = [...start.files, ...shared]
  const sizes = paths.map((path) => sizeOf(chunks, scriptsOf(chunks, path, loaded)))
  return [
    ['Scripts before the home tab', '80 KB', `${sizeOf(chunks, start.files).toFixed()} KB`],
    ['Scripts that pages share', '25 KB', `${sizeOf(chunks, shared).toFixed()} KB`],
    ...rowsOf('Other scripts of a page', '20 KB', paths, sizes, 'KB'),
    ['First paint', '0.1 s', seconds(starts.map(({ firstPaint }) => firstPaint))],
    ['Home tab', '', seconds(starts.map(({ homeTab }) => homeTab))],
    ['Home tab with its goods', '0.45 s', seconds(starts.map(({ goods }) => goods))],
    ...rowsOf('First opening of a page', '30 ms', paths, medians(firsts), 'ms'),
    ...rowsOf('Later opening of a page', '30 ms', paths, medians(rounds), 'ms'),
    [
      `Memory after ${OPENINGS} openings`,
      'as before',
      `${after.heap.toFixed(1)} MB, before ${before.heap.toFixed(1)} MB`,
    ],
    [`DOM nodes after ${OPENINGS} openings`, 'as before', `${after.nodes}, before ${before.nodes}`],
  ]
}

const chunks = await buildApp()
const server = await serveApp()
const browser = await chromium.launch(chromiumOptions())
try {
  const rows = await measure(chunks, browser, server.resolvedUrls!.local[0])
  for (const [what, target, value] of [['', 'target', 'measured'], ...rows]) {
    console.log(what.padEnd(36), target.padEnd(10), value)
  }
} finally {
  await browser.close()
  await server.close()
}
