interface Point {
  x: number
  y: number
}

/** The points through which the "+1" of a cart button rises. The first is the highest: 50 px above the given point. */
export const flightOf = ({ x, y }: Point): Point[] =>
  Array.from({ length: 11 }, (_, step) => ({ x, y: y - 50 + step * 5 }))

export function drawRoundedRect(
  context: CanvasRenderingContext2D,
  x: number,
  y: number,
  width: number,
  height: number,
  radius: number,
  isFilled = false,
  isStroked = false,
) {
  context.beginPath()
  context.moveTo(x + radius, y)
  context.arcTo(x + width, y, x + width, y + height, radius)
  context.arcTo(x + width, y + height, x, y + height, radius)
  context.arcTo(x, y + height, x, y, radius)
  context.arcTo(x, y, x + width, y, radius)
  context.closePath()
  if (isFilled) context.fill()
  if (isStroked) context.stroke()
}

/** Makes a JPEG file of a canvas and gives its address. `URL.revokeObjectURL` frees the file. */
export const toJpeg = (canvas: HTMLCanvasElement) =>
  new Promise<string>((resolve, reject) => {
    // If the canvas is too large for the phone, `file` is null.
    const take = (file: Blob | null) =>
      file ? resolve(URL.createObjectURL(file)) : reject(new Error('The canvas gave no picture'))
    canvas.toBlob(take, 'image/jpeg', 0.8)
  })
