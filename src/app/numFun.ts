import { timeText } from '@/app/dates'
import { settings } from '@/settings'

const number = (value: unknown) => parseFloat(String(value)) || 0
/** What rounds to nothing has no minus. */
const fixed = (value: number, decimals: number) => value.toFixed(decimals).replace(/^-(?=[0.]+$)/, '')
const decimalsOf = (value: number) => (String(value).split('.')[1] ?? '').length

/** Texts for numbers and times that the server sends in any form: every routine takes anything and never fails. */
export const numFun = {
  two: (value: unknown) => fixed(number(value), 2),
  twoNum: (value: unknown) => `${numFun.two(value)}元`,
  twoTon: (value: unknown) => `${numFun.two(value)}吨`,
  shiftNum: number,
  /** At most three decimals. */
  dotThreeNum(value: unknown): number | string {
    const parsed = number(value)
    return decimalsOf(parsed) > 3 ? fixed(parsed, 3) : parsed
  },
  /** Two to six decimals. */
  dotFourNum(value: unknown): number | string {
    const parsed = number(value)
    const decimals = decimalsOf(parsed)
    if (decimals > 6) return fixed(parsed, 6)
    return decimals < 2 ? parsed.toFixed(2) : parsed
  },
  getLocalTime: (ms: number) => timeText(new Date(ms)),
  /** Whether a post in the content feed is the maker's own. */
  verifyCover: (userId: unknown) =>
    userId !== undefined && userId !== null && settings.publishingAccount.includes(String(userId)),
}
