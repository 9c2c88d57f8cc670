/*
 * Turns a promotion poster into drawing steps: the goods picture comes first, then the steps of a
 * function chosen by the name of the kind. The fixed places are in `promotionPlaces` under the
 * same names, so a kind needs an entry both there and in `layouts`. The functions read what the
 * dealer has typed in `form` and leave out most parts whose field is empty. Later steps lie over
 * earlier ones, so the order within each list matters. Prices vary in length, so their size and
 * place are worked out from the number of characters and an estimated width.
 */
import type { Drawing, Step } from '@/app/drawPicture'
import { textLines, textWidth } from '@/app/textLines'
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
} from '@/features/posters/layouts/pieces'
import { formerPrice, periodText, writeColumn, writeName, writeText } from '@/features/posters/texts'

/**
 * The upper part of the poster, which the border picture fills. The band with the QR code starts
 * right below it, at y 750.
 */
const square = box(0, 0, WIDTH, WIDTH)
/**
 * Centred in the square: 107 + 536 + 107 = 750.
 */
const catalogue = box(107, 107, 536, 536)
const white = '#FFFFFF'
const black = '#000000'
const shadow = { x: 4, y: 4, blur: 4, colour: 'rgba(0, 0, 0, 0.2)' }

/**
 * Runs from the upper left corner of the code band to its lower right corner, so it must move with
 * `codeBand.band`. The cast keeps each stop a pair; without it the compiler would infer arrays of
 * mixed strings and numbers.
 */
const gradient = {
  from: { x: 0, y: WIDTH },
  to: { x: WIDTH, y: WIDTH + 220 },
  stops: [
    [0, '#DA0958'],
    [0.2, '#EC13AC'],
    [0.4, '#F91BFE'],
    [0.8, '#F4023D'],
  ] as [number, string][],
}

/** The places in the band with the QR code, at the foot of the poster. */
export const codeBand = {
  band: box(0, WIDTH, WIDTH, 220),
  codeWrap: box(39, 765, 192, 192),
  codeUrl: box(48, 774, 171, 171),
  pressHint: box(277, 782, 437, 125),
}

/**
 * Ends exactly at the right and lower edges of the square. Its left edge also limits the width of
 * the gift's name in `withGift`.
 */
const wheat = box(644, 509, 106, 241)

/**
 * Each kind needs `goods`, which `promotionLayout` reads. Some texts lack `x`, `y` or `size`
 * because these depend on the price; the functions below add them. `as const` keeps values such as
 * `'center'` as literal types.
 */
