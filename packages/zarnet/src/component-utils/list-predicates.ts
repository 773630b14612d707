/** A filter for lists of objects: `items.filter(is, ['status', 'open'])`. */
export function is<Item>(
  this: readonly [property: keyof Item, value: unknown],
  item: Item,
): boolean {
  return item[this[0]] === this[1];
}

/** A filter for lists of elements: `elements.filter(matches, 'zrt-item')`. */
export function matches(this: string, element: Element): boolean {
  return element.matches(this);
}

/** Finds the list that contains an item: `groups.findIndex(includes, item)`. */
export function includes<Item>(this: Item, group: readonly Item[]): boolean {
  return group.includes(this);
}
