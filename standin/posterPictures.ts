import { posterKinds, type KindName, type PosterKind } from '@/features/posters/kinds'
import { companyPlaces, dragonBoatPlaces, greetingPlaces } from '@/features/posters/layouts/company'
import { framedPlaces } from '@/features/posters/layouts/framed'
import { picturePlaces } from '@/features/posters/layouts/picture'
import { svg, words } from './drawing'
import { groupPieces } from './posterGroups'
import {
  assortment,
  block,
  edge,
  fills,
  gold,
  groundFor,
  headline,
  lookOf,
  ornament,
  paper,
  sheet,
} from './posterLooks'
import { posterPieces } from './posterPieces'

/** The frame around the goods of a poster. Its lower part has a coloured area for each text: slogan, name and price. */
function frame({ name: title }: PosterKind): string {
  const look = lookOf(title)
  const { slogan, name, price, labels = [] } = framedPlaces[title as KindName<'framed'>]
  const ribbon = { width: slogan.size * 12 + 44, height: slogan.size + 22 }
  const badge = {
    left: price.x < 375 ? -20 : price.x - price.room / 2 - 14,
    right: price.x < 375 ? price.x + price.room / 2 + 14 : 770,
    top: Math.min(price.y - price.size / 2, ...labels.map(({ y, size }) => y - size / 2)) - 16,
  }
  return svg(
    750,
    735,
    `${fills(look)}${sheet(750, 735, [14, 14, 736, 584])}
    <path fill="${groundFor(name, look)}" d="M0 ${slogan.y}h750v${735 - slogan.y}H0z"/>
    ${block(badge.left, badge.top, badge.right - badge.left, 780 - badge.top, 30, `fill="${groundFor(price, look)}" ${edge}`)}
    ${block(slogan.x - ribbon.width / 2, slogan.y - ribbon.height / 2, ribbon.width, ribbon.height, ribbon.height / 2, `fill="${groundFor(slogan, look)}" ${edge}`)}
    <path fill="url(#glow)" ${edge} d="M195-4h360l-34 88H229z"/>${words(title, 375, 56, 40, '#fff', 'middle')}
    ${ornament(look, 30, 22, 84)}${ornament(look, 636, 22, 84)}`,
  )
}

const card = ({ x, y, width, height }: { x: number; y: number; width: number; height: number }) =>
  block(x - 16, y - 16, width + 32, height + 32, 24, `fill="#fff" ${edge}`)

const whole = `<path fill="url(#glow)" d="M0 0h800v1711H0z"/>`

/**
 * The background of a poster, with a headline. The app puts the goods into an opening or on a white card. A finished
 * poster already shows some goods.
 */
function background({ name, height, isFinished }: PosterKind): string {
  const look = lookOf(name)
  const { usualGoods, 劳动节: labourDay } = picturePlaces
  const heading = (top: number) =>
    `${headline(name, top)}${words('好麦好面 好生活', 375, top + 74, 40, '#fff', 'middle')}
    ${ornament(look, 40, top - 205, 90)}${ornament(look, 620, top - 205, 90)}`

  if (isFinished) return svg(750, height, `${fills(look)}${whole}${heading(400)}${assortment(25, 720, 700)}`)
  if (name === '劳动节') {
    const { width, height: high } = labourDay.background
    const goods = `${card(labourDay.goods)}${assortment(115, 1270, 520)}`
    return svg(width, high, `${fills(look)}${whole}${heading(430)}${goods}`)
  }
  const { x, y, width, height: side } = usualGoods.catalogue
  return svg(750, height, `${fills(look)}${sheet(750, height, [x, y, x + width, y + side])}${heading(230)}`)
}

/** The background of the poster 七夕. With `hasCutOut`, it is for a goods picture that has no background of its own. */
function loversDay(hasCutOut: boolean): string {
  const look = lookOf('七夕')
  const { goods, goodsBesideCutOut } = picturePlaces.七夕
  const cards = hasCutOut ? card(goodsBesideCutOut) : card(goods) + assortment(55, 570, 640)
  const title = words('七夕', 160, 520, 110, '#fff', 'middle')
  return svg(750, 1000, `${fills(look)}${whole}${ornament(look, 60, 220, 200)}${cards}${title}`)
}

/** A greeting from the dealer's company. The dealer chooses no goods for it, so the picture already shows some. */
function greeting({ name, height }: PosterKind): string {
  const look = lookOf(name)
  if (name === '粽香端午') {
    const { company } = dragonBoatPlaces
    return svg(
      750,
      height,
      `${fills(look)}<path fill="#eef7ea" d="M0 0h750v${height}H0z"/><circle cx="375" cy="940" r="330" fill="${look.bright}" opacity=".35"/>
      ${ornament(look, 560, 30, 150)}${words(name, 460, 330, 110, look.deep, 'middle')}
      ${block(60, company.y - 34, 630, 76, 38, `fill="${paper}" stroke="${look.bright}" stroke-width="3"`)}
      ${assortment(75, 720, 600)}<path fill="${paper}" d="M0 1250h750v84H0z"/>`,
    )
  }
  const { company, ...texts } = companyPlaces[name as keyof typeof companyPlaces]
  const lines = [...Object.values(texts), ...(name === '春节拜年' ? [greetingPlaces.wishers] : [])]
  const middle = (Math.min(company.y, ...lines.map(({ y }) => y)) + 380) / 2
  return svg(
    750,
    height,
    `${fills(look)}<path fill="url(#glow)" d="M0 0h750v${height}H0z"/><circle cx="375" cy="${middle}" r="320" fill="${paper}" opacity=".25"/>
    ${ornament(look, 40, 50, 130)}${ornament(look, 580, 50, 130)}${headline(name, 330, '#fff', 140)}
    ${words('青麦湾与您同庆', 375, 410, 44, gold, 'middle')}${assortment(25, middle - 210, 700)}
    ${lines.map((line) => block(-10, line.y - 44, 770, 88, 0, `fill="${groundFor(line, look)}"`)).join('')}
    <path fill="${groundFor(company, look)}" ${edge} d="M-9 ${company.y - 34}h768v200H-9z"/>`,
  )
}

/** The picture at a path below "poster/". The app's table of poster kinds tells what the picture shows. */
export function posterPicture(path: string): string | undefined {
  const [, lovers] = /poster-77main-(\d)/.exec(path) ?? []
  if (lovers) return loversDay(lovers === '2')
  const kind = posterKinds.find(({ pictures }) => pictures.background === path || pictures.borderUrl === path)
  if (kind?.family === 'framed') return frame(kind)
  if (kind?.family === 'picture') return background(kind)
  if (kind?.family === 'company') return greeting(kind)
  const file = path.replace('poster/', '')
  return posterPieces[file] ?? groupPieces[file]
}
