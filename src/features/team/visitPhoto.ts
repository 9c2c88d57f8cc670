// This file brings the code that draws pictures, so pages import it only when they need it.
import { drawPicture, loadPictures, type Drawing, type TextStep } from '@/app/drawPicture'

const WIDTH = 750
const ROW_HEIGHT = 180

/** Draws a photo with the dealer's name written all over it, at 45 degrees. */
export function photoDrawing(name: string, photo: { width: number; height: number }): Drawing {
  const height = (WIDTH / photo.width) * photo.height
  const columns = name.length > 5 ? 2 : 3
  const rows = Math.max(2, Math.floor(height / ROW_HEIGHT))
  const steps: TextStep[] = []
  // The grid of names is turned about the upper left corner of the photo. So it needs more columns at the left: once
  // turned, they reach into the photo.
  for (let column = 1 - columns; column < columns; column++) {
    for (let row = 0; row < rows; row++) {
      const across = 30 + (column * WIDTH) / (columns - 1)
      const down = 30 + (row * height) / (rows - 1)
      const [x, y] = [(across + down) * Math.SQRT1_2, (down - across) * Math.SQRT1_2]
      steps.push({ type: 'text', text: name, x, y, angle: -45, size: 30, fill: '#c8c8c8' })
    }
  }
  return {
    width: WIDTH,
    height,
    steps: [{ type: 'picture', name: 'photo', x: 0, y: 0, width: WIDTH, height }, ...steps],
  }
}

/** Writes the dealer's name all over a photo, and gives the address of the new picture. Rejects if that fails. */
export async function markPhoto(url: string, name: string): Promise<string> {
  const { photo } = await loadPictures({ photo: url })
  if (!photo) throw new Error('The photo of the visit did not come')
  const measures = { width: photo.naturalWidth, height: photo.naturalHeight }
  return drawPicture(photoDrawing(name, measures), { photo })
}
