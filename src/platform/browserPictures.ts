import { whileLoading } from '@/platform/feedback'
import { loadImage } from '@/platform/loadImage'

const LONGEST = 2000

/** Keeps the file field while the dealer chooses: a browser may drop a field that isn't part of the page. */
let chooser: HTMLInputElement

const chooseFiles = (most: number, accept: string, fromCamera = false) =>
  new Promise<File[]>((resolve, reject) => {
    chooser = Object.assign(document.createElement('input'), {
      type: 'file',
      accept,
      multiple: most > 1,
      onchange: ({ target }: Event) => resolve([...(target as HTMLInputElement).files!].slice(0, most)),
      oncancel: () => reject(new Error('cancelled')),
    })
    if (fromCamera) chooser.setAttribute('capture', 'environment')
    chooser.click()
  })

/** Gives the picture as a JPEG file that is small enough to send. Drawing it on a canvas also turns it upright. */
async function shrink(file: File): Promise<Blob> {
  const url = URL.createObjectURL(file)
  try {
    const picture = await loadImage(url)
    const scale = Math.min(1, LONGEST / Math.max(picture.naturalWidth, picture.naturalHeight))
    const width = Math.round(picture.naturalWidth * scale)
    const height = Math.round(picture.naturalHeight * scale)
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    const context = canvas.getContext('2d')!
    context.fillStyle = '#fff'
    context.fillRect(0, 0, width, height)
    context.drawImage(picture, 0, 0, width, height)
    const shrunk = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.85))
    return shrunk ? new File([shrunk], 'picture.jpg', { type: shrunk.type }) : file
  } catch {
    // This browser can't draw the picture, but the server may be able to read it.
    return file
  } finally {
    URL.revokeObjectURL(url)
  }
}

/**
 * Lets the dealer choose pictures among his files. On a phone he can also take a photo. With `fromCamera`, the phone
 * opens the camera at once.
 */
export async function choosePictures(most: number, fromCamera?: true): Promise<Blob[]> {
  const files = await chooseFiles(most, 'image/*', fromCamera)
  return whileLoading(() => Promise.all(files.map(shrink)))
}

export async function chooseVideo(): Promise<Blob> {
  const [video] = await chooseFiles(1, 'video/*')
  return video
}
