import { execFileSync } from 'node:child_process'
import { existsSync, mkdirSync, mkdtempSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import type { LaunchOptions } from 'playwright'

/** Inside the package's own folder, so that an update takes the unpacked browser with it. */
const folder = join(dirname(createRequire(import.meta.url).resolve('@sparticuz/chromium')), '../../unpacked')
const unpacked = join(folder, 'whole')

/**
 * Unpacks the browser with its libraries and its font. The package puts them where temporary files go, and leaves the
 * libraries out unless it takes the machine for a cloud function: it runs with variables of its own.
 */
function unpack() {
  mkdirSync(folder, { recursive: true })
  const started = mkdtempSync(join(folder, 'started-'))
  const script = "import('@sparticuz/chromium').then(({ default: chromium }) => chromium.executablePath())"
  const env = { ...process.env, TMPDIR: started, AWS_LAMBDA_JS_RUNTIME: 'nodejs20.x' }
  execFileSync(process.execPath, ['-e', script], { cwd: folder, env })
  const fonts = `<dir>${join(unpacked, 'fonts')}</dir><cachedir>${join(unpacked, 'fonts-cache')}</cachedir>`
  writeFileSync(join(started, 'fonts.conf'), `<?xml version="1.0"?><fontconfig>${fonts}</fontconfig>`)
  try {
    // A run that was broken off leaves no half of a browser.
    renameSync(started, unpacked)
  } catch (error) {
    if (!existsSync(unpacked)) throw error
    // Another run was faster.
    rmSync(started, { recursive: true })
  }
}

/**
 * The Chromium that a package ships; on other systems than Linux an installed Chrome. It uses the libraries and the font
 * that come with it, whatever the machine has, so that a test gives the same everywhere. That font has no Chinese
 * letters: with `systemFonts` they are drawn, where the machine has some.
 *
 * The package's flags are left out: they make one process of the browser, which crashes with several pages, and draw
 * through a graphics card that the processor has to play.
 */
export function chromiumOptions({ systemFonts = false } = {}): LaunchOptions {
  if (process.platform !== 'linux') return { channel: 'chrome' }
  if (!existsSync(unpacked)) unpack()
  const fonts = systemFonts ? {} : { FONTCONFIG_FILE: join(unpacked, 'fonts.conf') }
  const env = { ...process.env, ...fonts, LD_LIBRARY_PATH: join(unpacked, 'al2023/lib') }
  return { executablePath: join(unpacked, 'chromium'), env }
}