const promotionPlaces = {
  热卖: {
    goods: { catalogue, own: box(16, 90, 716, 560) },
    gift: giftPlaces.promotion,
    bar: box(13, 642, 722, 84),
    priceBadge: box(404, 588, 332, 139),
    title: { x: 116, y: 130, size: 80, align: 'center', weight: 'bold', fill: white },
    name: { x: 275, width: 470, y: 42, size: 34, fill: white },
    /** The look of "￥" before the price, and of the unit after the price. */
    currency: { size: 34, baseline: 'bottom', fill: white },
    dateLabel: { x: 225, y: 670, size: 28, align: 'center', fill: white },
    dates: { x: 225, y: 704, size: 28, align: 'center', fill: white },
    /** The place of the dates if the poster has no price. */
    onlyDates: { x: 375, y: 690, size: 28, align: 'center', fill: white },
    spec: { x: 660, y: 520, size: 30, weight: 'bold', fill: '#ea5b0c' },
    specTop: 120,
  },
  满赠: {
    goods: { catalogue, own: box(16, 90, 716, 560) },
    gift: giftPlaces.promotion,
    wheat,
    title: { x: 105, y: 672, size: 74, align: 'center', weight: 'italic bold', fill: white },
    giftName: { x: 185, y: 667, size: 36, baseline: 'top', fill: white },
    dates: { x: 185, y: 713, size: 22, baseline: 'top', fill: white },
    priceBadge: box(33, 95, 160, 78),
    price: { x: 102, y: 134, size: 28, align: 'center', fill: white },
  },
  抢购: {
    goods: { catalogue, own: box(0, 100, 750, 560) },
    dates: { x: 375, y: 122, size: 20, align: 'center', fill: black },
    name: { x: 0, width: 380, y: 705, size: 34, fill: '#FFC26A' },
    priceLabel: { x: 450, y: 718, size: 34, baseline: 'bottom', weight: 'bold', fill: '#FFC26A' },
    price: { x: 600, baseline: 'bottom', weight: 'bold', fill: '#FFC26A' },
    limitBack: box(58, 212, 150, 150),
    limitLabel: { x: 133, y: 271, size: 34, align: 'center', weight: 'bold', fill: '#FFC26A' },
    limit: { x: 58, width: 150, y: 313, size: 32, weight: 'bold', fill: '#FFC26A' },
    originalPrice: { x: 450, y: 660, size: 26, weight: 'bold', fill: black },
  },
  满减: {
    goods: { catalogue, own: box(16, 90, 716, 560) },
    wheat,
    dates: { x: 218, y: 690, size: 26, baseline: 'top', fill: white },
    onlyDates: { x: 375, y: 690, size: 26, align: 'center', baseline: 'top', fill: white },
    currency: { size: 25, baseline: 'bottom', fill: white },
    logoUrl: box(498, 104, 219, 185),
    full: { x: 618, y: 165, size: 32, align: 'center', baseline: 'top', fill: white },
    minus: { x: 618, y: 205, size: 40, align: 'center', baseline: 'top', fill: '#F40137' },
  },
  拼团: {
    goods: { catalogue, own: box(16, 22, 716, 638) },
    dates: { x: 375, y: 120, size: 20, align: 'center', fill: white },
    name: { x: 394, width: 356, y: 705, size: 34, fill: white },
    ribbon: box(430, 581, 320, 74),
    slogan: { x: 480, width: 250, y: 618, size: 30, align: 'left', fill: white },
    priceLabel: { x: 14, y: 726, size: 30, baseline: 'bottom', weight: 'bold', fill: white },
    price: { x: 146, y: 736, baseline: 'bottom', weight: 'bold', fill: white },
    group: { x: 100, y: 600, size: 36, align: 'center', fill: '#F8F591' },
    originalPrice: { x: 14, y: 661, size: 26, fill: black },
  },
} as const

/**
 * The callers treat an empty result as no period and then leave out the whole line, label
 * included.
 */
const datesOf = ({ form }: Poster) => periodText(form.startDate, form.endDate)

/**
 * The band comes first because the other three pictures lie on it. 拼团 is the one kind that doesn't
 * use these steps.
 */
const codeSteps = (fill: string | typeof gradient): Step[] => [
  { type: 'box', ...codeBand.band, fill },
  picture('codeWrap', codeBand.codeWrap),
  photo('codeUrl', codeBand.codeUrl),
  picture('pressHint', codeBand.pressHint),
]

/** The name of the goods and, in smaller characters, their packing, at the top of 满减 and 满赠. */
function nameAndSpec({ goods }: Poster): Step[] {
  const spec = goods.materialSpec ?? ''
  // The packing gets its full width first and the name has to do with the rest: a packing 140 wide
  // leaves 600. The 28 here must equal the size that the packing is written in.
  const width = WIDTH - textWidth(spec, 28) - 10
  const name = writeName(goods.name, { x: 0, width, y: 42, size: 40, fill: white })
  return [...name.steps, writeText(spec, { x: name.end + 4, y: 42, size: 28, fill: white })]
}

