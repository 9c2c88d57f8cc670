/*
 * Follows the offer of an update from the check at the start of the app to the install, and the
 * patch that installs itself without an offer. `offer` starts the app with the update switched on.
 * `slowDownload` then takes over the transport and holds the package halfway, so that a test can
 * look at the progress, cancel, or let it finish. A package kept for later is noted in the store
 * under `__localFilePath__`, and several tests write that entry before the start or read it at the
 * end.
 */
import type { Standin } from '@standin/index'
import { page } from 'vitest/browser'
import { expect, test, vi } from 'vitest'
import { globalData } from '@/app/globalData'
import { store } from '@/app/storage'
import { phoneCalls, scriptPhone } from '@/platform/browserPhone'
import { moveClock } from '@/platform/clock'
import { feedback } from '@/platform/feedback'
import { setTransport } from '@/platform/http'
import { appLayers } from '@/platform/layers'
import { goBack, relaunch, topPage } from '@/platform/pages'
import type { Phone } from '@/platform/phone'
import { homePage, pageTable } from '@/settings/pages'
import { openScreen } from '../support/openScreen'
import { startApp } from '../support/startApp'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const called = (name: string) => phoneCalls.filter((call) => call.name === name).length
/**
 * The offer is a page of its own on the stack, so the top page tells whether it is open.
 */
const isOffered = () => topPage.value?.route.path === 'components/check-update/upgrade-popup'
const damaged = page.getByText('安装包格式损坏，请重新下载安装！')

const saved = { version: '4.4.9.0', savedFilePath: 'saved.apk' }

/** Starts the app with version 4.4.9 on offer. */
const offer = ({
  type = 1,
  phone = {},
  before,
}: {
  /**
   * The server may send a number or text: 2 and '2' make the update mandatory, 1 leaves it
   * optional.
   */
  type?: number | string
  phone?: Partial<Phone>
  before?: (standin: Standin) => unknown
}) =>
  startApp({
    phone: { installPackage: async () => ({ ok: true }), ...phone },
    before(standin) {
      // The dealer is signed in already, so no login runs in the background.
      globalData.dealerUser = standin.world.dealer
      Object.assign(standin.world.versions.android, { update: true, type })
      // Runs last, so a test can overwrite the values set above.
      before?.(standin)
    },
  })

/** Sends the first half of a package of two megabytes. `finish` sends the rest. */
function slowDownload(standin: Standin) {
  // The download fills this object when it begins. Until then `finish` does nothing, so a test
  // must see progress on the screen before calling it, or the second half would never be sent.
  // `signal` too has to be read from the object later, not taken out at once.
  const seen: { signal?: AbortSignal | null; finish(): void } = { finish() {} }
  setTransport(async (url, init) => {
    if (!url.endsWith('.apk')) return standin.answer(new Request(new URL(url, location.href), init))
    seen.signal = init.signal
    const half = new Uint8Array(1024 * 1024)
    const body = new ReadableStream({
      start(parts) {
        parts.enqueue(half)
        seen.finish = () => {
          parts.enqueue(half)
          parts.close()
        }
        // No real fetch is at work here, so the abort has to be passed on to the stream by hand.
        // Otherwise a reader would wait forever for the second half.
        init.signal?.addEventListener('abort', () => parts.error(new Error('aborted')))
      },
    })
    // The total is 2 * 1048576 = 2097152 bytes, so the first half shows as 1.00 of 2.00M and 50%.
    // Without a known size the percentage would stay at 0.
    return new Response(body, { headers: { 'Content-Length': String(2 * half.length) } })
  })
  return seen
}

test('an optional update is downloaded, verified and installed once, at the tap', async () => {
  const standin = await offer({})
  await expect.element(page.getByText('v.4.4.9')).toBeVisible()
  // The installed version 4.4.8 is sent without its dots.
  expect(standin.asked('/version/selectVersion')[0].query).toEqual({
    version_num: '448',
    company_id: '0881230300',
  })
  const download = slowDownload(standin)
  // The digest comes in capitals here and in small letters in other tests; both have to match the
  // server's.
  scriptPhone({ fileDigest: async () => '250340CEFA88ED8F82F8B46D4FA943EC' })
  await button('立即下载更新').dblClick()
  await expect.element(page.getByText('(1.00/2.00M) 50%')).toBeVisible()
  download.finish()
  await button('下载完成，立即安装').dblClick()
  await expect.poll(isOffered).toBe(false)
  // Neither double click may cause a second run: one check of the digest and one install.
  expect([called('installPackage'), called('fileDigest')]).toEqual([1, 1])
})

