type RecordValue = Record<string, unknown>

export const isRecord = (value: unknown): value is RecordValue =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** The value if it is a record, else an empty record. */
export const recordOf = (value: unknown): RecordValue => (isRecord(value) ? value : {})

/** The records in a list, without anything else that stands there. Empty if the value is no list. */
export const listOf = <Item extends object>(value: unknown): Item[] =>
  Array.isArray(value) ? (value.filter(isRecord) as Item[]) : []

/** The texts and numbers in a list, all as texts. Empty if the value is no list. */
export const textsOf = (value: unknown): string[] =>
  Array.isArray(value) ? value.filter((one) => ['string', 'number'].includes(typeof one)).map(String) : []

/** Leaves out rows whose id is in `seen` or in an earlier row. */
export const eachOnce = <Row extends { id?: unknown }>(rows: Row[], seen = new Set<string>()): Row[] =>
  rows.filter(({ id }) => {
    if (id === undefined) return true
    const isNew = !seen.has(String(id))
    seen.add(String(id))
    return isNew
  })

/** A copy that shares nothing with the original. Only for plain records and lists. */
export const deepCopy = <Value>(value: Value): Value =>
  value === undefined ? value : JSON.parse(JSON.stringify(value))

/** Sets members by paths such as `a.b`. If a record on the path is missing, an empty one is added. */
export function setData(record: object, changes: RecordValue) {
  for (const [path, value] of Object.entries(changes)) {
    const names = path.split('.')
    const last = names.pop()!
    let at = record as RecordValue
    for (const name of names) {
      if (!at[name]) at[name] = {}
      at = at[name] as RecordValue
    }
    at[last] = value
  }
}
