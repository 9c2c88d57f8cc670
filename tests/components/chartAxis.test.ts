/*
 * Tests the arithmetic behind the charts: axis ranges that hold zero and all values in four equal
 * steps, and names broken into short lines.
 */
import { expect, test } from 'vitest'
import { axisRange, nameLines } from '@/components/chartAxis'

test.each([
  [[93.6, 12], { min: 0, max: 100, step: 25 }],
  [[4100.5], { min: 0, max: 6000, step: 1500 }],
  [[0.381, 0.743], { min: 0, max: 0.8, step: 0.2 }],
  // An axis never has more than two decimals.
  [[0.05, 0.012], { min: 0, max: 0.08, step: 0.02 }],
  [[0.0002], { min: 0, max: 0.04, step: 0.01 }],
  [[], { min: 0, max: 0.04, step: 0.01 }],
  [[-3, 8], { min: -3, max: 9, step: 3 }],
  [[-8], { min: -8, max: 0, step: 2 }],
])('the axis of %j', (values, range) => {
  expect(axisRange(values)).toEqual(range)
})

// Three lines are the most. A longer name ends with … in place of the last character of the third
// line.
test.each([
  ['青麦湾特精粉', 4, ['青麦湾特', '精粉']],
  ['青麦湾家庭装多用途中筋小麦粉', 4, ['青麦湾家', '庭装多用', '途中筋…']],
  ['', 4, []],
])('the name %s in lines of %i', (name, most, lines) => {
  expect(nameLines(name, most)).toEqual(lines)
})
