/*
 * Checks the layout of a table that is drawn as pictures: the line breaks and heights of cells and
 * headings, and the split of a long table into pages. Both writers take a text, a width, a size
 * and a top, and return the placed lines with the top at which the next thing begins. tablePages
 * turns a whole table into drawing steps for each page.
 */
import { expect, test } from 'vitest'
import { tablePages, writeCell, writeHeader } from '@/features/finance/tablePicture'

// At size 30 a line takes 35. Of the width 345, 7/8 is about 301, so ten Chinese characters of 30
// fit and the eleventh breaks. Two lines plus half a line above and below give 70 + 35 = 105.
test.each([
  [
    'a wide text breaks before 7/8 of the width',
    '青麦湾家庭装多用途中筋粉',
    345,
    ['青麦湾家庭装多用途中', '筋粉'],
    105,
  ],
  ['digits are narrower', '1234567.89', 172.5, ['1234567.', '89'], 105],
  ['one line has half a line above and below', '面粉', 172.5, ['面粉'], 70],
  ['nothing is written of an empty text', '', 172.5, [], 35],
])('cell: %s', (_, text, width, lines, height) => {
  const written = writeCell(text, width, 30, 100)
  expect(written.lines.map((line) => line.text)).toEqual(lines)
  // The first line starts at 100 + 17.5. An empty text has no line, and the fallback lets its row
  // pass.
  expect(written.lines[0]?.top ?? 117.5).toBe(117.5)
  expect(written.top).toBe(100 + height)
})

test('a heading begins at its top, and the next one right below it', () => {
  expect(writeHeader('开票方：1234', 160, 30, 48)).toEqual({
    lines: [
      { text: '开票方：1', top: 48 },
      { text: '234', top: 83 },
    ],
    top: 118,
  })
  expect(writeHeader('', 160, 30, 48).top).toBe(48)
})

test('a long table goes on in further pictures, each with its titles: no row is lost or repeated', () => {
  const rows = Array.from({ length: 2000 }, (_, at) => [`第${at}行`, '2026-12-31'])
  const pages = tablePages({
    heading: ['公司：青麦湾'],
    columns: ['行', '日期'].map((title) => ({ title, share: 1 })),
    rows,
  })
  const written = pages.map(({ steps }) => steps.flatMap((step) => (step.type === 'text' ? [step.text] : [])))
  expect(pages.length).toBeGreaterThan(1)
  for (const texts of written) expect(texts.slice(0, 3)).toEqual(['公司：青麦湾', '行', '日期'])
  // The first three texts of a page are the heading and two titles. What remains, joined over the
  // pages, must be the rows in their order.
  expect(written.flatMap((texts) => texts.slice(3))).toEqual(rows.flat())
  // An iPhone draws at most 16 million pixels. A large picture is drawn smaller, down to three quarters of its size.
  for (const { width, height } of pages) expect(width * height * 0.75 ** 2).toBeLessThanOrEqual(16_000_000)
})
