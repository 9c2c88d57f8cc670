// The width of texts on drawn pictures is counted by characters, not measured: so lines break alike on every phone.

/** How wide letters and digits count, in tenths of a Chinese character. */
const NARROW = 6

const tenths = (character: string, narrow: number) => (character.codePointAt(0)! > 255 ? 10 : narrow)

export const textWidth = (text: string, size: number) =>
  ([...text].reduce((sum, character) => sum + tenths(character, NARROW), 0) * size) / 10

/**
 * Breaks a text into lines that fill up to 7/8 of the width. From the second line on, the first character of a line
 * isn't counted.
 */
export function textLines(text: string, width: number, size: number, narrow = NARROW): string[] {
  const lines: string[] = []
  let line = ''
  let counted = 0
  for (const character of text) {
    counted += tenths(character, narrow)
    if ((counted * size) / 10 > (width * 7) / 8) {
      lines.push(line)
      line = ''
      counted = 0
    }
    line += character
  }
  return line ? [...lines, line] : lines
}
