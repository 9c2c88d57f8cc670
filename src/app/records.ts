type RecordValue = Record<string, unknown>

/** A copy that shares nothing with the original. Only for plain records and lists. */
export const deepcopy = <Value>(value: Value): Value =>
  value === undefined ? value : JSON.parse(JSON.stringify(value))

/** Sets members by their dotted paths, with empty records for what is missing on the way. */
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
