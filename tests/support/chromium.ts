import chromium from '@sparticuz/chromium'
import type { LaunchOptions } from 'playwright'

/** One process for everything saves memory that we have, and crashes when several pages work at once. */
const unwanted = ['--single-process', '--no-zygote']

/** The Chromium that a package ships; on other systems than Linux an installed Chrome. */
export async function chromiumOptions(): Promise<LaunchOptions> {
  if (process.platform !== 'linux') return { channel: 'chrome' }
  return {
    executablePath: await chromium.executablePath(),
    args: chromium.args.filter((flag) => !unwanted.includes(flag)),
  }
}
