import type { GoodsRecord } from '@/features/goods/goods'

/** Groups of similar kinds of posters. The kinds of one family share a layout and a preview. */
export type PosterFamily = 'framed' | 'picture' | 'company' | 'card' | 'promotion'

/** The groups of fields that the dealer edits together. A tap on the preview opens one of them. */
export type EditKey =
  | 'price'
  | 'limit'
  | 'slogan'
  | 'date'
  | 'discount'
  | 'group'
  | 'companyIdea'
  | 'desc'
  | 'contacts'
  | 'company'
  | 'greeting'

export type PictureName =
  | 'goods'
  /** Further pictures of the goods. Only the family `card` shows them. */
  | 'goods2'
  | 'goods3'
  /** A picture of the goods without its background. */
  | 'cutOut'
  | 'avatarUrl'
  | 'codeUrl'
  | 'giftUrl'
  | FixedPicture

type FixedPicture =
  | 'borderUrl'
  | 'background'
  | 'codeWrap'
  | 'pressHint'
  | 'priceBadge'
  | 'giftBadge'
  | 'wheat'
  | 'logoUrl'
  | 'limitBack'
  | 'ribbon'

/**
 * The pictures that a poster has, by name. Layouts only look whether a name is there, since a picture may be missing or
 * may have failed to load.
 */
export type PosterPictures = Partial<Record<PictureName, unknown>>

export interface PosterKind {
  name: string
  code: number
  family: PosterFamily
  /** The height of the poster. The width is always 750. */
  height: number
  /** The pictures that are the same on each poster of this kind, as paths below `settings.imgUrlPrefix`. */
  pictures: Partial<Record<FixedPicture, string>>
  hasGift?: boolean
  hasCode?: boolean
  /**
   * What a tap on the QR code of the preview does. `pick`: the dealer chooses a picture of his own code. `share`: the
   * poster is made, and the dealer can send it.
   */
  codeTap?: 'pick' | 'share'
  keys: readonly EditKey[]
  savedWithout: readonly ('dates' | 'gift' | 'price')[]
  mostSlogan?: number
  /** The sheet on which the dealer edits the price has no fields for the purchase limits. */
  hidesLimits?: boolean
  /** The preview shows no hand that points at the QR code. */
  hidesCodeHand?: boolean
  /** The save doesn't check the decimals of the price: the price in the catalogue may have more than two. */
  takesAnyPrice?: boolean
  /** The form field that is sent to the server as `note`. If missing, the slogan is sent. */
  note?: 'idea815'
  /** The background is the whole poster: nothing is drawn on it. */
  isFinished?: boolean
  offered?: 'always' | 'notOnIos'
}

type Own = Partial<PosterKind>
type Row<Name extends string, Family extends PosterFamily> = PosterKind & { name: Name; family: Family }

const offered: Own = { offered: 'always' }

const framed = <Name extends string>(
  name: Name,
  code: number,
  border: string,
  own: Own = {},
): Row<Name, 'framed'> => ({
  height: 1033,
  hasGift: true,
  hasCode: true,
  codeTap: 'pick',
  keys: ['price', 'limit', 'slogan'],
  savedWithout: ['dates'],
  mostSlogan: 12,
  ...own,
  name,
  code,
  family: 'framed',
  pictures: {
    borderUrl: `poster/${border}`,
    ...(own.hasCode !== false && { codeWrap: 'poster/618qrcode_wrap.png' }),
    giftBadge: 'poster/gift_image_logo.png',
  },
})

const picture = <Name extends string>(
  name: Name,
  code: number,
  background: string,
  own: Own = {},
): Row<Name, 'picture'> => ({
  height: 1000,
  keys: [],
  savedWithout: ['dates', 'gift', 'price'],
  ...own,
  name,
  code,
  family: 'picture',
  pictures: { background: `poster/${background}` },
})

