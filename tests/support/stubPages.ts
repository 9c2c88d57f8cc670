import { vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { onChanged } from '@/app/changes'
import { onLoad, type PageQuery } from '@/platform/pages'
import { pageTable } from '@/settings/pages'

/**
 * Replaces some pages by stubs that show only their path, for tests that just check whether the dealer gets there.
 * Returns two lists: the opened stubs with their queries, and the paths of the stubs that had to reload the orders.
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
