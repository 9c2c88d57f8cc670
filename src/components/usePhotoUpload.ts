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
  /** The address at which the photo can be seen. */
  url: string
}

/**
 * Uploads a photo, which replaces the one with the key `formerKey`, if there is one. An answer without a result counts
 * as a failure.
 */
export type Upload<Result> = (file: Blob, formerKey: string) => Promise<Answer<Result>>

export interface UploadTexts {
  busy: string
  failed: string
  /** What the dealer is told if the server wasn't reached. By default nothing. */
  lost?: string | false
}

/** A second tap within this time, in ms, is ignored. Otherwise a double tap would open the choice of files twice. */
const DOUBLE_TAP = 500

/** Lets the dealer take or choose files. Gives an empty list if he cancels. */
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
      // After a timeout the remaining photos aren't sent: the dealer would wait as long for each of them.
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

/**
 * Lets the dealer take or choose a single photo, and uploads it. Gives the server's result, or undefined if there is
 * none.
 */
export function usePhotoUpload<Result>(upload: Upload<Result>, texts: UploadTexts) {
  const takePhotos = usePhotosUpload(upload, texts)
  return async (formerKey = '') => {
    let taken: Result | undefined
    await takePhotos(1, (result) => (taken = result), formerKey)
    return taken
  }
}
