import { expect, test, vi } from 'vitest';
import { searchPauseMs } from './list-use';
import { SelectorUsageTracker, type SelectorUse, type TrackedSelectorEvent } from './selector-use';

test('Typing a word counts as one search, also if the user makes a choice before the pause', () => {
  vi.useFakeTimers();
  const options = [
    { id: '1', displayName: 'Bakery', children: [{ id: '2', displayName: 'Ovens' }] },
    { id: '3', displayName: 'Café' },
  ];
  const told: [TrackedSelectorEvent, Partial<SelectorUse>][] = [];
  const watch = new SelectorUsageTracker(
    (deed, { resultsCount, totalCount, selectionCount, hasPreviousSearchVal }) =>
      told.push([deed, { resultsCount, totalCount, selectionCount, hasPreviousSearchVal }]),
  );
  watch.trackOpening();
  for (const text of ['o', 'ov', 'ove']) watch.trackText(text, options);
  vi.advanceTimersByTime(searchPauseMs);
  watch.trackText('cafe', options);
  watch.trackEvent('APPLY', options, 1);
  vi.advanceTimersByTime(searchPauseMs);
  expect(told).toEqual([
    ['SEARCH', { resultsCount: 1, totalCount: 3, selectionCount: 0, hasPreviousSearchVal: false }],
    ['SEARCH', { resultsCount: 1, totalCount: 3, selectionCount: 0, hasPreviousSearchVal: true }],
    ['APPLY', { resultsCount: 1, totalCount: 3, selectionCount: 1, hasPreviousSearchVal: true }],
  ]);
});