/** "￥", the price and its unit, in the middle of a badge. If the price is long, the unit stands below it. */
function hotPrice({ form: { price, unit } }: Poster): Step[] {
  const { currency } = promotionPlaces.热卖
  const length = price.length + unit.length
  // Counts the characters of price and unit together, the decimal point too. "12.5" with "盒" makes
  // 5, so the size is 56. From 8 characters on it is 50, which also serves as the mark for putting
  // the unit below.
  const size = length <= 4 ? 70 : length === 5 ? 56 : length <= 7 ? 52 : 50
  const isUnitBelow = size === 50
  const width = priceWidth(price, size)
  // Centres price and unit in the 300 right of x 450, then goes back 34 for the "￥". "1234.56"
  // with "盒" gets size 50 and width 195, so "￥" stands at 468.5 and the price at 502.5. A unit
  // below takes no room in this row.
  const x = 450 + (300 - width - (isUnitBelow ? 0 : textWidth(unit, 34))) / 2 - 34
  const y = isUnitBelow ? 666 : 690
  return [
    writeText('￥', { ...currency, x, y }),
    writeText(price, {
      x: x + 34,
      y: y + 12,
      size,
      maxWidth: width,
      baseline: 'bottom',
      weight: 'bold',
      fill: white,
    }),
    isUnitBelow
      ? writeText(`/${unit}`, { ...currency, x: 600, y: 716, align: 'center' })
      : writeText(`/${unit}`, { ...currency, x: x + 34 + width, y }),
  ]
}

function hot(poster: Poster, pictures: PosterPictures): Step[] {
  const places = promotionPlaces.热卖
  const { kind, goods, form, isPreview } = poster
  const dates = datesOf(poster)
  // The red bar and the badge precede the border picture, so it lies over them, while the texts
  // follow it. With a price, the dates take two lines at the left to leave room for the badge;
  // without one, a single line is centred.
  return [
    { type: 'box', ...places.bar, fill: '#FF0000' },
    ...(form.price ? [picture('priceBadge', places.priceBadge)] : []),
    picture('borderUrl', square),
    { ...writeText(kind.name, places.title), shadow },
    ...writeName(goods.name, places.name).steps,
    ...(form.price ? hotPrice(poster) : []),
    ...giftSteps(places.gift, poster, pictures),
    ...(dates && form.price
      ? [writeText(isPreview ? '活动时间：' : '活动时间:', places.dateLabel), writeText(dates, places.dates)]
      : []),
    ...(dates && !form.price ? [writeText(`活动时间：${dates}`, places.onlyDates)] : []),
    ...writeColumn(goods.materialSpec ?? '', places.spec, places.specTop),
    ...codeSteps('#FF9629'),
  ]
}

function discountPrice({ form: { price, unit } }: Poster): Step[] {
  const { currency } = promotionPlaces.满减
  const length = price.length + unit.length
  // A price of three characters gets 56 even with a short unit: "9.9" with "盒" has 4 characters in
  // all, but 66 is kept for prices like "99". Size 46 marks the case with the unit below.
  const size = length >= 6 ? 46 : length === 5 || price.length === 3 ? 56 : 66
  const isUnitBelow = size === 46
  // The price must fit into the round badge.
  const width = Math.min(priceWidth(price, size), 160)
  // Centres "￥" (22 wide), the price and the unit in the 170 right of x 52. "1234.56" at size 46
  // needs 179.4, so `width` is 160, `x` is 46, and `fitted` reduces the size to about 41.
  const x = (170 - 22 - width - (isUnitBelow ? 0 : textWidth(unit, 25))) / 2 + 52
  const y = isUnitBelow ? 640 : 660
  // Both badges have their middle at (135, 635), so the larger one grows evenly to all sides.
  return [
    picture('priceBadge', size === 66 ? box(50, 550, 170, 170) : box(35, 535, 200, 200)),
    writeText('￥', { ...currency, x, y }),
    writeText(
      price,
      fitted(
        { x: x + 22, y: y + size / 4, size, baseline: 'bottom', weight: 'bold', fill: white },
        priceWidth(price, size),
        width,
      ),
    ),
    isUnitBelow
      ? writeText(`/${unit}`, { ...currency, x: 134, y: 686, align: 'center' })
      : writeText(`/${unit}`, { ...currency, x: x + 25 + width, y }),
  ]
}

