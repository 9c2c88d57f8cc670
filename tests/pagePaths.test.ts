/*
 * Searches the source text of the app for quoted page paths and checks that each is a route. A
 * path ends at the quote or at a question mark, so one pieced together inside a template string
 * would fail.
 */
import { expect, test } from 'vitest'
import { routes } from '@/settings/routes'

test('every page path written in the app is a page', () => {
  const files = import.meta.glob<string>('/src/**/*.{ts,vue}', {
    query: '?raw',
    import: 'default',
    eager: true,
  })
  const written = Object.entries(files).flatMap(([file, code]) =>
    [...code.matchAll(/['"`]\/?((?:pages|firstPages|secondPages)\/[^'"`?]*)/g)].map(([, path]) => ({
      file,
      path,
    })),
  )
  // Guards against a pattern that finds nothing, with which the last check would pass on an empty
  // list.
  expect(written.length).toBeGreaterThan(100)
  const paths = routes.map(({ path }) => path)
  expect(written.filter(({ path }) => !paths.includes(path))).toEqual([])
})
