/*
 * Lays out the posters of the family `framed`: the goods picture under a frame 735 high, and below
 * it a foot with prices, name, packing and QR code. `framedLayout` takes the places on the frame
 * from the kind's entry in `framedPlaces`, then adds `priceLine` and `goodsBlock`, which share the
 * fixed places of `framedFoot`. The name, and the price if there is one, are thus written twice,
 * on the frame and in the foot. The functions only return steps, and the order of these decides
 * what covers what.
 */
import type { Drawing, Step } from '@/app/drawPicture'
import type { KindName, Poster, PosterPictures } from '@/features/posters/kinds'
import {
  box,
  fitted,
  giftPlaces,
  giftSteps,
  goodsStep,
  photo,
  picture,
  priceWidth,
  WIDTH,
  writeWithin,
  type GiftPlaces,
  type GoodsPlaces,
} from '@/features/posters/layouts/pieces'
import {
  formerPrice,
  struckThrough,
  writeName,
  writeText,
  type LinesPlace,
  type TextPlace,
} from '@/features/posters/texts'

interface FramedPlaces {
  /**
   * `catalogue` is a square box, `own` a larger one that nearly fills the frame. `goodsStep` gets
   * both.
   */
  goods: GoodsPlaces
  gift: GiftPlaces
  /**
   * Written at full size with no limit on its width, so it relies on `mostSlogan` in
   * `posterKinds`: 12 characters of size 27 take about 324.
   */
  slogan: TextPlace
  name: LinesPlace
  /** The big price. If it is wider than `room`, it gets smaller characters. */
  price: TextPlace & { room: number }
  /** "￥" before the big price. If there is no price, it isn't written. */
  currency?: TextPlace
  /** Texts that show even if there is no price. */
  labels?: (TextPlace & { text: string })[]
}

/**
 * The catalogue box is centred on the poster: 107 + 536 / 2 = 375. Both boxes end above the
 * frame's lower edge at 735, at 635.5 and 651.
 */
const standard = {
  goods: { catalogue: box(107, 99.5, 536, 536), own: box(13, 13, 728, 638) },
  gift: giftPlaces.framed,
}
const inset = {
  goods: { catalogue: box(117.5, 78, 515, 515), own: box(17, 24, 716, 626) },
  gift: giftPlaces.inset,
}
/**
 * Differs from `inset` only in the box `own`, which starts 16 further in from the left and the top
 * and is 22 smaller each way.
 */
const deepInset = {
  goods: { catalogue: box(117.5, 78, 515, 515), own: box(33, 40, 694, 604) },
  gift: giftPlaces.inset,
}

const centre = 'center'
const bold = 'bold'
const italic = 'italic bold'

/**
 * Each framed kind needs an entry, or the code doesn't compile. The prices here are all centred,
 * so a price may cover half of `room` on both sides of `x`, and this span must stay clear of the
 * name. For 双12巅峰钜惠 it runs from 133 - 110 = 23 to 133 + 110 = 243, and the name starts at 246. On
 * 618年中钜惠 and 清明节 the name stands at the left and the price at the right.
 */
