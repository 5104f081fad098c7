/** The items of each key, in the order in which the keys first appear. Older phones have no `Map.groupBy`. */
export function groupBy<Item, Key>(items: readonly Item[], keyOf: (item: Item) => Key) {
  const groups = new Map<Key, [Item, ...Item[]]>()
  for (const item of items) {
    const key = keyOf(item)
    if (!groups.get(key)?.push(item)) groups.set(key, [item])
  }
  return groups
}

/** The same as a list of keys with their items. */
export const groupsOf = <Item, Key>(items: readonly Item[], keyOf: (item: Item) => Key) => [...groupBy(items, keyOf)]
