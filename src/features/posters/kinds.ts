import type { GoodsRecord } from '@/features/goods/goods'

/** What a poster is made of. Kinds of one family share a preview, a layout and how they are saved. */
export type PosterFamily = 'framed' | 'picture' | 'company' | 'card' | 'promotion'

/** The groups of fields that a tap on the preview opens. */
export type EditKey =
  | 'price'
  | 'limit'
  | 'slogan'
  | 'date'
  | 'sub'
  | 'group'
  | 'name55'
  | 'desc'
  | 'manager'
  | '815company'
  | 'bless'

/** The pictures of a poster. A name that a layout asks for may be missing: the picture isn't there, or didn't come. */
export type PictureName =
  | 'goods'
  /** Further pictures of the goods, on the card. */
  | 'goods2'
  | 'goods3'
  /** The goods cut out of its background. */
  | 'goods77Url'
  | 'avatarUrl'
  | 'codeUrl'
  | 'giftUrl'
  | FixedPicture

type FixedPicture =
  | 'borderUrl'
  | 'picBackImg'
  | 'codeWrap'
  | 'pressUrl'
  | 'priceUrl'
  | 'giftUrlLogo'
  | 'wheat'
  | 'logoUrl'
  | 'limitBack'
  | 'giftBack'

/** The pictures that are there. A layout only asks whether one is, and names it in its steps. */
export type PosterPictures = Partial<Record<PictureName, unknown>>

export interface PosterKind {
  name: string
  code: number
  family: PosterFamily
  /** The height of the poster, in units of which its width has 750. */
  height: number
  /** Files of the picture server, below `imgUrlPrefix`. */
  pictures: Partial<Record<FixedPicture, string>>
  hasGift?: boolean
  hasCode?: boolean
  /** What a tap on the place of the QR code does: the dealer picks his own, or the poster is made. */
  codeTap?: 'pick' | 'share'
  keys: readonly EditKey[]
  savedWithout: readonly ('dates' | 'gift' | 'price')[]
  mostSlogan?: number
  /** Its price is edited without the purchase limits. */
  isPriceAlone?: boolean
  /** Goods and gift stand in smaller places. */
  isInset?: boolean
  /** A price of the catalogue may have any decimals. */
  takesAnyPrice?: boolean
  /** The field that becomes the `note` of the poster's record: the slogan if missing. */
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
    giftUrlLogo: 'poster/gift_image_logo.png',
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
  pictures: { picBackImg: `poster/${background}` },
})

const company = <Name extends string>(
  name: Name,
  code: number,
  background: string,
  own: Own = {},
): Row<Name, 'company'> => ({
  height: 1550,
  keys: ['815company'],
  savedWithout: ['dates', 'gift', 'price'],
  ...own,
  name,
  code,
  family: 'company',
  pictures: { picBackImg: `poster/${background}` },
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
      pressUrl: 'poster/poster_press.png',
      codeWrap: 'poster/code_wrap.png',
    }),
    ...(own.hasGift && { giftUrlLogo: 'poster/gift_image_logo.png' }),
  },
})

