import { getCurrentScope } from 'vue'
import { showFailure, type Answer } from '@/app/servers'
import { useWaiting } from '@/app/waiting'
import { after, now } from '@/platform/clock'
import { toast } from '@/platform/feedback'
import { TIMEOUT } from '@/platform/http'
import { phone } from '@/platform/phone'

export interface Photo {
  /** The key under which the server keeps the photo; empty if there is no photo. */
  key: string
  /** Where it can be seen. */
  url: string
}

/** Sends a photo in the place of the one with `formerKey`, if any. An answer without a result counts as a failure. */
export type Upload<Result> = (file: Blob, formerKey: string) => Promise<Answer<Result>>

export interface UploadTexts {
  busy: string
  failed: string
  /** What the dealer is told if an upload got lost. By default nothing. */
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
 * Lets the dealer take or choose photos and uploads them at once. `take` gets the server's result for each photo. If
 * some fail, the dealer is told at the end. If he leaves the page, the remaining photos aren't sent.
 */
export function usePhotosUpload<Result>(upload: Upload<Result>, { busy, failed, lost = false }: UploadTexts) {
  const waitFor = useWaiting()
  const choose = useChooser()
  const scope = getCurrentScope()!

  /** Sends one photo after the other: all at once they would be slower, and more would run into the timeout. */
  async function uploadEach(files: Blob[], take: (result: Result) => void, formerKey: string) {
    let failure: Answer<Result> | undefined
    for (const file of files) {
      const start = now()
      const answer = await upload(file, formerKey)
      if (!scope.active) return
      if (answer.ok && answer.res) take(answer.res)
      else failure ??= answer
      // After a timeout, the dealer would wait as long for each of the remaining photos.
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

/** The same for a single photo. Answers its result, or nothing if there is none. */
export function usePhotoUpload<Result>(upload: Upload<Result>, texts: UploadTexts) {
  const takePhotos = usePhotosUpload(upload, texts)
  return async (formerKey = '') => {
    let taken: Result | undefined
    await takePhotos(1, (result) => (taken = result), formerKey)
    return taken
  }
}
