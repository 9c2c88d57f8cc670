import type { Standin } from '@standin/index'
import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { globalData } from '@/app/globalData'
import { protectedStore, store } from '@/app/storage'
import { openWenque } from '@/app/wenque'
import { previewPictures } from '@/components/previewPictures'
import { phoneCalls } from '@/platform/browserPhone'
import { goBack, openPage, topPage } from '@/platform/pages'
import type { Phone } from '@/platform/phone'
import { settings } from '@/settings'
import { startApp } from '../support/startApp'

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
/**
 * Gives the arguments of the calls in their order, so the result serves for counting as well as
 * for comparing.
 */
const called = (name: string) => phoneCalls.filter((call) => call.name === name).map(({ args }) => args)
const preview = page.getByRole('dialog', { name: '图片预览' })
/**
 * Without `as const`, `ok` would widen to boolean here, because this object has no declared type
 * to hold it to true.
 */
const installs = { installPackage: async () => ({ ok: true }) as const }

test('the sibling app is installed from the stand-in server', async () => {
  // `openUrl` answers false, so the sibling app can not be opened and has to be installed instead.
  await startApp({ phone: { ...installs, openUrl: async () => false } })
  await openWenque()
  expect(called('installPackage')).toHaveLength(1)
})

/** Starts the app and opens the page. In between, `prepare` can change the sample data and the app's global data. */
async function openUserinfo(phone: Partial<Phone> = {}, prepare: (standin: Standin) => unknown = () => {}) {
  const standin = await startApp({
    phone: { ...installs, ...phone },
    before: (standin) => (globalData.dealerUser = standin.world.dealer),
  })
  await prepare(standin)
  await openPage('firstPages/my/userinfo/userinfo')
  return standin
}

test('the personal-information page tells of no update, or offers one and installs it', async () => {
  const standin = await openUserinfo()
  await button(/版本号\s*V 4.4.8/).click()
  await expect.element(page.getByText('您已是最新版本')).toBeVisible()

  // The server reads its sample data anew for a request, so the next tap on the version finds the
  // update without a new start.
  standin.world.versions.android.update = true
  await button(/版本号/).click()
  await expect.element(page.getByText('v 4.4.9')).toBeVisible()
  // A double click sends two clicks, but one install is expected.
  await button('立即更新版本').dblClick()
  await expect.poll(() => called('installPackage')).toHaveLength(1)

  // From here the package itself answers 404, while the version query still works. The card is
  // still open after the install, and its button has to work again.
  standin.fail('/ruva.apk', { status: 404 })
  await button('立即更新版本').click()
  await expect.element(page.getByText('更新失败')).toBeVisible()
  await button('关闭').click()
  await expect.element(page.getByText('v 4.4.9')).not.toBeInTheDocument()
  // The log entry is sent in the background, so it is polled for. `pop` takes the newest one, and
  // `?.` covers the time before there is any.
  await expect
    .poll(() => standin.asked('/operation/log/insert').pop()?.body)
    .toMatchObject({
      clickName: '用户详情',
      pageName: '更新app',
    })
})

test('on an iPhone the update opens the store, and the test account can ask to be cancelled', async () => {
  // `phoneOf` is declared further down. That works because this body runs after the whole module
  // has been evaluated.
  const iPhone = await phoneOf('ios', 'iPhone 13')
  await openUserinfo({ ...iPhone, openUrl: async () => true }, ({ world }) => {
    world.versions.ios.update = true
    // The button for cancelling the account depends on this flag; the sign-out test below, which
    // leaves it alone, expects no such button.
    globalData.isTestAccount = true
  })
  await button(/版本号/).click()
  await button('立即更新版本').click()
  expect(called('openUrl')).toEqual([['https://apps.apple.com/']])
  goBack()
  await button('注销账号').click()
  await button('确定').click()
  await expect.element(page.getByText('请等待管理员审核')).toBeVisible()
})

const phoneOf = async (platform: string, model: string): Promise<Partial<Phone>> => {
  const info = { platform, model, system: '', windowWidth: 390, windowHeight: 844, statusBarHeight: 24 }
  return { systemInfo: async () => info }
}

test('signing out leaves nothing of the dealer', async () => {
  await openUserinfo()
  await protectedStore.set('openid', { value: 'o', time: 1 })
  store.set('userInfo', { avatarUrl: 'a' })
  await expect.element(button('注销账号')).not.toBeInTheDocument()
  await button('退出登录').click()
  await expect.poll(() => topPage.value?.route.path).toBe('pages/login/login')
  expect(topPage.value?.query).toEqual({ isHidePhone: 'true' })
  // The dealer becomes an empty object, not undefined, so its fields can still be read without a
  // null check. The stored values are gone altogether.
  expect([globalData.dealerUser, store.get('userInfo'), await protectedStore.get('openid')]).toEqual([
    {},
    undefined,
    undefined,
  ])
})

test('the app download page copies the link, shows the code large and closes the card of the page below', async () => {
  await startApp({
    phone: { copyText: async () => {} },
    before: ({ world }) => (globalData.dealerUser = world.dealer),
  })
  const handed: unknown[] = []
  // The third argument holds listeners through which the opened page reports to the one below it.
  await openPage('firstPages/my/appupdate/appupdate', {}, { isShowApp: (value) => handed.push(value) })
  await button('或点此复制链接到浏览器下载').click()
  await expect.element(page.getByText('复制成功')).toBeVisible()
  // The server names the package by a path alone. Another browser could not open that, so the
  // copied link must carry the origin too.
  expect(called('copyText')).toEqual([[new URL('/sample/files/ruva.apk', location.href).href]])

  await button('放大二维码').click()
  await expect.element(preview).toBeVisible()
  goBack()
  await expect.element(preview).not.toBeInTheDocument()
  // Going back closed the preview and not the page, so nothing may have been reported yet. Leaving
  // the page then hands over false, once.
  expect(handed).toEqual([])
  await button('返回').click()
  expect(handed).toEqual([false])
})

test('the picture preview begins at the picture tapped, once, and can be opened again', async () => {
  await startApp({ before: ({ world }) => (globalData.dealerUser = world.dealer) })
  const urls = ['a', 'b', 'c'].map((name) => `${settings.imgUrlPrefix}${name}.png`)
  // Both calls start before either preview is open. The first one wins: index 1 shows as "2 / 3",
  // where the second would have shown "3 / 3".
  await Promise.all([previewPictures(urls, 1), previewPictures(urls, 2)])
  await expect.element(page.getByText('2 / 3')).toBeVisible()
  await button('关闭').click()
  await expect.element(preview).not.toBeInTheDocument()
  await previewPictures([urls[0]])
  await expect.element(preview).toBeVisible()
  // A single picture has no counter.
  expect(page.getByText(/\d \/ \d/).elements()).toEqual([])
  goBack()
})
