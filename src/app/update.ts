import { download, type Progress } from '@/platform/http'
import { phone } from '@/platform/phone'

export type InstallOutcome = 'installed' | 'notDownloaded' | 'damaged' | 'notInstalled'

/** Downloads a package and installs it, but only the very file whose MD5 digest is known. */
export async function downloadAndInstall(
  url: string,
  digest: string,
  onProgress?: Progress,
): Promise<InstallOutcome> {
  const file = await download(url, onProgress)
  if (file.lost || file.statusCode !== 200) return 'notDownloaded'
  const found = await phone.fileDigest(file.path)
  if (!found || found.toLowerCase() !== digest.toLowerCase()) return 'damaged'
  return (await phone.installPackage(file.path)).ok ? 'installed' : 'notInstalled'
}
