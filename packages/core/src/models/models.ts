import { clamp, partition } from 'es-toolkit';
import { groupBy, iteratee, orderBy, uniqBy } from 'es-toolkit/compat';
import { type Bus, bus } from '../events/events';
import { type AnyFunction, getIterator, type Selector } from '../functions/functions';

/**
 * An observable list, and wrappers that add features to it. Wrappers can be nested in any order,
 * but the order matters: pagination around a filter counts only the filtered items. Nothing is
 * cached, so `items` runs all wrappers each time. All wrappers share the items and the event bus of
 * the innermost collection.
 */
export interface ModelCollection<T> extends Bus, Iterable<T> {
  /** Returns a new list each time. */
  items(): T[];
  /** Adds items. An array that is passed as one argument is one item. */
  add(...items: T[]): void;
  remove(...items: T[]): void;
  clear(): void;
}

export type Key<T> = ((item: T) => unknown) | string;

export type Predicate<T> = ((item: T) => unknown) | Exclude<Selector, AnyFunction>;

export const ADDED = 'items-add';
export const REMOVED = 'items-remove';
export const ORDER_CHANGED = 'order-change';
export const FILTER_CHANGED = 'filter-change';
export const GROUP_CHANGED = 'group-change';
export const UNIQUE_CHANGED = 'unique-change';
export const ACTIVE_CHANGED = 'active-change';
export const SELECTION_CHANGED = 'selection-change';
export const PAGE_CHANGED = 'page-change';
export const ITEMS_UPDATED = 'items-update';

export function collection<T>(...initial: T[]): ModelCollection<T> {
  let allItems: T[] = [];
  const model = {} as ModelCollection<T>;

  function take(unwanted: Set<T>) {
    const [removed, left] = partition(allItems, (item) => unwanted.has(item));
    allItems = left;
    if (removed.length > 0) model.fire(REMOVED, removed);
  }

  Object.assign(model, {
    ...bus(model),
    ...listing(() => [...allItems]),
    add(...items: T[]) {
      allItems = [...allItems, ...items];
      if (items.length > 0) model.fire(ADDED, items);
    },
    remove: (...items: T[]) => take(new Set(items)),
    clear: () => take(new Set(allItems)),
  });
  model.add(...initial);
  return model;
}

/** Sorts the items. Without keys, the items themselves are compared, in ascending order. */
export function withOrdering<T, M extends ModelCollection<T>>(
  model: M & ModelCollection<T>,
  keys?: Key<T>[],
  orders?: ('asc' | 'desc')[],
) {
  return extend(model, {
    ...listing(() => orderBy(model.items(), keys, orders)),
    orderBy(newKeys?: Key<T>[], newOrders?: ('asc' | 'desc')[]) {
      keys = newKeys;
      orders = newOrders;
      model.fire(ORDER_CHANGED);
    },
  });
}

/** Filters the items. Without a predicate, it keeps the truthy ones. */
export function withFiltering<T, M extends ModelCollection<T>>(
  model: M & ModelCollection<T>,
  predicate?: Predicate<T>,
) {
  let accepts = test(predicate);
  return extend(model, {
    ...listing(() => model.items().filter((item) => accepts(item))),
    filterBy(newPredicate?: Predicate<T>) {
      accepts = test(newPredicate);
      model.fire(FILTER_CHANGED);
    },
  });
}

export function withGrouping<T, M extends ModelCollection<T>>(
  model: M & ModelCollection<T>,
  key?: Key<T>,
) {
  return extend(model, {
    groups: (): Record<string, T[]> => groupBy(model.items(), test(key)),
    groupBy(newKey?: Key<T>) {
      key = newKey;
      model.fire(GROUP_CHANGED);
    },
  });
}

export function withUnique<T, M extends ModelCollection<T>>(
  model: M & ModelCollection<T>,
  key?: Key<T>,
) {
  return extend(model, {
    ...listing(() => uniqBy(model.items(), test(key))),
    uniqueBy(newKey?: Key<T>) {
      key = newKey;
      model.fire(UNIQUE_CHANGED);
    },
  });
}

/**
 * Keeps one item active while the list isn't empty. When the active item is removed, the item that
 * takes its position becomes active.
 */
export function withActiveItem<T, M extends ModelCollection<T>>(model: M & ModelCollection<T>) {
  let active: T | null = null;
  let position = -1;

  function activate(index: number): T | null {
    const items = model.items();
    if (index < 0 || index >= items.length) return active;
    const previous = active;
    active = items[index]!;
    position = index;
    model.fire(ACTIVE_CHANGED, active, previous);
    return active;
  }

  function follow() {
    const items = model.items();
    if (items.length === 0) {
      active = null;
      position = -1;
    } else if (!items.includes(active!)) activate(clamp(position, 0, items.length - 1));
  }

  for (const event of [ADDED, REMOVED, FILTER_CHANGED]) model.on(event, follow);
  activate(0);

  return extend(model, {
    active: (...item: [T?]) =>
      item.length > 0 ? activate(model.items().indexOf(item[0]!)) : active,
    next(wrap = false) {
      if (position + 1 < model.items().length) return activate(position + 1);
      return wrap ? activate(0) : null;
    },
    prev(wrap = false) {
      const { length } = model.items();
      // Items may have been removed, so the active item can have another position now.
      const index = Math.min(position, length) - 1;
      if (index >= 0) return activate(index);
      return wrap ? activate(length - 1) : null;
    },
    get atStart() {
      return position <= 0;
    },
    get atEnd() {
      return position >= model.items().length - 1;
    },
  });
}

