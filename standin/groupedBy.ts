/** The items under each of their keys, in the order in which the keys come. */
export function groupedBy<Item>(items: Item[], key: (item: Item) => string): [string, Item[]][] {
  const keys = [...new Set(items.map(key))]
  return keys.map((one) => [one, items.filter((item) => key(item) === one)])
}