export const framedPlaces: Record<KindName<'framed'>, FramedPlaces> = {
  双12巅峰钜惠: {
    ...standard,
    slogan: { x: 466, y: 636, size: 27, align: centre, weight: bold, fill: '#C9210E' },
    name: { x: 246, width: 504, y: 698, size: 38, weight: bold, fill: '#FCF2D8' },
    price: { x: 133, y: 698, room: 220, size: 50, align: centre, weight: bold, fill: '#FFFFFF' },
  },
  双11来袭: {
    ...standard,
    slogan: { x: 460, y: 608, size: 31, align: centre, fill: '#FFFFFF' },
    name: { x: 300, width: 450, y: 688, size: 38, weight: bold, fill: '#FFFFFF' },
    currency: { x: 10, y: 686, size: 36, weight: bold, fill: '#FFF1CC' },
    price: { x: 150, y: 686, room: 210, size: 54, align: centre, weight: bold, fill: '#FFF1CC' },
  },
  欢度国庆: {
    ...inset,
    slogan: { x: 360, y: 630, size: 20, align: centre, weight: bold, fill: '#FFFFFF' },
    name: { x: 250, width: 500, y: 696, size: 32, weight: bold, fill: '#F8F5D2' },
    price: { x: 130, y: 700, room: 235, size: 64, align: centre, weight: bold, fill: '#F8F5D2' },
  },
  月满中秋: {
    ...inset,
    slogan: { x: 500, y: 620, size: 26, align: centre, weight: bold, fill: '#FFFFFF' },
    name: { x: 280, width: 470, y: 690, size: 40, weight: bold, fill: '#FFFFFF' },
    currency: { x: 8, y: 670, size: 44, weight: bold, fill: '#780005' },
    price: { x: 150, y: 670, room: 200, size: 70, align: centre, weight: bold, fill: '#780005' },
  },
  端午: {
    ...deepInset,
    slogan: { x: 364, y: 642, size: 26, align: centre, fill: '#AA7312' },
    name: { x: 180, width: 560, y: 700, size: 34, weight: bold, fill: '#FFFFFF' },
    price: { x: 90, y: 696, room: 170, size: 54, align: centre, weight: bold, fill: '#FFFFFF' },
  },
  '618年中钜惠': {
    ...standard,
    slogan: { x: 250, y: 616, size: 32, align: centre, weight: italic, fill: '#fffb02' },
    name: { x: 0, width: 490, y: 690, size: 38, weight: italic, fill: '#FFFFFF' },
    price: { x: 648, y: 620, room: 195, size: 58, align: centre, fill: '#FFFFFF' },
  },
  女王节: {
    ...standard,
    slogan: { x: 410, y: 614, size: 30, align: centre, weight: bold, fill: '#FFFFFF' },
    name: { x: 240, width: 490, y: 684, size: 36, weight: bold, fill: '#FFFFFF' },
    labels: [
      { text: '女王节到手价', x: 17, y: 630, size: 27, weight: bold, fill: '#FFFFFF' },
      { text: '￥', x: 3, y: 690, size: 27, weight: bold, fill: '#FFFFFF' },
    ],
    price: { x: 110, y: 690, room: 165, size: 50, align: centre, weight: bold, fill: '#FFFFFF' },
  },
  清明节: {
    ...standard,
    slogan: { x: 330, y: 616, size: 27, align: centre, weight: bold, fill: '#F1F2F4' },
    name: { x: 0, width: 490, y: 690, size: 36, weight: bold, fill: '#703C46' },
    price: { x: 644, y: 704, room: 205, size: 60, align: centre, weight: bold, fill: '#F7E3C5' },
  },
  过年不打烊: {
    ...standard,
    slogan: { x: 360, y: 616, size: 29, align: centre, weight: bold, fill: '#FFFFFF' },
    name: { x: 205, width: 490, y: 684, size: 36, weight: bold, fill: '#F5E5BB' },
    price: { x: 100, y: 690, room: 190, size: 50, align: centre, weight: bold, fill: '#BD0E0B' },
  },
  年货节: {
    ...standard,
    slogan: { x: 426, y: 634, size: 29, align: centre, weight: bold, fill: '#FFFFFF' },
    name: { x: 225, width: 490, y: 694, size: 36, weight: bold, fill: '#FFFFFF' },
    price: { x: 120, y: 680, room: 205, size: 52, align: centre, weight: bold, fill: '#FFB352' },
  },
  元旦: {
    ...standard,
    slogan: { x: 370, y: 604, size: 27, align: centre, weight: bold, fill: '#A75611' },
    labels: [{ text: '活动价:', x: 60, y: 610, size: 25, weight: bold, fill: '#FFFFFF' }],
    name: { x: 200, width: 500, y: 680, size: 36, weight: bold, fill: '#AC1D12' },
    price: { x: 100, y: 686, room: 190, size: 48, align: centre, weight: bold, fill: '#FFFFFF' },
  },
  圣诞: {
    ...standard,
    slogan: { x: 570, y: 620, size: 29, align: centre, fill: '#FFFFFF' },
    name: { x: 246, width: 510, y: 690, size: 36, weight: bold, fill: '#FFFFFF' },
    price: { x: 122, y: 700, room: 235, size: 52, align: centre, weight: bold, fill: '#F0D1A5' },
  },
  冬至: {
    ...standard,
    slogan: { x: 380, y: 604, size: 29, align: centre, fill: '#CF0005' },
    labels: [{ text: '冬至促销价', x: 28, y: 610, size: 25, fill: '#FFDEAC' }],
    name: { x: 200, width: 500, y: 690, size: 36, weight: bold, fill: '#FBF0D4' },
    price: { x: 100, y: 686, room: 190, size: 48, align: centre, weight: bold, fill: '#FFDEAC' },
  },
  春季好价: {
    ...deepInset,
    slogan: { x: 402, y: 600, size: 33, align: centre, fill: '#FFFFFF' },
    name: { x: 224, width: 515, y: 694, size: 42, weight: bold, fill: '#FFFFFF' },
    labels: [{ text: '春季好价', x: 96, y: 590, size: 36, align: centre, weight: bold, fill: '#FFFFFF' }],
    price: { x: 98, y: 670, room: 190, size: 68, align: centre, weight: bold, fill: '#FFFFFF' },
  },
}

/** The places below the frame. They are the same for all kinds of this family. */
export const framedFoot = {
  priceLabel: { x: 29, y: 786, size: 24, fill: '#333333' },
  currency: { x: 108, y: 790, size: 27, fill: '#EB1E1E' },
  price: { x: 140, y: 790, size: 43, fill: '#EB1E1E' },
  originalPrice: { x: 280, y: 786, size: 24, fill: '#666666' },
  name: { x: 29, width: 400, y: 860, size: 32, align: 'left', weight: bold, fill: '#444444' },
  spec: { x: 29, width: 400, y: 910, size: 32, align: 'left', weight: bold, fill: '#444444' },
  tag: box(31, 950, 56, 28),
  tagText: { x: 38, y: 966, size: 21 },
  limit: { x: 94, y: 966, size: 21, fill: '#999999' },
  codeWrap: box(536, 765, 186, 186),
  codeUrl: box(546, 775, 166, 166),
  hints: [
    { text: '长按识别二维码', x: 550, y: 962, size: 21, baseline: 'top', fill: '#666666' },
    { text: '微信扫一扫购买', x: 550, y: 986, size: 21, baseline: 'top', fill: '#666666' },
  ],
} as const

