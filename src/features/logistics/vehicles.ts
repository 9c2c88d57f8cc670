import { firstFault } from '@/app/faults'
import { isRecord, textsOf } from '@/app/records'
import { isPlate } from '@/features/orders/plate'
import { vehicleProvinces } from '@/settings/vehiclePlaces'

/** The labels of a vehicle's stored data, in the order in which the data show. */
export const vehicleLabels = {
  vehicleNo: '车牌号',
  engineNo: '发动机号码',
  useType: '使用性质',
  vehicleType: '车辆类型',
  registDate: '注册日期',
  issueDate: '发证日期',
  vinNo: '车辆识别代码',
  brand: '品牌型号',
  owner: '所有人',
  address: '住址',
  fuelType: '燃料标准',
  /** The emission standard. */
  capacity: '排放标准',
  /** The province with the city. */
  registAddr: '注册地',
}

export type VehicleField = keyof typeof vehicleLabels
export const vehicleFields = Object.keys(vehicleLabels) as VehicleField[]

/** A vehicle's data as texts. Days have eight digits, and hyphens too if the dealer has picked them. */
export interface VehicleLicence extends Record<VehicleField, string> {
  /** The photo of the licence, a JPEG picture in base64. */
  base64Image?: string
}

/** Makes a text of each field. Other members of the record are kept, and saved with the fields. */
export function toLicence(record: object = {}): VehicleLicence {
  const given = record as Record<string, unknown>
  const texts = vehicleFields.map((field) => [field, textsOf([given[field]])[0] ?? ''])
  return { ...record, ...Object.fromEntries(texts) }
}

export const fuelList = ['柴油', '汽油', '天然气', '新能源']

/** The emission standards from which the dealer can choose at a factory. */
export const emissionsOf = (res: unknown): string[] =>
  isRecord(res) && res.capacity ? String(res.capacity).split(',') : []

const digits = (day: string) => day.replace(/-/g, '')

/** The data of a vehicle, with days of eight digits as the server stores them. */
export const withPlainDays = (licence: VehicleLicence): VehicleLicence => ({
  ...licence,
  issueDate: digits(licence.issueDate),
  registDate: digits(licence.registDate),
})

const tooOld = '选择国五以上车辆注册日期不能早于20170701'
const gasTooOld = '选择国五以上天然气车辆注册日期不能早于20130601'
const gasTooOldOnFuel = '选择国五及以上天然气车辆注册日期不能早于20130601'

/**
 * The message for a vehicle that was registered before its emission standard began. `changed` is the field that the
 * dealer has just changed.
 */
export function ageFault(licence: VehicleLicence, changed?: VehicleField): string | undefined {
  const { capacity, fuelType, registDate } = licence
  if (!/国[五六]/.test(capacity)) return undefined
  const day = digits(registDate)
  if (fuelType === '天然气' && day < '20130601') return changed === 'fuelType' ? gasTooOldOnFuel : gasTooOld
  return ['柴油', '汽油'].includes(fuelType) && day < '20170701' ? tooOld : undefined
}

/** The first fault in a vehicle's data, if there is one. `emissionList` has the standards to choose from. */
export function vehicleFault(licence: VehicleLicence, emissionList: string[]) {
  const check = (field: VehicleField, isRight: unknown, text: string) =>
    !isRight && { text, row: vehicleLabels[field] }
  const { vehicleNo, brand, issueDate, useType, engineNo, owner, address } = licence
  const { registDate, vinNo, vehicleType, registAddr, fuelType, capacity } = licence
  const age = ageFault(licence)
  return firstFault([
    check('vehicleNo', vehicleNo, '请填写车牌号'),
    check('vehicleNo', isPlate(vehicleNo), '请填写正确的车牌号'),
    check('brand', brand, '请填写品牌类型'),
    check('issueDate', issueDate, '请填写发证日期'),
    check('useType', useType, '请填写使用性质'),
    check('engineNo', engineNo, '请填写发动机号码'),
    check('owner', owner, '请填写所有人'),
    check('address', address, '请填写住址'),
    check('registDate', registDate, '请填写注册日期'),
    check('vinNo', vinNo, '请填写车辆识别代码'),
    check('vehicleType', vehicleType, '请填写车辆类型'),
    check('registAddr', registAddr, '请填写注册地址'),
    check('fuelType', fuelList.includes(fuelType), '请选择燃料标准'),
    check('capacity', emissionList.includes(capacity), '请选择排放标准'),
    age && { text: age, row: vehicleLabels.registDate },
  ])
}

/**
 * The texts of the two wheels from which the dealer picks the registration place: provinces and cities. A municipality
 * stands on both.
 */
export function placeColumns([chosen = '']: string[]): string[][] {
  const cities = vehicleProvinces.find(({ name }) => name === chosen)?.cities.map(({ name }) => name) ?? []
  return [vehicleProvinces.map(({ name }) => name), cities.length ? cities : [chosen]]
}

export const placeText = ([province, city]: string[]) => (city === province ? city : province + city)

/** Splits a registration place into the texts of the two wheels: province and city. */
export function toPlaceColumns(place: string): string[] {
  const province = vehicleProvinces.find(({ name }) => place.startsWith(name))?.name
  return province ? [province, place.slice(province.length)] : []
}

/** Where a plate is registered, if its first two characters are known. */
export function placeOfPlate([first, letter]: string): string | undefined {
  const province = vehicleProvinces.find(({ plate }) => plate === first)
  if (!province?.cities.length) return province?.name
  const city = province.cities.find(({ letters }) => letters.includes(letter))
  return city && province.name + city.name
}

/**
 * The data that the server has read from the photo of a vehicle's licence. Fuel and emission standard aren't printed
 * there. Other fields may be missing too.
 */
export function readLicence(res: object): Partial<VehicleLicence> {
  const { fuelType, capacity, ...fields } = toLicence(res)
  const registDate = /^\d{8}$/.test(fields.registDate) ? fields.registDate : ''
  const registAddr = placeOfPlate(fields.vehicleNo) ?? fields.registAddr
  const read = Object.entries({ ...fields, registDate, registAddr })
  return Object.fromEntries(read.filter(([, value]) => value !== ''))
}

/** The form without what was read from a photo. Fields that the dealer has changed since then stay. */
export const withoutRead = (licence: VehicleLicence, read: Partial<VehicleLicence>) =>
  toLicence(
    Object.fromEntries(
      Object.entries(licence).filter(([name, value]) => value !== read[name as VehicleField]),
    ),
  )
