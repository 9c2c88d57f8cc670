/*
 * Keeps the dealer's bank accounts in `world.bankCards` and offers the banks and branches to
 * choose from, which are computed from short lists of names. Photos take a path of their own: an
 * upload stores the file and returns a key, and a card holds such keys once it is saved with them.
 * The list of cards turns the keys into addresses for display. A saved card goes back to status 0,
 * whatever status it had.
 */
import type { Hono } from 'hono'
import type { BankCard } from '@/features/finance/bankCards'
import { formOf, ok, pageOf, refuse } from './answers'
import { dark, filled, icons, outlined, placed, svg, words } from './drawing'
import { keep, shownAt, type Uploads } from './uploads'
import type { World } from './world'

/**
 * The position in this list makes the bank's key and is what `account` takes, so a new bank
 * belongs at the end.
 */
const banks = [
  ...['中国工商银行', '中国农业银行', '中国银行', '中国建设银行', '交通银行', '中国邮政储蓄银行'],
  ...['招商银行', '河北银行', '中信银行', '农村信用社'],
]
const cities = ['石家庄', '邢台', '邯郸', '保定', '衡水', '沧州', '廊坊', '唐山', '张家口', '承德', '秦皇岛']
const branches = ['分行营业部', '长安支行', '裕华支行', '新华支行', '开发区支行']

/**
 * Keys count from 1, positions from 0: 中国工商银行 at position 0 is "bank-1".
 */
const bankClasses = banks.map((name, at) => ({ pkBankType: `bank-${at + 1}`, name }))

/**
 * Every bank has the same 55 branches, 5 in each of 11 cities. An unknown key gives an empty list.
 */
const branchesOf = (bankTypePk: string) => {
  const { name } = bankClasses.find(({ pkBankType }) => pkBankType === bankTypePk) ?? {}
  // All branches of one city come before the next city, so position 6 is the second branch of 邢台.
  // Changing `cities` or `branches` can shift the numbers in the branch keys.
  const places = cities.flatMap((city) => branches.map((branch) => `${city}${branch}`))
  return name ? places.map((place, at) => ({ name: name + place, pkBankDoc: `${bankTypePk}-${at}` })) : []
}

/** A drawing that stands for the photo of a card or a document. `title` is printed on it. */
const photo = (title: string, content: string) => {
  // Comes first in the picture because SVG paints later shapes over earlier ones.
  const ground = '<rect width="320" height="200" rx="14" fill="#dbe8f4"/>'
  const picture = svg(320, 200, `${ground}${words(title, 24, 44, 22, dark)}${content}`)
  return new Blob([picture], { type: 'image/svg+xml' })
}

/**
 * The names here are the keys that `account` puts into the photo fields, so both must change
 * together.
 */
export const samplePhotos = (): Uploads => ({
  'id-front': photo('姓名 王裕丰', placed(filled(icons.user, '#fff', '#8fa9c4'), 200, 60, 4.5)),
  'id-back': photo('居民身份证', placed(filled(icons.star, '#cf281d', '#cf281d'), 110, 70, 4)),
  certificate: photo('开票证明', placed(outlined(icons.order, '#8fa9c4'), 110, 66, 4.5)),
})

/**
 * `bank` and `branch` are positions from 0: 7 and 2 give "bank-8", 河北银行, and "bank-8-2",
 * 河北银行石家庄裕华支行. The fields of `card` are spread last and win over the common ones.
 */
const account = (id: number, bank: number, branch: number, card: BankCard): BankCard => {
  const { pkBankType, name: bankName } = bankClasses[bank]
  const { pkBankDoc, name: bankArea } = branchesOf(pkBankType)[branch]
  return {
    ...{ id, pkCUstomer: 'pk-0881230300', custCode: '0881230300', accname: '石家庄裕丰粮油商行' },
    ...{ accclass: 1, contactpsn: '', tel: '', accstate: 0, enablestate: 2, cardCurrency: '人民币' },
    ...{ pkBankType, bankName, pkBankDoc, bankArea },
    imageUploadUrl: '',
    idCardFrontImageUploadUrl: 'id-front',
    idCardBackImageUploadUrl: 'id-back',
    certificateImageUploadUrl: 'certificate',
    ...card,
  }
}

