import { isMeantAgain, sendOnce } from '@/app/arrived'
import { firstFault } from '@/app/faults'
import { listOf, recordOf } from '@/app/records'
import { mainServer, type Answer } from '@/app/servers'
import type { DealerUser } from '@/app/types'
import type { BatchSuffix } from '@/features/logistics/batches'

/** Goods about which the dealer complains. */
export interface QualityFeedbackGoods {
  materialName: string
  materialCode: string
  materialSpec: string
  materialBarcode: string
  /** The maker's picture of the goods. */
  materialImageUrl: string
}

/** A complaint as the server keeps it, with what the maker decided about it. */
export interface QualityObjection extends Partial<QualityFeedbackGoods> {
  corpName?: string
  corpCode?: string
  customerName?: string
  customerCode?: string
  customerTel?: string
  /** The number of the batch with the company's short name. */
  materialProbatch?: string
  /** The addresses of the dealer's photos, joined by ",". */
  materialImageUploadUrl?: string | null
  questionNum?: string
  questionUnit?: string
  questionInfo?: string
  /** 0 and 5: being handled; 1: completed; 3 and 4: rejected. */
  status?: number | string
  qualityManagerRemark?: string | null
  salesmanRejectInfo?: string | null
  dingApproveRemark?: string | null
  /** "agree" or "refuse". */
  dingApproveResult?: string | null
  processResult?: string | null
}

/** A complaint as the dealer fills it in. */
export interface ObjectionRow extends QualityFeedbackGoods {
  materialNum: string
  unitIndex: number
  problemDesc: string
  materialProbatch: string
  /** The index of the company whose short name is added to the batch number; -1 for none. */
  companyIndex: number
  materialImgList: string[]
}

export const unitList = ['袋', '件', '箱', '吨', '个', '捆', '籽']

/** An empty complaint about these goods. */
export const blankRow = ({
  materialName,
  materialCode,
  materialSpec,
  materialBarcode,
  materialImageUrl,
}: QualityFeedbackGoods): ObjectionRow => ({
  materialName,
  materialCode,
  materialSpec,
  materialBarcode,
  materialImageUrl,
  materialNum: '',
  unitIndex: 0,
  problemDesc: '',
  materialProbatch: '',
  companyIndex: -1,
  materialImgList: [],
})

/** The first field that isn't filled in. Its row is marked with the complaint's number and the field's label. */
export const missingField = (rows: ObjectionRow[]) =>
  firstFault(
    rows.flatMap((row, index) => {
      const check = (isGiven: unknown, ask: string, field: string, label: string) =>
        !isGiven && { text: `${ask}${row.materialName}${field}`, row: `${index}${label}` }
      return [
        check(Number(row.materialNum) > 0, '请输入', '的数量', '数量'),
        check(unitList[row.unitIndex], '请选择', '的单位', '数量'),
        check(row.problemDesc, '请输入', '的问题描述', '问题描述'),
        check(row.materialProbatch, '请输入', '的生产批号', '生产批次'),
        check(row.companyIndex >= 0, '请选择', '的批次号后缀', '生产批次'),
      ]
    }),
  )

export const toObjection = (
  row: ObjectionRow,
  company: BatchSuffix,
  { name, code, staffUser }: DealerUser,
): QualityObjection => ({
  corpName: company.name,
  corpCode: company.code,
  customerName: name,
  customerCode: code,
  customerTel: staffUser,
  materialName: row.materialName,
  materialCode: row.materialCode,
  materialSpec: row.materialSpec,
  materialImageUrl: row.materialImageUrl,
  materialBarcode: row.materialBarcode,
  materialProbatch: row.materialProbatch + company.shortName,
  materialImageUploadUrl: row.materialImgList.join(','),
  questionNum: row.materialNum,
  questionUnit: unitList[row.unitIndex],
  questionInfo: row.problemDesc,
})

/** The addresses of the photos that were sent with a complaint. */
export const photosOf = ({ materialImageUploadUrl }: QualityObjection) =>
  (materialImageUploadUrl || '').split(',').filter(Boolean)

/**
 * Complaints with the same key count as the same complaint. Of the photos only the number counts, since the server may
 * store them at other addresses.
 */
function keyOf(objection: QualityObjection) {
  const { materialCode, materialProbatch, questionNum, questionUnit, questionInfo } = objection
  const { length } = photosOf(objection)
  return [materialCode, materialProbatch, questionNum, questionUnit, questionInfo, length].join()
}

async function findObjections(sent: QualityObjection[]): Promise<Answer<QualityObjection[]>> {
  const { customerCode } = sent[0]
  const query = { materialName: '', customerCode, status: '0,5', pageNo: 1, pageSize: 100 }
  const answer = await mainServer.postJson('/certificate/getCustomerObjectionHistory', query)
  if (!answer.ok) return answer
  const stored = listOf<QualityObjection>(recordOf(answer.res).rows).map(keyOf)
  const found = sent.filter((one) => stored.includes(keyOf(one)))
  return { ...answer, res: found.length && (await isMeantAgain()) ? [] : found }
}

/** Sends complaints. If some of them seem to be stored already, the dealer is asked whether to send them again. */
export const sendObjections = sendOnce(keyOf, findObjections, (customerQualityObjectionList) =>
  mainServer.postJson('/certificate/addCustomerQualityObjection', { customerQualityObjectionList }),
)

const results: Record<string, string> = { refuse: '驳回', agree: '通过' }

/** What the maker decided about a complaint; nothing while it is being handled. */
export function verdictOf(objection: QualityObjection) {
  const { status, qualityManagerRemark, salesmanRejectInfo } = objection
  const { dingApproveRemark, dingApproveResult, processResult } = objection
  const remark = qualityManagerRemark || salesmanRejectInfo
  if (['3', '4'].includes(String(status))) return remark ? [{ label: '驳回原因：', value: remark }] : []
  if (String(status) !== '1') return []
  return [
    { label: '审批备注：', value: dingApproveRemark || undefined },
    { label: '审批状态：', value: results[dingApproveResult ?? ''] ?? '' },
    { label: '处理结果：', value: processResult ?? '' },
  ]
}
