/*
 * Checks how the list of companies is arranged for two uses: arrangeCorps splits the group
 * 88888888 into the factories 88888 and 99999, and joinFactories folds them back into one entry.
 */
import { expect, test } from 'vitest'
import { arrangeCorps, joinFactories } from '@/features/finance/billing'

const codes = (text: string) => text.split(' ').filter(Boolean)

const companies = (text: string) => codes(text).map((code) => ({ code, name: `公司${code}` }))

// The index is the place of 88888, or 0 without it: 10 88888 becomes 10 88888 99999 with index 1.
test.each([
  ['the group alone', '88888888', '88888 99999', 0],
  ['only the second factory', '99999 10', '88888 99999 10', 0],
  ['only the first factory, further down', '10 88888', '10 88888 99999', 1],
  ['the group beside the first factory', '88888888 10 88888', '10 88888 99999', 1],
  ['all three', '88888 99999 88888888', '88888 99999', 0],
  ['other companies', '10 20', '10 20', 0],
])('companies: %s', (_, given, arranged, index) => {
  const { corpList, corpIndex } = arrangeCorps(companies(given))
  expect(corpList.map(({ code }) => code)).toEqual(codes(arranged))
  expect(corpIndex).toBe(index)
})

// The group moves to the front, and the other companies keep their order.
test.each([
  ['99999 10 88888 20', '88888888 10 20'],
  ['10 88888888', '88888888 10'],
  ['10 20', '10 20'],
])('the sales of %s are those of %s', (given, joined) => {
  expect(joinFactories(companies(given)).map(({ code }) => code)).toEqual(codes(joined))
})
