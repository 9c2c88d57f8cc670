/*
 * Checks how `phone.choosePictures` treats the files from the browser's file chooser. No real
 * chooser opens: `answerChooser` catches the click on the file input and answers it at once with a
 * `change` or `cancel` event.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { phone } from '@/platform/phone'

/** Calls `end` in place of the browser's file chooser, to choose files or to cancel. */
function answerChooser(end: (chooser: HTMLInputElement) => void) {
  // Set on the prototype, because the input is made by the code under test. It takes a `function`,
  // since an arrow would not receive the input as `this`.
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    end(this)
  })
}
afterEach(() => void vi.restoreAllMocks())

const choose = (...files: File[]) =>
  answerChooser((chooser) => {
    // The `files` of an input accept only a `FileList`, and a `DataTransfer` can build one.
    const chosen = new DataTransfer()
    for (const file of files) chosen.items.add(file)
    chooser.files = chosen.files
    chooser.dispatchEvent(new Event('change'))
  })

async function drawn(width: number, height: number) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const picture = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve))
  return new File([picture!], 'photo.png')
}

test('large pictures are shrunk, small ones are not enlarged, and others go as they are', async () => {
  const text = new File(['no picture'], 'photo.heic')
  // Four files are chosen where three are allowed, so the last is dropped. 1500 × 4000 is halved
  // to 750 × 2000.
  choose(await drawn(1500, 4000), await drawn(300, 200), text, text)
  const [large, small, other, ...more] = await phone.choosePictures({ most: 3 })
  const sizes = await Promise.all([large, small].map((one) => createImageBitmap(one)))
  expect(sizes.map(({ width, height }) => [width, height])).toEqual([
    [750, 2000],
    [300, 200],
  ])
  expect(large.type).toBe('image/jpeg')
  expect(other).toBe(text)
  expect(more).toEqual([])
})

test('a chooser that was given up gives no pictures', async () => {
  answerChooser((chooser) => chooser.dispatchEvent(new Event('cancel')))
  await expect(phone.choosePictures({ most: 1 })).rejects.toThrow('cancelled')
})
