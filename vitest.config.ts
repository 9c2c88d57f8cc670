import { playwright } from '@vitest/browser-playwright'
import { defineConfig, mergeConfig } from 'vitest/config'
import { BaseSequencer } from 'vitest/node'
import { chromiumOptions } from './tests/support/chromium.ts'
import app from './vite.config.ts'

type TestFiles = Parameters<BaseSequencer['sort']>[0]

/** Begins with the longest test file: otherwise the run would wait for it at the end. */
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
    // The tests have a cache of their own. With a common one, the tests and a running app would delete each other's
    // files.
    cacheDir: 'node_modules/.vite-tests',
    test: {
      sequence: { sequencer: LongestFirst },
      // On a busy machine tests are slow, and must not fail for that.
      testTimeout: 120_000,
      expect: { poll: { timeout: 20_000 } },
      projects: [
        {
          extends: true,
          test: { name: 'logic', include: ['tests/**/*.test.ts'], exclude: ['tests/**/*.screen.test.ts'] },
        },
        {
          extends: true,
          // Without this list the first run finds the packages one by one, and starts again each time.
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
            // In CI a failed test runs again: the browser sometimes fails for a moment, and this must not hold up a
            // change.
            retry: process.env.CI ? 2 : 0,
            include: ['tests/**/*.screen.test.ts'],
            browser: {
              enabled: true,
              headless: true,
              provider: playwright({
                // Now and then a tab of the browser stops drawing, and a tap on its page would wait for ever.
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
