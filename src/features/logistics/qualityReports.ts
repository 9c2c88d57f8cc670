import { globalData } from '@/app/globalData'
import { mainServer } from '@/app/servers'
import type { Photo, Upload } from '@/components/usePhotoUpload'

/** The goods whose quality report is asked for. */
export interface QualityReportGoods {
  materialName?: string
  materialCode?: string
  materialSpec?: string
  materialBarcode?: string
  materialImgurl?: string
}

/** What the dealer has asked for, and why it was rejected. */
export interface QualityReportInfo extends QualityReportGoods {
  customerName?: string
  customerCode?: string
  /** With the company's short name. */
  materialProbatch?: string
  remark?: string | null
}

export interface QualityReportFile {
  imgurl: string
  name?: string
  corpName?: string
  endDate?: string
}

export interface QualityReportHistoryRow {
  id: number | string
  /** 1: the report is there; 3: the request was rejected; anything else: it is waiting. */
  status?: number | string
  materialName?: string
  materialImgurl?: string
  corpName?: string
  /** The last day on which the report is valid. */
  endDate?: string
  certImgList?: QualityReportFile[]
}

const failed = '上传失败，请稍后再试！'
export const uploadTexts = { busy: '上传中...', failed, lost: failed }

/** Sends photos of one kind. Each takes the place of the one before it, also of one that the dealer has removed. */
function uploadOf(type: '1' | '2', name: 'batch' | 'material'): Upload<Photo> {
  let preImgSaveUrl = ''
  return async (file) => {
    const { pkCustomer: customerPk = '' } = globalData.dealerUser
    const answer = await mainServer.upload<Record<string, string | undefined>>('/ocr/updateQualityReport', {
      file,
      customerPk,
      preImgSaveUrl,
      type,
    })
    if (!answer.ok) return answer
    const { [`${name}ImageUploadUrl`]: key, [`${name}ImageOssShowUrl`]: url } = answer.res ?? {}
    if (!key || !url) return { ...answer, res: undefined }
    preImgSaveUrl = key
    return { ...answer, res: { key, url } }
  }
}

/** The two photos that a request needs. */
export const reportPhotos = () =>
  [
    { label: '物料正面照', member: 'materialImage', upload: uploadOf('2', 'material') },
    { label: '生产批次照', member: 'probatchImage', upload: uploadOf('1', 'batch') },
  ] as const
