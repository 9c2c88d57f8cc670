import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig, type Plugin } from 'vite'
import { missingAddresses } from './src/settings/index.ts'
import { standin } from './standin/vitePlugin.ts'

const folder = (path: string) => fileURLToPath(new URL(path, import.meta.url))

// Web views of phones in use are old.
const target = ['chrome80', 'safari14']

/** Scripts come with the app alone. Pictures, media and requests go to whatever servers the settings name. */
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

/** Newer web views compile the start script in one go then, not function by function as they are called. */
const compiledAtOnce: Plugin = {
  name: 'compiled-at-once',
  apply: 'build',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      for (const file of Object.values(bundle)) {
        // It counts as the first line only.
        if (file.type === 'chunk' && file.isEntry) file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
      }
    },
  },
}

const addressesNamed: Plugin = {
  name: 'addresses-named',
  apply: 'build',
  configResolved({ env, logger }) {
    const missing = missingAddresses(env)
    if (!missing.length) return
    logger.warn(`Not set, so the app asks for /sample/… at its own address:\n  ${missing.join('\n  ')}`)
  },
}

export default defineConfig({
  plugins: [vue(), standin(), secured, compiledAtOnce, addressesNamed],
  // No other variable of the machine that builds gets into the app.
  envPrefix: 'RUVA_',
  resolve: { alias: { '@': folder('./src'), '@standin': folder('./standin') } },
  build: {
    target,
    cssTarget: target,
    assetsInlineLimit: 0,
    reportCompressedSize: false,
    // Tells src/platform/builtFiles.ts which files a page needs.
    manifest: 'files.json',
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            // What the start needs comes with its own script, though pages share it.
            { name: 'start', tags: ['$initial'], priority: 1 },
            // Without this one a page would ask for dozens of tiny files.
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
