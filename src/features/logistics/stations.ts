import { firstFault } from '@/app/faults'
import { listOf } from '@/app/records'
import { isMobileNumber } from '@/app/texts'
import type { DealerUser } from '@/app/types'

/** A row in one of a station's lists: the texts that the dealer types, and other values that the server keeps there. */
export type StationRow = Record<string, unknown>

type ListName = 'receiverList' | 'addresseeList' | 'companyList' | 'specialLineList'
type StationLists = Record<ListName, StationRow[]>

export interface RailwayStation {
  siteId?: number | string
  siteName?: string
}

/** A railway station to which the dealer's goods go. */
export interface CustomerStation extends RailwayStation, StationLists {
  id: number | string
  /** 0: waits for the maker's approval; 1: approved; 2: rejected. */
  approve_status: number | string
}

export interface StationForm extends StationLists {
  /** Missing for a new station. */
  id?: number | string
  station: RailwayStation
}

interface Field {
  name: string
  /** The label in the form, and the label in the list of stations. */
  label: string
  listLabel: string
  placeholder: string
  isPhone?: true
}

export interface StationList {
  name: ListName
  title: string
  /** The name of a row: on the button that adds one, and in the operation log. */
  added: string
  logged: string
  fields: Field[]
  /** The dealer can choose to have no rows. Rows whose first field is empty aren't saved. */
  isOptional?: true
}

export const stationLists: StationList[] = [
  {
    name: 'receiverList',
    title: '收货人',
    added: '收货人',
    logged: '收货人',
    fields: [
      { name: 'consigneeName', label: '姓名', listLabel: '收货人:', placeholder: '请输入姓名' },
      { name: 'consigneeTel', label: '电话', listLabel: '电话:', placeholder: '请输入电话', isPhone: true },
    ],
  },
  {
    name: 'addresseeList',
    title: '小票邮寄',
    added: '收件人',
    logged: '收件人',
    fields: [
      { name: 'mailAddress', label: '邮寄地址', listLabel: '小票地址：', placeholder: '请输入地址' },
      { name: 'recipientName', label: '收件人', listLabel: '收件人姓名：', placeholder: '请输入姓名' },
      { name: 'recipientTel', label: '电话', listLabel: '电话：', placeholder: '请输入电话', isPhone: true },
    ],
  },
  {
    name: 'companyList',
    title: '后程物流',
    added: '后程物流',
    logged: '物流公司',
    fields: [
      {
        name: 'logisticsCompany',
        label: '物流公司',
        listLabel: '后程物流公司：',
        placeholder: '请输入物流公司',
      },
    ],
    isOptional: true,
  },
  {
    name: 'specialLineList',
    title: '专用线',
    added: '专用线',
    logged: '专用线',
    fields: [{ name: 'zhuanyongName', label: '专用线', listLabel: '专用线：', placeholder: '请输入专用线' }],
    isOptional: true,
  },
]

/** An empty row for a list. It has the list's fields and all other members of the first row, each as an empty text. */
export const blankRow = ({ fields }: StationList, [first = {}]: StationRow[] = []): StationRow =>
  Object.fromEntries([...fields.map(({ name }) => name), ...Object.keys(first)].map((name) => [name, '']))

/** The contents with which the form opens: the data of `info`, or those of a new station. */
export function stationForm(info?: Partial<StationForm>): StationForm {
  const lists = stationLists.map((list) => [
    list.name,
    info ? listOf(info[list.name]) : list.isOptional ? [] : [blankRow(list)],
  ])
  return { id: info?.id, station: info?.station ?? {}, ...Object.fromEntries(lists) }
}

/** The `data-row` mark of a row, by which a failed check finds it. */
export const rowMark = (name: string, at: number) => `${name}-${at}`

export function stationFault({ station, receiverList, addresseeList }: StationForm) {
  const isPhone = (value: unknown) => isMobileNumber(String(value))
  return firstFault([
    !(station.siteId && station.siteName) && { text: '请选择车站', row: '站点：' },
    ...receiverList.flatMap(({ consigneeName, consigneeTel }, at) => {
      const row = rowMark('receiverList', at)
      return [
        !(consigneeName && consigneeTel) && { text: '请将收货人信息填写完整', row },
        !isPhone(consigneeTel) && { text: '收货人手机号格式不正确', row },
      ]
    }),
    ...addresseeList.flatMap(({ mailAddress, recipientName, recipientTel }, at) => {
      const row = rowMark('addresseeList', at)
      return [
        Boolean(mailAddress) && !(recipientName && recipientTel) && { text: '请将收件人信息填写完整', row },
        Boolean(recipientTel) && !isPhone(recipientTel) && { text: '收件人手机号格式不正确', row },
      ]
    }),
  ])
}

/** The form without those rows of its optional lists whose first field is empty. */
export function filledLists(form: StationForm): StationForm {
  const filled = stationLists
    .filter(({ isOptional }) => isOptional)
    .map(({ name, fields }) => [name, form[name].filter((row) => row[fields[0].name])])
  return { ...form, ...Object.fromEntries(filled) }
}

/** The record that is sent to save a station. */
export function stationBody({ id, station, ...lists }: StationForm, dealer: DealerUser) {
  const owner = {
    pkCustomer: dealer.pkCustomer,
    siteId: station.siteId,
    siteName: station.siteName,
  }
  const owned = (rows: StationRow[]) => rows.map((row) => ({ ...row, ...owner }))
  return {
    id,
    ...owner,
    createBy: dealer.staffUser,
    createName: dealer.loginUserName,
    remarks: '',
    consignneeList: owned(lists.receiverList),
    mailList: owned(lists.addresseeList),
    companyList: owned(lists.companyList),
    specialLineList: owned(lists.specialLineList),
  }
}
