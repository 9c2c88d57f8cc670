import { isMakersOwn } from '@/features/content/content'

interface PostPictures {
  layout: 'whole' | 'pair' | 'grid'
  /** With their places among all the item's pictures, which the preview shows. */
  pictures: { url: string; at: number }[]
}

const layouts = [undefined, 'whole', 'pair'] as const

/** The pictures below a post's text. The first of the publishing account's is the cover, and stands there only alone. */
export function postPictures(contentPaths: string[], author?: string): PostPictures {
  const all = contentPaths.map((url, at) => ({ url, at }))
  const pictures = isMakersOwn(author) && all.length > 1 ? all.slice(1) : all
  return { layout: layouts[pictures.length] ?? 'grid', pictures }
}
