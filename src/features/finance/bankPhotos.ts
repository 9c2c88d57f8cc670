import { globalData } from '@/app/globalData'
import { mainServer } from '@/app/servers'
import type { Photo, Upload } from '@/components/usePhotoUpload'
import { photoOf } from '@/features/finance/bankCards'

type Stored = Record<string, string | undefined>

/**
 * Sends a photo. `key` and `url` name the members of the answer that have the photo's key and its address. If the
 * answer has no key, the server hasn't kept the photo.
 */
async function store(path: string, fields: Record<string, string | Blob>, key: string, url: string) {
  const { pkCustomer: customerPK = '' } = globalData.dealerUser
  const answer = await mainServer.upload<Stored>(path, { ...fields, customerPK })
  if (!answer.ok) return answer
  const { [key]: storedKey, [url]: shownAt } = answer.res ?? {}
  return { ...answer, res: storedKey ? photoOf(storedKey, shownAt) : undefined }
}

const idCard =
  (side: '1' | '2', name: string): Upload<Photo> =>
  (file, preImgSaveUrl) =>
    store(
      '/ocr/identifyIDCardAndUpload',
      { file, preImgSaveUrl, side },
      `${name}ImageSaveUrl`,
      `${name}ImageShowUrl`,
    )

const certificate: Upload<Photo> = (file, preImgSaveUrl) =>
  store(
    '/ocr/uploadCertificate',
    { file, preImgSaveUrl },
    'certificateImageUploadUrl',
    'certificateImageOssShowUrl',
  )

/** The photos that every account needs. */
export const photoSlots = [
  { label: '身份证人像面', member: 'idCardFront', upload: idCard('1', 'idCardFront') },
  { label: '身份证国徽面', member: 'idCardBack', upload: idCard('2', 'idCardBack') },
  { label: '开票证明', member: 'certificate', upload: certificate },
] as const

/** Sends a photo of the card, from which the server reads the card's number. The number may come back empty. */
export const readCardNumber: Upload<{ cardNo: string; cardPhotoKey: string }> = async (
  image,
  preImageUploadUrl,
) => {
  const { pkCustomer: customerPK = '' } = globalData.dealerUser
  const answer = await mainServer.upload<Stored>('/ocr/uploadAndIdentifyBankCard', {
    image,
    customerPK,
    preImageUploadUrl,
  })
  if (!answer.ok) return { ...answer, msg: '' }
  const { bankCardNumber, imageUploadUrl } = answer.res ?? {}
  return {
    ...answer,
    res: { cardNo: String(bankCardNumber ?? '').replace(/\s/g, ''), cardPhotoKey: imageUploadUrl ?? '' },
  }
}
