import { expect, test } from 'vitest';
import { matchingChoiceId } from './days-chosen';

const between = (id: string) => [{ id, name: '' }];
const at = (...clock: [number, number, number, number?, number?]) =>
  new Date(...clock).toISOString();

test.each([
  ['the first moment of the first day', '2026-03-07/2026-03-08', at(2026, 2, 7), true],
  ['the last minute of the last day', '2026-03-07/2026-03-08', at(2026, 2, 8, 23, 59), true],
  ['a minute after it', '2026-03-07/2026-03-08', at(2026, 2, 9), false],
  ['the evening before the first day', '2026-03-07/2026-03-08', at(2026, 2, 6, 23, 59), false],
  ['a day without a time', '2026-03-07/2026-03-07', '2026-03-07', true],
  ['no last day', '2026-03-07/', '2030-01-01', true],
  ['no first day', '/2026-03-07', '2020-01-01', true],
  ['nobody knows when', '/2026-03-07', undefined, false],
])('Matches the date of an application to the chosen days: %s', (_, days, applyDate, isWithin) => {
  expect(matchingChoiceId(between(days), applyDate)).toBe(isWithin ? days : undefined);
});
