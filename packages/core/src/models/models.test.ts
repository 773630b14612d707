/*
 * Checks the observable collection and its wrappers, alone and nested. Most tests build a stack of
 * wrappers, start `record` on it, change the list and then compare both the items and the events
 * fired. The wrappers share one event bus, so a recorder on the outermost one also sees what the
 * inner ones fire. Recording starts after the stack is built, so the initial items and the first
 * active item aren't reported.
 */
import { expect, test } from 'vitest';
import {
  ACTIVE_CHANGED,
  ADDED,
  collection,
  FILTER_CHANGED,
  GROUP_CHANGED,
  ITEMS_UPDATED,
  type ModelCollection,
  ORDER_CHANGED,
  PAGE_CHANGED,
  REMOVED,
  SELECTION_CHANGED,
  UNIQUE_CHANGED,
  withActiveItem,
  withFiltering,
  withGrouping,
  withIdentityUpdates,
  withOrdering,
  withPagination,
  withSelectionState,
  withUnique,
} from './models';

/**
 * `record` listens only to the events listed here, so a test can't notice one that is missing.
 */
const EVENTS = [
  ...[ADDED, REMOVED, ORDER_CHANGED, FILTER_CHANGED, GROUP_CHANGED],
  ...[UNIQUE_CHANGED, ACTIVE_CHANGED, SELECTION_CHANGED, PAGE_CHANGED, ITEMS_UPDATED],
];

/** Returns a function that gives the events that the model fired since the last call. */
function record(model: ModelCollection<any>) {
  const fired: unknown[] = [];
  for (const event of EVENTS) model.on(event, (...args) => void fired.push([event, ...args]));
  return () => fired.splice(0);
}

const upTo = (count: number) => Array.from({ length: count }, (_, index) => index);
type Worker = { id: number; name: string; at: { site: string }; hours: number };
/**
 * Ana and Joe tie on site and hours, and Ida's 0 hours are falsy. The sorting and filtering cases
 * below depend on this.
 */
const [ana, eva, joe, ida] = [
  { id: 1, name: 'Ana', at: { site: 'north' }, hours: 8 },
  { id: 2, name: 'Eva', at: { site: 'south' }, hours: 6 },
  { id: 3, name: 'Joe', at: { site: 'north' }, hours: 8 },
  { id: 4, name: 'Ida', at: { site: 'south' }, hours: 0 },
] as [Worker, Worker, Worker, Worker];

test('A collection reports added and removed items, and nothing if nothing has changed', () => {
  const list = collection<unknown>('a', 'b', 'a');
  const fired = record(list);
  list.add();
  list.remove('c');
  list.add(['d', 'e']);
  list.remove('a', 'c');
  // `items` returns a copy, so this `pop` leaves the collection as it was.
  list.items().pop();
  expect([...list]).toEqual(['b', ['d', 'e']]);
  list.clear();
  list.clear();
  expect(fired()).toEqual([
    [ADDED, [['d', 'e']]],
    [REMOVED, ['a', 'a']],
    [REMOVED, ['b', ['d', 'e']]],
  ]);
});

test('All wrappers of a collection share its items and events', () => {
  const list = collection(3, 0, 1);
  const stack = withOrdering(withFiltering(list));
  let context: unknown;
  stack.on(ADDED, function (this: unknown) {
    context = this;
  });
  stack.add(2);
  expect(context).toBe(list);
  expect(list.items()).toEqual([3, 0, 1, 2]);
  // Without a predicate the filter drops the falsy 0, and without keys the rest is sorted in
  // ascending order.
  expect([...stack]).toEqual([1, 2, 3]);
});

