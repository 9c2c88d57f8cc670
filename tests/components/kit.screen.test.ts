/*
 * Tries the small shared components in a page: dialogs, overlays, carousel, cards, rows of
 * choices, day and label rows, and also the change notices and faults that pages use. Most tests
 * draw one component with `showInPage`, hold its state in a `ref` or a list of heard events, and
 * act on it as a user would. Several compare positions on the screen, which needs a browser that
 * really lays out the page. Notices, questions and the tab bar are shared between tests and have
 * to be put back.
 */
import { SwipeItem } from 'vant'
import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { defineComponent, h, ref } from 'vue'
import { noteChange, onChanged } from '@/app/changes'
import { useFaults } from '@/app/faults'
import Carousel from '@/components/Carousel.vue'
import ChoiceRow from '@/components/ChoiceRow.vue'
import DayRow from '@/components/DayRow.vue'
import LabelRow from '@/components/LabelRow.vue'
import PageOverlay from '@/components/PageOverlay.vue'
import RecordCard from '@/components/RecordCard.vue'
import SheetDialog from '@/components/SheetDialog.vue'
import { ask, feedback, resetFeedback, toast } from '@/platform/feedback'
import { closePage, goBack, openPage } from '@/platform/pages'
import { tabBar } from '@/platform/tabBar'
import { showInPage } from '../support/showInPage'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const row = (name: string) => document.querySelector<HTMLElement>(`[data-row="${name}"]`)!

beforeEach(resetFeedback)

test('a dialog takes the focus, closes on Escape, and nothing under it can be reached, the tabs neither', async () => {
  // The tab bar lies outside of the page, so it needs a tab of its own to show that the dialog
  // blocks it too. The list is shared, and is emptied at the end of the test.
  tabBar.items = [{ path: 'page', label: '首页', icon: '', selectedIcon: '' }]
  const isOpen = ref(false)
  const dialog = page.getByRole('dialog', { name: '提示' })
  await showInPage(
    () => [
      h('button', { onClick: () => (isOpen.value = true) }, '打开'),
      h(SheetDialog, { isOpen: isOpen.value, title: '提示', onClose: () => (isOpen.value = false) }),
    ],
    { isTab: true },
  )
  // `inert` on an element takes all that is inside it out of reach, so it is enough to look for it
  // among the ancestors.
  const reachable = () => ['打开', '首页'].filter((name) => !button(name).element().closest('[inert]'))
  await button('打开').click()
  await expect.element(dialog).toHaveFocus()
  expect(reachable()).toEqual([])
  const veil = dialog.element().parentElement!.getBoundingClientRect()
  // The layer around the dialog reaches the foot of the window, and so lies over the tab bar as
  // well.
  expect(veil.bottom).toBe(innerHeight)

  await userEvent.keyboard('{Escape}')
  await expect.element(dialog).not.toBeInTheDocument()
  // The focus goes back to the button that opened the dialog, so that someone at a keyboard does
  // not lose the place.
  await expect.element(button('打开')).toHaveFocus()
  expect(reachable()).toEqual(['打开', '首页'])
  tabBar.items = []
})

test('a layer over the page goes with its arrow or the back key, and the page stays', async () => {
  const isOpen = ref(true)
  await showInPage(() => [
    h('p', '订单'),
    h(
      PageOverlay,
      { title: '说明', isOpen: isOpen.value, 'onUpdate:isOpen': (open: boolean) => (isOpen.value = open) },
      { default: () => '很长的说明', buttons: () => h('button', '知道了') },
    ),
  ])
  const overlay = page.getByRole('dialog', { name: '说明' })
  // The button's lower edge lies in the last 60 pixels of the window: the buttons stay at the foot
  // even when the text is short.
  expect(button('知道了').element().getBoundingClientRect().bottom).toBeGreaterThan(innerHeight - 60)
  await button('返回').click()
  await expect.element(overlay).not.toBeInTheDocument()
  isOpen.value = true
  await expect.element(overlay).toBeVisible()
  goBack()
  await expect.element(overlay).not.toBeInTheDocument()
  await expect.element(page.getByText('订单')).toBeVisible()
})

test('what gets the focus in a carousel has its page swiped in', async () => {
  const pages = ['下单', '对账'].map((name) => h(SwipeItem, () => h('button', name)))
  await showInPage(() => h(Carousel, null, () => pages))
  const carousel = document.querySelector('.van-swipe')!
  const second = button('对账').element() as HTMLElement
  second.focus()
  await expect.poll(() => second.getBoundingClientRect().left).toBe(0)
  // A browser scrolls a focused element into view by itself. That would shift the carousel's
  // content beside its own swiping, so the scroll position has to remain 0.
  expect(carousel.scrollLeft).toBe(0)
})

test('a record card shows what is known, and its buttons do not open it', async () => {
  const heard: string[] = []
  await showInPage(() =>
    h(
      RecordCard,
      {
        title: 'DD001',
        opens: true,
        facts: [
          { label: '重量：', value: 0 },
          { label: '备注：', value: '' },
          { label: '车号：', value: undefined },
          { label: '电话：', value: '139', button: { text: '复制', tap: () => heard.push('copy') } },
        ],
        onOpen: () => heard.push('open'),
      },
      { buttons: () => h('button', { onClick: () => heard.push('pay') }, '付款') },
    ),
  )
  // A weight of 0 and an empty remark are known values and keep their rows. The undefined car
  // number gets no row.
  expect([...document.querySelectorAll('dl > div')].map((fact) => fact.textContent)).toEqual([
    '重量：0',
    '备注：',
    '电话：139复制',
  ])
  for (const name of ['复制', '付款', 'DD001']) await button(name).click()
  // If a tap on a button also reached the card, an "open" would follow "copy" and "pay".
  expect(heard).toEqual(['copy', 'pay', 'open'])
})

