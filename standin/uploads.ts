import type { Hono } from 'hono'
import type { World } from './world'

/** Photos by the key that the server gave each. */
export type Uploads = Record<string, Blob>

/** Keeps a photo, and gives its key. The one that it replaces stays, since a record may still name it. */
export function keep({ uploads }: World, photo: File): string {
  const key = `photo-${Object.keys(uploads).length + 1}`
  uploads[key] = photo
  return key
}

/** Where a photo can be seen. As in the object store, the address has a signature with "%" in it. */
export const shownAt = (key = '') => key && `/sample/uploads/${key}?Signature=a%2Bb%3D`

export function uploadRoutes(app: Hono, world: World) {
  app.get('/uploads/:key', (context) => {
    const photo = world.uploads[context.req.param('key')]
    return new Response(photo, { status: photo ? 200 : 404 })
  })
}