/** Three bank accounts, one in each state of the maker's review. */
export const sampleBankCards = (): BankCard[] => [
  account(3, 0, 1, { accnum: '6222020402001234567', accountproperty: 1, status: 0 }),
  account(2, 3, 0, { accnum: '13050161510800001234', accountproperty: 0, status: 1 }),
  account(1, 7, 2, {
    ...{ accnum: '6217211107001234567', accountproperty: 1, status: 2 },
    auditOption: '身份证照片不清晰，请重新上传',
  }),
]

/** The dealer's bank accounts, the banks with their branches, and the service that stores and reads photos of cards. */
export function bankCardRoutes(main: Hono, world: World) {
  main.post('/ocr/getAppcustomerBankCards', async (context) => {
    const { pageNum, pageSize } = await context.req.json()
    const { rows } = pageOf(world.bankCards, { pageNo: pageNum, pageSize })
    // The addresses go into copies, so the stored cards keep only what was saved.
    const withPhotos = rows.map((card) => ({
      ...card,
      idCardFrontImageOssShowUrl: shownAt(card.idCardFrontImageUploadUrl),
      idCardBackImageOssShowUrl: shownAt(card.idCardBackImageUploadUrl),
      certificateImageOssShowUrl: shownAt(card.certificateImageUploadUrl),
    }))
    return ok(context, withPhotos)
  })
  main.post('/ocr/verifyBankCardStatus', async (context) => {
    const { id } = await context.req.json()
    // Only status 1 blocks a change. An unknown id has no status and passes, as does a card that
    // isn't saved yet.
    const { status } = world.bankCards.find((card) => card.id === id) ?? {}
    return status === 1 ? refuse(context, '该银行卡已审核，不能修改') : ok(context)
  })
  main.post('/ocr/getBankType', (context) => ok(context, bankClasses))
  main.post('/ocr/getBankDocByBankTypePK', async (context) => {
    const { bankTypePk, bankDocName, pageNum, pageSize } = await formOf(context)
    // Filters before paging, so that pages are cut from the matches alone. An empty search text
    // fits every branch.
    const found = branchesOf(bankTypePk).filter(({ name }) => name.includes(bankDocName))
    return ok(context, pageOf(found, { pageNo: pageNum, pageSize }).rows)
  })
  main.post('/ocr/saveCustomerBankCard', async (context) => {
    const saved: BankCard = await context.req.json()
    const { bankCards } = world
    // A known id replaces the whole card at its old position. Any other card goes to the front
    // with the next number, 4 after the three samples. This numbering relies on cards not being
    // removed from the list.
    const at = bankCards.findIndex(({ id }) => id === saved.id)
    // A changed account is reviewed again.
    if (at >= 0) bankCards[at] = { ...saved, status: 0 }
    else bankCards.unshift({ ...saved, id: bankCards.length + 1 })
    return ok(context)
  })
  photoRoutes(main, world)
}

function photoRoutes(main: Hono, world: World) {
  main.post('/ocr/uploadAndIdentifyBankCard', async (context) => {
    const { image } = await context.req.parseBody()
    const imageUploadUrl = keep(world, image as File)
    // The number is the same for every picture. Only the key is returned here, while the two
    // uploads below also give an address for display.
    return ok(context, { bankCardNumber: '6222 0204 0200 7654 321', imageUploadUrl })
  })
  main.post('/ocr/identifyIDCardAndUpload', async (context) => {
    const { file, side } = await context.req.parseBody()
    const key = keep(world, file as File)
    // Only the text "1" means the front; any other value, or none, counts as the back.
    const name = side === '1' ? 'idCardFront' : 'idCardBack'
    // The side decides the field names: the front gives `idCardFrontImageSaveUrl` and
    // `idCardFrontImageShowUrl`. A card stores this key under another name,
    // `idCardFrontImageUploadUrl`.
    return ok(context, { [`${name}ImageSaveUrl`]: key, [`${name}ImageShowUrl`]: shownAt(key) })
  })
  main.post('/ocr/uploadCertificate', async (context) => {
    const { file } = await context.req.parseBody()
    const key = keep(world, file as File)
    return ok(context, { certificateImageUploadUrl: key, certificateImageOssShowUrl: shownAt(key) })
  })
}
