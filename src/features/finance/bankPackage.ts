/**
 * The address of a package that a bank's web page offers, if the phone's installer may get it: an Android package that
 * comes from where the page does, or over https from this host. The offer brings no digest to know the file by.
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
