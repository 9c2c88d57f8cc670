// Parts that the layouts of several families share.
import type { Box, PictureStep, Step, TextStep } from '@/app/drawPicture'
import { textWidth } from '@/app/textLines'
import type { PictureName, Poster, PosterPictures } from '@/features/posters/kinds'
import { writeText, type TextPlace } from '@/features/posters/texts'

export const WIDTH = 750

export const box = (x: number, y: number, width: number, height: number): Box => ({ x, y, width, height })

export const picture = (name: PictureName, place: Box): PictureStep => ({ type: 'picture', name, ...place })

/** A picture that is cut to fit its place, not stretched. */
export const photo = (name: PictureName, place: Box): PictureStep => ({
  ...picture(name, place),
  isCut: true,
})

/** Where the picture of the goods stands. Catalogue pictures are square, photos that the dealer has picked are wide. */
export interface GoodsPlaces {
  catalogue: Box
  own: Box
}

export const goodsStep = (places: GoodsPlaces, { keepsGoodsPicture }: Poster) =>
  photo('goods', keepsGoodsPicture ? places.catalogue : places.own)

interface GiftPlace {
  picture: Box
  badge: Box
  /**
   * Where a tap on the preview changes the gift. Over a goods photo that the dealer has picked, a frame is drawn here.
   */
  frame: Box
}

export interface GiftPlaces {
  standard: GiftPlace
  own: GiftPlace
}

const badge = (x: number, y: number) => box(x, y, 50, 50)

export const giftPlaces = {
  framed: {
    standard: { picture: box(48, 385, 210, 193), badge: badge(42, 368), frame: box(42, 368, 240, 220) },
    own: { picture: box(56, 395, 179, 179), badge: badge(62, 400), frame: box(55, 394, 180, 180) },
  },
  inset: {
    standard: { picture: box(58, 376, 210, 193), badge: badge(52, 360), frame: box(52, 360, 240, 220) },
    own: { picture: box(56, 360, 179, 179), badge: badge(62, 355), frame: box(55, 360, 180, 180) },
  },
  promotion: {
    standard: { picture: box(48, 395, 210, 193), badge: badge(42, 378), frame: box(42, 378, 240, 220) },
    own: { picture: box(56, 425, 179, 179), badge: badge(62, 430), frame: box(55, 424, 180, 180) },
  },
}

export function giftSteps(
  places: GiftPlaces,
  poster: Poster,
  pictures: PosterPictures,
  stroke = '#FF9629',
): Step[] {
  if (!pictures.giftUrl) return []
  const place = poster.keepsGiftPicture ? places.standard : places.own
  return [
    photo('giftUrl', place.picture),
    ...(poster.keepsGoodsPicture ? [] : [{ type: 'box' as const, ...place.frame, stroke }]),
    picture('giftBadge', place.badge),
  ]
}

/** The width of a price. Its decimal point is narrower than its digits. */
export const priceWidth = (price: string, size: number) =>
  ([...price].reduce((width, character) => width + (character === '.' ? 3 : 6), 0) * size) / 10

/** The place of a text that needs the width `needed`. If there is only `room`, the text gets smaller characters. */
export const fitted = (place: TextPlace, needed: number, room: number): TextPlace => ({
  ...place,
  size: place.size * Math.min(1, room / needed),
  maxWidth: room,
})

/** Writes a text, with smaller characters if it is wider than `room`. */
export const writeWithin = (text: string, place: TextPlace, room: number): TextStep =>
  writeText(text, fitted(place, textWidth(text, place.size), room))
