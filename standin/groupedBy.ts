/** Groups items by a key. The groups stand in the order in which their keys first occur. */
export function groupedBy<Item>(items: Item[], key: (item: Item) => string): [string, Item[]][] {
  const keys = [...new Set(items.map(key))]
  return keys.map((one) => [one, items.filter((item) => key(item) === one)])
}
