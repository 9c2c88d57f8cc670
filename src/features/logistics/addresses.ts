import { lookFirst } from '@/app/arrived'
import { globalData } from '@/app/globalData'
import { listOf, recordOf } from '@/app/records'
import { mainServer, nothing, type Answer } from '@/app/servers'
import type { DeliveryAddress } from '@/app/types'
import type { Region } from '@/components/RegionRows.vue'

/** An address to which the dealer's tax receipts are mailed. */
export interface MailingAddress {
  id?: number | string
  customerPk?: string
  name?: string
  tel?: string | number
  /** The keys of the three regions. */
  province?: string
  city?: string
  vsection?: string
  addressDetail?: string
  /** 1 for the default address. */
  defaultFlag?: number | string
}

/** A row of the list of delivery addresses, or of the list of mailing addresses. */
export type ListedAddress = DeliveryAddress & MailingAddress

/** The query with which the form of an address opens. For a new address it has only `status` and `invoice`. */
export interface AddressQuery {
  /** 1 if a stored address is changed. */
  status?: number | string
  invoice?: boolean
  id?: number | string
  pkaddress?: string
  pkcustomer?: string
  info?: MailingAddress
}

export interface AddressForm {
  name: string
  phone: string
  detail: string
  isDefault: boolean
}

interface FilledForm {
  form: AddressForm
  /** The keys or names of the address's regions, the largest first. */
  regions: string[]
}

interface AddressKind {
  title: string
  /** The word for the kind of address in 新增…地址 and 设为默认…地址. */
  purpose: string
  contact: string
  askForList(): Promise<Answer<unknown>>
  textOf(address: ListedAddress): string
  isDefault(address: ListedAddress): boolean
  remove(address: ListedAddress): Promise<Answer<unknown>>
  toQuery(address: ListedAddress): AddressQuery
  /** Loads the data with which the form of a stored address begins. */
  askForDetail(query: AddressQuery): Promise<Answer<unknown>>
  fill(detail: Record<string, unknown>): FilledForm
  save(form: AddressForm, place: Region[], query: AddressQuery): Promise<Answer<unknown>>
}

export const isNew = ({ status }: AddressQuery) => Number(status) !== 1
const regionKeys = ([province, city, vsection]: Region[]) => ({
  province: province.pkRegion,
  city: city.pkRegion,
  vsection: vsection.pkRegion,
})

const text = (value: unknown) => String(value ?? '')

/** The dealer's addresses for goods. */
const delivery: AddressKind = {
  title: '我的收货地址',
  purpose: '收货',
  contact: '收货联系人',
  askForList: () => mainServer.get('/orderAssistant/v1/addressLists', { code: globalData.dealerUser.code }),
  textOf: ({ address }) => address ?? '',
  isDefault: ({ isDefault }) => isDefault === 'Y',
  remove: ({ pkAddress, pkCustomer }) =>
    mainServer.postJson('/orderAssistant/v1/deleteCustomerAddress', {
      billId: pkAddress,
      customerPk: pkCustomer,
    }),
  toQuery: ({ id, pkAddress, pkCustomer }) => ({
    id,
    pkaddress: pkAddress,
    pkcustomer: pkCustomer,
    status: 1,
  }),
  askForDetail: ({ pkcustomer, pkaddress }) =>
    mainServer.postJson('/orderAssistant/v1/getCustomerAddressInfo', {
      customerPk: pkcustomer,
      pkCustomerAddress: pkaddress,
    }),
  fill({ linkManName, linkManTel, detailInfo, province, city, vsection, defaultFalg }) {
    const regions = [province, city, vsection].map(text)
    return {
      form: {
        name: text(linkManName),
        phone: text(linkManTel),
        detail: afterRegions(text(detailInfo), regions),
        isDefault: defaultFalg === 'Y',
      },
      regions,
    }
  },
  save(form, place, query) {
    const { pkCustomer, name } = globalData.dealerUser
    return mainServer.postJson('/orderAssistant/v1/addCustomerAddress', {
      customerPk: isNew(query) ? pkCustomer : query.pkcustomer,
      customerName: name,
      linkManName: form.name,
      linkManTel: form.phone,
      ...regionKeys(place),
      detailInfo: form.detail,
      billId: isNew(query) ? '' : query.pkaddress,
      operationFlag: isNew(query) ? 0 : 1,
      defaultFalg: form.isDefault ? 'Y' : 'N',
    })
  },
}

