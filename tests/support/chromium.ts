import { execFileSync } from 'node:child_process'
import { existsSync, mkdirSync, mkdtempSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import type { LaunchOptions } from 'playwright'

/** The browser is unpacked into the package's own folder, so that an update of the package removes it, too. */
const folder = join(dirname(createRequire(import.meta.url).resolve('@sparticuz/chromium')), '../../unpacked')
const unpacked = join(folder, 'whole')

/**
 * Lets the package unpack the browser with its libraries and its font. `TMPDIR` names the folder. The other variable
 * tells the package that it runs as a cloud function. Otherwise it would leave out the libraries.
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
    // The folder gets its final name last. So an interrupted run leaves nothing that looks like a whole browser.
    renameSync(started, unpacked)
  } catch (error) {
    if (!existsSync(unpacked)) throw error
    // Another run has unpacked the browser in the meantime.
    rmSync(started, { recursive: true })
  }
}

/**
 * Options to start the browser of the tests: on Linux the Chromium that a package ships, elsewhere an installed Chrome.
 * Chromium uses only the libraries and the font of the package, so that a test has the same result on every machine.
 * This font has no Chinese letters. With `systemFonts` Chromium uses the fonts of the machine instead.
 *
 * The flags that the package proposes for Chromium are left out. With these flags Chromium runs as a single process,
 * which crashes with several pages, and draws with an emulated graphics card.
 */
export function chromiumOptions({ systemFonts = false } = {}): LaunchOptions {
  if (process.platform !== 'linux') return { channel: 'chrome' }
  if (!existsSync(unpacked)) unpack()
  const fonts = systemFonts ? {} : { FONTCONFIG_FILE: join(unpacked, 'fonts.conf') }
  const env = { ...process.env, ...fonts, LD_LIBRARY_PATH: join(unpacked, 'al2023/lib') }
  return { executablePath: join(unpacked, 'chromium'), env }
}
