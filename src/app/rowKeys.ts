import { toRaw } from 'vue'

// Keys for `v-for` tell what a row is, not where it stands: so a row keeps its own when others come or go.

/** The keys of rows by what tells them apart, counted among equal ones. */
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

/** The key of a record that has nothing of its own to tell it by, as long as it is the same record. */
export function serialOf(record: object): number {
  const raw = toRaw(record)
  if (!serials.has(raw)) serials.set(raw, ++count)
  return serials.get(raw)!
}
