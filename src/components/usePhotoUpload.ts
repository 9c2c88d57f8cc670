import { getCurrentScope } from 'vue'
import { showFailure, type Answer } from '@/app/servers'
import { useWaiting } from '@/app/waiting'
import { after, now } from '@/platform/clock'
import { toast } from '@/platform/feedback'
import { TIMEOUT } from '@/platform/http'
import { phone } from '@/platform/phone'

export interface Photo {
  /** What the server keeps it under; empty for none. */
  key: string
  /** Where it can be seen. */
  url: string
}

/** Sends a photo that takes the place of an earlier one. An accepted photo without a result counts as failed. */
export type Upload<Result> = (file: Blob, formerKey: string) => Promise<Answer<Result>>

export interface UploadTexts {
  busy: string
  failed: string
  /** What is said of an upload that got lost; nothing without it. */
  lost?: string | false
}

/** The second tap of a double tap opens no second chooser. */
const DOUBLE_TAP = 500

/** Lets the dealer take or choose files; there are none when he changes his mind. */
export function useChooser() {
  let isTapped = false
  return async function choose(open: () => Promise<Blob[]>): Promise<Blob[]> {
    if (isTapped) return []
    isTapped = true
    after(DOUBLE_TAP, () => (isTapped = false))
    return open().catch(() => [])
  }
}

/**
 * Lets the dealer take or choose photos and uploads them at once. `take` gets what the server makes of each as it comes;
 * of those that failed he is told at the end. Whoever leaves the page waits for no upload.
 */
export function usePhotosUpload<Result>(upload: Upload<Result>, { busy, failed, lost = false }: UploadTexts) {
  const waitFor = useWaiting()
  const choose = useChooser()
  const scope = getCurrentScope()!

  /** One after the other: side by side they would share the line, while the time of each runs out. */
  async function uploadEach(files: Blob[], take: (result: Result) => void, formerKey: string) {
    let failure: Answer<Result> | undefined
    for (const file of files) {
      const start = now()
      const answer = await upload(file, formerKey)
      if (!scope.active) return
      if (answer.ok && answer.res) take(answer.res)
      else failure ??= answer
      // He would wait as long for each of the others.
      if (!answer.ok && now() - start >= TIMEOUT) break
    }
    return failure
  }

  return async function takePhotos(most: number, take: (result: Result) => void, formerKey = '') {
    const files = await choose(() => phone.choosePictures({ most }))
    if (!files.length) return
    const failure = await waitFor(() => uploadEach(files, take, formerKey), busy)
    if (failure?.ok) toast(failed)
    else if (failure) showFailure(failure, failed, { lost })
  }
}

/** The same for a single photo: nothing is answered when there is none. */
export function usePhotoUpload<Result>(upload: Upload<Result>, texts: UploadTexts) {
  const takePhotos = usePhotosUpload(upload, texts)
  return async (formerKey = '') => {
    let taken: Result | undefined
    await takePhotos(1, (result) => (taken = result), formerKey)
    return taken
  }
}