/** The posters of a single goods item, in the order of the chooser. */
export const posterKinds = [
  framed('双12巅峰钜惠', 26, 'double12_2022_border.png', offered),
  picture('双12再续狂欢', 4, 'double12_2022_back.png', offered),
  framed('双11来袭', 25, 'double11_2022_border.png', offered),
  picture('决战双11', 24, 'double11_2022_back.png', offered),
  framed('欢度国庆', 23, 'country_fasterval_border2022.png', { ...offered, isInset: true, mostSlogan: 10 }),
  company('国庆', 34, 'country_fasterval_back2022.png', offered),
  framed('月满中秋', 22, 'moon_full_border.png', { ...offered, isInset: true }),
  company('花好月圆', 21, 'flower_moon_back.png', { ...offered, note: 'idea815' }),
  framed('618年中钜惠', 15, 'border_618_img.png', offered),
  framed('端午', 16, 'border_2022_duanwu.png', { ...offered, isInset: true, isPriceAlone: true }),
  company('粽香端午', 17, 'enterprise_2022_duanwu.png', {
    ...offered,
    height: 1334,
    keys: ['name55', 'desc', 'manager'],
    savedWithout: ['dates', 'price'],
  }),
  picture('劳动节', 33, 'labor_day_back2022.png', { height: 1600, offered: 'notOnIos' }),
  framed('清明节', 42, 'border_qm_img.png', offered),
  framed('女王节', 41, 'border_38_img.png', offered),
  {
    name: '精美宣传图',
    code: 19,
    family: 'card',
    // Without the dealer's picture the card has no head, and a height of 962.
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
    pictures: { borderUrl: 'poster/hot_border.png', priceUrl: 'poster/hot_price.png' },
    hasGift: true,
  }),
  promotion('满赠', 3, {
    keys: ['date', 'price'],
    pictures: {
      borderUrl: 'poster/gift_border.png',
      wheat: 'poster/wheat.png',
      priceUrl: 'poster/gift_price.png',
    },
    hasGift: true,
  }),
  promotion('抢购', 7, {
    keys: ['date', 'limit', 'price'],
    pictures: { borderUrl: 'poster/rush_border.png', limitBack: 'poster/rush_limit.png' },
    isPriceAlone: true,
    takesAnyPrice: true,
  }),
  promotion('满减', 2, {
    keys: ['date', 'price', 'sub'],
    pictures: {
      borderUrl: 'poster/base_border.png',
      wheat: 'poster/wheat.png',
      priceUrl: 'poster/sub_price.png',
      logoUrl: 'poster/sub_logo.png',
    },
  }),
  promotion('拼团', 8, {
    height: 750,
    keys: ['date', 'group', 'price', 'slogan'],
    pictures: { borderUrl: 'poster/group_border.png', giftBack: 'poster/group_gift.png' },
    hasCode: false,
    codeTap: undefined,
    mostSlogan: 17,
    takesAnyPrice: true,
  }),

  // Not offered now.
  framed('元旦', 27, 'new_year_border.png'),
  framed('圣诞', 6, 'christmas_border.png', { takesAnyPrice: true }),
  framed('冬至', 5, 'winner_arrive_border.png'),
  framed('春季好价', 32, 'spring_goodprice_img.png', { isInset: true, hasCode: false, codeTap: 'share' }),
  framed('年货节', 38, 'nianhuo_border.png'),
  framed('过年不打烊', 40, 'nian_2022.png'),
  picture('冬至献礼', 35, 'winner_arrive_back.png'),
  picture('圣诞礼遇', 36, 'christmas_back.png'),
  // Where the goods have a cut-out picture, `poster-77main-2.png` is the background.
  picture('七夕', 20, 'poster-77main-1.png'),
  picture('年货节-甄选好礼', 39, 'nianhuo_good_gift.jpg', { height: 1612, isFinished: true }),
  company('元旦狂欢', 37, 'new_year_back.jpg', { height: 1401 }),
  company('年终大促', 29, 'year_company_back.jpg', { height: 1333 }),
  company('春节拜年', 31, 'nian_2022_back.png', { height: 1600, keys: ['815company', 'bless'] }),
] as const

/** The names of a family's kinds. Layouts and previews have records with an entry for each of them. */
export type KindName<Family extends PosterFamily = PosterFamily> = Extract<
  (typeof posterKinds)[number],
  { family: Family }
>['name']

/** What the dealer can change about a poster. All are texts. */
export interface PosterForm {
  /** The address of the goods' picture, or of a file that the dealer has picked. */
  goodsUrl: string
  startDate: string
  endDate: string
  price: string
  unit: string
  originalPrice: string
  slogan: string
  /** The most that one order may have, the most that one customer may buy, and all that is for sale. */
  everySingleCeiling: string
  eachCeiling: string
  inventory: string
  fullPrice: string
  minusPrice: string
  giftName: string
  giftNum: string
  /** As `goodsUrl`; empty for no gift. */
  giftUrl: string
  groupNumber: string
  limit: string
  companyName: string
  idea: string
  companyText: string
  desc: string
  /** The address of a QR code that the dealer has picked. If it is empty, the poster has the server's. */
  codeUrl: string
  idea815: string
  blessCompany: string
  blessText: string
}

/** What is printed. A copy: nothing that the dealer does meanwhile changes it. */
export interface Poster {
  kind: PosterKind
  goods: GoodsRecord
  /** As it is printed: `originalPrice` is empty unless it is an amount. */
  form: PosterForm
  /** Whether goods and gift have the pictures that a poster begins with: any others stand in other places. */
  isSameGoodsImg: boolean
  isSameGiftImg: boolean
  /** The company's name with " / " between its characters. */
  printedCompanyName: string
  linkPerson: string
  managerList: string[]
  /** The company's name in pinyin, in capitals. Only 粽香端午 prints it. */
  pinyin: string
  /** Who shares the card. */
  loginUserName: string
  /** Drawn for the editor: some labels and texts differ from the printed poster, above all where a value is missing. */
  isPreview?: boolean
}

/** The kinds that the dealer can choose. This is a function since the phone is known only once the app has started. */
export const offeredKinds = (isIos: boolean): readonly PosterKind[] =>
  posterKinds.filter(({ offered }: PosterKind) => offered === 'always' || (offered && !isIos))