/** Keeps a selection in the order of the items. Removed items are deselected. */
export function withSelectionState<T, M extends ModelCollection<T>>(model: M & ModelCollection<T>) {
  let selection: T[] = [];

  function select(items: T[], previous = selection) {
    const chosen = new Set(items);
    selection = model.items().filter((item) => chosen.has(item));
    model.fire(SELECTION_CHANGED, [...selection], previous);
    return [...selection];
  }

  for (const event of [REMOVED, FILTER_CHANGED])
    model.on(event, () => selection.length > 0 && select(selection));

  return extend(model, {
    selected: (...items: T[]) => (items.length > 0 ? select(items) : [...selection]),
    /**
     * Selects or deselects each of the items. Without arguments, it selects all items, or deselects
     * all if all are selected.
     */
    toggle(...items: T[]) {
      if (items.length === 0)
        return select(selection.length === model.items().length ? [] : model.items());
      const before = selection;
      const [turnedOff, turnedOn] = partition(items, (item) => before.includes(item));
      selection = before.filter((item) => !turnedOff.includes(item));
      const left = [...selection, ...turnedOn];
      return left.length > 0 ? select(left) : select([], before);
    },
  });
}

/** Splits the list into pages, counted from 0. When an item becomes active, its page is shown. */
export function withPagination<T, M extends ModelCollection<T>>(
  model: M & ModelCollection<T>,
  size = 50,
) {
  let pageSize = wholeSize(size);
  let pageIndex = 0;
  const pageCount = () => Math.ceil(model.items().length / pageSize);

  function turnTo(index: number) {
    const turned = clamp(index || 0, 0, Math.max(0, pageCount() - 1));
    if (turned === pageIndex) return pageIndex;
    pageIndex = turned;
    model.fire(PAGE_CHANGED, pageIndex);
    return pageIndex;
  }

  for (const event of [ADDED, REMOVED, FILTER_CHANGED]) model.on(event, () => turnTo(pageIndex));
  model.on(ACTIVE_CHANGED, (active: T) =>
    turnTo(Math.floor(model.items().indexOf(active) / pageSize)),
  );

  return extend(model, {
    ...listing(() => model.items().slice(pageIndex * pageSize, (pageIndex + 1) * pageSize)),
    pageSize(newSize?: number) {
      if (typeof newSize === 'number') {
        pageSize = wholeSize(newSize);
        turnTo(pageIndex);
      }
      return pageSize;
    },
    pageIndex: (index?: number) => (typeof index === 'number' ? turnTo(index) : pageIndex),
    nextPage: () => turnTo(pageIndex + 1),
    prevPage: () => turnTo(pageIndex - 1),
    get pageCount() {
      return pageCount();
    },
  });
}

/**
 * Updates a list that is loaded again from a service. An item replaces the earlier one with the
 * same key.
 */
export function withIdentityUpdates<T, M extends ModelCollection<T>>(
  model: M & ModelCollection<T>,
  identity?: Key<T>,
) {
  const keyOf = test(identity);
  const keysOf = (items: T[]) => new Set(items.map((item) => keyOf(item)));

  function upsert(...items: T[]) {
    const newKeys = keysOf(items);
    const replaced = model.items().filter((item) => newKeys.has(keyOf(item)));
    const existingKeys = keysOf(replaced);
    const [replacing, added] = partition(uniqBy(items, keyOf), (item) =>
      existingKeys.has(keyOf(item)),
    );
    model.add(...added);
    if (replaced.length === 0) return;
    model.stop();
    model.remove(...replaced);
    model.add(...replacing);
    model.resume();
    model.fire(ITEMS_UPDATED, replacing);
  }

  return extend(withUnique<T, M>(model, identity), {
    upsert,
    /** Replaces the list with the given items. */
    merge(...items: T[]) {
      const newKeys = keysOf(items);
      model.remove(...model.items().filter((item) => !newKeys.has(keyOf(item))));
      upsert(...items);
    },
  });
}

const test = (selector: unknown) => iteratee(selector as PropertyKey) as (item: unknown) => any;
const wholeSize = (size: number) => Math.max(1, Math.floor(size) || 1);
const listing = <T>(items: () => T[]) => ({ items, [Symbol.iterator]: getIterator(items) });

/** Copies getters as getters. A spread would copy only their current values. */
function extend<M extends object, Own extends object>(model: M, own: Own): M & Own {
  return Object.defineProperties(
    {},
    { ...Object.getOwnPropertyDescriptors(model), ...Object.getOwnPropertyDescriptors(own) },
  ) as M & Own;
}
