import { expect, test } from 'vitest';
import { relativeTimeText } from './relative-time-text';

test.each([
  ['2026-03-31T12:00:10', 'now'],
  ['2026-03-31T11:59:30', '30 seconds ago'],
  ['2026-03-31T10:20:00', '1 hour ago'],
  ['2026-03-05T12:00:00', '3 weeks ago'],
  ['2026-02-15T12:00:00', 'last month'],
  ['2024-04-30T12:00:00', 'last year'],
])('A message received at %s is shown as "%s"', (moment, expected) => {
  expect(relativeTimeText('en', Date.parse(moment), Date.parse('2026-03-31T12:00:00'))).toBe(
    expected,
  );
});
