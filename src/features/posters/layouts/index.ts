/*
 * Finds the layout function for the family of a poster's kind and calls it with the poster and its
 * pictures.
 */
import type { Drawing } from '@/app/drawPicture'
import type { Poster, PosterFamily, PosterPictures } from '@/features/posters/kinds'
import { cardLayout } from '@/features/posters/layouts/card'
import { companyLayout } from '@/features/posters/layouts/company'
import { framedLayout } from '@/features/posters/layouts/framed'
import { pictureLayout } from '@/features/posters/layouts/picture'
import { promotionLayout } from '@/features/posters/layouts/promotion'

/**
 * The `Record` type makes the compiler ask for an entry here when `PosterFamily` gets a new
 * member.
 */
const layouts: Record<PosterFamily, (poster: Poster, pictures: PosterPictures) => Drawing> = {
  framed: framedLayout,
  picture: pictureLayout,
  company: companyLayout,
  card: cardLayout,
  promotion: promotionLayout,
}

export const layoutOf = (poster: Poster, pictures: PosterPictures) =>
  layouts[poster.kind.family](poster, pictures)
