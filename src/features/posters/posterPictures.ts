import type { PictureName, Poster } from '@/features/posters/kinds'
import { settings } from '@/settings'

export type PictureAddresses = Partial<Record<PictureName, string>>

/** The pictures of a poster that the app looks up by itself. */
export interface FoundPictures {
  /** Further pictures of the goods, at most two. */
  further: string[]
  /** A picture of the goods without its background. */
  cutOut?: string
  avatar?: string
}

export const posterFile = (file: string) => settings.imgUrlPrefix + file

/** Whether the poster has a QR code. Without a price, the family `card` has one only if the dealer has picked it. */
export const hasPrintedCode = ({ kind, form }: Poster) =>
  Boolean(kind.hasCode && (kind.family !== 'card' || form.price || form.codeUrl))

/** The addresses of all pictures of a poster except its QR code. The server draws a code only after the save. */
export function pictureAddresses({ kind, form }: Poster, found: FoundPictures): PictureAddresses {
  const files = Object.entries(kind.pictures).map(([name, file]) => [name, posterFile(file)])
  const addresses: PictureAddresses = Object.fromEntries(files)
  if (kind.isFinished || kind.family === 'company') return addresses

  addresses.goods = form.goodsUrl
  if (kind.hasGift && form.giftUrl) addresses.giftUrl = form.giftUrl
  if (kind.family === 'card') {
    const [goods2, goods3] = found.further
    Object.assign(addresses, goods2 && { goods2 }, goods3 && { goods3 })
    if (found.avatar) addresses.avatarUrl = found.avatar
  }
  if (kind.name === '七夕' && found.cutOut) {
    addresses.cutOut = found.cutOut
    addresses.background = posterFile('poster/poster-77main-2.png')
  }
  return addresses
}
