import { firstFault, type Fault } from '@/app/faults'
import { listOf, recordOf } from '@/app/records'
import { isMobileNumber } from '@/app/texts'
import type { DealerUser } from '@/app/types'
import type { Region } from '@/components/RegionRows.vue'

/** What the dealer types about his company, and about the person who looks after it on the cloud platform 拓枢云. */
export interface CompanyFields {
  fullName: string
  /** The unified social credit code. */
  ucsi: string
  address: string
  linkman: string
  phone: string
}

interface SettleInForm extends CompanyFields {
  province: string
  city: string
  area: string
  provinceCode: string
  cityCode: string
  areaCode: string
  /** The names of province, city and area, joined by "/". */
  district: string
}

/** A service that the dealer's company can open on 拓枢云. */
export interface SettleInService {
  serverId: string
  appName: string
  logoUrl?: string
  /** "1": the service is open for the company already. */
  isBrandOpen?: string
  /** "0": waits for approval; "1": approved; "2": rejected. */
  approveState?: string
  approveOpinion?: string
  /** The dealer has ticked the service, to open it. */
  isChecked?: boolean
  /** Whether the reason for the rejection shows. */
  isUnfolded?: boolean
}

/** A region as the server sends it. */
export interface RegionNode {
  label?: string
  value?: string | number
  children?: RegionNode[]
}

/** A province with its cities, a city with its districts, or a district. */
export interface RegionTree extends Region {
  children: RegionTree[]
}

/** Where the dealer gets his goods. The name of a region begins with the name of the region above it. */
export interface DefaultAddress {
  address: string
  provinceName: string
  cityName: string
  vsectionName: string
}

export const regionLabels = ['所在省:', '所在市:', '所在区:']

export const readRegions = (nodes: unknown): RegionTree[] =>
  listOf<RegionNode>(nodes).map(({ label, value, children }) => ({
    pkRegion: String(value ?? ''),
    regionName: label ?? '',
    children: readRegions(children),
  }))

/** Province, city and district of an address, as far as `regions` has them. */
export function placeOf(
  { provinceName, cityName, vsectionName }: DefaultAddress,
  regions: RegionTree[],
): RegionTree[] {
  const place: RegionTree[] = []
  for (const name of [provinceName, cityName.replace(provinceName, ''), vsectionName.replace(cityName, '')]) {
    const found = regions.find(({ regionName }) => regionName === name)
    if (!found) break
    place.push(found)
    regions = found.children
  }
  return place
}

const text = (value: unknown) => String(value ?? '')

/** What the form contains at first. If the server knows no contact, the dealer who is signed in is the contact. */
export function readDefaults(res: unknown, { loginUserName, staffUser }: DealerUser) {
  const { vjob2, defaultAddress } = recordOf(res)
  const { name, tel } = recordOf(vjob2)
  const { address, provinceName, cityName, vsectionName } = recordOf(defaultAddress)
  const place: DefaultAddress = {
    address: text(address),
    provinceName: text(provinceName),
    cityName: text(cityName),
    vsectionName: text(vsectionName),
  }
  return {
    place,
    address: place.address.replace(place.vsectionName, ''),
    linkman: text(name || loginUserName),
    phone: text(tel || staffUser),
  }
}

export function toSettleInForm(fields: CompanyFields, place: Region[]): SettleInForm {
  const [province = '', city = '', area = ''] = place.map(({ regionName }) => regionName)
  const [provinceCode = '', cityCode = '', areaCode = ''] = place.map(({ pkRegion }) => pkRegion)
  const district = [province, city, area].join('/')
  return { ...fields, province, city, area, provinceCode, cityCode, areaCode, district }
}

const creditCodePattern = /^[0-9A-HJ-NPQRTUWXY]{2}\d{6}[0-9A-HJ-NPQRTUWXY]{10}$/

/** The first fault in the form, in the order of its fields. */
export function settleInFault(form: SettleInForm): Fault | undefined {
  const missing = (field: keyof SettleInForm, row: string) =>
    !form[field] && { text: '请将入驻信息补充完整！', row }
  const [province, city, area] = regionLabels
  return firstFault([
    missing('fullName', '企业名称'),
    missing('ucsi', '统一社会信用代码'),
    !creditCodePattern.test(form.ucsi) && { text: '请输入正确的统一社会信用代码！', row: '统一社会信用代码' },
    missing('province', province),
    missing('city', city),
    missing('area', area),
    missing('address', '详细地址'),
    missing('linkman', '姓名'),
    missing('phone', '手机号'),
    !isMobileNumber(form.phone) && { text: '请输入正确的联系电话！', row: '手机号' },
    missing('provinceCode', province),
    missing('cityCode', city),
    missing('areaCode', area),
  ])
}
