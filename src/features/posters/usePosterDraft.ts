import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { globalData, isIos } from '@/app/globalData'
import { textsOf } from '@/app/records'
import { mainServer } from '@/app/servers'
import type { GoodsRecord } from '@/features/goods/goods'
import { offeredKinds, type EditKey, type Poster, type PosterKind } from '@/features/posters/kinds'
import { pinyinOf, preparePinyin } from '@/features/posters/pinyinOf'
import {
  companyLine,
  defaultGiftUrl,
  openingForm,
  ownContact,
  printedForm,
  type Contacts,
  type PosterTexts,
} from '@/features/posters/posterForm'
import { pictureAddresses, type FoundPictures } from '@/features/posters/posterPictures'
import { settings } from '@/settings'

/** What the dealer can edit on a poster. On the preview, hands point at what he hasn't edited yet. */
export type Edited = EditKey | 'goods' | 'gift' | 'code'

/** The poster of a goods item while the dealer works on it. `poster` is a new record after each change. */
export function usePosterDraft(goods: GoodsRecord, picture: string | undefined, contacts: Contacts) {
  const goodsUrl = picture || settings.defaultImg
  const kinds = offeredKinds(isIos())
  const kind = shallowRef<PosterKind>(kinds[0])
  const form = reactive(openingForm(goods, goodsUrl))
  contacts.contactPerson = contacts.contact1 = ownContact()

  const edited = reactive(new Set<Edited>())
  const found = reactive<FoundPictures>({ further: [], avatar: globalData.userInfo.avatarUrl })

  /** The company's name as company posters print it. If the dealer empties it, the preview keeps the last name. */
  const printedCompanyName = ref('')
  watch(
    () => form.companyName,
    (name) => name && (printedCompanyName.value = companyLine(name)),
    { immediate: true },
  )

  const poster = computed<Poster>(() => ({
    kind: kind.value,
    goods,
    form: printedForm(kind.value, form),
    keepsGoodsPicture: [goodsUrl, settings.defaultImg].includes(form.goodsUrl),
    keepsGiftPicture: form.giftUrl === defaultGiftUrl(),
    printedCompanyName: printedCompanyName.value,
    contactPerson: contacts.contactPerson,
    allContacts: [contacts.contact1, contacts.contact2, contacts.contact3, contacts.contact4],
    pinyin: pinyinOf(form.companyName),
    loginUserName: globalData.dealerUser.loginUserName ?? '',
  }))
  const pictures = computed(() => pictureAddresses(poster.value, found))

  async function findPictures() {
    const { code, name, materialSpec, bar } = goods
    const query = { goodsCode: code, goodsName: name, materialSpec, bar }
    const ask = async (path: string) => {
      const answer = await mainServer.get(path, query)
      return answer.ok ? textsOf(answer.res) : []
    }
    const further = ask('/product/v1/goods/imgs')
    const cutOuts = ask('/product/v1/goods/imgs/transparent')
    found.further = (await further).slice(0, 2)
    found.cutOut = (await cutOuts)[0]
  }
  void findPictures()

  function changeType(name: string) {
    kind.value = kinds.find((one) => one.name === name)!
    edited.clear()
    form.codeUrl = ''
    if (form.slogan.length > (kind.value.mostSlogan ?? Infinity)) form.slogan = ''
    // If this fails, the dealer is told when he makes the poster.
    preparePinyin(kind.value).catch(console.warn)
  }

  /** Writes the edited texts into the form or the contacts. */
  function write(key: Edited, texts: Partial<PosterTexts>) {
    for (const field of Object.keys(texts) as (keyof PosterTexts)[]) {
      const target: Partial<PosterTexts> = field in contacts ? contacts : form
      target[field] = texts[field]
    }
    edited.add(key)
  }

  return { kinds, kind, form, edited, poster, pictures, changeType, write }
}
