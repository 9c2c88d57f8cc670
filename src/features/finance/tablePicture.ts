import { drawPicture, type Drawing, type Step } from '@/app/drawPicture'
import { textLines } from '@/app/textLines'
import { previewMadePictures } from '@/components/previewPictures'
import { toast, whileLoading } from '@/platform/feedback'

interface Table {
  /** Lines over the table. */
  heading?: string[]
  /** The width of the table is divided among the columns by their shares. */
  columns: { title: string; share: number }[]
  rows: string[][]
  fontSize?: number
}

interface Written {
  lines: { text: string; top: number }[]
  /** Where the next text may begin. */
  top: number
}

const PICTURE_WIDTH = 750
const MARGIN = 30
/** iPhones draw nothing on a larger canvas. */
const MOST_PIXELS = 16_000_000
/** At a smaller scale the letters couldn't be read, so a long table takes several pictures. */
const LEAST_SCALE = 0.75
const MOST_HEIGHT = MOST_PIXELS / (PICTURE_WIDTH * LEAST_SCALE ** 2)
const FOOT = 45

/** The lines of a cell. Half a line stays free above and below them. */
export function writeCell(text: string, width: number, fontSize: number, y: number): Written {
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

/** Draws the heading, the titles and as many rows as fit into one picture. `count` tells how many rows these are. */
function layOut({ heading = [], columns, rows, fontSize = 30 }: Table): Drawing & { count: number } {
  const width = PICTURE_WIDTH - 2 * MARGIN
  const shares = columns.reduce((sum, { share }) => sum + share, 0)
  const borders = [MARGIN]
  for (const { share } of columns) borders.push(borders[borders.length - 1] + (width * share) / shares)

  const steps: Step[] = []
  const write = ({ lines }: Written, x: number, align: 'left' | 'center') =>
    lines.forEach(({ text, top: y }) =>
      steps.push({ type: 'text', text, x, y, align, baseline: 'top', size: fontSize, fill: '#000' }),
    )
  const rule = (x1: number, y1: number, x2: number, y2: number) =>
    steps.push({ type: 'line', from: { x: x1, y: y1 }, to: { x: x2, y: y2 }, stroke: '#ccc' })

  let top = heading.length ? 48 : 0
  for (const text of heading) {
    const written = writeHeader(text, width, fontSize, top)
    write(written, MARGIN, 'left')
    top = written.top
  }

  const first = top + MARGIN
  let last = first
  rule(MARGIN, first, PICTURE_WIDTH - MARGIN, first)
  const lines = [columns.map(({ title }) => title), ...rows]
  let count = 0
  for (const cells of lines) {
    const written = columns.map((_, at) =>
      writeCell(cells[at] ?? '', borders[at + 1] - borders[at], fontSize, last),
    )
    const end = Math.max(...written.map((cell) => cell.top))
    // Each picture takes at least one row, even if the row is too high.
    if (count > 1 && end + FOOT > MOST_HEIGHT) break
    written.forEach((cell, at) => write(cell, (borders[at] + borders[at + 1]) / 2, 'center'))
    last = end
    count += 1
    rule(MARGIN, last, PICTURE_WIDTH - MARGIN, last)
  }
  for (const x of borders) rule(x, first, x, last)
  return { width: PICTURE_WIDTH, height: last + FOOT, steps, count: count - 1 }
}

/** Divides a table into pictures, each with the heading and the titles of the columns. */
export function tablePages(table: Table): Drawing[] {
  const { count, ...page } = layOut(table)
  const rest = table.rows.slice(count)
  return rest.length ? [page, ...tablePages({ ...table, rows: rest })] : [page]
}

/** Draws a table as JPEGs, one after the other, and gives their addresses. */
async function tablePictures(table: Table): Promise<string[]> {
  const pictures: string[] = []
  for (const page of tablePages(table)) {
    const scale = Math.min(2, Math.sqrt(MOST_PIXELS / (PICTURE_WIDTH * page.height)))
    pictures.push(await drawPicture(page, {}, scale))
  }
  return pictures
}

/** Shows a table as pictures that the dealer can keep. If `isWanted` says no once they are drawn, they don't show. */
export async function showTablePicture(table: Table, isWanted: () => boolean) {
  try {
    const pictures = await whileLoading(() => tablePictures(table), '正在生成中...')
    void previewMadePictures(pictures, isWanted)
  } catch (error) {
    console.error(error)
    toast('生成失败，请稍后重试')
  }
}
