/*
 * Shows single components in a real browser, with state held by the test in place of a page, and
 * uses them by taps, keys and touches. What a component emits is noted in a list, so the tests can
 * also tell that nothing was emitted or that the order was wrong. Time that the app measures is
 * moved on with `moveClock`, not waited for. The phone's functions are played by the browser, and
 * `phoneCalls` notes what was asked of them.
 */
import { page, userEvent } from 'vitest/browser'
import { expect, test, vi } from 'vitest'
import { h, ref, type Component } from 'vue'
import { globalData } from '@/app/globalData'
import CommentField from '@/components/CommentField.vue'
import MonthSheet from '@/components/MonthSheet.vue'
import TitleBar from '@/components/TitleBar.vue'
import DayRow from '@/components/DayRow.vue'
import DecimalInput from '@/components/DecimalInput.vue'
import PickerRow from '@/components/PickerRow.vue'
import Picture from '@/components/Picture.vue'
import { previewPictures } from '@/components/previewPictures'
import RichText from '@/components/RichText.vue'
import SearchBox from '@/components/SearchBox.vue'
import Watermark from '@/components/Watermark.vue'
import PageToast from '@/components/PageToast.vue'
import { phoneCalls } from '@/platform/browserPhone'
import { moveClock } from '@/platform/clock'
import { goBack } from '@/platform/pages'
import { phone } from '@/platform/phone'
import { settings } from '@/settings'
import { showInPage } from '../support/showInPage'

const button = (name: string) => page.getByRole('button', { name, exact: true })

test('a button that has the keyboard focus shows it', async () => {
  await showInPage(() => h(TitleBar))
  // A real key moves the focus here, because browsers may show no outline for a focus that comes
  // from a pointer.
  await userEvent.keyboard('{Tab}')
  expect(document.activeElement).toBe(button('返回').element())
  expect(getComputedStyle(document.activeElement!).outlineStyle).toBe('solid')
})

test('months are confirmed in the order tapped, and a cancelled choice is forgotten', async () => {
  const isOpen = ref(true)
  const confirmed: unknown[] = []
  await showInPage(() =>
    h(MonthSheet, {
      isOpen: isOpen.value,
      list: ['2026-10', '2026-11', '2026-12'],
      selected: ['2026-10'],
      // The sheet doesn't close itself: it only asks to, and the test, as its owner, changes
      // `isOpen`.
      onCancel: () => (isOpen.value = false),
      onConfirm: (chosen: unknown) => confirmed.push(chosen),
    }),
  )
  await button('2026-12').click()
  await button('2026-11').click()
  await button('确定').click()
  // The month that was selected beforehand comes first, then the others as they were tapped, not
  // sorted by date.
  expect(confirmed).toEqual([{ list: ['2026-10', '2026-12', '2026-11'] }])

  // Going back counts as cancelling. When the sheet opens again, it must start from `selected` and
  // not from the taps made before.
  goBack()
  await expect.element(button('2026-12')).not.toBeInTheDocument()
  isOpen.value = true
  await expect.element(button('2026-12')).toHaveAttribute('aria-pressed', 'false')
  // 2026-10 is the only month still chosen, so this tap leaves none. Confirming is then answered
  // with a message, and `confirmed` keeps its single entry.
  await button('2026-10').click()
  await button('确定').click()
  await expect.element(page.getByText('请选择月份')).toBeVisible()
  expect(confirmed).toHaveLength(1)
})

test('the second tap of a double tap on 发送 misses no comment', async () => {
  let sent = 0
  await showInPage(() => h(CommentField, { modelValue: '', onSend: () => sent++ }))
  const send = button('发送').element() as HTMLElement
  // Both clicks are made by script in one go, so no waiting of the test tool comes between them
  // and lets the pause run out.
  send.click()
  send.click()
  expect(sent).toBe(1)
  // Just over a second later the button counts as free again. The clock is moved, so the test
  // doesn't have to wait.
  moveClock(1001)
  send.click()
  expect(sent).toBe(2)
})

test('the watermark repeats the name of the dealer who is signed in when it is drawn', async () => {
  globalData.dealerUser = { loginUserName: '王裕丰' }
  await showInPage(() => h(Watermark, { strips: '2', copies: '3' }))
  // Two strips with three copies each, though both numbers are given as texts, as in a template.
  expect([...document.querySelectorAll('.strip')].map((strip) => strip.textContent)).toEqual(
    Array(2).fill('王裕丰'.repeat(3)),
  )
  // `globalData` is shared by the tests here, so the name must not stay for the next one.
  globalData.dealerUser = {}
})

test('the toast stays up for its duration', async () => {
  const toast = ref<{ show(): void }>()
  await showInPage(() =>
    h(PageToast, { ref: toast, message: '库存不足', duration: 3000, verticalAlign: 'center' }),
  )
  toast.value!.show()
  await expect.element(page.getByText('库存不足')).toBeVisible()
  const box = document.querySelector('.page-toast')!.getBoundingClientRect()
  // Centred means that the lower edge lies on the middle of the window, not that the toast's own
  // middle does.
  expect(Math.round(box.bottom)).toBe(innerHeight / 2)
  moveClock(3000)
  await expect.element(page.getByText('库存不足')).not.toBeInTheDocument()
})

