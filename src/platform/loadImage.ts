/** Loads a picture to draw. Not by `decode()`: when several large pictures load at once, Chromium may refuse some. */
export const loadImage = (src: string) =>
  new Promise<HTMLImageElement>((resolve, reject) => {
    const image = new Image()
    image.onload = () => resolve(image)
    image.onerror = () => reject(new Error('The picture cannot be read'))
    image.src = src
  })
