import { vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { onChanged } from '@/app/changes'
import { pageTable } from '@/settings/pages'

/**
 * Draws some pages as nothing but their path: they are only where the dealer comes from and where he lands. Answers a
 * list of those that have read the orders anew.
 */
export function stubPages(isStub: (path: string) => boolean): string[] {
  const reloaded: string[] = []
  const { find } = pageTable
  const stub = (path: string) =>
    defineComponent(() => {
      onChanged('orders', () => reloaded.push(path))
      return () => h('p', path)
    })
  vi.spyOn(pageTable, 'find').mockImplementation((path) =>
    isStub(path) ? async () => ({ default: stub(path) }) : find(path),
  )
  return reloaded
}
