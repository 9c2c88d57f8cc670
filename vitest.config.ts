import { playwright } from '@vitest/browser-playwright'
import { defineConfig, mergeConfig } from 'vitest/config'
import { BaseSequencer } from 'vitest/node'
import { chromiumOptions } from './tests/support/chromium.ts'
import app from './vite.config.ts'

type TestFiles = Parameters<BaseSequencer['sort']>[0]

/** The run would wait for the longest file at its end. */
class LongestFirst extends BaseSequencer {
  async sort(files: TestFiles) {
    const sorted = await super.sort(files)
    const isLongest = ({ moduleId }: TestFiles[number]) => moduleId.includes('everyPage')
    return [...sorted.filter(isLongest), ...sorted.filter((file) => !isLongest(file))]
  }
}

export default mergeConfig(
  app,
  defineConfig({
    // Apart from the running app's: each would throw away what the other has prepared.
    cacheDir: 'node_modules/.vite-tests',
    test: {
      sequence: { sequencer: LongestFirst },
      // A machine with little to spare is slow, not wrong.
      testTimeout: 120_000,
      expect: { poll: { timeout: 20_000 } },
      projects: [
        {
          extends: true,
          test: { name: 'logic', include: ['tests/**/*.test.ts'], exclude: ['tests/**/*.screen.test.ts'] },
        },
        {
          extends: true,
          // Named here, or the first run finds them one by one and starts again each time.
          optimizeDeps: {
            include: [
              'vue',
              'chart.js',
              'dompurify',
              'hash-wasm',
              'hono',
              'vant',
              'vant/es/picker',
              'virtua/vue',
            ],
          },
          test: {
            name: 'screens',
            // Where a change lands by this run, a hiccup of the browser must not hold it up.
            retry: process.env.CI ? 2 : 0,
            include: ['tests/**/*.screen.test.ts'],
            browser: {
              enabled: true,
              headless: true,
              provider: playwright({
                // Now and then the browser draws no more in one of its tabs: a tap there never ends.
                actionTimeout: 20_000,
                launchOptions: chromiumOptions(),
                contextOptions: {
                  hasTouch: true,
                  reducedMotion: 'reduce',
                  locale: 'zh-CN',
                  timezoneId: 'Asia/Shanghai',
                },
              }),
              instances: [{ browser: 'chromium' }],
              viewport: { width: 390, height: 844 },
              screenshotFailures: false,
            },
          },
        },
      ],
    },
  }),
)
