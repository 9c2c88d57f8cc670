/*
 * Checks in a low window that a field which gets the focus is scrolled clear of the bars around
 * it.
 */
import { page } from 'vitest/browser'
import { afterEach, expect, test } from 'vitest'
import { openScreen } from '../support/openScreen'
import { screen } from '../support/startApp'

// Gives later tests the usual window size back.
afterEach(() => page.viewport(390, 844))

test('with the keyboard open, no bar lies over the field that has the focus', async () => {
  // The height that an open keyboard leaves for the page.
  await page.viewport(390, 450)
  await openScreen('firstPages/my/carnoManage/carnoAdd/carnoAdd')
  await expect.element(page.getByRole('button', { name: '确定', exact: true })).toBeVisible()
  const scroller = screen().element().querySelector('.page-scroll')!
  const hidden: string[] = []
  for (const field of scroller.querySelectorAll('input')) {
    // 5000 is beyond the end, so the browser stops at the bottom. Each field is tried from both
    // ends.
    for (const start of [0, 5000]) {
      scroller.scrollTop = start
      // Focusing a field that already has the focus would do nothing.
      field.blur()
      field.focus()
      const { left, top, height } = field.getBoundingClientRect()
      // The topmost element at a point inside the field must be the field itself, or something
      // covers it.
      if (document.elementFromPoint(left + 5, top + height / 2) !== field)
        hidden.push(`${field.ariaLabel} ${start}`)
    }
  }
  expect(hidden).toEqual([])

  // Focus on a button must not move the page.
  scroller.scrollTop = 60
  page.getByRole('button', { name: '确定', exact: true }).element().focus()
  expect(scroller.scrollTop).toBe(60)
})
