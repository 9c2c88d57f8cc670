/*
 * Checks the surcharge on goods delivered today: when it is added, taken away and given back, and
 * how it is rounded. orderOf builds ten units of each of the goods, as a new or as a copied order,
 * and hands the lines to surchargeOf. After accept, a test changes the lines or the day and must
 * call follow, or followDeletion after a removal, before it reads the total.
 */
import { expect, test } from 'vitest'
import { addGoods, figures, fromCartLines, fromCopiedLines, totals } from '@/features/orders/lines'
import { pickupForms } from '@/features/orders/pickup/pickupForms'
import { toOrderLine } from '@/features/orders/orderRecord'
import { surchargeOf } from '@/features/orders/pickup/surcharge'

const { rules } = pickupForms.new

const goods = (code: string, listingPrice: number, price: number) => ({
  ...{ code, name: code, listingPrice, price, measRate: 40, thsl: 25, paper: '0', masterUnitName: '公斤' },
})
/**
 * listingPrice is per kilogram and price per unit of 40 kg: 2.36 x 40 = 94.4. The tests show that
 * bran and meal take the surcharge and flour does not.
 */
const bran = goods('020401', 2.36, 94.4)
const meal = goods('020402', 1.9, 76)
const flour = goods('020101', 3, 120)

/** A new or a copied order with ten units of each of these goods. */
function orderOf(all: (typeof bran)[], isCopy: boolean) {
  const figured = all.map((one) => ({ one, ...figures(one, 10, rules) }))
  // The two kinds of order arrive in different shapes: copied lines are flat and call their money
  // amount, cart lines hold the goods under material.
  const lines = isCopy
    ? fromCopiedLines(
        figured.map(({ one, money, ...rest }) => ({ ...one, ...rest, amount: money })),
        rules,
      )
    : fromCartLines(figured.map(({ one, ...rest }) => ({ ...rest, material: one })))
  // An object, so that a test can change the day after surchargeOf has received its isToday
  // function.
  const day = { isToday: true }
  const surcharge = surchargeOf({ lines: () => lines, rules, isToday: () => day.isToday, needsAll: isCopy })
  return { lines, day, ...surcharge, total: () => totals(lines).totalAmount }
}

test.each([
  ['new', false, '964.00'],
  ['copied', true, '944.00'],
])('a %s order pays for today only, beside other goods: %s', (_, isCopy, again) => {
  const { day, accept, follow, isAccepted, total } = orderOf([bran, flour], isCopy)
  accept(0.05)
  const withFlour = (money: string) => (Number(money) + 1200).toFixed(2)
  // Ten units are 400 kg, and 400 x 0.05 = 20 yuan raise 944.00 to 964.00. Flour stays at 1200.
  expect([isAccepted(), total()]).toEqual([true, withFlour('964.00')])
  day.isToday = false
  follow()
  expect(total()).toBe(withFlour('944.00'))
  day.isToday = true
  follow()
  // Back on today, the new order gets the surcharge again. The copied one does not, because with
  // needsAll the flour stands in the way.
  expect(total()).toBe(withFlour(again))
})

test('a copied order pays as a whole: other goods take the surcharge away until they are gone', () => {
  const { lines, day, accept, follow, followDeletion, total } = orderOf([bran], true)
  accept(0.05)
  addGoods(lines, flour, rules, 'first')
  follow()
  // 944 without the surcharge, plus one unit of flour for 120.
  expect(total()).toBe('1064.00')
  lines.shift()
  followDeletion()
  expect(total()).toBe('964.00')

  // The dealer adds goods while the order is for another day. Once it is for today again, they get the surcharge, too.
  day.isToday = false
  follow()
  addGoods(lines, meal, rules, 'first')
  follow()
  // 944 plus one unit of meal for 76. Today adds 20 for the bran and 40 x 0.05 = 2 for the meal,
  // which makes 1042.
  expect(total()).toBe('1020.00')
  day.isToday = true
  follow()
  expect(total()).toBe('1042.00')
  lines.shift()
  followDeletion()
  expect(total()).toBe('964.00')
})

test('the order lines of a new order keep the unit price, those of a copied one have the raised one', () => {
  for (const [isCopy, price] of [
    [false, 94.4],
    [true, 96.4],
  ] as const) {
    const { lines, accept } = orderOf([bran], isCopy)
    accept(0.05)
    expect(toOrderLine(lines[0])).toMatchObject({ price, assistNum: 10 })
  }
})

test('a surcharge of parts of a cent gives one price, whatever the dealer does with the count', () => {
  const { lines, accept } = orderOf([{ ...bran, measRate: 2.5 }], false)
  accept(0.013)
  const { money } = lines[0]
  // The unit price is rounded before it is multiplied: 2.373 x 2.5 = 5.9325 becomes 5.93, times 10
  // gives 59.30. Going by weight, 25 kg x 2.373 would give 59.325.
  expect(money).toBe('59.30')
  Object.assign(lines[0], figures(lines[0], 10, rules))
  expect(lines[0].money).toBe(money)
})

test('half a cent of a raised unit price counts as one', () => {
  // With the surcharge a kilogram costs 1.01, and a unit of 2.5 kg costs 2.525.
  const { lines, accept } = orderOf([{ ...bran, listingPrice: 0.96, measRate: 2.5 }], false)
  accept(0.05)
  // 2.525 has no exact binary form, so rounding must not lose the half to a value stored slightly
  // too low.
  expect(lines[0].price).toBe(2.53)
})

test('without an amount nothing changes; a second surcharge comes on top', () => {
  const { accept, total } = orderOf([bran], false)
  accept(0)
  expect(total()).toBe('944.00')
  accept(0.05)
  accept(0.1)
  // Surcharges add up: 400 kg x 0.15 = 60 yuan on top of 944.
  expect(total()).toBe('1004.00')
})
