/** An amount in whole cents, rounded as in its text with two decimals. Sums and comparisons of cents are exact. */
export const cents = (amount: unknown) =>
  Math.round(parseFloat((parseFloat(String(amount)) || 0).toFixed(2)) * 100)

/** The amount of so many cents, with two decimals. */
export const yuan = (amount: number) => (amount / 100).toFixed(2)

/** The sum of amounts, each taken with its two decimals. */
export const sumYuan = (amounts: unknown[]) =>
  yuan(amounts.reduce<number>((sum, amount) => sum + cents(amount), 0))

/** The amount of so many cents, printed like a number: without trailing zeros. */
export const plainYuan = (amount: number) => String(amount / 100)

/**
 * A product of prices and quantities with so many decimals, halves rounded up as on paper. `toFixed` alone may give a
 * cent too little: 1.5 × 3.55 × 25 is 133.125, but the double lies just below.
 */
export function halfUp(amount: number, decimals: number): string {
  const shift = 10 ** decimals
  return (Math.round(Number((amount * shift).toPrecision(14))) / shift).toFixed(decimals)
}