test('a picture that does not load gives way to the default one, in the preview too', async () => {
  const src = '/sample/nowhere/a.png'
  await showInPage(() => h(Picture, { src, alt: '面粉' }))
  await expect.element(page.getByAltText('面粉')).toHaveAttribute('src', settings.defaultImg)
  // Not awaited, so that the test can go on to look at the open preview and close it.
  void previewPictures([src])
  const previewed = () => document.querySelector('.picture-preview img')?.getAttribute('src')
  await expect.poll(previewed).toBe(settings.defaultImg)
  await button('关闭').click()
})

/** Shows a picker with `count` companies. The returned list notes each chosen index, and each refused choice. */
async function showPicker(count: number, props: object = {}) {
  const heard: unknown[] = []
  // The names count from 0, so 公司2 is the entry with index 2. The picker opens with index 1
  // chosen.
  const items = Array.from({ length: count }, (_, at) => ({ name: `公司${at}` }))
  await showInPage(() =>
    h(PickerRow as never, {
      label: '开票单位',
      items,
      member: 'name',
      index: 1,
      onPick: (index: number) => heard.push(index),
      onRefuse: () => heard.push('refused'),
      ...props,
    }),
  )
  // Only the beginning of the name is compared, since the row's name may go on after its label.
  await page.getByRole('button', { name: /^开票单位/ }).click()
  return heard
}

/** Swipes the wheel up by this many entries and lifts the finger, so that the wheel goes on turning. */
function swipe(entries: number) {
  // Dispatches touch events directly to the wheel, reckoning 44 pixels for each entry. For two
  // entries the finger goes from 600 to 512 in four moves of 22 pixels.
  const wheel = document.querySelector('.van-picker-column')!
  const touch = (type: string, clientY: number) => {
    const touches = [new Touch({ identifier: 1, target: wheel, clientX: 100, clientY })]
    // When the finger is lifted, it no longer touches the screen, so it belongs in
    // `changedTouches` and `touches` stays empty.
    const rest = type === 'touchend' ? { changedTouches: touches } : { touches }
    wheel.dispatchEvent(new TouchEvent(type, { ...rest, bubbles: true, cancelable: true }))
  }
  touch('touchstart', 600)
  for (let step = 1; step <= 4; step++) touch('touchmove', 600 - (step * entries * 44) / 4)
  touch('touchend', 600 - entries * 44)
}

