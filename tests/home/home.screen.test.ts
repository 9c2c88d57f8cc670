/*
 * Runs the home page through the life of a dealer: choosing a factory, coming back to the page,
 * notices, marks on the tabs, signing out and filling the cart. `start` opens the app with a
 * chosen set of factories, and the tests then count requests per path, since what is asked for,
 * and how often, is the rule in most of them. The last two tests need no app: they hand markup to
 * `noticeHtml` and read the styles that the browser makes of the result.
 */
import { sampleThreads } from '@standin/makerMessages'
import { sampleWorld } from '@standin/world'
import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { watch } from 'vue'
import { globalData } from '@/app/globalData'
import { signOut } from '@/app/session'
import { protectedStore } from '@/app/storage'
import type { DealerUser } from '@/app/types'
import { noticeHtml } from '@/features/home/noticeHtml'
import { emitPhone, phoneCalls } from '@/platform/browserPhone'
import { relaunch, switchTab, topPage } from '@/platform/pages'
import { tabBar } from '@/platform/tabBar'
import { homePage } from '@/settings/pages'
import { holdAnswer } from '../support/holdAnswer'
import { notice, text } from '../support/openScreen'
import { startApp } from '../support/startApp'

const lists = '/product/v1/newgoods/list'
const banners = '/orderAssistant/v1/insert/slideshow'
const button = (name: string | RegExp) => page.getByRole('button', { name })
const factories = sampleWorld().dealer.factoryAndSale!
const tabs = () => document.querySelector('.tab-bar')!
/**
 * Gives one value per tab: the text of its badge, else the class of its dot, else undefined for a
 * tab without a mark.
 */
const marks = () =>
  [...tabs().querySelectorAll('button')].map(
    (tab) => tab.querySelector('.badge')?.textContent ?? tab.querySelector('.dot')?.className,
  )
const entries = () =>
  [...document.querySelectorAll('.entries button')].map((entry) => entry.textContent!.trim())

/** Starts the app for the sample dealer with these factories. With `notice`, a notice of the maker opens at first. */
function start(
  factoryAndSale = factories,
  { notice = false, ...dealer }: DealerUser & { notice?: boolean } = {},
) {
  const world = sampleWorld()
  if (!notice) world.notice = undefined
  return startApp({ world, dealer: { factoryAndSale, ...dealer } })
}

test('a dealer of several factories chooses one first, and then sees its goods', async () => {
  const standin = await start()
  await expect.element(button(/河北青麦湾面业/)).toBeVisible()
  // The dialog is already open, so a request sent before the choice would have been seen.
  expect(standin.asked(lists)).toHaveLength(0)
  await button(/邢台青麦湾/).click()
  await expect.element(page.getByRole('heading', { name: '新品推荐' })).toBeVisible()
  expect(standin.asked(lists)[0].query).toMatchObject({ factoryCode: '10021', saleType: '1', newest: '1' })
  await expect.element(button('选择厂家 zu')).toBeVisible()

  // The choice outlives a relaunch: the goods are asked for again with 10021 and no dialog opens.
  // Signing out forgets it, and the dealer has to choose once more.
  await relaunch(homePage)
  await expect.poll(() => standin.asked(lists).length).toBe(2)
  expect(page.getByRole('dialog').elements()).toEqual([])
  expect(standin.asked(lists)[1].query.factoryCode).toBe('10021')

  await signOut()
  await relaunch(homePage)
  await expect.element(button(/河北青麦湾面业/)).toBeVisible()
})

test('the room of the banners is kept only while they can still come', async () => {
  const room = () => document.querySelector('.banners')
  await start()
  await expect.element(button(/河北青麦湾面业/)).toBeVisible()
  expect(room()).toBeTruthy()

  // The second start differs by the empty `custFlag`. The room is then gone even before a factory
  // is chosen, instead of staying as a blank area.
  await start(factories, { custFlag: '' })
  await expect.element(button('请选择厂家')).toBeVisible()
  expect(room()).toBeNull()
})

