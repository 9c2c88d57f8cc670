/** The phone's plain key-value store: synchronous, values as JSON, typed by the list of keys that the app gives. */
export function plainStore<Values extends object>() {
  return {
    get<Key extends keyof Values & string>(key: Key): Values[Key] | undefined {
      try {
        const text = localStorage.getItem(key)
        return text === null ? undefined : JSON.parse(text)
      } catch {
        return undefined
      }
    },
    set<Key extends keyof Values & string>(key: Key, value: Values[Key]) {
      try {
        localStorage.setItem(key, JSON.stringify(value))
      } catch (error) {
        console.warn('A value could not be stored', key, error)
      }
    },
    remove(key: keyof Values & string) {
      localStorage.removeItem(key)
    },
    clear() {
      localStorage.clear()
    },
  }
}