test('a slow page of an update keeps nobody from his work', async () => {
  // The real function is taken out before the spy replaces it. Calling `pageTable.load` inside the
  // mock would call the mock again, without end.
  const { load } = pageTable
  let arrive = () => {}
  const code = new Promise<void>((resolve) => (arrive = resolve))
  vi.spyOn(pageTable, 'load').mockImplementation(async (path) => {
    if (path.includes('upgrade-popup')) await code
    return load(path)
  })
  await offer({})
  // This entry shows that the check has found the update, so from here on just the page of the
  // offer is awaited.
  await expect.poll(() => store.get('__package_info__')).toBeTruthy()
  // Even half a minute of waiting may bring up neither a mask nor a question.
  moveClock(30_000)
  expect([feedback.masks, feedback.questions]).toEqual([[], []])
  arrive()
  await expect.poll(isOffered).toBe(true)
})

test('a mandatory update has no way out, and is installed by itself', async () => {
  await offer({ type: '2' })
  await expect.element(button('立即下载更新')).toBeVisible()
  // True means that the back key was used up, yet the offer stays, as the next steps show.
  expect(goBack()).toBe(true)
  await expect.element(button('关闭')).not.toBeInTheDocument()
  // A relaunch replaces the open pages, so the offer has to come back on top of the new one.
  await relaunch('secondPages/systemMaintenance/systemMaintenance')
  await expect.poll(isOffered).toBe(true)
  // This is the only tap: once the download is complete, the install follows without a second
  // button.
  await button('立即下载更新').click()
  await expect.poll(isOffered).toBe(false)
  expect(called('installPackage')).toBe(1)
})

/** A package on another server, from which the phone's browser can load it. */
const elsewhere = { download_link: 'https://example.com/ruva.apk' }
const openUrl = async () => true
const browserCall = { name: 'openUrl', args: [elsewhere.download_link] }

test.each<[string, Partial<Phone>]>([
  ['another digest', { fileDigest: async () => 'other' }],
  ['no digest that can be computed', { fileDigest: () => Promise.reject(new Error('no such file')) }],
])('a package with %s is not installed, but the browser may fetch it', async (_, phone) => {
  const standin = await offer({
    type: 2,
    phone: { ...phone, openUrl },
    before: ({ world }) => Object.assign(world.versions.android, elsewhere),
  })
  const download = slowDownload(standin)
  await button('立即下载更新').click()
  // `finish` has an effect only after the download has begun, which the progress bar shows.
  await expect.element(page.getByRole('progressbar')).toBeVisible()
  download.finish()
  await expect.element(damaged).toBeVisible()
  await button('立即跳转更新').click()
  expect(phoneCalls).toContainEqual(browserCall)
  // After the jump to the browser the offer is back at its beginning, and the download can be
  // tried again.
  await expect.element(button('立即下载更新')).toBeVisible()
  expect(called('installPackage')).toBe(0)
})

test('a package without a digest is for the browser alone; release notes may be a number', async () => {
  // The notes are split into lines at "|", and a number has no `split`, so 7 has to become text
  // first.
  const lacking = { ...elsewhere, check_code: null, version_explain: 7 }
  await offer({
    type: 2,
    phone: { openUrl },
    before: ({ world }) => Object.assign(world.versions.android, lacking),
  })
  await expect.element(page.getByText('7', { exact: true })).toBeVisible()
  await button('立即跳转更新').click()
  expect(phoneCalls).toContainEqual(browserCall)
})

