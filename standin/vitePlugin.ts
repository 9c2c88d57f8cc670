import { fileURLToPath } from 'node:url'
import { getRequestListener } from '@hono/node-server'
import { runnerImport, type Connect, type Plugin, type ViteDevServer } from 'vite'

type Listener = ReturnType<typeof getRequestListener>

async function load(): Promise<Listener> {
  const alias = { '@': fileURLToPath(new URL('../src', import.meta.url)) }
  const { module } = await runnerImport<typeof import('./index')>('./standin/index.ts', {
    resolve: { alias },
  })
  return getRequestListener(module.createStandin().answer, { overrideGlobalObjects: false })
}

/** Makes Vite's server, which serves the app, answer the requests to the stand-in server, too. */
export function standin(): Plugin {
  let answer: Listener

  async function mount(middlewares: Connect.Server) {
    answer = await load()
    middlewares.use((request, response, next) => {
      if (request.url?.startsWith('/sample/')) void answer(request, response)
      else next()
    })
  }

  /** When a file of the stand-in server changes, a new server begins with fresh sample data. */
  function watch({ watcher, config }: ViteDevServer) {
    const folder = fileURLToPath(new URL('.', import.meta.url))
    watcher.add(folder)
    watcher.on('all', (_, file) => {
      if (!file.startsWith(folder)) return
      load().then(
        (changed) => (answer = changed),
        (error) => config.logger.error(String(error)),
      )
    })
  }

  return {
    name: 'standin',
    async configureServer(server) {
      await mount(server.middlewares)
      watch(server)
    },
    configurePreviewServer: ({ middlewares }) => mount(middlewares),
  }
}
