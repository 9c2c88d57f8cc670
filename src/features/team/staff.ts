import { globalData } from '@/app/globalData'
import { listOf } from '@/app/records'
import { bareJsonType, erpServer, type Answer } from '@/app/servers'

/** One of the people who work for the dealer. */
export interface StaffMember {
  id: number | string
  name: string
  picture?: string
  /** The end of the name. It shows if there is no picture. */
  shortName: string
}

/** What differs between the kinds of staff: requests and texts. */
export interface StaffKind {
  /** The page's name in the operation log. */
  label: string
  ask: () => Promise<Answer<unknown>>
  /** What the server calls the id, the name and the picture. */
  fields: { id: string; name: string; picture: string }
  /** For staff that is invited by telephone. If it isn't set, the dealer sends a link instead. */
  invitation?: { roleType: string; placeholder: string; button: string; typedLog?: string }
  removal: {
    title?: string
    question: string
    done: string
    /** What the dealer is told if somebody else has removed the person before. */
    gone: string
    /** The texts for the operation log: for the long press, and for the removal itself. */
    pressLog: string
    log?: string
  }
}

const office = (role: string) => () =>
  erpServer.get(
    '/dev/erp/v1/manage/user/list',
    { customerCode: globalData.dealerUser.code, role },
    bareJsonType,
  )

const financeRemoval = { done: '成功删除财务', gone: '此财务已被删除' }
const reportLogs = { pressLog: '删除用户', log: '删除员工' }

export const staffKinds = {
  salesmen: {
    label: '工作圈',
    ask: () =>
      erpServer.get('/dev/erp/v1/energize/users', { dealerCode: globalData.dealerUser.code }, bareJsonType),
    fields: { id: 'userId', name: 'userName', picture: 'imageAddress' },
    removal: {
      title: '删除业务员',
      question: '您确定要删除吗？',
      done: '成功删除业务员',
      gone: '此业务员已被删除',
      pressLog: '团队管理-删除业务员',
    },
  },
  clerks: {
    label: '订购统计',
    ask: office('financial'),
    fields: { id: 'id', name: 'name', picture: 'imageAddress' },
    invitation: {
      roleType: '3',
      placeholder: '请输入文员手机号码',
      button: '立即添加',
      typedLog: '收入手机号时',
    },
    removal: {
      ...financeRemoval,
      title: '删除财务',
      question: '您确定要删除吗？',
      pressLog: '删除员工',
    },
  },
  stockKeepers: {
    label: '库存',
    ask: office('inventorykeeper'),
    fields: { id: 'id', name: 'name', picture: 'photo' },
    invitation: { roleType: '1', placeholder: '请输入库管手机号码', button: '添加库管' },
    removal: {
      ...reportLogs,
      question: '确定要删除此库管吗？',
      done: '成功删除库管',
      gone: '此库管已被删除',
    },
  },
  finance: {
    label: '财务',
    ask: office('financial'),
    fields: { id: 'id', name: 'name', picture: 'photo' },
    invitation: { roleType: '2', placeholder: '请输入财务手机号码', button: '添加财务' },
    removal: { ...financeRemoval, ...reportLogs, question: '确定要删除此财务吗？' },
  },
} satisfies Record<string, StaffKind>

const text = (value: unknown) => (typeof value === 'string' ? value : '')

export const readStaff = (res: unknown, { fields }: StaffKind): StaffMember[] =>
  listOf<Record<string, unknown>>(res).map((raw) => {
    const name = text(raw[fields.name])
    return {
      id: raw[fields.id] as string,
      name,
      picture: text(raw[fields.picture]),
      shortName: [...name].slice(-2).join(''),
    }
  })

export const isStaffPhone = (text: string) => /^1[2-9]\d{9}$/.test(text)
