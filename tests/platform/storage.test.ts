import { afterEach, expect, test, vi } from 'vitest'
import { plainStore } from '@/platform/storage'

afterEach(() => vi.unstubAllGlobals())

test('where the phone stores nothing, the store holds for the run', () => {
  // What a web view without storage has in its place.
  vi.stubGlobal('localStorage', null)
  const store = plainStore<{ name: string; age: number }>()
  expect(store.get('name')).toBeUndefined()
  store.set('name', '王裕丰')
  store.set('age', 50)
  expect(store.get('name')).toBe('王裕丰')
  store.remove('name')
  expect([store.get('name'), store.get('age')]).toEqual([undefined, 50])
  store.clear()
  expect(store.get('age')).toBeUndefined()
})
