/*
 * Checks where the poster helpers put their text. They return drawing steps, and some also the
 * place where the writing ends. The expected places are worked out from x, y, width and size, so a
 * changed gap or line height fails here.
 */
import { expect, test } from 'vitest'
import { textWidth } from '@/app/textLines'
import {
  formerPrice,
  periodText,
  writeLines,
  writeColumn,
  writeByCharacter,
  writeName,
} from '@/features/posters/texts'

/**
 * Centred lines stand at 100 + 400 / 2 = 300, and ten characters of size 40 fill the width
 * exactly.
 */
const name = { x: 100, width: 400, y: 200, size: 40, fill: '#333' }
const place = (step: { text: string; x: number; y: number; size: number }) => [
  step.text,
  step.x,
  step.y,
  step.size,
]

test.each([
  ['fits to the last unit', '面'.repeat(10), 'center', [['面'.repeat(10), 300, 200, 40]], 500],
  ['ends where its line ends', '面粉5kg', 'center', [['面粉5kg', 300, 200, 40]], 376],
  [
    'one character more takes two smaller lines',
    '面'.repeat(11),
    'center',
    [
      ['面'.repeat(9), 300, 182, 38],
      ['面'.repeat(2), 300, 221, 38],
    ],
    500,
  ],
  [
    'the character that breaks a line does not count on the next, and a third line is left out',
    '面'.repeat(30),
    'left',
    [
      ['面'.repeat(9), 100, 182, 38],
      ['面'.repeat(10), 100, 200 + 76 / 3, 38],
    ],
    500,
  ],
] as const)('name: %s', (_, text, align, lines, end) => {
  // The end of a single line follows its text: 300 + (2 * 40 + 72) / 2 = 376. A name on two lines
  // reports the right edge, 500, however short its lines are.
  const written = writeName(text, { ...name, align })
  expect(written.steps.map(place)).toEqual(lines)
  expect(written.end).toBe(end)
})

test('lines are as many as it takes, below each other', () => {
  // A line takes size + 5, here 40. The end leaves room for one more: 200 + 3 * 40 = 320, and 200
  // + 45 for an empty text of size 40.
  const { steps, end } = writeLines('面'.repeat(20), { ...name, size: 35 })
  expect(steps.map(place)).toEqual([
    ['面'.repeat(10), 300, 220, 35],
    ['面'.repeat(10), 300, 260, 35],
  ])
  expect(end).toBe(320)
  expect(writeLines('', name)).toEqual({ steps: [], end: 245 })
})

test('character by character, a line holds what begins before its end', () => {
  // A step is size + 3, so the 13th character begins at 40 + 12 * 31 = 412. The 14th would begin
  // at 443, past 440, and starts the next line.
  const { steps } = writeByCharacter('面'.repeat(14), { x: 40, y: 100, size: 28 }, 440)
  expect(steps[12]).toMatchObject({ x: 412, y: 100 })
  expect(steps[13]).toMatchObject({ x: 40, y: 133.6 })
  expect(writeByCharacter('5面粉', { x: 0, y: 0, size: 10 }).steps.map(({ x }) => x)).toEqual([0, 7, 20])
})

test('a column ends at its place, with digits on their side', () => {
  // The last character stands at the given y, and the ones before it are placed upwards from
  // there.
  const steps = writeColumn('5袋装', { x: 660, y: 520, size: 30 })
  expect(steps.map(({ text, y, angle }) => [text, y, angle])).toEqual([
    ['5', 461.5, 90],
    ['袋', 488, 0],
    ['装', 520, 0],
  ])
})

test('an old price is struck through in its own colour', () => {
  const place = { x: 280, y: 786, size: 24, fill: '#666666' }
  const end = 288 + textWidth('原价:￥9.9', 24)
  expect(formerPrice('9.9', place)).toEqual({
    steps: [
      { type: 'text', text: '原价:￥9.9', ...place, x: 288 },
      { type: 'line', from: { x: 280, y: 786 }, to: { x: end, y: 786 }, stroke: '#666666' },
    ],
    end,
  })
})

test.each([
  ['2023-01-05', '2023-01-10', '2023/01/05-2023/01/10'],
  ['2024-03-01', '', '2024/03/01'],
  ['', '2024-03-01', '2024/03/01'],
  ['', '', ''],
])('dates %s and %s', (start, end, text) => expect(periodText(start, end)).toBe(text))
