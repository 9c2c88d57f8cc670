/**
 * A key-value store in the web view. It answers at once, keeps values as JSON, and `Values` lists its keys with their
 * types. If the web view has no storage, or a full one, a value is kept only until the app ends.
 */
export function plainStore<Values extends object>() {
  const unstored = new Map<string, string>()

  return {
    get<Key extends keyof Values & string>(key: Key): Values[Key] | undefined {
      try {
        const text = unstored.get(key) ?? localStorage.getItem(key)
        return text === null ? undefined : JSON.parse(text)
      } catch {
        return undefined
      }
    },
    set<Key extends keyof Values & string>(key: Key, value: Values[Key]) {
      const text = JSON.stringify(value)
      unstored.delete(key)
      try {
        localStorage.setItem(key, text)
      } catch (error) {
        console.warn('A value could not be stored', key, error)
        unstored.set(key, text)
      }
    },
    remove(key: keyof Values & string) {
      unstored.delete(key)
      try {
        localStorage.removeItem(key)
      } catch (error) {
        console.warn('Nothing is stored here', key, error)
      }
    },
    clear() {
      unstored.clear()
      try {
        localStorage.clear()
      } catch (error) {
        console.warn('Nothing is stored here', error)
      }
    },
  }
}