test('a digest that comes after 30 seconds changes nothing', async () => {
  // Replaced by the resolver once the phone is asked for the digest, so the test waits for the
  // verifying text before it calls `answer`.
  let answer = (_: string) => {}
  await offer({ type: 2, phone: { fileDigest: () => new Promise((resolve) => (answer = resolve)) } })
  await button('立即下载更新').click()
  await expect.element(page.getByText('验证中...')).toBeVisible()
  // After 30 seconds without an answer the package counts as damaged.
  moveClock(30_000)
  await expect.element(damaged).toBeVisible()
  // This is the right digest, but too late: it must not set off an install behind the message.
  answer('250340cefa88ed8f82f8b46d4fa943ec')
  await button('取消').click()
  await expect.element(button('立即下载更新')).toBeVisible()
  expect(called('installPackage')).toBe(0)
})

test('the close icon asks before it ends a download, the back key does not', async () => {
  const standin = await offer({})
  let download = slowDownload(standin)
  await button('立即下载更新').click()
  await button('关闭').click()
  // Saying no leaves the running download as it was, still at half.
  await button('否').click()
  await expect.element(page.getByText('(1.00/2.00M) 50%')).toBeVisible()
  await button('关闭').click()
  await button('是').click()
  await expect.poll(isOffered).toBe(false)
  // Closing has to end the request as well, not just hide the page.
  expect(download.signal?.aborted).toBe(true)

  // The second start brings its own server, so the transport has to be replaced again.
  download = slowDownload(await offer({}))
  await button('立即下载更新').click()
  await expect.element(page.getByRole('progressbar')).toBeVisible()
  goBack()
  await expect.poll(isOffered).toBe(false)
  expect(download.signal?.aborted).toBe(true)
  expect(page.getByRole('alertdialog').elements()).toEqual([])
})

test('the back key ends the verifying too: nothing is installed or kept', async () => {
  let answer = (_: string) => {}
  await offer({ phone: { fileDigest: () => new Promise((resolve) => (answer = resolve)) } })
  await button('立即下载更新').click()
  await expect.element(page.getByText('验证中...')).toBeVisible()
  goBack()
  await expect.element(page.getByText('验证中...')).not.toBeInTheDocument()
  // The answer comes after the verifying was ended, so even a wrong digest may no longer bring up
  // the message.
  answer('other')
  await expect.poll(isOffered).toBe(false)
  expect(damaged.elements()).toEqual([])
  expect(store.get('__localFilePath__')).toBeUndefined()
})

test('a broken download says so and can be repeated, or left to the browser', async () => {
  const missing = page.getByText('安装包下载失败，网络连接中断，请重新下载安装！')
  const link = 'https://example.com/sample/files/ruva.apk'
  await offer({
    phone: { openUrl },
    before({ world, fail }) {
      world.versions.android.download_link = link
      // A tap tries the download twice before it gives up, so the two failing taps use up the 2 *
      // 2 = 4 failures, and the third tap succeeds.
      fail('/ruva.apk', { network: true, times: 4 })
    },
  })
  await button('立即下载更新').click()
  await expect.element(missing).toBeVisible()
  await button('立即跳转更新').click()
  expect(phoneCalls).toContainEqual({ name: 'openUrl', args: [link] })

  await button('立即下载更新').click()
  await expect.element(missing).toBeVisible()
  // Cancelling closes the message but not the offer, whose button is used again right after.
  await button('取消').click()
  await button('立即下载更新').click()
  await expect.element(button('下载完成，立即安装')).toBeVisible()
})

test('a downloaded package is kept when the dealer closes the offer', async () => {
  await offer({ phone: { saveFile: async () => 'saved.apk' } })
  await button('立即下载更新').click()
  await expect.element(button('下载完成，立即安装')).toBeVisible()
  await button('关闭').click()
  // Saving goes on while the offer closes, so the entry is polled for. It pairs the path from
  // `saveFile` with the offered version, by which a later start can tell whether the file still
  // fits.
  await expect
    .poll(() => store.get('__localFilePath__'))
    .toEqual({ version: '4.4.9', savedFilePath: 'saved.apk' })
  expect(isOffered()).toBe(false)
})