const company = <Name extends string>(
  name: Name,
  code: number,
  background: string,
  own: Own = {},
): Row<Name, 'company'> => ({
  height: 1550,
  keys: ['company'],
  savedWithout: ['dates', 'gift', 'price'],
  ...own,
  name,
  code,
  family: 'company',
  pictures: { background: `poster/${background}` },
})

const promotion = <Name extends string>(
  name: Name,
  code: number,
  { pictures, ...own }: Own & Pick<PosterKind, 'keys' | 'pictures'>,
): Row<Name, 'promotion'> => ({
  height: 970,
  hasCode: true,
  codeTap: 'share',
  savedWithout: [],
  offered: 'always',
  ...own,
  name,
  code,
  family: 'promotion',
  pictures: {
    ...pictures,
    ...(own.hasCode !== false && {
      pressHint: 'poster/poster_press.png',
      codeWrap: 'poster/code_wrap.png',
    }),
    ...(own.hasGift && { giftBadge: 'poster/gift_image_logo.png' }),
  },
})

/** The posters of a single goods item, in the order of the chooser. */
export const posterKinds = [
  framed('双12巅峰钜惠', 26, 'double12_2022_border.png', offered),
  picture('双12再续狂欢', 4, 'double12_2022_back.png', offered),
  framed('双11来袭', 25, 'double11_2022_border.png', offered),
  picture('决战双11', 24, 'double11_2022_back.png', offered),
  framed('欢度国庆', 23, 'country_fasterval_border2022.png', {
    ...offered,
    hidesCodeHand: true,
    mostSlogan: 10,
  }),
  company('国庆', 34, 'country_fasterval_back2022.png', offered),
  framed('月满中秋', 22, 'moon_full_border.png', { ...offered, hidesCodeHand: true }),
  company('花好月圆', 21, 'flower_moon_back.png', { ...offered, note: 'idea815' }),
  framed('618年中钜惠', 15, 'border_618_img.png', offered),
  framed('端午', 16, 'border_2022_duanwu.png', { ...offered, hidesCodeHand: true, hidesLimits: true }),
  company('粽香端午', 17, 'enterprise_2022_duanwu.png', {
    ...offered,
    height: 1334,
    keys: ['companyIdea', 'desc', 'contacts'],
    savedWithout: ['dates', 'price'],
  }),
  picture('劳动节', 33, 'labor_day_back2022.png', { height: 1600, offered: 'notOnIos' }),
  framed('清明节', 42, 'border_qm_img.png', offered),
  framed('女王节', 41, 'border_38_img.png', offered),
  {
    name: '精美宣传图',
    code: 19,
    family: 'card',
    // The height with the dealer's picture at the top. Without this picture the card is 962 high.
    height: 1093,
    pictures: {},
    hasCode: true,
    codeTap: 'pick',
    keys: ['price'],
    savedWithout: ['dates', 'gift'],
    offered: 'always',
  } as Row<'精美宣传图', 'card'>,
  promotion('热卖', 1, {
    keys: ['date', 'price'],
    pictures: { borderUrl: 'poster/hot_border.png', priceBadge: 'poster/hot_price.png' },
    hasGift: true,
  }),
  promotion('满赠', 3, {
    keys: ['date', 'price'],
    pictures: {
      borderUrl: 'poster/gift_border.png',
      wheat: 'poster/wheat.png',
      priceBadge: 'poster/gift_price.png',
    },
    hasGift: true,
  }),
  promotion('抢购', 7, {
    keys: ['date', 'limit', 'price'],
    pictures: { borderUrl: 'poster/rush_border.png', limitBack: 'poster/rush_limit.png' },
    hidesLimits: true,
    takesAnyPrice: true,
  }),
  promotion('满减', 2, {
    keys: ['date', 'price', 'discount'],
    pictures: {
      borderUrl: 'poster/base_border.png',
      wheat: 'poster/wheat.png',
      priceBadge: 'poster/sub_price.png',
      logoUrl: 'poster/sub_logo.png',
    },
  }),
  promotion('拼团', 8, {
    height: 750,
    keys: ['date', 'group', 'price', 'slogan'],
    pictures: { borderUrl: 'poster/group_border.png', ribbon: 'poster/group_gift.png' },
    hasCode: false,
    codeTap: undefined,
    mostSlogan: 17,
    takesAnyPrice: true,
  }),

  // The dealer can't choose the following kinds now.
  framed('元旦', 27, 'new_year_border.png'),
  framed('圣诞', 6, 'christmas_border.png', { takesAnyPrice: true }),
  framed('冬至', 5, 'winner_arrive_border.png'),
  framed('春季好价', 32, 'spring_goodprice_img.png', {
    hidesCodeHand: true,
    hasCode: false,
    codeTap: 'share',
  }),
  framed('年货节', 38, 'nianhuo_border.png'),
  framed('过年不打烊', 40, 'nian_2022.png'),
  picture('冬至献礼', 35, 'winner_arrive_back.png'),
  picture('圣诞礼遇', 36, 'christmas_back.png'),
  // If the goods have a picture without its background, `poster-77main-2.png` is used instead of this file.
  picture('七夕', 20, 'poster-77main-1.png'),
  picture('年货节-甄选好礼', 39, 'nianhuo_good_gift.jpg', { height: 1612, isFinished: true }),
  company('元旦狂欢', 37, 'new_year_back.jpg', { height: 1401 }),
  company('年终大促', 29, 'year_company_back.jpg', { height: 1333 }),
  company('春节拜年', 31, 'nian_2022_back.png', { height: 1600, keys: ['company', 'greeting'] }),
] as const

