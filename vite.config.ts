import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig, type Plugin } from 'vite'
import { missingVariables } from './src/settings/index.ts'
import { standin } from './standin/vitePlugin.ts'

const folder = (path: string) => fileURLToPath(new URL(path, import.meta.url))

// Many phones in use have old web views.
const target = ['chrome80', 'safari14']

/**
 * Only the app's own scripts may run. Pictures, media and answers may come from any server, since the settings name the
 * servers.
 */
const securityPolicy = [
  "default-src 'self'",
  // hash-wasm is WebAssembly.
  "script-src 'self' 'wasm-unsafe-eval'",
  "style-src 'self' 'unsafe-inline'",
  "font-src 'self' data:",
  'img-src * data: blob:',
  'media-src * data: blob:',
  'connect-src * data: blob:',
  "frame-src 'self' https:",
  "object-src 'none'",
  "base-uri 'none'",
  "form-action 'none'",
]

const secured: Plugin = {
  name: 'security-policy',
  apply: 'build',
  transformIndexHtml: () => [
    {
      tag: 'meta',
      attrs: { 'http-equiv': 'Content-Security-Policy', content: securityPolicy.join('; ') },
      injectTo: 'head-prepend',
    },
  ],
}

/** Marks the start script, so that newer web views compile all of it at once, not function by function. */
const compiledAtOnce: Plugin = {
  name: 'compiled-at-once',
  apply: 'build',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      for (const file of Object.values(bundle)) {
        // The mark counts only in the first line.
        if (file.type === 'chunk' && file.isEntry) file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
      }
    },
  },
}

/** Tells src/platform/builtFiles.ts which files each page needs besides those of the start. */
const filesListed: Plugin = {
  name: 'files-listed',
  apply: 'build',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      /** A script with its styles, and all that it imports. */
      function filesOf(name: string, files = new Set<string>()) {
        const file = bundle[name]
        if (file?.type !== 'chunk' || files.has(name)) return files
        for (const one of [name, ...file.viteMetadata!.importedCss]) files.add(one)
        for (const one of file.imports) filesOf(one, files)
        return files
      }
      const scripts = Object.values(bundle).filter((file) => file.type === 'chunk')
      const start = filesOf(scripts.find(({ isEntry }) => isEntry)!.fileName)
      const table = scripts.find(({ name }) => name === 'screens')!
      const lists = scripts
        .filter(({ fileName }) => table.dynamicImports.includes(fileName))
        .map(({ fileName, facadeModuleId }) => [
          facadeModuleId!.replace(/^.*\/src\/|\.vue$/g, ''),
          [...filesOf(fileName, filesOf(table.fileName))].filter((file) => !start.has(file)),
        ])
      const source = JSON.stringify(Object.fromEntries(lists))
      this.emitFile({ type: 'asset', fileName: 'files.json', source })
    },
  },
}

const madeUpNamed: Plugin = {
  name: 'made-up-named',
  apply: 'build',
  configResolved({ env, logger }) {
    const missing = missingVariables(env)
    if (!missing.length) return
    logger.warn(`Made up until they are set:\n  ${missing.join('\n  ')}`)
  },
}

export default defineConfig({
  plugins: [vue(), standin(), secured, compiledAtOnce, filesListed, madeUpNamed],
  // Only variables with this prefix get into the app, no others of the machine that builds it.
  envPrefix: 'RUVA_',
  resolve: { alias: { '@': folder('./src'), '@standin': folder('./standin') } },
  build: {
    target,
    cssTarget: target,
    assetsInlineLimit: 0,
    reportCompressedSize: false,
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            // Code that the start needs comes in the start script, even if pages share it.
            { name: 'start', tags: ['$initial'], priority: 1 },
            // Code that many pages share comes in one file. Otherwise a page would ask for dozens of tiny ones.
            {
              name: 'kit',
              test: /[\\/](src[\\/](components|app|platform|features|settings)|node_modules[\\/](vant|virtua))[\\/]/,
              minShareCount: 10,
            },
          ],
        },
      },
    },
  },
})
