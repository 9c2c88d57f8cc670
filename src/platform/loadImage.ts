/** A picture that can be drawn. Not by `decode()`: of several large ones side by side, Chromium may refuse some. */
export const loadImage = (src: string) =>
  new Promise<HTMLImageElement>((resolve, reject) => {
    const image = new Image()
    image.onload = () => resolve(image)
    image.onerror = () => reject(new Error('The picture cannot be read'))
    image.src = src
  })
