import { reactive } from 'vue'
import { store, type PackageInfo } from '@/app/storage'
import { installFile, isGenuine, offerBrowser, openOutside, percentOf, tellDamaged } from '@/app/update'
import { ask, loading, tell } from '@/platform/feedback'
import { download } from '@/platform/http'
import { phone } from '@/platform/phone'

type UpgradeStage = 'offered' | 'downloading' | 'verifying' | 'downloaded' | 'closed'

const megabytes = (bytes: number) => (bytes / 1024 / 1024).toFixed(2)

/** Whether two versions are the same: missing parts at the end count as 0. */
export function isSameVersion(one: string, other: string): boolean {
  const [a, b] = [one, other].map((version) => version.split('.').map(Number))
  return Array.from({ length: Math.max(a.length, b.length) }).every((_, at) => (a[at] ?? 0) === (b[at] ?? 0))
}

/** What happens to a new version that the dealer is offered, until it is installed or he closes the offer. */
export function upgradeTo(info: PackageInfo) {
  const state = reactive({
    stage: 'offered' as UpgradeStage,
    downloadPercent: 0,
    downloadedSize: megabytes(0),
    packageFileSize: megabytes(0),
  })
  const closing = new AbortController()
  let tempFilePath = ''
  /** An earlier run of the app has downloaded and kept the file. */
  let isSaved = false

  function checkLocalStoragePackage() {
    const saved = store.get('__localFilePath__')
    if (!saved) return
    tempFilePath = saved.savedFilePath
    if (saved.installed || !isSameVersion(saved.version, info.version)) return deleteSavedFile()
    isSaved = true
    state.stage = 'downloaded'
  }

  function deleteSavedFile() {
    isSaved = false
    store.remove('__localFilePath__')
    phone.removeFile(tempFilePath).catch(() => {})
  }

  function showProgress(written: number, expected: number) {
    state.downloadPercent = percentOf(written, expected)
    state.downloadedSize = megabytes(written)
    state.packageFileSize = megabytes(expected)
  }

  async function downloadPackage() {
    if (state.stage !== 'offered') return
    state.stage = 'downloading'
    const file = await download(info.url, showProgress, closing.signal)
    showProgress(0, 0)
    if (closing.signal.aborted) return
    if (file.lost || file.statusCode !== 200) {
      state.stage = 'offered'
      const reason = file.lost ? '网络连接中断，' : ''
      void offerBrowser(info.url, `安装包下载失败，${reason}请重新下载安装！`)
      return
    }
    tempFilePath = file.path
    if ((await verify()) && info.is_mandatory) await installPackage()
  }

  /** Only a file with the right digest counts as downloaded. */
  async function verify(): Promise<boolean> {
    state.stage = 'verifying'
    const sign = loading('验证中...')
    closing.signal.addEventListener('abort', sign.close)
    const isRight = await isGenuine(tempFilePath, info.packMd5)
    sign.close()
    if (closing.signal.aborted) return false
    state.stage = isRight ? 'downloaded' : 'offered'
    if (isRight) return true
    if (isSaved) deleteSavedFile()
    void tellDamaged(info.url)
    return false
  }

  /** Ends the offer: the phone's own installer takes over. */
  async function installPackage() {
    if (state.stage !== 'downloaded') return
    if (isSaved && !(await verify())) return
    close()
    const outcome = await installFile(tempFilePath)
    if (!outcome.ok) {
      if (isSaved) deleteSavedFile()
      void tell('更新失败，APK文件不存在，请重新下载', outcome.message)
    } else if (isSaved) {
      store.set('__localFilePath__', {
        version: info.version,
        savedFilePath: tempFilePath,
        installed: true,
      })
    }
  }

  /** Ends the offer, and with it a download under way. */
  function close() {
    state.stage = 'closed'
    closing.abort()
  }

  /** The close icon: it asks before it ends a download, and keeps a finished one for later. */
  async function closeUpdate() {
    if (state.stage === 'downloading') {
      if (await ask({ title: '是否取消下载？', cancel: '否', confirm: '是' })) close()
      return
    }
    const isToKeep = state.stage === 'downloaded' && !isSaved
    close()
    if (isToKeep) await saveFile()
  }

  async function saveFile() {
    const savedFilePath = await phone.saveFile(tempFilePath).catch(() => '')
    if (savedFilePath) store.set('__localFilePath__', { version: info.version, savedFilePath })
  }

  const jumpToAppStore = () => openOutside(info.url)

  checkLocalStoragePackage()
  return { state, downloadPackage, installPackage, closeUpdate, close, jumpToAppStore }
}