test('choosing the factory of the login shows its goods too; until then the tabs are out of reach', async () => {
  const standin = await start()
  await expect.element(button(/河北青麦湾面业/)).toBeVisible()
  // An inert element takes neither taps nor focus, which keeps the dealer from leaving the page
  // before the choice.
  expect(tabs().matches('[inert]')).toBe(true)
  // 报计划 belongs to the first factory, so the entries already follow it before anything is tapped.
  // Choosing that same factory must load the goods nevertheless.
  await expect.poll(entries).toContain('报计划')
  await button(/河北青麦湾面业/).click()
  await expect.poll(() => standin.asked(lists).length).toBe(1)
  expect(tabs().matches('[inert]')).toBe(false)
})

test('a dealer of one factory sees its goods at once; one without any is told so', async () => {
  const standin = await start(factories.slice(1, 2))
  await expect.poll(() => standin.asked(lists).length).toBe(1)
  expect(button(/请选择厂家/).elements()).toHaveLength(0)

  const { asked } = await start([{ code: '-1', name: '', saleType: '' }])
  await expect.element(page.getByText('您的业务员还未给您分配公司')).toBeVisible()
  // With the code '-1' in place of a factory, none of these three paths is asked. `flatMap` joins
  // the requests of all three, so one empty array speaks for them together.
  expect([lists, '/content/notice', '/msg/getContentNow'].flatMap(asked)).toEqual([])
})

test('a return reloads what may have changed, and nothing else', async () => {
  const { asked } = await start(factories.slice(1, 2))
  await expect.poll(() => asked(banners).length).toBe(1)
  // Goods first, banners second. Polling the pair shows a reload that is lacking as well as one
  // too many.
  const seen = () => [asked(lists).length, asked(banners).length]

  const comeBack = async (change = () => {}) => {
    await switchTab('pages/user/user')
    change()
    await switchTab(homePage)
  }
  await comeBack()
  // A plain return to the tab reloads the banners but not the goods. A changed factory, or the app
  // coming back from the background, reloads both.
  await expect.poll(seen).toEqual([1, 2])
  await comeBack(() => (globalData.factory = factories[0]))
  await expect.poll(seen).toEqual([2, 3])
  expect(asked(lists)[1].query.factoryCode).toBe('99999')
  emitPhone('hide')
  emitPhone('show')
  await expect.poll(seen).toEqual([3, 4])
})

test('goods that got lost at a return come at the next one; those that are there stay', async () => {
  const { asked, fail } = await start(factories.slice(1, 2))
  const heading = page.getByRole('heading', { name: '新品推荐' })
  await expect.element(heading).toBeVisible()
  // Loses the one request that the app's return to the foreground will send. The goods shown
  // before must stay in spite of it.
  fail(lists, { network: true, times: 1 })
  emitPhone('hide')
  emitPhone('show')
  await expect.poll(() => asked(lists).length).toBe(2)
  await expect.element(heading).toBeVisible()
  await switchTab('pages/user/user')
  // A return by tab does not reload goods that are up to date, so the third request comes from the
  // failure before it.
  await switchTab(homePage)
  await expect.poll(() => asked(lists).length).toBe(3)
})

test('the entries depend on the factory and on prices', async () => {
  await start(factories.slice(0, 1))
  await expect.poll(entries).toContain('报计划')
  // For this factory the favourites stand behind at least eight other entries; for the next one
  // they are the third.
  expect(entries().indexOf('我的收藏')).toBeGreaterThan(7)
  await start(factories.slice(1, 2), { isAbleHtml: false })
  await expect.poll(() => entries()[2]).toBe('我的收藏')
  expect(entries()).not.toContain('报计划')
  // The entry is shown even with `isAbleHtml` false, and the tap is answered with a message.
  await button('库存上报').click()
  await expect.element(page.getByText('当前等级不够，请联系业务员处理')).toBeVisible()

  await start(factories.slice(0, 1), { isShowPrice: '0' })
  // Waits until both the entries and the goods are on the page. Before that, the missing price
  // signs would prove nothing.
  await expect.poll(text).toMatch(/我的足迹.*新品推荐/)
  expect(text()).not.toMatch(/[¥￥]/)
  // This is the factory that had 报计划 above, so it is the hidden prices that take the entry away.
  expect(entries()).not.toContain('报计划')
})

