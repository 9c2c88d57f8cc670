/*
 * Mounts the day calendar in a page of a real browser and checks which days it reports. Tests hand
 * `place` a function that builds the props, so reactive data read in it draw the calendar anew.
 * What the calendar tells goes through `hear` into the shared list `heard`, which is compared
 * whole or from a given place on, so that a repeated event fails as much as a wrong one. The clock
 * is set before each test, since the expected days depend on today.
 */
import { page } from 'vitest/browser'
import { createApp, defineComponent, h, reactive, ref, type App } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import type { CalendarChange, CalendarMark } from '@/components/calendarMonth'
import DayCalendar from '@/components/DayCalendar.vue'
import { resetClock } from '@/platform/clock'
import PageHost from '@/platform/PageHost.vue'
import { goBack, installPages, relaunch } from '@/platform/pages'
import '@/styles/app.css'

let app: App | undefined
let heard: string[] = []
const calendar = ref<InstanceType<typeof DayCalendar>>()

beforeEach(() => {
  // Months count from 0 here, so today is 31 January 2027. A last day of the month also shows what
  // paging does when the next month is shorter.
  resetClock(new Date(2027, 0, 31, 9))
  heard = []
})

/** Opens a page with only the calendar. `settings` gives the calendar's props each time that it is drawn. */
async function place(settings: () => InstanceType<typeof DayCalendar>['$props']) {
  // The app of the test before is still mounted, and has to go before its host element is
  // replaced.
  app?.unmount()
  document.body.innerHTML = '<div id="app"></div>'
  // `settings` is called while drawing, so Vue tracks the reactive data that it reads. Called once
  // outside, it would freeze the props.
  const screen = defineComponent(() => () => h(DayCalendar, { ref: calendar, ...settings() }))
  installPages({ routes: [{ path: 'a' }], load: async () => ({ default: screen }) })
  app = createApp(PageHost)
  app.mount('#app')
  await relaunch('a')
}

/**
 * A day without a mark is noted as the date alone, a marked one as date and kind, such as
 * "2027-1-4 1".
 */
const hear = ({ fullDate, mark }: CalendarChange) =>
  heard.push([fullDate, mark.kind].filter(Boolean).join(' '))
const button = (name: string) => page.getByRole('button', { name, exact: true })
const month = () => page.getByRole('heading')

test('a page that keeps the day it hears of, and builds its marks anew, hears of each day once', async () => {
  const data = reactive({ date: '', marks: {} as Record<string, number> })
  await place(() => ({
    isInline: true,
    endDate: '2027-1-31',
    date: data.date,
    selected: Object.entries(data.marks).map(([date, kind]): CalendarMark => ({ date, kind })),
    // The day comes straight back as `date`, and each drawing makes a new `selected` array.
    // Neither may count as a new choice, or days would be heard twice.
    onChange(change) {
      data.date = change.fullDate
      hear(change)
    },
  }))
  await expect.element(button('2027年1月31日')).toHaveAttribute('aria-current', 'date')
  await expect.element(button('2027年2月1日')).toBeDisabled()
  data.marks = { '2027-01-31': 2, '2027-01-04': 1 }
  await button('2027年1月4日').click()
  await button('2027年1月4日').click()
  await button('今天').click()
  await button('下个月').click()
  await expect.element(month()).toHaveTextContent('2027年2月')
  // In order: the day at the opening, the same day once its mark arrives, the 4th once for two
  // taps, today, and the page to February, where the 31st becomes the 28th.
  expect(heard).toEqual(['2027-1-31', '2027-1-31 2', '2027-1-4 1', '2027-1-31 2', '2027-2-28'])
})

test('with a clear button, paging is no choice; nor is today, once the last day is over', async () => {
  const data = reactive({ endDate: '2027-1-30' })
  await place(() => ({
    isInline: true,
    hasClear: true,
    date: '2027-01-05',
    endDate: data.endDate,
    onChange: hear,
    onClear: () => heard.push('clear'),
  }))
  await expect.element(button('今天')).toBeDisabled()
  await button('上个月').click()
  await button('清除').click()
  await expect.element(month()).toHaveTextContent('2026年12月')
  await button('2026年12月31日').click()
  // Paging to December has added no entry, unlike in the test above, where there is no clear
  // button.
  expect(heard).toEqual(['2027-1-5', 'clear', '2026-12-31'])

  data.endDate = '2027-4-30'
  // The later last day brings the calendar back from December to the month of `date`, and that day
  // is told again.
  await expect.element(month()).toHaveTextContent('2027年1月')
  expect(heard.slice(3)).toEqual(['2027-1-5'])
  await expect.element(button('今天')).toBeEnabled()
})

test('the sheet gives a range of days, and the back key closes it', async () => {
  const confirmed: CalendarChange[] = []
  await place(() => ({
    range: true,
    endsThisMonth: true,
    onChange: hear,
    onConfirm: (c) => confirmed.push(c),
  }))
  calendar.value!.open()
  await expect.element(button('下个月')).toBeDisabled()
  await button('2027年1月20日').click()
  await button('2027年1月18日').click()
  await button('确定').click()
  // The second tap lies before the first, yet the range runs from the 18th to the 20th with the
  // day between filled in.
  expect(confirmed).toMatchObject([
    { fullDate: '2027-1-18', range: { data: ['2027-01-18', '2027-01-19', '2027-01-20'] } },
  ])
  // In the sheet a choice is told through the confirm event, not through the change event.
  expect(heard).toEqual([])
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()

  calendar.value!.open()
  await expect.element(page.getByRole('dialog')).toBeVisible()
  goBack()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})
