import { dayText } from '@/app/dates'
import type { Fault } from '@/app/faults'
import { globalData } from '@/app/globalData'
import type { GoodsRecord } from '@/features/goods/goods'
import type { Poster, PosterForm, PosterKind } from '@/features/posters/kinds'
import { settings } from '@/settings'

export const defaultGiftUrl = () => `${settings.imgUrlPrefix}poster/default_gift_img.png`

/** The people whom customers of the dealer's company can call. */
export interface Contacts {
  contactPerson: string
  contact1: string
  contact2: string
  contact3: string
  contact4: string
}

/** All texts that the dealer can change on a poster. */
export type PosterTexts = PosterForm & Contacts

/** The form with which the poster of a goods item begins. */
export function openingForm(goods: GoodsRecord, goodsUrl: string): PosterForm {
  const { name = '' } = globalData.dealerUser
  const price = String(goods.price ?? 0)
  return {
    goodsUrl,
    startDate: dayText(),
    endDate: dayText(),
    price,
    unit: goods.assistUnitName ?? '',
    originalPrice: price,
    slogan: '',
    everySingleCeiling: '',
    eachCeiling: '',
    inventory: '',
    fullPrice: '',
    minusPrice: '',
    giftName: '',
    giftNum: '',
    giftUrl: defaultGiftUrl(),
    groupNumber: '',
    limit: '',
    companyName: name,
    idea: '让 家 人 安 心 吃 面',
    companyText: '',
    desc: `${name}主要代理青麦湾挂面、面粉，我们秉承着：诚铸品牌、信赢天下的经营理念，竭诚为您服务。欢迎新老客户来电恰谈！`,
    codeUrl: '',
    idea815: '',
    blessCompany: name.slice(0, 8),
    blessText: '',
  }
}

/** The name and the telephone number of the signed-in dealer. */
export const ownContact = () =>
  `${globalData.dealerUser.loginUserName ?? ''}${globalData.dealerUser.staffUser ?? ''}`

/** The name of a company as company posters print it: at most 16 characters, with " / " between them. */
export const companyLine = (name: string) => [...name].slice(0, 16).join(' / ')

/** Whether a text is an amount with at most two decimals and no needless 0 at its start. */
export const isAmount = (text: string) => /^(0|[1-9]\d*(\.\d\d?)?|\d\.\d\d?)$/.test(text)

const isCount = (text: string) => /^[1-9]\d*$/.test(text)
const isOver = (one: string, other: string) => Boolean(one && other) && Number(one) > Number(other)

type Limits = Pick<PosterForm, 'everySingleCeiling' | 'eachCeiling' | 'inventory'>

/** The checks of the purchase limits, for `firstFault`. Limits that are left empty aren't checked. */
export const limitFaults = ({ everySingleCeiling, eachCeiling, inventory }: Limits): (Fault | false)[] => {
  const [order, person, total] = ['每单限购:', '每人限购:', '本次销售总量:']
  return [
    Boolean(eachCeiling) && !isCount(eachCeiling) && { text: '每人限购只能输入整数', row: person },
    Boolean(everySingleCeiling) &&
      !isCount(everySingleCeiling) && { text: '每单限购只能输入整数', row: order },
    Boolean(inventory) && !isCount(inventory) && { text: '总销量只能输入整数', row: total },
    isOver(everySingleCeiling, eachCeiling) && { text: '每单限购不得大于每人限购', row: order },
    isOver(eachCeiling, inventory) && { text: '每人限购不得大于本次销售总量', row: person },
    isOver(everySingleCeiling, inventory) && { text: '每单限购不得大于本次销售总量', row: order },
  ]
}

/** The most characters that a slogan may have, by the name of the kind. The save checks only these kinds. */
const mostAtSave: Record<string, number> = { 冬至: 25, 圣诞: 12, 拼团: 17 }

export function saveFaults(kind: PosterKind, form: PosterForm): (Fault | false)[] {
  const { price, unit, slogan } = form
  const most = mostAtSave[kind.name] ?? Infinity
  const isPriceChecked = !kind.takesAnyPrice && !kind.savedWithout.includes('price')
  return [
    ...limitFaults(form),
    isPriceChecked && Boolean(price && unit) && !isAmount(price) && { text: '最多两位小数' },
    slogan.length > most && { text: `活动标语最多${most}个字` },
    kind.name === '抢购' && form.inventory.length > 6 && { text: '库存单位加起来不得超过6个字' },
  ]
}

/** The form with the values that the poster prints. An original price that isn't an amount is left out. */
export const printedForm = (kind: PosterKind, form: PosterForm): PosterForm => ({
  ...form,
  originalPrice: isAmount(form.originalPrice) ? form.originalPrice : '',
  limit: kind.name === '抢购' ? form.inventory : '',
})

/** The record of a poster that is sent to the server. */
export function posterRecord({ kind, goods, form }: Pick<Poster, 'kind' | 'goods' | 'form'>) {
  const { dealerUser } = globalData
  const without = (part: (typeof kind.savedWithout)[number]) => kind.savedWithout.includes(part)
  return {
    ...form,
    ...(without('dates') && { startDate: '', endDate: '' }),
    ...(without('gift') && { giftUrl: '' }),
    ...(without('price') && { price: 0 }),
    originalPrice: form.originalPrice || 0,
    // Only 满赠 has a gift with a name. For all other kinds the server expects the slogan here.
    giftName: kind.name === '满赠' ? form.giftName : form.slogan || form.giftName,
    templateName: kind.name,
    salesType: kind.code,
    customerCode: dealerUser.code,
    userId: dealerUser.staffUser,
    userName: dealerUser.loginUserName,
    customerName: dealerUser.name,
    goodCode: goods.code,
    pkMaterial: goods.pkMaterial,
    pkCustomer: dealerUser.pkCustomer,
    goodName: goods.name,
    materialSpec: goods.materialSpec,
    remainingInventory: form.inventory,
    note: form[kind.note ?? 'slogan'],
  }
}
