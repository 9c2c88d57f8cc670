import { isMakersOwn } from '@/features/content/content'

interface PostPictures {
  layout: 'whole' | 'pair' | 'grid'
  /** `at` is the picture's place among all pictures of the item, even those that are left out here. */
  pictures: { url: string; at: number }[]
}

const layouts = [undefined, 'whole', 'pair'] as const

/** The pictures below a post's text. The cover of the maker's own posts is left out if other pictures follow. */
export function postPictures(contentPaths: string[], author?: string): PostPictures {
  const all = contentPaths.map((url, at) => ({ url, at }))
  const pictures = isMakersOwn(author) && all.length > 1 ? all.slice(1) : all
  return { layout: layouts[pictures.length] ?? 'grid', pictures }
}
