import { toRaw } from 'vue'

// Keys for `v-for` tell what a row is, not where it stands: so a row keeps its key when other rows come or go.

/** The key of each row: its id, and a number that tells rows with the same id apart. */
export function rowKeys<Row>(rows: Row[], idOf: (row: Row) => unknown): string[] {
  const seen = new Map<string, number>()
  return rows.map((row) => {
    const id = String(idOf(row))
    const count = (seen.get(id) ?? 0) + 1
    seen.set(id, count)
    return `${id} ${count}`
  })
}

const serials = new WeakMap<object, number>()
let count = 0

/** A key for a record that has no id. The same object always gets the same key. */
export function serialOf(record: object): number {
  const raw = toRaw(record)
  if (!serials.has(raw)) serials.set(raw, ++count)
  return serials.get(raw)!
}
