/*
 * Checks where photoDrawing writes the name over a photo. The places are turned back to an upright
 * grid, which makes columns and rows easy to compare.
 */
import { expect, test } from 'vitest'
import type { TextStep } from '@/app/drawPicture'
import { photoDrawing } from '@/features/team/visitPhoto'

/** The names stand on a grid that is turned by 45 degrees. This is where a name would stand without the turn. */
const unturned = ({ x, y }: TextStep) => [(x - y) * Math.SQRT1_2, (x + y) * Math.SQRT1_2].map(Math.round)

test.each([
  ['王裕丰', 1500, [-720, -345, 30, 405, 780], [30, 255, 480, 705, 930, 1155]],
  ['石家庄王裕丰', 1500, [-720, 30, 780], [30, 255, 480, 705, 930, 1155]],
  ['王裕丰', 400, [-720, -345, 30, 405, 780], [30, 330]],
])('%s stands all over a photo of 1000 by %i', (name, height, columns, rows) => {
  const drawing = photoDrawing(name, { width: 1000, height })
  const places = drawing.steps.slice(1).map((step) => unturned(step as TextStep))
  const sorted = (numbers: number[]) => [...new Set(numbers)].sort((one, other) => one - other)
  // A width of 1000 becomes 750, so a height of 1500 becomes 1125.
  expect(drawing).toMatchObject({ width: 750, height: height * 0.75 })
  expect(sorted(places.map(([across]) => across))).toEqual(columns)
  expect(sorted(places.map(([, down]) => down))).toEqual(rows)
  // With the sorted sets above, this count shows a full grid without gaps or doubles.
  expect(places).toHaveLength(columns.length * rows.length)
})