test('the values of a record begin under one another, whichever label is the widest', async () => {
  // The first label has fewer letters but is the wider one in a proportional font, so a column
  // sized by the number of letters would not line up.
  const facts = ['WWWW:', 'iiiiiii:'].map((label) => ({ label, value: 1 }))
  await showInPage(() => h(RecordCard, { facts }))
  const [first, second] = [...document.querySelectorAll('dd')].map(
    (value) => value.getBoundingClientRect().left,
  )
  expect(first).toBe(second)
})

test('a row of choices tells of every tap, and brings a choice made elsewhere into view', async () => {
  const chosen = ref(2024)
  const heard: unknown[] = []
  await showInPage(() =>
    h(ChoiceRow as never, {
      items: Array.from({ length: 12 }, (_, year) => ({ value: 2024 + year, text: `${2024 + year}年` })),
      modelValue: chosen.value,
      'onUpdate:modelValue': (year: number) => heard.push(year),
      onTap: (year: number) => heard.push(`tap ${year}`),
    }),
  )
  await button('2024年').click()
  await button('2025年').click()
  // The chosen year gives a tap and no update, another year gives both, the tap first. The updates
  // are noted but not written back, so `chosen` is still 2024.
  expect(heard).toEqual(['tap 2024', 'tap 2025', 2025])
  // The last of the twelve years, 2024 + 11, is set from outside, with no tap that could have
  // scrolled the row.
  chosen.value = 2035
  await expect
    .poll(() => button('2035年').element().getBoundingClientRect().right)
    .toBeLessThanOrEqual(innerWidth)
})

test('a day out of bounds that paging led to is refused', async () => {
  const day = ref('2027-01-31')
  await showInPage(() =>
    h(DayRow, {
      label: '到货日期',
      least: '2027-01-20',
      most: '2027-02-10',
      modelValue: day.value,
      'onUpdate:modelValue': (value: string) => (day.value = value),
    }),
  )
  await page.getByRole('button', { name: /^到货日期/ }).click()
  await button('下个月').click()
  await button('确定').click()
  // A month after 31 January lies beyond the last allowed day, 10 February. The confirmation gives
  // a notice, leaves the day as it was and keeps the sheet open for another choice.
  expect([feedback.notice?.text, day.value]).toEqual(['请选择可选范围内的日期', '2027-01-31'])
  await button('2027年2月9日').click()
  await button('确定').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(day.value).toBe('2027-02-09')
})

test('a change is read anew by the page on top at once, and by others once when they show', async () => {
  const heard: string[] = []
  const names = ['below', 'above']
  const orders = defineComponent(() => {
    // The same component serves both pages. The page that is set up first takes "below", the one
    // opened over it "above".
    const name = names.shift()!
    onChanged('orders', () => heard.push(name))
    return () => h('p', name)
  })
  await showInPage(orders)
  await openPage('page')
  noteChange('orders')
  noteChange('orders')
  noteChange('plans')
  // The upper page hears both changes of the orders as they happen and nothing of the plans. The
  // lower one stays silent while it is covered.
  expect(heard).toEqual(['above', 'above'])
  closePage()
  // On showing again, the lower page hears once, although it has missed two changes.
  expect(heard.splice(0)).toEqual(['above', 'above', 'below'])
  noteChange('orders')
  // The closed page no longer listens.
  expect(heard).toEqual(['below'])
})

test('a fault brings its row into view, marked until the dealer sees to it', async () => {
  const form = defineComponent(() => {
    const { tellFault } = useFaults()
    return () => [
      h('button', { onClick: () => tellFault({ text: '请选择车号', row: '车号' }) }, '提交'),
      h('div', { style: 'height: 2000px' }),
      h(LabelRow, { label: '车号', opens: true }),
    ]
  })
  await showInPage(form)
  await button('提交').click()
  expect(feedback.notice?.text).toBe('请选择车号')
  expect(row('车号').dataset).toHaveProperty('faulty')
  expect(row('车号').getBoundingClientRect().bottom).toBeLessThan(innerHeight)
  // Any handling of the row is enough here to remove the mark: a click does it, without a car
  // number being chosen.
  row('车号').click()
  expect(row('车号').dataset).not.toHaveProperty('faulty')
})

test('a toast that is still up covers no word of a question', async () => {
  await showInPage(() => h('p', '订单'))
  toast('请输入正确车牌号码')
  // Nobody answers this question, so waiting for its promise would hang the test.
  void ask({ title: '温馨提示', content: '没有维护车辆档案的车辆不允许进厂拉货' })
  const question = page.getByRole('alertdialog', { name: '温馨提示' })
  await expect.element(question).toBeVisible()
  const notice = page.getByRole('status').element().getBoundingClientRect()
  // The toast has to end above the question's upper edge, not merely lie behind it.
  expect(notice.bottom).toBeLessThan(question.element().getBoundingClientRect().top)
})
