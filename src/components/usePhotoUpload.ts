import { onScopeDispose } from 'vue'
import { showFailure, type Answer } from '@/app/servers'
import { after } from '@/platform/clock'
import { toast, whileLoading } from '@/platform/feedback'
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

/**
 * Lets the dealer take or choose a photo and uploads it at once. What the server makes of it is answered, or nothing
 * when there is no photo; he has been told why. Whoever leaves the page waits for no upload.
 */
export function usePhotoUpload<Result>(upload: Upload<Result>, { busy, failed, lost = false }: UploadTexts) {
  const left = new Promise<undefined>((resolve) => onScopeDispose(() => resolve(undefined)))
  let isTapped = false

  return async function takePhoto(formerKey = ''): Promise<Result | undefined> {
    if (isTapped) return undefined
    isTapped = true
    after(DOUBLE_TAP, () => (isTapped = false))
    const [file] = await phone.choosePictures({ most: 1 }).catch(() => [])
    if (!file) return undefined

    const answer = await whileLoading(() => Promise.race([upload(file, formerKey), left]), busy)
    if (!answer || (answer.ok && answer.res)) return answer?.res
    if (answer.ok) toast(failed)
    else showFailure(answer, failed, { lost })
    return undefined
  }
}
