// Texts for numbers that the server sends in any form: every function takes anything and never fails.

export const numberOf = (value: unknown) => parseFloat(String(value)) || 0

/** A negative number that rounds to 0 is written without its minus. */
const fixed = (value: number, decimals: number) => value.toFixed(decimals).replace(/^-(?=[0.]+$)/, '')
const decimalsOf = (value: number) => (String(value).split('.')[1] ?? '').length

export const twoDecimals = (value: unknown) => fixed(numberOf(value), 2)
export const inYuan = (value: unknown) => `${twoDecimals(value)}元`
export const inTonnes = (value: unknown) => `${twoDecimals(value)}吨`

export function upToThreeDecimals(value: unknown): number | string {
  const number = numberOf(value)
  return decimalsOf(number) > 3 ? fixed(number, 3) : number
}

export function twoToSixDecimals(value: unknown): number | string {
  const number = numberOf(value)
  const decimals = decimalsOf(number)
  if (decimals > 6) return fixed(number, 6)
  return decimals < 2 ? number.toFixed(2) : number
}
