import { expect, test, vi } from 'vitest';
import { searchPauseMs } from './list-use';
import { SelectorUsageTracker, type SelectorUse, type TrackedSelectorEvent } from './selector-use';

test('Typing a word counts as one search, also if the user makes a choice before the pause', () => {
  vi.useFakeTimers();
  const options = [
    { id: '1', displayName: 'Bakery', children: [{ id: '2', displayName: 'Ovens' }] },
    { id: '3', displayName: 'Café' },
  ];
  const reports: [TrackedSelectorEvent, Partial<SelectorUse>][] = [];
  const tracker = new SelectorUsageTracker(
    (event, { resultsCount, totalCount, selectionCount, hasPreviousSearchVal }) =>
      reports.push([event, { resultsCount, totalCount, selectionCount, hasPreviousSearchVal }]),
  );
  tracker.trackOpening();
  for (const text of ['o', 'ov', 'ove']) tracker.trackText(text, options);
  vi.advanceTimersByTime(searchPauseMs);
  tracker.trackText('cafe', options);
  tracker.trackEvent('APPLY', options, 1);
  vi.advanceTimersByTime(searchPauseMs);
  expect(reports).toEqual([
    ['SEARCH', { resultsCount: 1, totalCount: 3, selectionCount: 0, hasPreviousSearchVal: false }],
    ['SEARCH', { resultsCount: 1, totalCount: 3, selectionCount: 0, hasPreviousSearchVal: true }],
    ['APPLY', { resultsCount: 1, totalCount: 3, selectionCount: 1, hasPreviousSearchVal: true }],
  ]);
});
