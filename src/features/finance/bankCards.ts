import { firstFault } from '@/app/faults'
import type { DealerUser } from '@/app/types'
import type { Photo } from '@/components/usePhotoUpload'

/**
 * A bank account that the dealer has sent to the maker. `…UploadUrl` is the key of a photo. `…ShowUrl` is the address
 * where the photo can be seen: the server adds it.
 */
export interface BankCard {
  id?: string | number
  /** Spelled so by the server. */
  pkCUstomer?: string
  custCode?: string
  accname?: string
  accnum?: string
  accclass?: number
  /** 0: a company's account; 1: a person's. */
  accountproperty?: number | string
  contactpsn?: string
  tel?: string
  accstate?: number
  enablestate?: number
  cardCurrency?: string
  bankArea?: string
  pkBankDoc?: string
  bankName?: string
  pkBankType?: string
  /** 0: not reviewed yet; 1: approved; 2: rejected. */
  status?: number | string
  imageUploadUrl?: string
  idCardFrontImageUploadUrl?: string
  idCardBackImageUploadUrl?: string
  certificateImageUploadUrl?: string
  idCardFrontImageOssShowUrl?: string
  idCardBackImageOssShowUrl?: string
  certificateImageOssShowUrl?: string
  /** Why the account was rejected. */
  auditOption?: string | null
  creator?: string
  updator?: string
}

export interface BankClass {
  pkBankType?: string
  name?: string
}

/** A bank branch in the maker's list. */
export interface BankBranch {
  pkBankDoc?: string
  name?: string
}

export const accountNatures = [
  { code: '0', name: '公司账户' },
  { code: '1', name: '个人账户' },
]

interface BankCardForm {
  accountName: string
  cardNo: string
  bankClass?: BankClass
  cardBank?: BankBranch
  accountNatureIndex: number
  /** The key under which the server keeps the photo of the card. The photo is never shown. */
  cardPhotoKey: string
  idCardFront: Photo
  idCardBack: Photo
  certificate: Photo
}

export const photoOf = (key?: string, url?: string): Photo => ({ key: key ?? '', url: url ?? '' })

/** The fields of the form, filled in from an account. A new account has only its owner's name. */
export const toForm = (card: BankCard): BankCardForm => ({
  accountName: card.accname ?? '',
  cardNo: String(card.accnum ?? ''),
  bankClass: card.pkBankType ? { pkBankType: card.pkBankType, name: card.bankName } : undefined,
  cardBank: card.bankArea ? { pkBankDoc: card.pkBankDoc, name: card.bankArea } : undefined,
  accountNatureIndex: accountNatures.findIndex(({ code }) => code === String(card.accountproperty)),
  cardPhotoKey: card.imageUploadUrl ?? '',
  idCardFront: photoOf(card.idCardFrontImageUploadUrl, card.idCardFrontImageOssShowUrl),
  idCardBack: photoOf(card.idCardBackImageUploadUrl, card.idCardBackImageOssShowUrl),
  certificate: photoOf(card.certificateImageUploadUrl, card.certificateImageOssShowUrl),
})

const digits = ({ cardNo }: BankCardForm) => cardNo.replace(/\s/g, '')

/** What the dealer is told about the first empty field, in the order of the form. */
export function missingField(form: BankCardForm) {
  const fields: [string, unknown][] = [
    ['户名', form.accountName],
    ['银行类别', form.bankClass],
    ['银行卡号', digits(form)],
    ['开户银行', form.cardBank?.name],
    ['账户性质', accountNatures[form.accountNatureIndex]],
    ['身份证人像面', form.idCardFront.key],
    ['身份证国徽面', form.idCardBack.key],
    ['开票证明', form.certificate.key],
  ]
  return firstFault(fields.map(([row, value]) => !value && { text: `${row}不能为空`, row }))
}

/** The record that is saved. What the form lacks comes from the `changed` account, or is preset for a new account. */
export function toBankCard(form: BankCardForm, dealer: DealerUser, changed?: BankCard): BankCard {
  const { pkCustomer } = dealer
  const kept: BankCard = changed ?? {
    ...{ pkCUstomer: pkCustomer, custCode: dealer.code, accclass: 1, contactpsn: '', tel: '' },
    ...{ accstate: 0, enablestate: 2, status: 0 },
  }
  return {
    pkCUstomer: kept.pkCUstomer,
    custCode: kept.custCode,
    accname: form.accountName,
    accnum: digits(form),
    accclass: kept.accclass,
    accountproperty: Number(accountNatures[form.accountNatureIndex].code),
    contactpsn: kept.contactpsn,
    tel: kept.tel,
    accstate: kept.accstate,
    enablestate: kept.enablestate,
    cardCurrency: '人民币',
    bankArea: form.cardBank?.name,
    pkBankDoc: form.cardBank?.pkBankDoc,
    bankName: form.bankClass?.name,
    pkBankType: form.bankClass?.pkBankType,
    status: kept.status,
    imageUploadUrl: form.cardPhotoKey,
    idCardFrontImageUploadUrl: form.idCardFront.key,
    idCardBackImageUploadUrl: form.idCardBack.key,
    certificateImageUploadUrl: form.certificate.key,
    ...(changed ? { id: changed.id, updator: pkCustomer } : { creator: pkCustomer }),
  }
}
