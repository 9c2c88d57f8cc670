import { showFailure, type Answer } from '@/app/servers'
import { useWaiting } from '@/app/waiting'
import { after } from '@/platform/clock'
import { toast } from '@/platform/feedback'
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
 * Lets the dealer take or choose photos and uploads them at once. What the server makes of each is answered; of those
 * that failed he has been told. Whoever leaves the page waits for no upload.
 */
export function usePhotosUpload<Result>(upload: Upload<Result>, { busy, failed, lost = false }: UploadTexts) {
  const waitFor = useWaiting()
  const choose = useChooser()

  return async function takePhotos(most: number, formerKey = ''): Promise<Result[]> {
    const files = await choose(() => phone.choosePictures({ most }))
    if (!files.length) return []

    const uploadAll = () => Promise.all(files.map((file) => upload(file, formerKey)))
    const answers = (await waitFor(uploadAll, busy)) ?? []
    const failure = answers.find((answer) => !answer.ok || !answer.res)
    if (failure?.ok) toast(failed)
    else if (failure) showFailure(failure, failed, { lost })
    return answers.flatMap((answer) => (answer.ok && answer.res ? [answer.res] : []))
  }
}

/** The same for a single photo: nothing is answered when there is none. */
export function usePhotoUpload<Result>(upload: Upload<Result>, texts: UploadTexts) {
  const takePhotos = usePhotosUpload(upload, texts)
  return async (formerKey = ''): Promise<Result | undefined> => (await takePhotos(1, formerKey))[0]
}