function discount(poster: Poster): Step[] {
  const places = promotionPlaces.满减
  const { form } = poster
  const dates = datesOf(poster)
  // The logo picture precedes the two amounts, which are written on it. An amount that is still
  // empty is replaced by two spaces, so the words around it stay in place.
  return [
    picture('borderUrl', square),
    picture('wheat', places.wheat),
    ...(form.price ? discountPrice(poster) : []),
    ...(dates ? [writeText(`活动时间：${dates}`, form.price ? places.dates : places.onlyDates)] : []),
    picture('logoUrl', places.logoUrl),
    writeText(`满${form.fullPrice || '  '}减`, places.full),
    writeText(`${form.minusPrice || '  '}元`, places.minus),
    ...nameAndSpec(poster),
    ...codeSteps(gradient),
  ]
}

/** The price in a badge that grows with the text. */
function giftPrice({ form }: Poster): Step[] {
  const { priceBadge, price } = promotionPlaces.满赠
  const text = `￥${form.price}/${form.unit}`
  // Never below 1, so a short text keeps the badge at 160. A text 240 wide gives 1.5: the badge
  // becomes 240 wide with its left edge fixed, and the middle of the text moves from 102 to 135.5.
  const stretch = Math.max(1, textWidth(text, price.size) / priceBadge.width)
  return [
    picture('priceBadge', { ...priceBadge, width: priceBadge.width * stretch }),
    writeText(text, { ...price, x: (100 - 33) * stretch + 35 }),
  ]
}

/** The name and the number of the gifts. The preview shows the number even while the name is missing. */
function giftText({ form: { giftName, giftNum }, isPreview }: Poster) {
  // Stays empty if there is no number, so no lone "×" appears.
  const count = giftNum && `×${giftNum}`
  // `trim` removes the space that is left over when the name or the number is missing. "杯" and 2
  // give "杯 ×2" here, but "杯×2" outside the preview.
  if (isPreview) return `${giftName} ${count}`.trim()
  return giftName && giftName + count
}

function withGift(poster: Poster, pictures: PosterPictures): Step[] {
  const places = promotionPlaces.满赠
  const { form } = poster
  const dates = datesOf(poster)
  const gift = giftText(poster)
  // These steps all get the shadow below, including the code band. The border and the wheat are
  // kept out of the list, and the goods picture has none either, as `promotionLayout` adds it. The
  // gift's name has 644 - 185 = 459 of room; at a width of 510 its size drops from 36 to 32.4.
  const shadowed: Step[] = [
    writeText('赠', places.title),
    writeWithin(gift, places.giftName, wheat.x - places.giftName.x),
    ...giftSteps(places.gift, poster, pictures, '#EC13AC'),
    ...(dates ? [writeText(`活动时间：${dates}`, places.dates)] : []),
    ...(form.price ? giftPrice(poster) : []),
    ...nameAndSpec(poster),
    ...codeSteps(gradient),
  ]
  return [
    picture('borderUrl', square),
    picture('wheat', places.wheat),
    ...shadowed.map((step) => ({ ...step, shadow })),
  ]
}

/**
 * Chooses the size of a price: the fewer characters it has, the larger they are. If an old price stands above it, the
 * largest size isn't used.
 */
function byLength<Place>(
  price: string,
  isBelowOld: boolean,
  places: [long: Place, medium: Place, short: Place],
) {
  // The length is tested first, so a price of five characters gets the smallest size with or
  // without an old price. "99.9" gets the medium one, and "9.9" the largest unless an old price
  // stands above it.
  if (price.length >= 5) return places[0]
  return places[price.length === 4 || isBelowOld ? 1 : 2]
}

