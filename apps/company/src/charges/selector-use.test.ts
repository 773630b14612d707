import { expect, test, vi } from 'vitest';
import { pause } from './list-use';
import { type SelectorDeed, type SelectorUse, SelectorWatch } from './selector-use';

test('a word is one search, however many letters it has; whoever chooses before the pause has searched, too', () => {
  vi.useFakeTimers();
  const options = [
    { id: '1', displayName: 'Bakery', children: [{ id: '2', displayName: 'Ovens' }] },
    { id: '3', displayName: 'Café' },
  ];
  const told: [SelectorDeed, Partial<SelectorUse>][] = [];
  const watch = new SelectorWatch((deed, { resultsCount, totalCount, selectionCount, hasPreviousSearchVal }) =>
    told.push([deed, { resultsCount, totalCount, selectionCount, hasPreviousSearchVal }]),
  );
  watch.open();
  for (const text of ['o', 'ov', 'ove']) watch.write(text, options);
  vi.advanceTimersByTime(pause);
  watch.write('cafe', options);
  watch.tell('APPLY', options, 1);
  vi.advanceTimersByTime(pause);
  expect(told).toEqual([
    ['SEARCH', { resultsCount: 1, totalCount: 3, selectionCount: 0, hasPreviousSearchVal: false }],
    ['SEARCH', { resultsCount: 1, totalCount: 3, selectionCount: 0, hasPreviousSearchVal: true }],
    ['APPLY', { resultsCount: 1, totalCount: 3, selectionCount: 1, hasPreviousSearchVal: true }],
  ]);
});
