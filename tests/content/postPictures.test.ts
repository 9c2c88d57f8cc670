import { expect, test } from 'vitest'
import { postPictures } from '@/features/content/postPictures'
import { settings } from '@/settings'

const dealer = '13600000001'
const publisher = settings.publishingAccount

test.each([
  [0, dealer, 'grid', []],
  [1, dealer, 'whole', [0]],
  [2, dealer, 'pair', [0, 1]],
  [3, dealer, 'grid', [0, 1, 2]],
  // The maker's first picture is a cover. If there are others, the cover doesn't show below the text.
  [1, publisher, 'whole', [0]],
  [2, publisher, 'whole', [1]],
  [3, publisher, 'pair', [1, 2]],
  [3, undefined, 'grid', [0, 1, 2]],
])('of %i pictures of %s', (count, author, layout, places) => {
  const urls = Array.from({ length: count }, (_, at) => `${at}.png`)
  const pictures = places.map((at) => ({ url: urls[at], at }))
  expect(postPictures(urls, author)).toEqual({ layout, pictures })
})
