import chromium from '@sparticuz/chromium'
import type { LaunchOptions } from 'playwright'

/** The Chromium that a package ships; on other systems than Linux an installed Chrome. */
export async function chromiumOptions(): Promise<LaunchOptions> {
  if (process.platform !== 'linux') return { channel: 'chrome' }
  return { executablePath: await chromium.executablePath(), args: chromium.args }
}
