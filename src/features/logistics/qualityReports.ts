import { isMeantAgain, sendOnce } from '@/app/arrived'
import { globalData } from '@/app/globalData'
import { listOf, recordOf } from '@/app/records'
import { mainServer, nothing, type Answer, type Refusal } from '@/app/servers'
import type { Photo, Upload } from '@/components/usePhotoUpload'
import { settings } from '@/settings'

/** The goods whose quality report is asked for. */
export interface QualityReportGoods {
  materialName?: string
  materialCode?: string
  materialSpec?: string
  materialBarcode?: string
  materialImgurl?: string
}

/** A request for a quality report, with the reason if it was rejected. */
export interface QualityReportInfo extends QualityReportGoods {
  customerName?: string
  customerCode?: string
  /** The number of the batch with the company's short name. */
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

/** A request as it is sent. If it has the id of a rejected request, it replaces that one. */
interface QualityReportRequest extends QualityReportInfo {
  id?: number | string
  corpName?: string
  corpCode?: string
  batchImageUploadUrl: string
  materialImageUploadUrl: string
}

const batchOf = ({ materialCode, materialProbatch }: QualityReportInfo) =>
  [materialCode, materialProbatch].join()

/**
 * Looks whether a request that got no answer was stored. Only the details of the stored requests tell their batches. If
 * one is for the same batch, the dealer is asked whether he wants to send another.
 */
async function findRequest([sent]: QualityReportRequest[]): Promise<Answer<QualityReportRequest[]>> {
  const { materialName, customerCode } = sent
  const query = { materialName, customerCode, pageNo: 1, pageSize: settings.pageSize }
  const history = await mainServer.postJson('/certificate/getCustomerCertificateHistory', query)
  if (!history.ok) return history
  const waiting = listOf<QualityReportHistoryRow>(recordOf(history.res).rows).filter(
    ({ status }) => !['1', '3'].includes(String(status)),
  )
  const details = await Promise.all(
    waiting.map(({ id }) =>
      mainServer.postJson<QualityReportInfo>('/certificate/getCustomerCertificateInfoById', { id }),
    ),
  )
  if (details.some(({ res }) => batchOf(recordOf(res)) === batchOf(sent)))
    return { ...history, res: (await isMeantAgain()) ? [] : [sent] }
  const isLost = (answer: Answer<unknown>): answer is Refusal => !answer.ok && answer.why !== 'refused'
  return details.find(isLost) ?? nothing
}

const send = (request: QualityReportRequest) =>
  mainServer.postJson('/certificate/addCustomerUploadRequirement', request)

const sendNew = sendOnce(batchOf, findRequest, ([request]) => send(request))

/**
 * Asks for the quality report of a batch. If a new request seems to be stored already, the dealer is asked whether to
 * send it again.
 */
export const sendRequest = (request: QualityReportRequest) =>
  request.id === undefined ? sendNew([request]) : send(request)

const failed = '上传失败，请稍后再试！'
export const uploadTexts = { busy: '上传中...', failed, lost: failed }

/** Uploads one of the two photos. A new photo replaces the last one, even if the dealer has removed that already. */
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
