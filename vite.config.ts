import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import { standin } from './standin/vitePlugin.ts'

const folder = (path: string) => fileURLToPath(new URL(path, import.meta.url))

export default defineConfig({
  plugins: [vue(), standin()],
  resolve: { alias: { '@': folder('./src'), '@standin': folder('./standin') } },
  // Web views of phones in use are old.
  build: { target: 'chrome80', cssTarget: 'chrome80', assetsInlineLimit: 0, reportCompressedSize: false },
})
