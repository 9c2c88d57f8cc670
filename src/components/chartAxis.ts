/**
 * The number of steps of an axis without negative values. The left and the right axis have the same number, so that
 * their grid lines coincide.
 */
const STEPS = 4
const neat = [1, 1.5, 2, 2.5, 3, 4, 5, 6, 8, 10]

/**
 * The lowest and the highest number of an axis, and its step. The step is a round number with at most two decimals. The
 * axis always includes 0.
 */
export function axisRange(values: number[]) {
  const lowest = Math.min(0, ...values)
  const highest = Math.max(0, ...values)
  const least = Math.max(1, ((highest - lowest) * 100) / STEPS)
  const unit = 10 ** Math.floor(Math.log10(least))
  const hundredths = neat
    .map((factor) => factor * unit)
    .find((size) => size >= least && Number.isInteger(size))!
  const step = hundredths / 100
  const below = Math.ceil(-lowest / step)
  const above = Math.max(Math.ceil(highest / step), STEPS - below)
  return { min: -below * step || 0, max: above * step, step }
}

const MOST_LINES = 3

/** Breaks a name into lines of `most` characters. If it needs too many lines, it is cut off with "…". */
export function nameLines(name: string, most: number): string[] {
  const characters = [...name]
  const lines: string[] = []
  for (let at = 0; at < characters.length; at += most) lines.push(characters.slice(at, at + most).join(''))
  if (lines.length <= MOST_LINES) return lines
  return [...lines.slice(0, MOST_LINES - 1), `${lines[MOST_LINES - 1].slice(0, -1)}…`]
}
