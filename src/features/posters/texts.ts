// Turns texts into steps for `drawPicture`. The places of the texts are plain data, since previews read them too.
import type { Step, TextLook, TextStep } from '@/app/drawPicture'
import { textLines, textWidth } from '@/app/textLines'

/** Where a text stands and how it looks. `x` is its left edge, its middle or its right edge, as `align` says. */
export interface TextPlace extends TextLook {
  x: number
  y: number
  align?: 'left' | 'center' | 'right'
  baseline?: 'top' | 'middle' | 'bottom'
  maxWidth?: number
}

/** A column for a text of one or more lines. `x` is its left edge. The lines are centred unless `align` is left. */
export interface LinesPlace extends TextLook {
  x: number
  width: number
  y: number
  align?: 'left' | 'center'
}

interface Written {
  steps: TextStep[]
  /** Where the next text may begin: its `x` after `writeName`, its `y` after `writeLines`. */
  end: number
}

export const writeText = (text: string, place: TextPlace): TextStep => ({ type: 'text', text, ...place })

const lineOf = (text: string, { x, width, align = 'center', ...look }: LinesPlace, y: number): TextStep => ({
  type: 'text',
  text,
  ...look,
  align,
  x: align === 'left' ? x : x + width / 2,
  y,
})

/** Writes a name on one line or, a little smaller, on two, with its middle at `y`. More than two lines are cut off. */
export function writeName(text: string, place: LinesPlace): Written {
  const { x, y, width } = place
  const needed = textWidth(text, place.size)
  if (needed <= width) return { steps: [lineOf(text, place, y)], end: x + width / 2 + needed / 2 }

  const size = place.size - 2
  const middles = [y - size / 2 + 1, place.align === 'left' ? y + (2 * size) / 3 : y + size / 2 + 2]
  const lines = textLines(text, width, size).slice(0, 2)
  return { steps: lines.map((line, at) => lineOf(line, { ...place, size }, middles[at])), end: x + width }
}

/** Writes a text on as many lines as it needs. The first line has its top at `y`. */
export function writeLines(text: string, place: LinesPlace): Written {
  const height = place.size + 5
  const lines = textLines(text, place.width, place.size)
  return {
    steps: lines.map((line, at) => lineOf(line, place, place.y + (at + 0.5) * height)),
    end: place.y + (lines.length + 1) * height,
  }
}

const isWide = (character: string) => character.codePointAt(0)! > 256

/**
 * Writes a text character by character, and gives the place where the next character would stand. A line ends with the
 * character that reaches `wrapX`.
 */
export function writeByCharacter(text: string, place: TextPlace, wrapX = Infinity) {
  let { x, y } = place
  const steps = [...text].map((character) => {
    const step = writeText(character, { ...place, x, y })
    x += isWide(character) ? place.size + 3 : 0.7 * place.size
    if (x >= wrapX) {
      x = place.x
      y += 1.2 * place.size
    }
    return step
  })
  return { steps, x, y }
}

/**
 * Writes a text as a column whose last character stands at `y`. Letters and digits lie on their side. If the column
 * would reach above `top`, its characters are smaller.
 */
export function writeColumn(text: string, place: TextPlace, top = -Infinity): TextStep[] {
  const height = (character: string) => (isWide(character) ? place.size + 2 : 0.7 * place.size)
  let { y } = place
  const steps = [...text]
    .reverse()
    .map((character, at, upward) => {
      if (at > 0) y -= (height(character) + height(upward[at - 1])) / 2
      const angle = isWide(character) ? 0 : 90
      return { ...writeText(character, place), y, angle, align: 'center' as const }
    })
    .reverse()
  const isTooHigh = y - place.size / 2 < top && place.size > 10
  return isTooHigh ? writeColumn(text, { ...place, size: place.size - 1 }, top) : steps
}

interface OldPrice {
  steps: Step[]
  end: number
}

/** The price before the offer, struck through, if there is one. */
export const formerPrice = (price: string, place: TextPlace & { fill: string }): OldPrice =>
  price ? struckThrough(`原价:￥${price}`, place) : { steps: [], end: place.x }

export function struckThrough(text: string, place: TextPlace & { fill: string }): OldPrice {
  const { x, y, size, fill } = place
  const end = x + 8 + textWidth(text, size)
  return {
    steps: [
      writeText(text, { ...place, x: x + 8 }),
      { type: 'line', from: { x, y }, to: { x: end, y }, stroke: fill },
    ],
    end,
  }
}

/** The days of an offer: "2023/01/05-2023/01/10", or the one day that is set. */
export const periodText = (startDate: string, endDate: string) =>
  [startDate, endDate]
    .filter(Boolean)
    .map((day) => day.replace(/-/g, '/'))
    .join('-')