test('up to seven entries are rows: one tap chooses and closes', async () => {
  const heard = await showPicker(7, { isGreyed: (index: number) => index === 2 })
  await button('公司2').click()
  await button('公司0').click()
  // The greyed row refuses and leaves the picker open, which is why the second tap can still
  // choose.
  expect(heard).toEqual(['refused', 0])
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

test('a wheel that still turns gives the entry that it comes to, and no greyed one', async () => {
  const heard = await showPicker(40)
  await expect.element(button('公司39')).toBeInTheDocument()
  swipe(2)
  await button('确定').click()
  // From index 1, the swipe alone leads to 3, and the wheel may turn further. The exact entry
  // depends on the speed, so only a lower limit is checked.
  expect(heard[0]).toBeGreaterThan(2)

  const refused = await showPicker(40, { isGreyed: (index: number) => index > 1 })
  await expect.element(button('公司39')).toBeInTheDocument()
  swipe(2)
  // The wheel comes to a greyed entry and refuses it once, without a tap on 确定. It then returns to
  // index 1, the last entry allowed, which the confirmation gives.
  await expect.poll(() => refused).toEqual(['refused'])
  await button('确定').click()
  await expect.poll(() => refused).toEqual(['refused', 1])
})

test('a far day is picked on wheels, each of which keeps to the bounds', async () => {
  const day = ref('2027-03-31')
  const row = () =>
    h(DayRow, {
      label: '日期',
      isFar: true,
      least: '2026-11-20',
      most: '2027-04-02',
      modelValue: day.value,
      'onUpdate:modelValue': (value: string) => (day.value = value),
    })
  await showInPage(row)
  const choose = async (text: string) => {
    await page.getByRole('button', { name: /^日期/ }).click()
    await button(text).click()
    await button('确定').click()
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  }
  await choose('2月')
  // February 2027 has no 31st, so the day falls back to the 28th.
  expect(day.value).toBe('2027-02-28')
  await choose('2026年')
  // The lower bound leaves only November and December of 2026, so February can't stay. The wheels
  // come to December, and the 28th is kept.
  expect(day.value).toBe('2026-12-28')
})

test('the search box searches by its key and button, or at every change', async () => {
  const heard: string[] = []
  const box = (searchesBy: 'key' | 'typing') => {
    const keyword = ref('')
    return showInPage(() =>
      h(SearchBox, {
        modelValue: keyword.value,
        placeholder: '商品名称',
        searchesBy,
        'onUpdate:modelValue': (text: string) => (keyword.value = text),
        onSearch: (text: string) => heard.push(text),
        onClear: () => heard.push('clear'),
      }),
    )
  }
  await box('key')
  await page.getByRole('searchbox', { name: '商品名称' }).fill('雪花粉 100%')
  await userEvent.keyboard('{Enter}')
  await button('清空').click()
  await button('搜索').click()
  // Filling the field adds nothing to the list; only Enter does. The clear button reports itself
  // without a search, and the search button then searches for the empty text.
  expect(heard).toEqual(['雪花粉 100%', 'clear', ''])
  // Here the change of the text is enough, without Enter or a button.
  await box('typing')
  await page.getByRole('searchbox').fill('面')
  expect(heard.pop()).toBe('面')
})

test('a number is typed anew each time, also after the 完成 of the keyboard', async () => {
  const number = ref('0')
  await showInPage(() =>
    h(DecimalInput as Component, {
      modelValue: number.value,
      'onUpdate:modelValue': (text: string) => (number.value = text),
    }),
  )
  const field = page.getByRole('textbox')
  // The second round shows that the old number gives way: if the field kept it, typing 8 would
  // yield 12.58. Enter plays the 完成 of the keyboard.
  for (const typed of ['12.5', '8']) {
    await field.click()
    await userEvent.keyboard(`${typed}{Enter}`)
    expect(number.value).toBe(typed)
  }
})

test('of two numbers that are tapped one after the other, the second keeps the focus', async () => {
  const focused: Element[] = []
  await showInPage(() => ['3', '40'].map((modelValue) => h(DecimalInput as Component, { modelValue })))
  const [first, second] = page.getByRole('textbox').elements() as HTMLElement[]
  // `focusin` bubbles up to the body, which `focus` doesn't, so one listener hears both fields.
  document.body.addEventListener('focusin', ({ target }) => focused.push(target as Element))
  first.focus()
  second.focus()
  // Leaves time for a delayed focus. If the first field took the focus back after losing it, a
  // third entry would appear in the list.
  await new Promise((done) => setTimeout(done, 50))
  expect(focused).toEqual([first, second])
})

test('rich text keeps its looks and loses whatever acts', async () => {
  // Harmless looks stand next to scripts, event attributes, foreign frames and forms. A data URL
  // is in both a link and a picture, since only the picture may keep it.
  const html =
    `<p style="color: red; position: fixed" onclick="alert(1)">公告<script>alert(2)</` +
    `script></p>
    <a href="javascript:alert(3)">坏</a><a href="https://example.com/a">好</a>
    <a href="data:image/svg+xml,alert(5)">坏</a><img src="data:image/png;base64,AA==">
    <img src="x:y" onerror="alert(4)"><iframe src="https://example.com"></iframe><form><input></form>`
  await showInPage(() => h(RichText, { html }))
  const shown = document.querySelector('.rich-text')!
  // The style attribute is sifted by property: `position` is dropped, while the colour in the same
  // attribute stays.
  expect(shown.innerHTML).not.toMatch(/alert|iframe|form|position|x:y/)
  expect(shown.querySelector('p')!.style.color).toBe('red')
  expect(shown.querySelector('img')!.src).toContain('data:image/png')
  await page.getByText('好').click()
  // The link is handed to the phone, so the page of the app isn't left.
  expect(phoneCalls).toContainEqual({ name: 'openUrl', args: ['https://example.com/a'] })
})

test('the table of a notice keeps its merged cells, widths and colours, and steps keep their numbers', async () => {
  // Written just as the browser writes HTML out, with double quotes and `reversed=""`, so that the
  // result can be compared character by character.
  const html =
    '<table border="1" cellspacing="0" width="100%"><colgroup><col width="30%"><col></colgroup><tbody>' +
    '<tr bgcolor="#fde9d2"><th>厂家</th><th colspan="2">停发日期</th></tr>' +
    '<tr><td rowspan="2" valign="middle">河北</td><td style="width: 120px;">1月28日</td>' +
    '<td><font color="#cf281d">停发</font></td></tr><tr><td>2月7日</td><td>恢复</td></tr></tbody></table>' +
    '<ol start="3" reversed=""><li value="5">装车</li></ol>'
  await showInPage(() => h(RichText, { html }))
  expect(document.querySelector('.rich-text')!.innerHTML).toBe(html)
})

test('without a clipboard, as on a phone that opens a developer’s machine, a text is copied all the same', async () => {
  // Browsers offer `navigator.clipboard` only to pages from a secure origin. The mocked getter
  // imitates a page that lacks it.
  const clipboard = vi.spyOn(navigator, 'clipboard', 'get').mockReturnValue(undefined as never)
  let copied = ''
  // At the moment of the copy event, the selection holds the text that will be copied. The
  // listener removes itself after one event.
  document.addEventListener('copy', () => (copied = String(getSelection())), { once: true })
  await showInPage(() => h('button', { onClick: () => phone.copyText('13711112222') }, '复制'))
  await button('复制').click()
  expect(copied).toBe('13711112222')
  // Gives the clipboard back, since the spy sits on the `navigator` that the whole page shares.
  clipboard.mockRestore()
})
