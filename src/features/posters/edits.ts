import type { Fault } from '@/app/faults'
import type { EditKey, PosterKind } from '@/features/posters/kinds'
import { isAmount, limitFaults, type PosterTexts } from '@/features/posters/posterForm'

export interface EditField {
  field: keyof PosterTexts
  placeholder?: string
  /** What is typed or picked in the field: any text if missing. */
  input?: 'decimal' | 'numeric' | 'lines' | 'day'
  /** A text between this field and the one before it. */
  after?: string
  hasUnit?: boolean
}

interface EditRow {
  label: string
  fields: EditField[]
}

interface Edit {
  /** What the edit changes, as screen readers say it. */
  name: string
  /** The rows of the sheet. A confirmed edit writes all of their fields into the form. */
  rows: (kind: PosterKind) => EditRow[]
  /** More fields that a confirmed edit writes. No row shows them. */
  writes?: (keyof PosterTexts)[]
  faults?: (edited: PosterTexts, kind: PosterKind) => (Fault | false)[]
  /** A warning that the dealer reads when he confirms. His edit is accepted all the same. */
  warning?: (edited: PosterTexts) => string | false
}

const text = (
  label: string,
  field: keyof PosterTexts,
  placeholder = '请输入',
  input?: EditField['input'],
) => ({
  label,
  fields: [{ field, placeholder, input }],
})

const limit = (label: string, field: keyof PosterTexts, placeholder: string): EditRow => ({
  label,
  fields: [{ field, placeholder, input: 'decimal', hasUnit: true }],
})

const limits = [
  limit('每单限购:', 'everySingleCeiling', '每单限购多少'),
  limit('每人限购:', 'eachCeiling', '每人限购多少'),
  limit('本次销售总量:', 'inventory', '请输入总量'),
]

const dates: EditRow[] = [
  { label: '时间:', fields: [{ field: 'startDate', input: 'day' }] },
  { label: '至', fields: [{ field: 'endDate', input: 'day' }] },
]

const gift: EditRow = {
  label: '赠品:',
  fields: [
    { field: 'giftName', placeholder: '请输入赠品名称' },
    { field: 'giftNum', placeholder: '数量', input: 'numeric', after: '×' },
  ],
}

const isLonger = (value: string, most: number, what: string, row: string): Fault | false =>
  value.length > most && { text: `${what}最多${most}个字`, row }

/** The edits that a tap on the preview can open. */
export const edits: Record<EditKey, Edit> = {
  price: {
    name: '价格',
    rows: ({ hidesLimits }) => [
      text('现价:', 'price', '请输入产品现价', 'decimal'),
      text('单位:', 'unit', '请输入产品单位'),
      text('原价:', 'originalPrice', '请输入产品原价', 'decimal'),
      ...(hidesLimits ? [] : limits),
    ],
    faults: (edited) => [
      ...limitFaults(edited),
      !edited.price && { text: '请输入产品价格', row: '现价:' },
      !isAmount(edited.price) && { text: '最多两位小数', row: '现价:' },
      Boolean(edited.originalPrice) &&
        !isAmount(edited.originalPrice) && { text: '原价最多两位小数', row: '原价:' },
      edited.price.length > 6 && { text: '价钱不能超过6个数字', row: '现价:' },
    ],
  },
  limit: { name: '限购', rows: () => limits, faults: limitFaults },
  slogan: {
    name: '活动标语',
    rows: () => [text('活动标语:', 'slogan', '例:满300赠青麦湾面粉一袋')],
    faults: ({ slogan }, { mostSlogan = Infinity }) => [
      isLonger(slogan, mostSlogan, '活动标语', '活动标语:'),
    ],
  },
  date: {
    name: '时间',
    rows: ({ name }) => (name === '满赠' ? [gift, ...dates] : dates),
    writes: ['giftUrl'],
  },
  discount: {
    name: '满减',
    rows: () => [
      {
        label: '满',
        fields: [
          { field: 'fullPrice', placeholder: '请输入...', input: 'decimal' },
          { field: 'minusPrice', placeholder: '请输入...', input: 'decimal', after: '减' },
        ],
      },
    ],
  },
  group: { name: '成团人数', rows: () => [text('成团人数:', 'groupNumber', '请输入人数', 'numeric')] },
  companyIdea: {
    name: '公司',
    rows: () => [text('公司:', 'companyName'), text('公司理念:', 'idea')],
  },
  desc: { name: '公司简介', rows: () => [text('', 'desc', '公司简介..', 'lines')] },
  contacts: {
    name: '联系人',
    rows: () =>
      (['contact1', 'contact2', 'contact3', 'contact4'] as const).map((field) => text('联系人:', field)),
  },
  company: {
    name: '公司',
    rows: ({ name }) => [
      text('公司:', 'companyName'),
      ...(['年终大促', '春节拜年'].includes(name) ? [] : [text('联系人:', 'contactPerson')]),
    ],
    faults: ({ contactPerson }) => [isLonger(contactPerson, 18, '联系人', '联系人:')],
    warning: ({ companyName }) => companyName.length > 16 && '公司名称最多16个字',
  },
  greeting: {
    name: '祝福语',
    rows: () => [text('名称:', 'blessCompany'), text('祝福语:', 'blessText')],
    faults: ({ blessCompany, blessText }) => [
      isLonger(blessCompany, 13, '公司', '名称:'),
      isLonger(blessText, 19, '祝福语', '祝福语:'),
    ],
  },
}

/**
 * Both dates after the dealer has picked one of them. If the other is missing, it becomes the same day. If the end lies
 * before a new start, it moves to the start.
 */
export function datesWith(picked: 'startDate' | 'endDate', day: string, other: string) {
  if (picked === 'endDate') return { startDate: other || day, endDate: day }
  return { startDate: day, endDate: other > day ? other : day }
}
