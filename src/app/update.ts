import { watch } from 'vue'
import { globalData } from '@/app/globalData'
import { mainServer } from '@/app/servers'
import { store, type PackageInfo } from '@/app/storage'
import { after } from '@/platform/clock'
import { ask, loading, tell, toast } from '@/platform/feedback'
import { download } from '@/platform/http'
import { openAnywhere, prefetchPage, topPage, whenFree } from '@/platform/pages'
import { phone, type Installed } from '@/platform/phone'

export interface VersionEntry {
  /** The server offers this package to the phone that asked. */
  update: boolean
  /** One digit for each part of the version: "448" is 4.4.8. */
  version_num: string
  /** The release notes, their lines joined by "|". */
  version_explain: string
  download_link: string
  /** 2: the update is mandatory. */
  type: string | number
  /** MD5 digest of the package. */
  check_code: string
}

/** `android` and `ios` are full packages, `andwgt` and `ioswgt` are patches of the app's resources. */
export interface VersionInfo {
  android?: VersionEntry
  ios?: VersionEntry
  andwgt?: VersionEntry
  ioswgt?: VersionEntry
}

const digits = (version: string) => version.replace(/\./g, '')

export async function askForVersions() {
  const { name } = await phone.version()
  return mainServer.get<VersionInfo | null>('/version/selectVersion', {
    version_num: digits(name),
    company_id: globalData.dealerUser.code ?? '',
  })
}

/** The server writes a version with one digit for each of its parts; people read it with dots. */
const dotted = (version: string) => [...version].join('.')

const text = (value: unknown) => String(value ?? '')

export function packageInfo(entry: VersionEntry, type: PackageInfo['type'], system: string): PackageInfo {
  return {
    code: type === 'wgt' ? 101 : 102,
    version: dotted(text(entry.version_num)),
    message: text(entry.version_explain).split('|'),
    is_silently: type === 'wgt',
    url: text(entry.download_link),
    platform: system === 'ios' ? 'iOS' : 'android',
    type,
    is_mandatory: Number(entry.type) === 2,
    packMd5: text(entry.check_code),
  }
}

/** The full package and the patch for Android or iOS; none for any other system. */
export function entriesFor(system: string, versions?: VersionInfo | null) {
  if (system === 'android') return { full: versions?.android, patch: versions?.andwgt }
  if (system === 'ios') return { full: versions?.ios, patch: versions?.ioswgt }
  return {}
}

/** Versions of patches are compared as texts, digit by digit from the left. */
export function isNewerPatch(patch: VersionEntry | undefined, resources: string): patch is VersionEntry {
  if (!patch?.update || !patch.version_num || !resources) return false
  return String(patch.version_num) > digits(resources)
}

/** Offers the full package that the server has for this phone, or else installs a newer patch. */
export async function checkUpdate() {
  const [{ platform }, { resources }, answer] = await Promise.all([
    phone.systemInfo(),
    phone.version(),
    askForVersions(),
  ])
  if (!answer.ok) return
  const { full, patch } = entriesFor(platform, answer.res)
  if (full?.update) {
    store.set('__package_info__', packageInfo(full, 'all', platform))
    await openUpgrade()
  } else if (isNewerPatch(patch, resources)) {
    await installPatch(packageInfo(patch, 'wgt', platform))
  }
}

const upgradePage = 'components/check-update/upgrade-popup'

/** Opens the page that offers the new version, once there is a page below it. No loading sign shows meanwhile. */
export async function openUpgrade() {
  if (!topPage.value) await new Promise((resolve) => watch(topPage, resolve, { once: true }))
  try {
    await prefetchPage(upgradePage)
    await openAnywhere(upgradePage, { local_storage_key: '__package_info__' })
  } catch (error) {
    console.warn('The update could not be offered', error)
    store.remove('__package_info__')
  }
}

async function installPatch({ url, packMd5 }: PackageInfo) {
  const file = await download(url)
  if (file.lost || file.statusCode !== 200 || !(await isGenuine(file.path, packMd5))) return
  const sign = loading('更新中...')
  const outcome = await installFile(file.path)
  sign.close()
  // The button restarts the app: that would cut off an order that is being sent.
  await new Promise<void>(whenFree)
  if (!outcome.ok) {
    void tell('温馨提示', `安装更新失败[${outcome.code}]：${outcome.message}`)
  } else if (await tell('温馨提示', '更新完成，是否立即重启？', '立即重启')) {
    phone.restart()
  }
}

const DIGEST_TIMEOUT = 30_000

/** Whether a file has this digest. If the phone can't tell in time, the answer is no. */
export function isGenuine(path: string, digest: string): Promise<boolean> {
  return new Promise((resolve) => {
    const cancelTimer = after(DIGEST_TIMEOUT, () => resolve(false))
    phone
      .fileDigest(path)
      .then((found) => resolve(Boolean(found) && found.toLowerCase() === digest.toLowerCase()))
      .catch(() => resolve(false))
      .finally(cancelTimer)
  })
}

export const installFile = (path: string): Promise<Installed> =>
  phone.installPackage(path).catch((error) => ({ ok: false, code: '', message: String(error) }))

export const percentOf = (written: number, expected: number) =>
  expected ? Math.min(100, Math.floor((written / expected) * 100)) : 0

interface Install {
  /** Called with the percentage downloaded so far, and without one once the download is over. */
  onPercent?: (percent?: number) => void
  /** What the dealer reads if the download fails. */
  notDownloaded?: string
}

/**
 * Downloads a package and installs it if the file has the given digest. Without a digest, or with a wrong one, the
 * package is left to the system's browser. Tells the dealer what goes wrong, and answers whether it is installed.
 */
export async function downloadAndInstall(
  url: string,
  digest: string,
  { onPercent = () => {}, notDownloaded = '安装失败' }: Install = {},
): Promise<boolean> {
  if (!digest) {
    await openOutside(url)
    return false
  }
  onPercent(0)
  const file = await download(url, (written, expected) => onPercent(percentOf(written, expected)))
  const isThere = !file.lost && file.statusCode === 200
  const isRight = isThere && (await isGenuine(file.path, digest))
  onPercent()
  if (isRight && (await installFile(file.path)).ok) return true
  if (isThere && !isRight) void tellDamaged(url)
  else toast(isThere ? '安装失败' : notDownloaded)
  return false
}

/** For a package with a wrong digest: the app doesn't install it, but offers to open it in the system's browser. */
export const tellDamaged = (url: string) => offerBrowser(url, '安装包格式损坏，请重新下载安装！')

/** Tells the dealer why a package can't be installed, and offers to open it in the system's browser. */
export async function offerBrowser(url: string, content: string) {
  if (await ask({ title: '温馨提示', content, confirm: '立即跳转更新' })) await openOutside(url)
}

/**
 * Opens the address of a package in the system's browser or store. Answers false for other kinds of addresses, and if
 * the phone can't open it.
 */
export const openDownloadLink = async (url: string) =>
  /^(https|itms-apps|market):/i.test(url) && (await phone.openUrl(url))

export async function openOutside(url: string) {
  if (!(await openDownloadLink(url))) toast('安装失败')
}