test('a kept package is verified again and installed, and marked as such', async () => {
  await offer({
    phone: { fileDigest: async () => '250340cefa88ed8f82f8b46d4fa943ec' },
    // The entry is there before the check runs, so the offer begins at the install and skips the
    // download.
    before: () => store.set('__localFilePath__', saved),
  })
  await button('下载完成，立即安装').click()
  // The entry outlives the install and is only marked. The next start deletes it and its file, as
  // the cases below show.
  await expect.poll(() => store.get('__localFilePath__')?.installed).toBe(true)
  // The digest is computed from the saved file, since it may have changed since the download.
  expect(phoneCalls.find(({ name }) => name === 'fileDigest')?.args).toEqual(['saved.apk'])
})

test.each([
  ['was installed', { ...saved, installed: true }],
  ['has another version', { ...saved, version: '4.4.8' }],
])('a kept package that %s is deleted', async (_, kept) => {
  await offer({ before: () => store.set('__localFilePath__', kept) })
  await expect.element(button('立即下载更新')).toBeVisible()
  expect(store.get('__localFilePath__')).toBeUndefined()
  // The file has to go together with its entry; without the entry nothing would lead to it any
  // more.
  expect(phoneCalls.find(({ name }) => name === 'removeFile')?.args).toEqual(['saved.apk'])
})

test('a kept package that is damaged or cannot be installed is deleted', async () => {
  const before = () => store.set('__localFilePath__', saved)
  await offer({ phone: { fileDigest: async () => 'other' }, before })
  await button('下载完成，立即安装').click()
  await expect.element(damaged).toBeVisible()
  await button('取消').click()
  await expect.element(button('立即下载更新')).toBeVisible()
  expect(store.get('__localFilePath__')).toBeUndefined()

  await offer({
    phone: {
      fileDigest: async () => '250340cefa88ed8f82f8b46d4fa943ec',
      // The phone can report a refusal as a result, without throwing. Its own message is then put
      // after the app's text.
      installPackage: async () => ({ ok: false, code: '1', message: '空间不足' }),
    },
    before,
  })
  await button('下载完成，立即安装').click()
  await expect
    .element(page.getByRole('alertdialog'))
    .toHaveTextContent('更新失败，APK文件不存在，请重新下载空间不足')
  expect(store.get('__localFilePath__')).toBeUndefined()
})

test('what is no Android package is opened in the store', async () => {
  await offer({
    phone: { openUrl: async () => true },
    // The link does not lead to an .apk file, so there is nothing to download and the browser
    // button is offered at once.
    before: ({ world }) => (world.versions.android.download_link = 'https://example.com/store'),
  })
  await button('立即跳转更新').click()
  expect(phoneCalls).toContainEqual({ name: 'openUrl', args: ['https://example.com/store'] })
})

test('a newer patch is installed without asking, but only the right one, and its restart cuts off no order', async () => {
  // Earlier tests have left questions open.
  while (appLayers.top) appLayers.closeTop()
  // `add` puts a layer on the screen and returns the function that takes it away again.
  let endOrder = () => {}
  const patch = (check_code?: string) =>
    openScreen(homePage, undefined, {
      phone: {
        async installPackage() {
          // The layer stands for an order that is open at the moment the install ends. The
          // question about the restart has to wait until it is gone.
          endOrder = appLayers.add({})
          return { ok: true }
        },
        restart() {},
      },
      before({ world }) {
        world.versions.andwgt.update = true
        if (check_code) world.versions.andwgt.check_code = check_code
      },
    })
  await patch()
  await expect.poll(() => called('installPackage')).toBe(1)
  // Polling for something absent would succeed at once, so the question gets 50 ms in which it
  // could wrongly appear.
  await new Promise((done) => setTimeout(done, 50))
  expect(page.getByRole('alertdialog').elements()).toEqual([])
  endOrder()
  await expect.element(page.getByText('更新完成，是否立即重启？')).toBeVisible()
  await button('立即重启').click()
  // The answer restarts the app and does not install the patch again.
  expect([called('installPackage'), called('restart')]).toEqual([1, 1])

  await patch('other')
  // Waits until the digest has been asked for. Before that, a missing install would prove nothing.
  await expect.poll(() => called('fileDigest')).toBe(1)
  await new Promise((done) => setTimeout(done, 50))
  expect(called('installPackage')).toBe(0)
  expect(page.getByRole('alertdialog').elements()).toEqual([])
})
