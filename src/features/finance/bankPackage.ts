/**
 * The address of an Android package that a bank's web page offers, if the phone may install it. The offer has no
 * checksum, so the package must come from the server of the page, or over https from `host`.
 */
export function packageAddress(offered: unknown, pageUrl: string, host: string): string | undefined {
  try {
    const { origin, protocol, host: from, pathname, href } = new URL(String(offered), pageUrl)
    const isTrusted = origin === new URL(pageUrl).origin || (protocol === 'https:' && from === host)
    return isTrusted && /\.apk$/i.test(pathname) ? href : undefined
  } catch {
    return undefined
  }
}
