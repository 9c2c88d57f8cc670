import { toJpeg } from '@/app/drawing'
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

/** Where everything of a picture stands. */
function layOut({ heading = [], columns, rows }: Table) {
  const width = PICTURE_WIDTH - 2 * MARGIN
  const shares = columns.reduce((sum, { share }) => sum + share, 0)
  const borders = [MARGIN]
  for (const { share } of columns) borders.push(borders[borders.length - 1] + (width * share) / shares)

  const texts: { text: string; x: number; top: number; align: CanvasTextAlign }[] = []
  let top = heading.length ? 48 : 0
  for (const text of heading) {
    const written = writeHeader(text, width, FONT_SIZE, top)
    texts.push(...written.lines.map((line) => ({ ...line, x: MARGIN, align: 'left' as const })))
    top = written.top
  }

  const rules = [top + MARGIN]
  for (const cells of [columns.map(({ title }) => title), ...rows]) {
    const y = rules[rules.length - 1]
    const written = columns.map((_, at) =>
      writecon(cells[at] ?? '', borders[at + 1] - borders[at], FONT_SIZE, y),
    )
    written.forEach(({ lines }, at) => {
      const x = (borders[at] + borders[at + 1]) / 2
      texts.push(...lines.map((line) => ({ ...line, x, align: 'center' as const })))
    })
    rules.push(Math.max(...written.map((cell) => cell.top)))
  }
  return { texts, borders, rules, height: rules[rules.length - 1] + 45 }
}

/** Draws a table as a JPEG and gives its address. */
function tablePicture(table: Table): Promise<string> {
  const { texts, borders, rules, height } = layOut(table)
  const scale = Math.min(2, Math.sqrt(MOST_PIXELS / (PICTURE_WIDTH * height)))
  const canvas = document.createElement('canvas')
  // Sized before it is drawn on: a new size empties it.
  canvas.width = Math.floor(PICTURE_WIDTH * scale)
  canvas.height = Math.floor(height * scale)

  const context = canvas.getContext('2d')!
  context.scale(scale, scale)
  context.fillStyle = '#fff'
  context.fillRect(0, 0, PICTURE_WIDTH, height)

  const drawLine = (x1: number, y1: number, x2: number, y2: number) => {
    context.beginPath()
    context.moveTo(x1, y1)
    context.lineTo(x2, y2)
    context.stroke()
  }
  context.strokeStyle = '#ccc'
  for (const y of rules) drawLine(MARGIN, y, PICTURE_WIDTH - MARGIN, y)
  for (const x of borders) drawLine(x, rules[0], x, rules[rules.length - 1])

  context.fillStyle = '#000'
  context.font = `${FONT_SIZE}px sans-serif`
  context.textBaseline = 'top'
  for (const { text, x, top, align } of texts) {
    context.textAlign = align
    context.fillText(text, x, top)
  }
  return toJpeg(canvas)
}

/** Shows a table as a picture that the dealer can keep, unless he has gone on by the time it is drawn. */
export async function showTablePicture(table: Table, isWanted: () => boolean) {
  try {
    const picture = await whileLoading(() => tablePicture(table), '正在生成中...')
    if (isWanted()) void previewMadePicture(picture)
  } catch (error) {
    console.error(error)
    toast('生成失败，请稍后重试')
  }
}
