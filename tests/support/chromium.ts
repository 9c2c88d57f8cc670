import chromium from '@sparticuz/chromium'
import type { LaunchOptions } from 'playwright'

/**
 * The Chromium that a package ships; on other systems than Linux an installed Chrome. The package's flags are left
 * out: they make one process of the browser, which crashes with several pages, and draw through a graphics card that
 * the processor has to play.
 */
export async function chromiumOptions(): Promise<LaunchOptions> {
  if (process.platform !== 'linux') return { channel: 'chrome' }
  return { executablePath: await chromium.executablePath() }
}
