/*
 * Checks that a store made by `plainStore` gives back the value set last, whether `localStorage`
 * is null, refuses a write or works. Both tests stub `localStorage` before they make the store,
 * and the hook takes the stub away afterwards.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { plainStore } from '@/platform/storage'

afterEach(() => vi.unstubAllGlobals())

test('where the phone stores nothing, the store holds for the run', () => {
  // In a web view without storage, `localStorage` is null.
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

test('the newest value counts, also where the phone had no room for one and has some again', () => {
  const stored = new Map<string, string>()
  let hasRoom = true
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem(key: string, text: string) {
      if (!hasRoom) throw new Error('full')
      stored.set(key, text)
    },
  })
  const store = plainStore<{ plate: string }>()
  // The second write throws, so `stored` still holds 冀A11111 while the store must answer 冀A22222.
  // The third write succeeds and must win over both.
  for (const [plate, room] of [
    ['冀A11111', true],
    ['冀A22222', false],
    ['冀A33333', true],
  ] as const) {
    hasRoom = room
    store.set('plate', plate)
    expect(store.get('plate')).toBe(plate)
  }
})