/** The names of the kinds in a family. Layouts and previews have tables with an entry for each name. */
export type KindName<Family extends PosterFamily = PosterFamily> = Extract<
  (typeof posterKinds)[number],
  { family: Family }
>['name']

/** The texts and pictures that the dealer can change on a poster. Pictures are given by their addresses. */
export interface PosterForm {
  /** The address of the goods' picture, or of a file that the dealer has picked. */
  goodsUrl: string
  startDate: string
  endDate: string
  price: string
  unit: string
  originalPrice: string
  slogan: string
  /** How much one order may have, how much one customer may buy, and how much is for sale in all. */
  everySingleCeiling: string
  eachCeiling: string
  inventory: string
  fullPrice: string
  minusPrice: string
  giftName: string
  giftNum: string
  /** The address of the gift's picture, or of a file that the dealer has picked. Empty if there is no gift. */
  giftUrl: string
  groupNumber: string
  limit: string
  companyName: string
  idea: string
  companyText: string
  desc: string
  /** The address of a QR code that the dealer has picked. If it is empty, the poster shows a code from the server. */
  codeUrl: string
  idea815: string
  blessCompany: string
  blessText: string
}

/** All that a poster shows. It is a copy: the dealer can go on editing while the poster is being made. */
export interface Poster {
  kind: PosterKind
  goods: GoodsRecord
  /** The form as `printedForm` gives it: `originalPrice` is empty unless it is an amount. */
  form: PosterForm
  /** Whether the goods and the gift still have their first pictures. Pictures that the dealer picks stand elsewhere. */
  keepsGoodsPicture: boolean
  keepsGiftPicture: boolean
  /** The company's name with " / " between its characters. */
  printedCompanyName: string
  contactPerson: string
  allContacts: string[]
  /** The company's name in pinyin, in capitals. Only 粽香端午 prints it. */
  pinyin: string
  /** The name of the user who shares the poster. Only the family `card` shows it. */
  loginUserName: string
  /** The poster is drawn for the preview. Some texts differ there, mostly where a value is missing. */
  isPreview?: boolean
}

/** The kinds that the dealer can choose. This is a function since the phone is known only once the app has started. */
export const offeredKinds = (isIos: boolean): readonly PosterKind[] =>
  posterKinds.filter(({ offered }: PosterKind) => offered === 'always' || (offered && !isIos))
