/** One member for each item. Of two items with one key, the later counts. */
export function createMappedObject<Item, Key extends string | number, Value = Item>(
  items: readonly Item[],
  keyOf: (item: Item) => Key,
  valueOfItem: (item: Item) => Value = (item) => item as unknown as Value,
): Record<Key, Value> {
  return Object.fromEntries(items.map((item) => [keyOf(item), valueOfItem(item)])) as Record<Key, Value>;
}

/** The source's keys, each with the value that the mapping gives for the key. */
export function mapObject<Key extends string, Value>(
  source: Record<Key, unknown>,
  mapKey: (key: Key) => Value,
): Record<Key, Value> {
  return createMappedObject(getRecordKeys(source), (key) => key, mapKey);
}

export function getRecordKeys<Key extends string>(record: Record<Key, unknown>): Key[] {
  return Object.keys(record) as Key[];
}

export function toArray<Value>(record?: Record<string, Value> | null): Value[] {
  return Object.values(record ?? {});
}
