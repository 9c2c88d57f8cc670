import { globalData } from '@/app/globalData'

type Value = string | number | null

/** The form of a visit: somebody from the maker has visited one of the dealer's billing units. */
export interface VisitForm {
  orderNo: string
  /** 1: not finished; 2: waits for a signature, or has been uploaded; others: confirmed. */
  orderStatus?: Value
  /** "1" while the form waits for a signature. */
  sign?: Value
  signPhone?: Value
  /** In base64, with or without the head of a data URL. */
  signImage?: Value
  /** A photo of the form. It shows in place of `typedSections`. */
  pictureUrl?: string | null
  createTime?: string
  customerName?: string
  [member: string]: Value | undefined
}

export function stateOf({ orderStatus, sign }: VisitForm) {
  if (String(orderStatus) === '1') return { text: '未完成', look: 'open' }
  if (String(orderStatus) !== '2') return { text: '已确认', look: 'done' }
  return { text: String(sign) === '1' ? '待签字' : '已上传', look: 'sent' }
}

/** The form waits for the signature of the dealer who is signed in. */
export const isToSign = ({ orderStatus, signPhone }: VisitForm) =>
  String(orderStatus) === '2' && Boolean(signPhone) && String(signPhone) === globalData.dealerUser.staffUser

type Field = [member: string, label: string]

interface FormSection {
  title: string
  /** Fields in one line stand side by side. */
  lines: Field[][]
  /** The values of the fields are longer texts: each stands below its label. */
  isText?: true
}

export const customerSection: FormSection = {
  title: '客户基本信息',
  lines: [
    [['customerName', '客户名称']],
    [['agentBrand', '代理品牌']],
    [['salesTerritory', '销售区域']],
    [
      ['teamSize', '团队人数'],
      ['carNum', '配送车辆'],
    ],
    [
      ['channels', '销售渠道'],
      ['population', '人口数量'],
    ],
  ],
}

/** The other sections of the form. A form with a photo doesn't show them. */
export const typedSections: FormSection[] = [
  {
    title: '挂面品牌月容量',
    lines: [
      [['noodlesMonthCapacity', '挂面总容量(吨)']],
      [['sflourMonthCapacity', '小包装面粉总容量(吨)']],
      [['bflourMonthCapacity', '大包装面粉总容量(吨)']],
      [['capitaSales', '挂面万人月均销量(吨)']],
      [['noodlesMonthQuota', '当月基数(吨)']],
      [['monthReportPlan', '当月报计划量(吨)']],
      [['actualInventory', '现在库存(吨)']],
      [['inventoryBacklog', '超出3个月库存(吨)']],
    ],
  },
  {
    title: '销售方案',
    isText: true,
    lines: [
      [['otherPromotion', '市场竞品销售情况']],
      [['bshopPromotion', '青麦湾产品销售情况']],
      [['kashopPromotion', '计划销售措施']],
    ],
  },
  {
    title: '销售方案',
    isText: true,
    lines: [[['custCommitment', '客户承诺事项']], [['factCommitment', '厂家承诺事项']]],
  },
  {
    title: '达成共识',
    isText: true,
    lines: [[['noSolved', '是否存在未解决事项（明细）']], [['circulationPromotion', '客户反映问题建议']]],
  },
]

/** The data URL of a stored signature. If its head is missing, it is added. */
export function signatureUrl(stored: Value | undefined) {
  const image = String(stored ?? '')
  return !image || image.startsWith('data:') ? image : `data:image/png;base64,${image}`
}
