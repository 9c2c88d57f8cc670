import type { Box, Drawing, Step } from '@/app/drawPicture'
import type { Poster, PosterPictures } from '@/features/posters/kinds'
import { box, goodsStep, photo, picture, WIDTH } from '@/features/posters/layouts/pieces'

/** The picture of the goods lies behind the background, and shows where the background is transparent. */
const usualGoods = { catalogue: box(95, 390, 560, 560), own: box(40, 390, 670, 560) }

export const picturePlaces = {
  usualGoods,
  劳动节: {
    // The background is larger than the poster: what reaches over the edge is cut off.
    background: box(0, 0, 796, 1711),
    goods: box(134, 719, 482, 482),
  },
  七夕: {
    goods: box(364, 164, 331, 333),
    goodsBesideCutOut: box(197, 611, 263, 263),
    cutOut: box(358, 160, 341, 339),
  },
}

function stepsOf(poster: Poster, pictures: PosterPictures, whole: Box): Step[] {
  const { 劳动节: labourDay, 七夕: lovers } = picturePlaces
  if (poster.kind.isFinished) return [picture('background', whole)]
  if (poster.kind.name === '劳动节') {
    return [picture('background', labourDay.background), photo('goods', labourDay.goods)]
  }
  if (poster.kind.name !== '七夕') return [goodsStep(usualGoods, poster), picture('background', whole)]
  if (!pictures.cutOut) return [picture('background', whole), photo('goods', lovers.goods)]
  return [
    picture('background', whole),
    photo('goods', lovers.goodsBesideCutOut),
    photo('cutOut', lovers.cutOut),
  ]
}

export function pictureLayout(poster: Poster, pictures: PosterPictures): Drawing {
  const { height } = poster.kind
  return { width: WIDTH, height, steps: stepsOf(poster, pictures, box(0, 0, WIDTH, height)) }
}
