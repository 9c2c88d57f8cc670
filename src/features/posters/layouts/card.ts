import type { BoxStep, Drawing, Step, TextStep } from '@/app/drawPicture'
import { textWidth } from '@/app/textLines'
import type { Poster, PosterPictures } from '@/features/posters/kinds'
import { box, photo, WIDTH } from '@/features/posters/layouts/pieces'
import { writeByCharacter, writeText } from '@/features/posters/texts'

/**
 * The places on a card with the dealer's picture at its top. Without this picture all else stands higher, by `head`.
 */
export const cardPlaces = {
  head: 97,
  avatar: box(72, 43, 64, 64),
  user: { x: 162, y: 55, size: 28, weight: 'bold', fill: '#232A30' },
  shares: { x: 162, y: 95, size: 24, fill: '#666666' },
  pictures: box(40, 137, 671, 655),
  codeUrl: box(531, 852, 167, 167),
  name: { x: 40, y: 866, size: 28, weight: 'bold', baseline: 'top', fill: '#232A30' },
  spec: { size: 26, baseline: 'top', fill: '#353A3E' },
  /** How far to the right the name and the packing may reach. */
  textEnd: 440,
  currency: { x: 40, size: 26, baseline: 'top', fill: '#FF2A00' },
  price: { x: 66, size: 48, baseline: 'top', fill: '#FF2A00' },
} as const

function head({ loginUserName }: Poster): Step[] {
  const { avatar, user, shares } = cardPlaces
  const circle = { type: 'circle' as const, x: avatar.x + 32, y: avatar.y + 32 }
  return [
    { type: 'clip', within: { ...circle, radius: 32 }, steps: [photo('avatarUrl', avatar)] },
    { ...circle, radius: 36, stroke: '#FF5400', lineWidth: 2 },
    writeText(loginUserName, user),
    writeText('分享了一个宝贝给你', shares),
  ]
}

/** The first picture of the goods. One or two further pictures stand at its right and cover its edge. */
function goodsPictures(pictures: PosterPictures, top: number): Step[] {
  const { x, width, height } = cardPlaces.pictures
  const further = (['goods2', 'goods3'] as const).filter((name) => pictures[name])
  if (!further.length) return [photo('goods', box(x, top, width, height))]
  const goods = photo('goods', box(-15.5, top + 103.5, 448, 448))
  if (further.length === 1) return [goods, photo(further[0], box(377, top + 103.5, 448, 448))]
  return [goods, ...further.map((name, at) => photo(name, box(377, top + at * 328, 334, 327.5)))]
}

/**
 * Writes the name, the packing and the price. The packing stands below the name, but right after it if there is room
 * and the card has a price.
 */
function goodsTexts({ goods, form }: Poster, up: number): TextStep[] {
  const { name, spec, textEnd, currency, price } = cardPlaces
  const written = writeByCharacter(goods.name, { ...name, y: name.y - up }, textEnd)
  const specText = goods.materialSpec ?? ''
  const besideName = written.x > name.x ? written.x + 25 : name.x
  const isBeside = form.price && besideName + textWidth(specText, spec.size) <= name.x + textEnd
  const line = written.y + 5
  const priceTop = line + (isBeside ? 60 : 100)
  return [
    ...written.steps,
    writeText(specText, {
      ...spec,
      ...(isBeside ? { x: besideName, y: line } : { x: name.x, y: line + 30 }),
    }),
    ...(form.price
      ? [writeText('￥', { ...currency, y: priceTop + 16 }), writeText(form.price, { ...price, y: priceTop })]
      : []),
  ]
}

export function cardLayout(poster: Poster, pictures: PosterPictures): Drawing {
  const up = pictures.avatarUrl ? 0 : cardPlaces.head
  const { codeUrl } = cardPlaces
  const block = { ...cardPlaces.pictures, y: cardPlaces.pictures.y - up }
  const outline: BoxStep = { type: 'box', ...block, radius: 20 }
  const height = pictures.avatarUrl ? poster.kind.height : 962
  const texts = goodsTexts(poster, up)
  const last = texts[texts.length - 1]
  return {
    width: WIDTH,
    // A long name makes the card higher.
    height: Math.max(height, last.y + last.size + 40),
    steps: [
      ...(pictures.avatarUrl ? head(poster) : []),
      { type: 'clip', within: outline, steps: goodsPictures(pictures, block.y) },
      { ...outline, stroke: '#FF5400', lineWidth: 2 },
      ...(pictures.codeUrl ? [photo('codeUrl', { ...codeUrl, y: codeUrl.y - up })] : []),
      ...texts,
    ],
  }
}
