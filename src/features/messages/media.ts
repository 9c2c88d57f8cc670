import { jjim } from '@/platform/messaging'

const urls = new Map<string, Promise<string>>()

/** The address of a picture that the messaging service stores. Empty if the service can't tell it. */
export function mediaUrl(mediaId: string): Promise<string> {
  const known = urls.get(mediaId)
  if (known) return known
  const asked = jjim.getResurce(mediaId).then(
    ({ url }) => url,
    (error) => {
      console.warn('A picture could not be found', error)
      urls.delete(mediaId)
      return ''
    },
  )
  urls.set(mediaId, asked)
  return asked
}
