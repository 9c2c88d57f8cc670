/** Turns yuan into whole cents, so that sums and comparisons are exact. Rounds as `toFixed(2)` does. */
export const cents = (amount: unknown) =>
  Math.round(parseFloat((parseFloat(String(amount)) || 0).toFixed(2)) * 100)

/** Cents as yuan, with two decimals. */
export const yuan = (amount: number) => (amount / 100).toFixed(2)

/** The sum of amounts in yuan. Each is rounded to two decimals first. */
export const sumYuan = (amounts: unknown[]) =>
  yuan(amounts.reduce<number>((sum, amount) => sum + cents(amount), 0))

/** Cents as yuan, without trailing zeros. */
export const plainYuan = (amount: number) => String(amount / 100)

/**
 * Rounds a product of prices and quantities. Halves are rounded up, as on paper. `toFixed` alone may give a cent too
 * little: 1.5 × 3.55 × 25 is 133.125, but the computed number is slightly less.
 */
export function halfUp(amount: number, decimals: number): string {
  const shift = 10 ** decimals
  return (Math.round(Number((amount * shift).toPrecision(14))) / shift).toFixed(decimals)
}
