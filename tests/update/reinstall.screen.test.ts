import { createStandin, type Standin } from '@standin/index'
import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { globalData } from '@/app/globalData'
import { store } from '@/app/storage'
import ReinstallButton from '@/features/signin/ReinstallButton.vue'
import { phoneCalls, scriptPhone } from '@/platform/browserPhone'
import { setTransport } from '@/platform/http'
import { goBack } from '@/platform/pages'
import type { Phone } from '@/platform/phone'
import { settings } from '@/settings'
import { showInPage } from '../support/showInPage'

const button = page.getByRole('button', { name: '重新安装' })
const called = (name: string) => phoneCalls.filter((call) => call.name === name).map(({ args }) => args)
const installs = { installPackage: async () => ({ ok: true }) as const, restart() {} }

async function showReinstall(prepare: (standin: Standin) => unknown = () => {}, phone: Partial<Phone> = {}) {
  const standin = createStandin()
  // The server is new for each call and is prepared before the button appears, so failures set in
  // one test do not reach the next.
  await prepare(standin)
  setTransport((url, init) => standin.answer(new Request(new URL(url, location.href), init)))
  globalData.system = 'android'
  await showInPage(ReinstallButton)
  scriptPhone({ ...installs, ...phone })
  return standin
}

test('the reinstall installs the newest package once, empties the storage and restarts', async () => {
  let finish = () => {}
  // The function given to a Promise runs at once, so `finish` already is the resolver when the
  // phone is scripted.
  const isHeld = new Promise<void>((resolve) => (finish = resolve))
  // White space at the end of the link must not keep the package from loading.
  const standin = await showReinstall(({ world }) => (world.versions.android.download_link += '\n '), {
    fileDigest: async () => {
      await isHeld
      return '250340cefa88ed8f82f8b46d4fa943ec'
    },
  })
  store.set('isAlter', 'yes')
  await button.click()
  await expect.element(page.getByText('已下载 100%')).toBeVisible()
  // The cover has to fill the whole window of 390 by 844, so that nothing below it can be tapped.
  const overlay = document.querySelector('.cover')!.getBoundingClientRect()
  expect([overlay.width, overlay.height]).toEqual([390, 844])
  // True means that the back key was used up; the cover stays. The click after it goes straight to
  // the element, past the cover, and still must not begin a second download.
  expect(goBack()).toBe(true)
  ;(button.element() as HTMLElement).click()
  finish()
  await expect.poll(() => called('restart')).toHaveLength(1)
  expect(standin.asked('/ruva.apk')).toHaveLength(1)
  expect(called('installPackage')).toHaveLength(1)
  expect(store.get('isAlter')).toBeUndefined()
  await expect.element(page.getByText('已下载 100%')).not.toBeInTheDocument()
})

// Two failures of the version query end differently: with no network the reinstall stops, while a
// status of 502 leads on to the built-in package, which here is refused by the phone.
test.each<[string, (standin: Standin) => unknown, Partial<Phone>, string]>([
  [
    'the download fails',
    ({ fail }) => fail('/ruva.apk', { status: 500 }),
    {},
    '您的网络状态不佳,建议您稍后重试',
  ],
  [
    'nothing is reached',
    ({ fail }) => fail('/version/selectVersion', { network: true }),
    {},
    '您的网络状态不佳,建议您稍后重试',
  ],
  [
    'the package is another one',
    () => {},
    { fileDigest: async () => 'other' },
    '安装包格式损坏，请重新下载安装！',
  ],
  [
    'the package that is built in can not be installed',
    ({ fail }) => fail('/version/selectVersion', { status: 502 }),
    { installPackage: () => Promise.reject(new Error('refused')) },
    '安装失败',
  ],
])('the reinstall tells when %s', async (_, prepare, phone, text) => {
  await showReinstall(prepare, phone)
  await button.click()
  await expect.element(page.getByText(text)).toBeVisible()
  expect(called('restart')).toEqual([])
  goBack()
})

test('a server that names no package leaves the built-in one, which needs a digest too', async () => {
  const refuse = ({ fail }: Standin) => fail('/version/selectVersion', { code: 1 })
  await showReinstall(refuse)
  await button.click()
  await expect.poll(() => called('restart')).toHaveLength(1)

  // `settings` is one object shared by all modules, so it is changed in place and put back from
  // this copy at the end.
  const built = { ...settings }
  Object.assign(settings, { packageUrl: 'https://example.com/ruva.apk', packageDigest: '' })
  await showReinstall(refuse, { openUrl: async () => true })
  await button.click()
  // A built-in package that has no digest can not be verified, so its address goes to the browser.
  await expect.poll(() => called('openUrl')).toEqual([['https://example.com/ruva.apk']])
  // The first half of this test did install, so this also relies on `showReinstall` beginning with
  // an empty list of calls.
  expect(called('installPackage')).toEqual([])
  Object.assign(settings, built)
})
