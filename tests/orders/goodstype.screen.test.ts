/*
 * Checks the goods chooser that opens over the form of a pending order: what a tap adds to the
 * order, and what is asked of the server during a search. openChooser brings the app into that
 * state and returns queries, which lists the goods requests made since then. formLines reads the
 * result from the form's own text after the chooser has been closed.
 */
import { sampleWorld, type World } from '@standin/world'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { globalData } from '@/app/globalData'
import { moveClock } from '@/platform/clock'
import type { Phone } from '@/platform/phone'
import { openPage } from '@/platform/pages'
import { screen, startApp } from '../support/startApp'

const listPath = '/product/v1/newgoods/list'

/**
 * Takes the last match, since pages that lie over each other may have buttons with the same name.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true }).last()
const add = (name: string) => button(`加购物车 ${name}`)
const text = () => screen().element().textContent!
/** Moves the clock on until the "+1" of the last tap has gone. */
const markGone = () => moveClock(1000)

/** Opens the goods chooser over the form of a pending order, which has two pallets of 青麦湾特一粉 and three other lines. */
async function openChooser({ world = sampleWorld(), phone }: { world?: World; phone?: Partial<Phone> } = {}) {
  world.notice = undefined
  const factoryAndSale = world.dealer.factoryAndSale!.slice(0, 1)
  const standin = await startApp({ world, dealer: { factoryAndSale }, phone })
  await expect.poll(() => globalData.factory?.code).toBe('99999')
  // The start of the app asks for goods too. That request must be over before the list of requests
  // is emptied, or it would be counted among those of the chooser.
  await expect.poll(() => standin.asked(listPath)).toHaveLength(1)
  standin.requests.length = 0
  const order = { id: '100005', factorycode: '99999', factoryname: '河北青麦湾面业' }
  await openPage('secondPages/order/editorderlocal/editorderlocal', order)
  await expect.element(page.getByText('青麦湾特一粉').last()).toBeVisible()
  // The chooser must show the goods of the order's factory, not those of the current one.
  globalData.factory = { code: '10021', name: '', saleType: 1 }
  await button('添加商品').click()
  await expect.element(add('青麦湾特一粉')).toBeVisible()
  return { standin, queries: () => standin.asked(listPath).map(({ query }) => query) }
}

/** What the form shows of each line: name, count with its unit, kilograms and yuan. */
const formLines = () =>
  [...screen().element().querySelectorAll('article')].map((line) => {
    const count = line.querySelector('input')!
    // The page shows the money before the weight, while the returned row has the weight first. A
    // line without both makes this throw.
    const [, money, weight] = /金额:￥([\d.]+).*重量:([\d.]+)公斤/.exec(line.textContent!)!
    const unit = count.nextElementSibling!.textContent
    return [line.querySelector('h3')!.textContent, `${count.value}${unit}`, weight, money]
  })

test('each tap puts one more into the order: pallets or units, onto their line or as a new one', async () => {
  const { standin } = await openChooser()
  // Only the first of these taps counts, since its "+1" is still flying at the others.
  const first = add('青麦湾特一粉').element() as HTMLElement
  // Native clicks in one go, without the waiting that a locator does, so all five fall within one
  // flight of the "+1" and the count goes from 2 pallets to 3.
  for (let tap = 0; tap < 5; tap++) first.click()
  markGone()
  await add('青麦湾馒头专用粉').click()
  markGone()
  await button('挂面').click()
  // The first tap creates a line with one box, the second raises it to two: 24 kilograms and
  // 131.04.
  for (let tap = 0; tap < 2; tap++) {
    await add('青麦湾龙须挂面').click()
    markGone()
  }
  await button('完成').click()

  await expect.poll(formLines).toEqual([
    ['青麦湾特一粉', '3托', '3000.00', '9840.00'],
    ['青麦湾雪花粉', '20袋', '500.00', '1810.00'],
    ['青麦湾原味挂面 宽面', '30箱', '300.00', '1560.00'],
    ['青麦湾面包预拌粉', '6箱', '60.00', '576.00'],
    ['青麦湾馒头专用粉', '1托', '1000.00', '3380.00'],
    ['青麦湾龙须挂面', '2箱', '24.00', '131.04'],
  ])
  expect(text()).toMatch(/总金额\s*¥\s*17297\.04/)
  // The goods went into the order and left the shopping cart as it was.
  expect(standin.world.cart).toEqual(sampleWorld().cart)
})

test('a search goes through every class on all its pages, a class keeps the keyword', async () => {
  const { queries } = await openChooser({ phone: { scanCode: async () => '挂面' } })
  const box = page.getByPlaceholder('商品名称/条形码')
  await box.fill('青麦湾')
  await expect.poll(() => queries().length).toBe(2)
  const area = screen().element().querySelector('.page-scroll .scroll-area')!
  // Scrolls to the bottom again at every poll, so each newly loaded page leads to the next until
  // the end mark appears.
  await expect.poll(() => ((area.scrollTop = area.scrollHeight), text())).toContain('---- 已无更多商品 ----')
  // The first query is the chooser's opening list and does not belong to the search.
  const pages = queries().slice(1)
  expect(pages[0]).toMatchObject({ keyword: '青麦湾', factoryCode: '99999' })
  expect(pages[0]).not.toHaveProperty('pkMarbasclassCode')
  // The requests differ in pageNo alone, which counts up from 1 without a gap or a repeat.
  expect(pages).toEqual(pages.map((_, index) => ({ ...pages[0], pageNo: String(index + 1) })))
  expect(pages.length).toBeGreaterThan(2)

  await button('扫一扫').click()
  await expect.element(box).toHaveValue('挂面')
  await expect.element(add('青麦湾龙须挂面')).toBeVisible()
  await button('面片').click()
  await expect.element(page.getByText('暂无内容')).toBeVisible()
  // The class is added to the scanned keyword, and the paging starts again at 1.
  expect(queries().pop()).toMatchObject({ keyword: '挂面', pkMarbasclassCode: '0203', pageNo: '1' })
})