test('a notice holds the tabs until one of its buttons is tapped, whatever comes of it', async () => {
  const standin = await start(factories.slice(1, 2), { notice: true })
  const dialog = page.getByRole('dialog', { name: '公告提醒' })
  await expect.element(dialog).toBeVisible()
  expect(tabs().matches('[inert]')).toBe(true)

  // The confirmation gets lost, yet the dialog closes and the tabs work again. The notice stays
  // unconfirmed on the server and opens anew at the next return.
  standin.fail('/content/notice/signNotNeed', { network: true, times: 1 })
  await dialog.getByRole('button', { name: '确认' }).click()
  await expect.element(page.getByText('确认失败')).toBeVisible()
  await expect.element(dialog).not.toBeInTheDocument()
  await page.getByRole('navigation').getByRole('button', { name: '我的' }).click()
  await expect.poll(() => topPage.value?.route.path).toBe('pages/user/user')

  await switchTab(homePage)
  await dialog.getByRole('button', { name: '确认' }).click()
  await expect.element(page.getByText('确认成功')).toBeVisible()
  await switchTab('pages/user/user')
  await switchTab(homePage)
  // One request at the start and one for each of the two returns. Waiting for the third makes sure
  // that the missing dialog is the result of an answer.
  await expect.poll(() => standin.asked('/content/notice').length).toBe(3)
  expect(dialog.elements()).toEqual([])
})

test('the tabs count what is unread', async () => {
  const world = sampleWorld()
  Object.assign(world, { notice: undefined, unseenContent: 100, threads: sampleThreads().slice(2, 3) })
  await startApp({ world, dealer: { factoryAndSale: factories.slice(1, 2) } })
  // The dealer has three unread chat messages. The maker's messages come from a single sender, and all are read.
  await expect.poll(marks).toEqual([undefined, '3', 'dot', undefined, undefined])
  expect(globalData.hasSalesmanChat).toBe(true)
})

test('nothing that was asked for one dealer is written for the next', async () => {
  // These three answers would set the tricycle flag, the marks on the tabs and a stored entry,
  // which are looked at in this order of kinds below.
  const late = ['/certificate/judgeSanLunCar', '/content/nonLookCount', '/salesman/getSalesmanInformation']
  let held: (() => Promise<void>)[] = []
  const { asked } = await startApp({
    adjust: (world) => Object.assign(world, { notice: undefined, hasTricycle: true }),
    // The holds are placed through `before`, because the app sends these requests while it starts.
    before: (standin) => (held = late.map((path) => holdAnswer(standin, path))),
  })
  // All three must be under way before the dealer signs out. Otherwise there would be no late
  // answer to drop.
  await expect.poll(() => late.every((path) => asked(path).length)).toBe(true)
  await signOut()
  // Each answer is let through and awaited in turn, so the check below runs after all of them have
  // arrived.
  for (const arrive of held) await arrive()
  expect([
    globalData.fetchesByTricycle,
    tabBar.marks.filter(Boolean),
    await protectedStore.get('jjimInfo'),
  ]).toEqual([false, [], undefined])
  await relaunch(homePage)
  // The same world now sets the flag. So it was the signing out that kept it false before, not an
  // answer without a tricycle.
  await expect.poll(() => globalData.fetchesByTricycle).toBe(true)
})

