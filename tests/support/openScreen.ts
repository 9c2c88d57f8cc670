import { expect } from 'vitest'
import { page, type Locator } from 'vitest/browser'
import { globalData } from '@/app/globalData'
import { feedback } from '@/platform/feedback'
import { openPage, openPages, type PageQuery } from '@/platform/pages'
import { screen, startApp, type Start } from './startApp'

interface Options extends Start {
  /** The code of the dealer's only factory. */
  factory?: string
}

/** Starts the app for a dealer with one factory and without the maker's notice, and opens a page. */
export async function openScreen(path: string, query: PageQuery = {}, options: Options = {}) {
  const { factory = '10021', adjust, ...start } = options
  const standin = await startApp({
    ...start,
    adjust(world) {
      world.notice = undefined
      world.dealer.factoryAndSale = world.dealer.factoryAndSale!.filter(({ code }) => code === factory)
      adjust?.(world)
    },
  })
  await expect.poll(() => String(globalData.factory?.code)).toBe(factory)
  await openPage(path, query)
  return standin
}

type Place = Pick<Locator, 'getByRole' | 'getByText'>

export const button = (name: string | RegExp, place: Place = page) =>
  place.getByRole('button', { name, exact: typeof name === 'string' })

/** The button that shows where something couldn't be loaded. */
export const retryButton = () => button('加载失败，点此重试')
export const retry = () => retryButton().click()

/**
 * Taps the first button of this name in an element. It doesn't make a locator of the element, since this would look for
 * the element's text, which may change.
 */
export const tapIn = (element: () => Element, name: string | RegExp = '') =>
  expect
    .poll(() => {
      const buttons = [...element().querySelectorAll('button')]
      const found = buttons.find((one) => (one.ariaLabel ?? one.textContent!.trim()).match(name))
      found?.click()
      return found
    })
    .toBeTruthy()

/** The text of the page that the dealer sees, without white space. */
export const text = () => screen().element().textContent!.replace(/\s+/g, '')
/** The notice that the dealer sees, and the question that he is asked. */
export const notice = () => feedback.notice?.text
export const question = () => feedback.questions[feedback.questions.length - 1]?.content
/** The paths of the open pages, without the tabs. The topmost is the last. */
export const stack = () => openPages.value.filter(({ route }) => !route.isTab).map(({ route }) => route.path)

/** Opens the picker of a row and chooses an entry: by default the one where the wheel stands, or the first row. */
export async function pick(row: string, entry?: string) {
  await button(new RegExp(`^${row}`)).click()
  const sheet = page.getByRole('dialog')
  const isWheel = () => button(/^(确定|完成)$/, sheet).elements().length > 0
  // The entries may still be loading.
  await expect.poll(() => isWheel() || sheet.getByRole('listitem').elements().length > 0).toBe(true)
  if (isWheel()) {
    if (entry) await sheet.getByText(entry, { exact: true }).click()
    await button(/^(确定|完成)$/, sheet).click()
  } else {
    const entries = sheet.getByRole('listitem').getByRole('button')
    await (entry ? entries.filter({ hasText: entry }).first() : entries.first()).click()
  }
  await expect.element(sheet).not.toBeInTheDocument()
}
