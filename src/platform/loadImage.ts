/** Loads a picture to draw on a canvas. `decode()` isn't used: Chromium may refuse some of several large pictures. */
export const loadImage = (src: string) =>
  new Promise<HTMLImageElement>((resolve, reject) => {
    const image = new Image()
    image.onload = () => resolve(image)
    image.onerror = () => reject(new Error('The picture cannot be read'))
    image.src = src
  })
