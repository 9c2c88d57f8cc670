import { queries } from '@standin/queries'
import { expect, test, vi } from 'vitest'
import { globalData } from '@/app/globalData'
import { isRecord } from '@/app/records'
import { moveClock } from '@/platform/clock'
import { feedback, resetFeedback } from '@/platform/feedback'
import { setTransport } from '@/platform/http'
import { openPage, relaunch, switchTab } from '@/platform/pages'
import { homePage, pageTable } from '@/settings/pages'
import { screen, startApp } from './support/startApp'

// Opens each page while the servers fail or send useless answers. The page must still tell the dealer something and let
// him go on. `standin/queries.ts` has the queries with which the pages open.

type Ask = () => Promise<Response>

/** Changes the payload of the right answer. The code and the message stay. */
const withPayload = (change: (payload: unknown) => unknown) => async (ask: Ask) => {
  const { code, msg, message, ...payload } = await (await ask()).json()
  const changed = Object.entries(payload).map(([name, value]) => [name, change(value)])
  return Response.json({ code, msg, message, ...Object.fromEntries(changed) })
}

const mapMembers = (record: object, change: (member: unknown) => unknown) =>
  Object.fromEntries(Object.entries(record).map(([name, member]) => [name, change(member)]))

function withoutRecords(value: unknown): unknown {
  if (Array.isArray(value)) return [null, 7, '7']
  return isRecord(value) ? mapMembers(value, withoutRecords) : 7
}

const emptied = (record: object): unknown =>
  mapMembers(record, (member) => {
    if (Array.isArray(member)) return withoutValues(member)
    return isRecord(member) ? emptied(member) : null
  })

/** Keeps lists with their records, but takes away the values in the records. */
function withoutValues(value: unknown): unknown {
  if (Array.isArray(value)) return value.map((one) => (isRecord(one) ? emptied(one) : one))
  return isRecord(value) ? mapMembers(value, withoutValues) : value
}

const answers: Record<string, (ask: Ask) => Promise<Response>> = {
  'no connection': () => Promise.reject(new TypeError('Failed to fetch')),
  'status 500': async () => new Response('', { status: 500 }),
  'a refusal': async () => Response.json({ code: 1, msg: '系统繁忙' }),
  nothing: withPayload(() => undefined),
  'a number': withPayload(() => 7),
  'lists without records': withPayload(withoutRecords),
  'records without values': withPayload(withoutValues),
}

const errors: string[] = []
addEventListener('error', ({ error }) => errors.push(String(error)))
addEventListener('unhandledrejection', ({ reason }) => errors.push(String(reason)))
vi.spyOn(console, 'error').mockImplementation((...texts) => {
  // The two listeners above have noted these events already.
  if (!(texts[0] instanceof Event)) errors.push(texts.join(' '))
})
vi.spyOn(console, 'warn').mockImplementation((text) => {
  if (text.startsWith('The stand-in server')) errors.push(text)
})

let waiting = 0

/** Waits until every answer has come and the page asks for nothing more. */
async function settled() {
  for (let quiet = 0; quiet < 4; quiet = waiting ? 0 : quiet + 1) {
    await new Promise((done) => setTimeout(done))
  }
}

/** Whether an element is a skeleton, the grey shape of what is still loading. Only the name of its component tells. */
const isSkeleton = (element: Element & { __vueParentComponent?: { type: { __name?: string } } }) =>
  /Skeleton$/.test(element.__vueParentComponent?.type.__name ?? '')

function isWithinReach(button: HTMLButtonElement) {
  const { left, top, width, height } = button.getBoundingClientRect()
  return !button.disabled && button.contains(document.elementFromPoint(left + width / 2, top + height / 2))
}

/** Whether the fields of a card don't line up, since a label is longer than the card allows for. */
function isRagged(card: Element) {
  const fields = [...card.querySelectorAll('.has-field .field')]
  const lefts = fields.map((field) => field.getBoundingClientRect().left)
  return Math.max(...lefts) - Math.min(...lefts) > 2
}

function faults() {
  const page = screen().element()
  const contents = page.cloneNode(true) as Element
  contents.querySelectorAll('header, nav, [aria-hidden]').forEach((bar) => bar.remove())
  const isBlank = !contents.textContent!.trim() && !contents.querySelector('img, input, canvas, iframe')
  const isLoading =
    feedback.masks.length > 0 ||
    feedback.notices.some(({ kind }) => kind === 'loading') ||
    // The loading sign of a video doesn't count: while the browser is busy with another test, videos load late.
    page.querySelector('[aria-busy=true], .spinner:not(.video-player > *)') ||
    // Skeletons under a dialog don't count: the page may wait for what the dealer does there.
    (!page.querySelector('[role=dialog]') && [...page.querySelectorAll('[aria-hidden]')].some(isSkeleton)) ||
    // 玩命加载中 doesn't count: it stands under each list that has more rows.
    /加载ing|(?<!玩命)加载中/.test(page.textContent!)
  const hasWayOut = [...document.querySelectorAll('button')].some(isWithinReach)
  const labels = [...page.querySelectorAll('[aria-label]')].map((element) => element.ariaLabel)
  const [printed] = /.{0,20}(null|undefined|NaN).{0,20}/.exec([page.textContent, ...labels].join(' ')) ?? []
  return [
    ...errors,
    ...(printed ? [`prints ${printed}`] : []),
    ...(isBlank ? ['a blank page'] : []),
    ...(isLoading ? ['endless loading'] : []),
    ...(hasWayOut ? [] : ['no way out']),
    ...([...page.querySelectorAll('.panel')].some(isRagged) ? ['fields that begin anywhere'] : []),
  ]
}

test.each(pageTable.routes.map(({ path, isTab }) => [path, isTab]))('%s', async (path, isTab) => {
  const standin = await startApp({
    adjust(world) {
      world.notice = undefined
      world.dealer.factoryAndSale!.splice(1)
    },
  })
  await expect.poll(() => globalData.factory, { interval: 5 }).toBeTruthy()

  for (const [name, answer] of Object.entries(answers)) {
    const useAnswer = (change: typeof answer) =>
      setTransport((url, init) => {
        waiting++
        const ask = () => standin.answer(new Request(new URL(url, location.href), init))
        return change(ask).finally(() => waiting--)
      })
    errors.length = 0
    useAnswer(answer)
    await (isTab ? relaunch : openPage)(path, queries[path])
    await settled()
    // After three seconds all notices have ended, and pages that close after a notice have closed.
    moveClock(3000)
    await settled()
    // Some parts of a page load late. So a fault counts only if it stays.
    await vi
      .waitUntil(() => errors.length || !faults().length, { timeout: 10_000, interval: 20 })
      .catch(() => {})
    expect.soft(faults(), `${path}, answered with ${name}`).toEqual([])

    useAnswer((ask) => ask())
    resetFeedback()
    await switchTab(homePage)
  }
})
