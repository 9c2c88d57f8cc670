import type { Hono } from 'hono'
import type { World } from './world'

/** The uploaded photos and videos, by the keys that the server gave them. */
export type Uploads = Record<string, Blob>

/** Stores a photo or video and returns its key. Older files are never deleted, since a record may still name them. */
export function keep({ uploads }: World, photo: File): string {
  const key = `photo-${Object.keys(uploads).length + 1}`
  uploads[key] = photo
  return key
}

/** The address of an uploaded file. Like those of the real picture server, it has a signature with "%" in it. */
export const shownAt = (key = '') => key && `/sample/uploads/${key}?Signature=a%2Bb%3D`

export function uploadRoutes(app: Hono, world: World) {
  app.get('/uploads/:key', (context) => {
    const photo = world.uploads[context.req.param('key')]
    return new Response(photo, { status: photo ? 200 : 404 })
  })
}