// The nesting order decides the result. The first two workers with hours are Ana and Eva, while
// filtering the first page of three for 8 hours leaves Ana and Joe. In the case with two keys,
// "desc" applies only to the site, so Ida with 0 hours comes before Eva with 6.
test.each<[string, (list: ModelCollection<any>) => { items(): unknown[] }, unknown[]]>([
  ['ordered by name', (list) => withOrdering(list, ['name']), [ana, eva, ida, joe]],
  [
    'ordered by path, then hours',
    (list) => withOrdering(list, ['at.site', (item) => item.hours], ['desc']),
    [ida, eva, ana, joe],
  ],
  ['filtered by a true member', (list) => withFiltering(list, 'hours'), [ana, eva, joe]],
  ['filtered by a value', (list) => withFiltering(list, ['at.site', 'south']), [eva, ida]],
  ['filtered by a record', (list) => withFiltering(list, { hours: 8, name: 'Joe' }), [joe]],
  ['unique by path', (list) => withUnique(list, 'at.site'), [ana, eva]],
  ['pages of a filter', (list) => withPagination(withFiltering(list, 'hours'), 2), [ana, eva]],
  ['a filter of pages', (list) => withFiltering(withPagination(list, 3), { hours: 8 }), [ana, joe]],
])('A wrapped collection returns the right items: %s', (_, wrap, expected) => {
  expect(wrap(collection(ana, eva, joe, ida)).items()).toEqual(expected);
});

test('Changing the order, filter or grouping of a view updates its items', () => {
  const view = withGrouping(
    withUnique(withFiltering(withOrdering(collection(2, 0, 1, 2), [], ['desc']), () => true)),
  );
  const fired = record(view);
  expect(view.items()).toEqual([2, 1, 0]);
  view.orderBy();
  view.filterBy();
  view.uniqueBy((item) => item % 2);
  // The new order is 0, 1, 2, 2, and the filter then drops 0. The remainders of 1 and 2 differ, so
  // both stay, and the second 2 is a duplicate.
  expect(view.items()).toEqual([1, 2]);
  view.groupBy((item) => item > 1);
  expect(view.groups()).toEqual({ false: [1], true: [2] });
  expect(fired()).toEqual([[ORDER_CHANGED], [FILTER_CHANGED], [UNIQUE_CHANGED], [GROUP_CHANGED]]);
});

test('Moves the active item forward and back, and activates a neighbor if it is removed', () => {
  const list = withActiveItem(withFiltering(collection('a', 'b', 'c'), () => true));
  const fired = record(list);
  const state = () => [list.active(), list.atStart, list.atEnd];
  expect(state()).toEqual(['a', true, false]);
  expect(list.prev()).toBeNull();
  expect(list.prev(true)).toBe('c');
  expect(state()).toEqual(['c', false, true]);
  expect(list.next()).toBeNull();
  // An unknown item has the index -1, which leaves the active item alone and fires nothing.
  expect(list.active('nobody')).toBe('c');

  list.remove('a');
  expect(list.next()).toBe(null);
  expect(list.prev()).toBe('c');
  // Nothing is left at the position of "c", so the position is clamped to the last index and "b"
  // becomes active.
  list.remove('c');
  expect(state()).toEqual(['b', true, true]);
  list.add('d');
  expect(state()).toEqual(['b', true, false]);
  // The filter lies inside `withActiveItem`, so hiding "b" counts as losing the active item.
  list.filterBy((item) => item === 'd');
  expect(state()).toEqual(['d', true, true]);
  expect(fired().filter(([event]: any) => event === ACTIVE_CHANGED)).toEqual([
    [ACTIVE_CHANGED, 'c', 'a'],
    [ACTIVE_CHANGED, 'c', 'c'],
    [ACTIVE_CHANGED, 'b', 'c'],
    [ACTIVE_CHANGED, 'd', 'b'],
  ]);

  list.clear();
  expect(state()).toEqual([null, true, true]);
  // `clear` also removes "b", which the filter was hiding. Emptying the list resets the active
  // item without ACTIVE_CHANGED.
  expect(fired()).toEqual([[REMOVED, ['b', 'd']]]);
});

