import type { Hono } from 'hono'

export function pictureRoutes(app: Hono) {
  app.get('/images/*', (context) =>
    context.body(
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 10 10"><rect width="10" height="10" fill="#eee"/></svg>`,
      200,
      {
        'Content-Type': 'image/svg+xml',
      },
    ),
  )
}
