/*
 * Feeds raw server rows to the two medal tables and checks what they make of them, then merges two
 * readings with `inPlace`.
 */
import { expect, test } from 'vitest'
import { inPlace, medalTables } from '@/features/team/medals'

const { ranking, history } = medalTables

// The type matters for zero: the text '0' is a medal still to be handed over, while the number 0,
// like an empty or missing value, drops the row.
test.each([
  ['0', [false]],
  ['1', [true]],
  [1, [true]],
  [0, []],
  ['', []],
  [undefined, []],
])('is_grant %j: shown as handed over %j', (is_grant, shown) => {
  const rows = [{ user_id: '1', is_grant }]
  expect(ranking.read(rows).map(({ isGranted }) => isGranted)).toEqual(shown)
  expect(history.read(rows).map(({ isGranted }) => isGranted)).toEqual(shown)
})

// Amounts are compared as numbers. As text, '9.50' would come after '10.20', and 120 before
// '99.5'. Equal sales are not rising.
test.each([
  ['9.50', '10.20', true],
  ['8000.00', '8000.00', false],
  [120, '99.5', false],
])('sales of %s, then %s: rising %s', (last_sum_money, this_sum_money, isRising) => {
  const [row] = ranking.read([{ is_grant: '0', last_sum_money, this_sum_money }])
  expect(row.isRising).toBe(isRising)
})

test('the history tells when a medal was handed over, or prepared, and names it by its own id', () => {
  const row = {
    id: 'grant-1',
    medal_id: 'medal-1',
    user_id: '1',
    date: '2027-01-02',
    create_date: '2027-01-01',
  }
  const [granted, waiting] = history.read([
    { ...row, is_grant: 1 },
    { ...row, is_grant: '0' },
  ])
  expect(granted.cells[0]).toBe('2027-01-02')
  expect(waiting.cells[0]).toBe('2027-01-01')
  // The row's own `id` goes out as `patrol_id`, while `medal_id` keeps its name.
  expect(waiting.grant).toEqual({ medal_id: 'medal-1', patrol_id: 'grant-1', user_id: '1', remark: '' })
})

test('a table read anew moves no row and takes back no medal; what is new comes at the end', () => {
  // `String` is needed here, since a row with the number 0 would be left out.
  const read = (...grants: [string, number][]) =>
    ranking.read(
      grants.map(([user_id, is_grant]) => ({ user_id, user_name: user_id, is_grant: String(is_grant) })),
    )
  // 1 stays granted though the second reading says 0, 3 becomes granted in its old place, and 4 is
  // added last.
  const rows = inPlace(read(['1', 1], ['2', 0], ['3', 0]), read(['4', 0], ['3', 1], ['2', 0], ['1', 0]))
  expect(rows.map(({ name, isGranted }) => [name, Number(isGranted)])).toEqual([
    ['1', 1],
    ['2', 0],
    ['3', 1],
    ['4', 0],
  ])
})