test('The selection keeps the order of the items, and loses removed items', () => {
  const list = withSelectionState(collection('a', 'b', 'c'));
  const fired = record(list);
  expect(list.selected()).toEqual([]);
  expect(list.selected('c', 'a', 'nobody')).toEqual(['a', 'c']);
  // Selecting the same items again still fires an event.
  expect(list.selected('a', 'c')).toEqual(['a', 'c']);
  expect(list.toggle('a', 'b')).toEqual(['b', 'c']);
  expect(list.toggle('b', 'c')).toEqual([]);
  expect(list.toggle()).toEqual(['a', 'b', 'c']);
  // All three items are selected by now, so the same call deselects them.
  expect(list.toggle()).toEqual([]);
  expect(fired()).toEqual([
    [SELECTION_CHANGED, ['a', 'c'], []],
    [SELECTION_CHANGED, ['a', 'c'], ['a', 'c']],
    [SELECTION_CHANGED, ['b', 'c'], ['c']],
    [SELECTION_CHANGED, [], ['b', 'c']],
    [SELECTION_CHANGED, ['a', 'b', 'c'], []],
    [SELECTION_CHANGED, [], ['a', 'b', 'c']],
  ]);
  list.selected('a', 'b');
  list.remove('a');
  expect(list.selected()).toEqual(['b']);
});

test('The page index stays within the pages, and follows the active item', () => {
  const list = withPagination(withActiveItem(collection(...upTo(120))));
  const fired = record(list);
  expect(list.pageCount).toBe(3);
  // 120 items in pages of 50 make 3 pages, so 9 is clamped to the last index, 2.
  expect(list.pageIndex(9)).toBe(2);
  expect(list.items()).toEqual(upTo(120).slice(100));
  expect(list.nextPage()).toBe(2);
  expect(list.prevPage()).toBe(1);
  expect(list.pageIndex(-1)).toBe(0);
  expect(list.prevPage()).toBe(0);
  // Index 110 lies on page 2, since 110 / 50 rounds down to 2. The pagination hears of it through
  // the shared bus.
  list.active(110);
  expect(list.pageIndex()).toBe(2);
  // Calls that end on the page already shown, such as `nextPage` on the last one, fire nothing.
  expect(fired().filter(([event]: any) => event === PAGE_CHANGED)).toEqual(
    [2, 1, 0, 2].map((page) => [PAGE_CHANGED, page]),
  );

  list.remove(...upTo(120).slice(50));
  expect(list.pageCount).toBe(1);
  expect(list.pageIndex()).toBe(0);
  expect(list.pageSize(20)).toBe(20);
  expect(list.pageCount).toBe(3);
  expect(list.pageIndex(2)).toBe(2);
  // The 50 items fit on one page again, so index 2 is no longer valid and falls back to 0.
  expect(list.pageSize(50)).toBe(50);
  expect(list.pageIndex()).toBe(0);
  list.clear();
  expect(list.pageCount).toBe(0);
  expect(list.nextPage()).toBe(0);
  expect(list.items()).toEqual([]);
});

test('An item with a known id replaces the earlier one, and is reported as an update', () => {
  const list = withIdentityUpdates(collection(ana, eva), 'id');
  const fired = record(list);
  const [newAna, laterAna] = [
    { ...ana, hours: 7 },
    { ...ana, hours: 5 },
  ] as any[];
  list.upsert(newAna, laterAna);
  // Both new items have the id 1, and the first of them wins. It is added at the end instead of
  // taking the old place, so Eva comes first.
  expect(list.items()).toEqual([eva, newAna]);
  // The bus is stopped while the items are swapped, so listeners get one update instead of a
  // removal and an addition.
  expect(fired()).toEqual([[ITEMS_UPDATED, [newAna]]]);

  // Eva's id isn't among the new ones, so she is removed first. Joe is then added before Ana is
  // replaced, which gives the order of both the items and the events.
  list.merge(joe, laterAna);
  expect(list.items()).toEqual([joe, laterAna]);
  expect(fired()).toEqual([
    [REMOVED, [eva]],
    [ADDED, [joe]],
    [ITEMS_UPDATED, [laterAna]],
  ]);
  list.merge();
  expect(list.items()).toEqual([]);
});