/** The dealer's addresses for tax receipts. */
const mailing: AddressKind = {
  title: '我的邮寄地址',
  purpose: '邮寄',
  contact: '联系人：',
  askForList: () =>
    mainServer.postForm('/orderAssistant/v1/getCustInvoiceAddressList', {
      customerPk: globalData.dealerUser.pkCustomer,
    }),
  textOf: ({ addressDetail }) => addressDetail ?? '',
  isDefault: ({ defaultFlag }) => String(defaultFlag) === '1',
  remove: ({ id }) => mainServer.postForm('/orderAssistant/v1/deleteCustInvoiceAddressById', { id }),
  toQuery: (address) => ({
    id: address.id,
    pkcustomer: address.customerPk,
    info: address,
    status: 1,
    invoice: true,
  }),
  askForDetail: async ({ info }) => ({ ok: true, res: info, msg: '', body: info }),
  fill: ({ name, tel, addressDetail, province, city, vsection, defaultFlag }) => ({
    form: {
      name: text(name),
      phone: text(tel),
      detail: text(addressDetail),
      isDefault: String(defaultFlag) === '1',
    },
    regions: [province, city, vsection].map(text),
  }),
  save(form, place, query) {
    const { pkCustomer, loginUserName, staffUser } = globalData.dealerUser
    const address = {
      customerPk: isNew(query) ? pkCustomer : query.pkcustomer,
      name: form.name,
      tel: form.phone,
      ...regionKeys(place),
      addressDetail: form.detail,
      defaultFlag: form.isDefault ? 1 : 0,
    }
    return isNew(query)
      ? mainServer.postJson('/orderAssistant/v1/addCustInvoiceAddress', {
          ...address,
          createrName: loginUserName,
          createrTel: staffUser,
        })
      : mainServer.postJson('/orderAssistant/v1/updateCustomerInvoiceAddress', {
          ...address,
          id: query.id,
          updaterName: loginUserName,
          updaterTel: staffUser,
        })
  },
}

export const addressKind = (isInvoice: unknown) => (String(isInvoice) === 'true' ? mailing : delivery)

interface FilledAddress {
  kind: AddressKind
  query: AddressQuery
  form: AddressForm
  place: Region[]
}

/** If a new address was sent but no answer came, the address may have been stored. This looks for it. */
async function findAddress({ kind, query, form, place }: FilledAddress) {
  if (!isNew(query)) return nothing
  const answer = await kind.askForList()
  if (!answer.ok) return answer
  const isSent = ({ form: stored, regions }: FilledForm) =>
    stored.detail === form.detail &&
    place.every(({ pkRegion, regionName }, level) =>
      [pkRegion, regionName].map(String).includes(regions[level]),
    )
  for (const address of listOf<ListedAddress>(answer.res)) {
    if (address.name !== form.name || String(address.tel) !== form.phone) continue
    // The list may leave out some regions of an address, so its details are loaded.
    const detail = await kind.askForDetail(kind.toQuery(address))
    // The server gives the details of an address that was just sent. If it refuses them, this is another address.
    if (!detail.ok && detail.why === 'refused') continue
    if (!detail.ok) return detail
    if (isSent(kind.fill(recordOf(detail.res)))) return { ...answer, res: address }
  }
  return nothing
}

/** Saves an address. If an earlier try has stored the new address already, this changes it and doesn't add it again. */
export const addressSave = () =>
  lookFirst(findAddress, ({ kind, query, form, place }: FilledAddress, found?: ListedAddress) =>
    kind.save(form, place, found ? kind.toQuery(found) : query),
  )

/** The part of an address after the names of its regions. If two regions share a name, it may stand there only once. */
export function afterRegions(address: string, regions: string[]): string {
  for (const names of [regions.join(''), [...new Set(regions)].join('')]) {
    const at = names ? address.lastIndexOf(names) : -1
    if (at >= 0) return address.slice(at + names.length)
  }
  return address
}

const municipalities = ['北京市', '天津市', '上海市', '重庆市']
const undividedProvinces = ['台湾省', '香港特别行政区', '澳门特别行政区']

/**
 * Loads the regions below a region, or all provinces if there is no `region`. A municipality has no cities, and some
 * provinces have no regions at all. Then the region itself is given.
 */
export async function childrenOf(region: Region | undefined, level: number): Promise<Region[] | undefined> {
  if (region && undividedProvinces.includes(region.regionName)) return [region]
  if (region && level === 1 && municipalities.includes(region.regionName)) return [region]
  const answer = await mainServer.postForm('/orderAssistant/v1/getRegion', {
    regionPk: region?.pkRegion ?? '~',
  })
  return answer.ok && Array.isArray(answer.res) ? listOf<Region>(answer.res) : undefined
}
