/**
 * The phone's plain key-value store: synchronous, values as JSON, typed by the list of keys that the app gives. What
 * can't be stored, since the web view has no storage or a full one, is kept until the app ends.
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