function rush(poster: Poster): Step[] {
  const places = promotionPlaces.抢购
  const { goods, form, isPreview } = poster
  const dates = datesOf(poster)
  // Must come before the price: `old.end` tells whether the old price reaches past x 600, where
  // the new price begins.
  const old = formerPrice(form.originalPrice, places.originalPrice)
  // `byLength` picks the size and the matching baseline together. `fitted` may then reduce the
  // size further, as only 140 is left up to the margin: "999" at 80 needs 144 and ends up at about
  // 77.8.
  const price = {
    ...places.price,
    ...byLength(form.price, old.end > places.price.x, [
      { size: 45, y: 720 },
      { size: 60, y: 730 },
      { size: 80, y: 735 },
    ]),
  }
  // Without a price, the preview leaves out the label "抢购价:￥" as well, while the final poster
  // still shows it.
  return [
    picture('borderUrl', square),
    ...(dates ? [writeText(`抢购时间：${dates}`, places.dates)] : []),
    ...writeName(goods.name, places.name).steps,
    ...(form.price || !isPreview ? [writeText('抢购价:￥', places.priceLabel)] : []),
    ...(form.price
      ? [writeText(form.price, fitted(price, priceWidth(form.price, price.size), WIDTH - price.x - 10))]
      : []),
    ...old.steps,
    ...(form.limit
      ? [
          picture('limitBack', places.limitBack),
          writeText('限量', places.limitLabel),
          ...writeName(form.limit, places.limit).steps,
        ]
      : []),
    ...codeSteps('#F40941'),
  ]
}

/** Writes the whole slogan. A long one gets smaller characters, since `writeName` would cut off its end. */
function sloganOnRibbon(text: string): Step[] {
  const { slogan } = promotionPlaces.拼团
  // The slogan is measured at size 28. If it needs more than two lines there, it is written at 29,
  // otherwise at 30.
  const isLong = textLines(text, slogan.width, slogan.size - 2).length > 2
  return writeName(text, isLong ? { ...slogan, size: slogan.size - 1 } : slogan).steps
}

function group(poster: Poster): Step[] {
  const places = promotionPlaces.拼团
  const { goods, form, isPreview } = poster
  const dates = datesOf(poster)
  // The old price is bold only while no group size is given. The weight is set before
  // `formerPrice` is called, because it is part of the look passed in.
  const weight = form.groupNumber ? 'normal' : 'bold'
  const old = formerPrice(form.originalPrice, { ...places.originalPrice, weight })
  // Here the new price starts at x 146, so the old one, which starts at 14, counts as standing
  // above it once it reaches past that point.
  const size = byLength(form.price, old.end > places.price.x, [50, 70, 80])
  return [
    picture('borderUrl', square),
    ...(dates ? [writeText(`团购时间：${dates}`, places.dates)] : []),
    ...writeName(goods.name, places.name).steps,
    ...(form.slogan ? [picture('ribbon', places.ribbon), ...sloganOnRibbon(form.slogan)] : []),
    ...(form.price || !isPreview ? [writeText('团购价:￥', places.priceLabel)] : []),
    ...(form.price ? [writeText(form.price, { ...places.price, size })] : []),
    ...(form.groupNumber ? [writeText(`${form.groupNumber}人团`, places.group)] : []),
    ...old.steps,
  ]
}

/**
 * Functions that need no pictures simply take fewer parameters, which TypeScript allows here.
 */
const layouts: Record<KindName<'promotion'>, (poster: Poster, pictures: PosterPictures) => Step[]> = {
  热卖: hot,
  满赠: withGift,
  抢购: rush,
  满减: discount,
  拼团: group,
}

export function promotionLayout(poster: Poster, pictures: PosterPictures): Drawing {
  // The cast is unchecked: a name without an entry in `promotionPlaces` would make the lookup of
  // `goods` below throw.
  const name = poster.kind.name as KindName<'promotion'>
  return {
    width: WIDTH,
    height: poster.kind.height,
    steps: [goodsStep(promotionPlaces[name].goods, poster), ...layouts[name](poster, pictures)],
  }
}
