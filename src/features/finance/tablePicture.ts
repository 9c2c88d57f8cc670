import { drawPicture, type Drawing, type Step } from '@/app/drawPicture'
import { textLines } from '@/app/textLines'
import { previewMadePicture } from '@/components/previewPictures'
import { toast, whileLoading } from '@/platform/feedback'

interface Table {
  /** Lines over the table. */
  heading?: string[]
  /** A column is as wide as its share of all of them. */
  columns: { title: string; share: number }[]
  rows: string[][]
}

interface Written {
  lines: { text: string; top: number }[]
  /** Where the next text may begin. */
  top: number
}

const PICTURE_WIDTH = 750
const MARGIN = 30
const FONT_SIZE = 30
/** iPhones draw nothing on a larger canvas. */
const MOST_PIXELS = 16_000_000

/** The lines of a cell, whose text stands in its middle with half a line above and below. */
export function writecon(text: string, width: number, fontSize: number, y: number): Written {
  const height = fontSize + 5
  const lines = textLines(text, width, fontSize)
  return {
    lines: lines.map((line, at) => ({ text: line, top: y + (at + 0.5) * height })),
    top: y + (lines.length + 1) * height,
  }
}

/** The lines of a text over the table. */
export function writeHeader(text: string, width: number, fontSize: number, y: number): Written {
  const height = fontSize + 5
  const lines = textLines(text, width, fontSize, 5)
  return {
    lines: lines.map((line, at) => ({ text: line, top: y + at * height })),
    top: y + lines.length * height,
  }
}

/** The table as steps for `drawPicture`. */
function layOut({ heading = [], columns, rows }: Table): Drawing {
  const width = PICTURE_WIDTH - 2 * MARGIN
  const shares = columns.reduce((sum, { share }) => sum + share, 0)
  const borders = [MARGIN]
  for (const { share } of columns) borders.push(borders[borders.length - 1] + (width * share) / shares)

  const steps: Step[] = []
  const write = ({ lines }: Written, x: number, align: 'left' | 'center') =>
    lines.forEach(({ text, top: y }) =>
      steps.push({ type: 'text', text, x, y, align, baseline: 'top', size: FONT_SIZE, fill: '#000' }),
    )
  const rule = (x1: number, y1: number, x2: number, y2: number) =>
    steps.push({ type: 'line', from: { x: x1, y: y1 }, to: { x: x2, y: y2 }, stroke: '#ccc' })

  let top = heading.length ? 48 : 0
  for (const text of heading) {
    const written = writeHeader(text, width, FONT_SIZE, top)
    write(written, MARGIN, 'left')
    top = written.top
  }

  const first = top + MARGIN
  let last = first
  rule(MARGIN, first, PICTURE_WIDTH - MARGIN, first)
  for (const cells of [columns.map(({ title }) => title), ...rows]) {
    const written = columns.map((_, at) =>
      writecon(cells[at] ?? '', borders[at + 1] - borders[at], FONT_SIZE, last),
    )
    written.forEach((cell, at) => write(cell, (borders[at] + borders[at + 1]) / 2, 'center'))
    last = Math.max(...written.map((cell) => cell.top))
    rule(MARGIN, last, PICTURE_WIDTH - MARGIN, last)
  }
  for (const x of borders) rule(x, first, x, last)
  return { width: PICTURE_WIDTH, height: last + 45, steps }
}

/** Draws a table as a JPEG and gives its address. */
function tablePicture(table: Table): Promise<string> {
  const drawing = layOut(table)
  return drawPicture(drawing, {}, Math.min(2, Math.sqrt(MOST_PIXELS / (PICTURE_WIDTH * drawing.height))))
}

/** Shows a table as a picture that the dealer can keep, unless he has gone on by the time it is drawn. */
export async function showTablePicture(table: Table, isWanted: () => boolean) {
  try {
    const picture = await whileLoading(() => tablePicture(table), '正在生成中...')
    if (isWanted()) void previewMadePicture(picture)
    else URL.revokeObjectURL(picture)
  } catch (error) {
    console.error(error)
    toast('生成失败，请稍后重试')
  }
}
