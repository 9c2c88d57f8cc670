import { vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { onChanged } from '@/app/changes'
import { onLoad, type PageQuery } from '@/platform/pages'
import { pageTable } from '@/settings/pages'

/**
 * Draws some pages as nothing but their path: they are only where the dealer comes from and where he lands. Answers
 * lists of those that were opened, with their queries, and of those that have read the orders anew.
 */
export function stubPages(isStub: (path: string) => boolean) {
  const opened: { path: string; query: PageQuery }[] = []
  const reloaded: string[] = []
  const { load } = pageTable
  const stub = (path: string) =>
    defineComponent(() => {
      onLoad((query) => opened.push({ path, query }))
      onChanged('orders', () => reloaded.push(path))
      return () => h('p', path)
    })
  vi.spyOn(pageTable, 'load').mockImplementation(async (path) =>
    isStub(path) ? { default: stub(path) } : load(path),
  )
  return { opened, reloaded }
}
