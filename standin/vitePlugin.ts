import { getRequestListener } from '@hono/node-server'
import { runnerImport, type Connect, type Plugin } from 'vite'

/** Mounts the stand-in server in Vite's own, beside the app. */
export function standin(): Plugin {
  async function mount(middlewares: Connect.Server) {
    const { module } = await runnerImport<typeof import('./index')>('./standin/index.ts')
    const answer = getRequestListener(module.createStandin().answer, { overrideGlobalObjects: false })
    middlewares.use((request, response, next) => {
      if (request.url?.startsWith('/sample/')) void answer(request, response)
      else next()
    })
  }
  return {
    name: 'standin',
    configureServer: ({ middlewares }) => mount(middlewares),
    configurePreviewServer: ({ middlewares }) => mount(middlewares),
  }
}