test('a tap on a cart button puts one into the cart, the second one of a double tap nothing', async () => {
  const standin = await start(factories.slice(1, 2))
  const insert = '/orderAssistant/v1/cart/insert'
  const cart = button(/^加购物车/)
  const mark = page.getByText('+1')
  const quantities = () => standin.world.cart.map(({ goodsNum }) => goodsNum)
  standin.fail(insert, { network: true, times: 1 })
  await cart.nth(2).click()
  // A lost connection leaves open whether the server has added the goods, so the notice says
  // "perhaps" and no "+1" flies.
  await expect.poll(notice).toBe('请求超时，可能已加入购物车')
  expect(mark.elements()).toEqual([])

  const [first, second, third] = cart.elements() as HTMLElement[]
  // After the notice, the second button is tapped once more, as in a slow double tap. This tap must add nothing.
  const marks: number[] = []
  const stop = watch(notice, (told) => {
    // The notice of the failure above, or a cleared one, must not end the watch. It stops at the
    // first success.
    if (told !== '已加入购物车') return
    stop()
    // Runs after Vue has had its turn to render, so the "+1" can be counted before the late tap is
    // made.
    setTimeout(() => {
      marks.push(mark.elements().length)
      second.click()
    })
  })
  // Three taps in one turn: the repeated one on the first button is dropped, while the one on
  // another button counts.
  for (const one of [first, first, second]) one.click()
  await expect.poll(() => marks).toEqual([1])
  third.click()
  // One of each goods item: the lost attempt, the repeated tap and the late tap have added
  // nothing.
  await expect.poll(quantities).toEqual([1, 1, 1])
  expect(standin.asked(insert).pop()?.body).toMatchObject({
    customerCode: '0881230300',
    factoryCode: '10021',
    goodsNum: 1,
  })
  expect(phoneCalls.filter(({ name }) => name === 'bindPushAlias')[0].args[0]).toBe('13912345678')
})

test('the text of a notice is fitted to a phone', () => {
  // Covers markup that arrives as entities, images with `data-src` in place of `src`, and double
  // quotes around a font name inside a style that is itself in double quotes. Such a quote would
  // end the attribute early, and whatever follows it would be lost.
  const html = noticeHtml(
    '&lt;section style="width: 375px; min-width: 700px; height: 9px;"&gt;a&lt;/section&gt;<img data-src="/a.png"/><img style="width:640px" src="b"/><img style="width:80px;" src="c"/><img style="width:50%" src="d"/><img style="max-width:100%;width:1.5em" src="e"/><p style="color: white; font-family: "Microsoft YaHei"; background-color: red">b</p><video style="font-family: "SimSun"; height: 9px" controls src="/f.mp4"></video>',
  )
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  const { width, minWidth } = body.querySelector('section')!.style
  // The 375 pixels become the full width, and the least width of 700 goes, since it would push the
  // text beyond the screen.
  expect([width, minWidth]).toEqual(['100%', ''])
  // An image without a width, or with 640 pixels, gets the full width. The small one of 80 pixels
  // stays, as do widths in percent or em.
  expect([...body.querySelectorAll('img')].map(({ style }) => style.width)).toEqual([
    '100%',
    '100%',
    '80px',
    '50%',
    '1.5em',
  ])
  // The colour stands behind the quoted font name, so it survives only if the inner quotes did not
  // end the style. `controls` and `src` of the video are checked for the same reason.
  expect(body.querySelector('p')!.style.backgroundColor).toBe('red')
  const video = body.querySelector('video')!
  expect([video.style.height, video.controls, video.getAttribute('src')]).toEqual(['9px', true, '/f.mp4'])
  expect(body.querySelector('img')!.getAttribute('src')).toBe('/a.png')
})

// A negative margin would move the first column out to the left of the scrolling box, where no
// scrolling reaches. `auto` does no such harm and is kept.
test.each([
  ['-5.4pt', ''],
  ['auto', 'auto'],
])('a wide price list scrolls by itself, with prices and names whole (margin-left: %s)', (given, kept) => {
  const html = noticeHtml(
    `<table style="margin-left:${given};table-layout:fixed;word-break:break-all"><tr><td>13680.00</td></tr></table>`,
  )
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  const { marginLeft, tableLayout, wordBreak } = body.querySelector('table')!.style
  // Without the fixed layout and the breaking inside words, the columns grow to fit 13680.00 in
  // one piece.
  expect([marginLeft, tableLayout, wordBreak]).toEqual([kept, '', ''])
  // The scrolling belongs to an element around the table, so a wide table moves within it and not
  // with the whole page.
  expect(body.querySelector('table')!.parentElement!.style.overflowX).toBe('auto')
})