/** The price and the old price, below the frame. On the preview their labels show even if the prices are missing. */
function priceLine({ form, isPreview }: Poster, weight: TextPlace['weight']): Step[] {
  const { priceLabel, currency, price, originalPrice } = framedFoot
  // The measured width serves twice: it tells where the old price can start, and as `maxWidth` it
  // holds the printed price to that space. A price 120 wide ends at 260 and leaves the old price
  // at 280; one 170 wide moves it to 310.
  const width = priceWidth(form.price, price.size)
  // A long price moves the old price to the right.
  const oldPlace = { ...originalPrice, x: Math.max(originalPrice.x, price.x + width) }
  const old = isPreview
    ? struckThrough(`原价 ￥${form.originalPrice}`, oldPlace)
    : formerPrice(form.originalPrice, oldPlace)
  // Label, sign and number take the weight of the kind's big price; the old price doesn't.
  return [
    ...(form.price || isPreview
      ? [
          writeText('活动价', { ...priceLabel, weight }),
          writeText('￥', { ...currency, weight }),
          writeText(form.price, { ...price, weight, maxWidth: width }),
        ]
      : []),
    ...old.steps,
  ]
}

function goodsBlock({ kind, goods, form }: Poster): Step[] {
  const { name, spec, tag, tagText, limit, codeWrap, codeUrl, hints } = framedFoot
  // Beside a QR code the texts end at 29 + 400 = 429, well before the code's wrap at 536. Without
  // a code they may reach 29 + 690 = 719.
  const width = kind.hasCode ? name.width : 690
  const nameSteps = writeName(goods.name, { ...name, width }).steps
  const specText = goods.materialSpec ?? ''
  // The tag's box comes before its text, and the wrap before the code, which lies in it with a
  // margin of 10 on each side. The kinds get the wrap's file unless their `hasCode` is false, so
  // both sides must agree on this flag. With an `eachCeiling` of 5 and the unit 袋 the limit reads
  // 每人限购5袋; an empty one gives the tag 爆品 and no limit.
  return [
    ...nameSteps,
    // A name of two lines leaves room for only one line with the packing.
    ...(nameSteps.length > 1
      ? [writeWithin(specText, spec, width)]
      : writeName(specText, { ...spec, width }).steps),
    { type: 'box', ...tag, fill: form.eachCeiling ? '#FFB5B5' : '#FF4C4C' },
    ...(form.eachCeiling
      ? [
          writeText('限购', { ...tagText, fill: '#FF3D3D' }),
          writeText(`每人限购${form.eachCeiling}${form.unit}`, limit),
        ]
      : [writeText('爆品', { ...tagText, fill: '#FFFFFF' })]),
    ...(kind.hasCode
      ? [
          picture('codeWrap', codeWrap),
          photo('codeUrl', codeUrl),
          ...hints.map(({ text, ...place }) => writeText(text, place)),
        ]
      : []),
  ]
}

/**
 * Only the gift's steps are built with a look at `pictures`; the other steps just name the picture
 * they show.
 */
export function framedLayout(poster: Poster, pictures: PosterPictures): Drawing {
  const { kind, goods, form } = poster
  // The cast is unchecked: a kind of another family would find no entry here, and reading
  // `places.gift` would throw.
  const places = framedPlaces[kind.name as KindName<'framed'>]
  const frame = picture('borderUrl', box(0, 0, WIDTH, 735))
  const gift = giftSteps(places.gift, poster, pictures)
  // `room` is split off because only `fitted` needs it; the rest is a plain place for the text.
  const { room, ...price } = places.price
  // Later steps lie over earlier ones, so the goods come first and the frame covers them. On 圣诞
  // the gift goes under the frame too, while on the other kinds it lies on top. Without a price,
  // the big price and its `currency` are left out, but slogan, name and `labels` stay. The price
  // is measured at its full size, and `fitted` gets this width together with `room`.
  return {
    width: WIDTH,
    height: kind.height,
    steps: [
      goodsStep(places.goods, poster),
      ...(kind.name === '圣诞' ? [...gift, frame] : [frame, ...gift]),
      writeText(form.slogan || '爆品好货 疯狂抢购', places.slogan),
      ...writeName(goods.name, places.name).steps,
      ...(places.labels ?? []).map(({ text, ...place }) => writeText(text, place)),
      ...(form.price && places.currency ? [writeText('￥', places.currency)] : []),
      ...(form.price ? [writeText(form.price, fitted(price, priceWidth(form.price, price.size), room))] : []),
      ...priceLine(poster, price.weight),
      ...goodsBlock(poster),
    ],
  }
}
