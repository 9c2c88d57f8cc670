import { sampleWorld } from '@standin/world'
import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { globalData } from '@/app/globalData'
import type { DealerUser } from '@/app/types'
import { noticeHtml } from '@/features/home/noticeHtml'
import { emitPhone, phoneCalls } from '@/platform/browserPhone'
import { openPage, switchTab, topPage } from '@/platform/pages'
import { homePage } from '@/settings/pages'
import { startApp } from '../support/startApp'

const lists = '/product/v1/newgoods/list'
const banners = '/orderAssistant/v1/insert/slideshow'
const button = (name: string | RegExp) => page.getByRole('button', { name })
const factories = sampleWorld().dealer.factoryAndSale!

/** The sample dealer with these factories, and no notice in his way unless one is wanted. */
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
  await expect.element(button(/河北青麦湾/)).toBeVisible()
  expect(standin.asked(lists)).toHaveLength(0)
  await button(/邢台青麦湾/).click()
  await expect.element(page.getByRole('heading', { name: '新品推荐' })).toBeVisible()
  expect(standin.asked(lists)[0].query).toMatchObject({ factoryCode: '10021', saleType: '1', newest: '1' })
  await expect.element(button('选择厂家')).toHaveTextContent('zu')
})

test('choosing the factory of the login shows its goods too', async () => {
  const standin = await start()
  await button(/河北青麦湾/).click()
  await expect.poll(() => standin.asked(lists).length).toBe(1)
})

test('a dealer of one factory sees its goods at once; one without any is told so', async () => {
  const standin = await start(factories.slice(1, 2))
  await expect.poll(() => standin.asked(lists).length).toBe(1)
  expect(button(/请选择厂家/).elements()).toHaveLength(0)

  const { asked } = await start([{ code: '-1', name: '', saleType: '' }])
  await expect.element(page.getByText('您的业务员还未给您分配公司')).toBeVisible()
  expect([lists, '/content/notice', '/msg/getContentNow'].flatMap(asked)).toEqual([])
})

test('a return reloads what may have changed, and nothing else', async () => {
  const { asked } = await start(factories.slice(1, 2))
  await expect.poll(() => asked(banners).length).toBe(1)
  const seen = () => [asked(lists).length, asked(banners).length]

  const comeBack = async (change = () => {}) => {
    await switchTab('pages/user/user')
    change()
    await switchTab(homePage)
  }
  await comeBack()
  await expect.poll(seen).toEqual([1, 2])
  await comeBack(() => (globalData.factory = factories[0]))
  await expect.poll(seen).toEqual([2, 3])
  expect(asked(lists)[1].query.factoryCode).toBe('99999')
  emitPhone('hide')
  emitPhone('show')
  await expect.poll(seen).toEqual([3, 4])
})

test('the entries depend on the factory and on prices', async () => {
  const entries = () =>
    [...document.querySelectorAll('.entries button')].map((entry) => entry.textContent!.trim())
  await start(factories.slice(0, 1))
  await expect.poll(entries).toContain('报计划')
  expect(entries().indexOf('我的收藏')).toBeGreaterThan(7)
  await start(factories.slice(1, 2), { isAbleHtml: false })
  await expect.poll(() => entries()[2]).toBe('我的收藏')
  expect(entries()).not.toContain('报计划')
  await button('库存上报').click()
  await expect.element(page.getByText('当前等级不够，请联系业务员处理')).toBeVisible()
})

test('a notice holds the tabs until it is confirmed', async () => {
  const standin = await start(factories.slice(1, 2), { notice: true })
  const dialog = page.getByRole('dialog', { name: '公告提醒' })
  await expect.element(dialog).toBeVisible()
  expect(document.querySelector('.tab-bar .cover')).not.toBeNull()

  standin.fail('/content/notice/signNotNeed', { code: 1, times: 1 })
  await dialog.getByRole('button', { name: '确认' }).click()
  await expect.element(page.getByText('确认失败')).toBeVisible()
  await dialog.getByRole('button', { name: '确认' }).click()
  await expect.element(dialog).not.toBeInTheDocument()
  await page.getByRole('navigation').getByRole('button', { name: '我的' }).click()
  await expect.poll(() => topPage.value?.route.path).toBe('pages/user/user')
})

test('a notice check that fails leaves the tabs free', async () => {
  const world = sampleWorld()
  await startApp({
    world,
    dealer: { factoryAndSale: factories.slice(1, 2) },
    before: ({ fail }) => fail('/content/notice', { network: true }),
  })
  await expect.element(page.getByRole('heading', { name: '新品推荐' })).toBeVisible()
  expect(document.querySelector('.tab-bar .cover')).toBeNull()
})

test('the tabs count what is unread', async () => {
  const world = sampleWorld()
  Object.assign(world, { notice: undefined, unseenContent: 100, makerMessages: [{ countNum: 0 }] })
  await startApp({ world, dealer: { factoryAndSale: factories.slice(1, 2) } })
  const marks = () =>
    [...document.querySelectorAll('.tab-bar button')].map((tab) => tab.querySelector('.badge, .dot'))
  // Three unread chats of the sample account; a single empty message of the maker counts for nothing.
  await expect.poll(() => marks()[1]?.textContent).toBe('3')
  expect(marks()[2]?.className).toBe('dot')
  expect(globalData.isShowTabMessage).toBe(true)
})

test('a tap on a cart button puts one into the cart, a second one during the flight nothing', async () => {
  const standin = await start(factories.slice(1, 2))
  const cart = button(/^加购物车/).first()
  await cart.click()
  await cart.click()
  expect(standin.asked('/orderAssistant/v1/cart/insert').map(({ body }) => body)).toEqual([
    expect.objectContaining({ customerCode: '0881230300', factoryCode: '10021', goodsNum: 1 }),
  ])
  expect(phoneCalls.filter(({ name }) => name === 'bindPushAlias')[0].args[0]).toBe('13912345678')
  await openPage('pages/user/user')
})

test('the text of a notice is fitted to a phone', () => {
  const html = noticeHtml(
    '&lt;section style="width: 375px; height: 9px;"&gt;a&lt;/section&gt;<img data-src="/a.png"/><img style="width:640px" src="b"/><img style="width:80px;" src="c"/><img style="width:50%" src="d"/>',
  )
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  expect(body.querySelector('section')!.style.width).toBe('100%')
  expect([...body.querySelectorAll('img')].map(({ style }) => style.width)).toEqual([
    '100%',
    '100%',
    '80px',
    '50%',
  ])
  expect(body.querySelector('img')!.getAttribute('src')).toBe('/a.png')
})
