import { expect, test } from 'vitest';
import { matchingChoiceId } from './days-chosen';

const choiceWith = (id: string) => [{ id, name: '' }];
/** Returns a local time, such as "2026-03-08 23:59". */
const at = (localTime: string) => new Date(localTime.replace(' ', 'T')).toISOString();

test.each([
  ['the first moment of the first day', '2026-03-07/2026-03-08', at('2026-03-07 00:00'), true],
  ['the last minute of the last day', '2026-03-07/2026-03-08', at('2026-03-08 23:59'), true],
  ['a minute after it', '2026-03-07/2026-03-08', at('2026-03-09 00:00'), false],
  ['the evening before the first day', '2026-03-07/2026-03-08', at('2026-03-06 23:59'), false],
  ['a day without a time', '2026-03-07/2026-03-07', '2026-03-07', true],
  ['no last day', '2026-03-07/', '2030-01-01', true],
  ['no first day', '/2026-03-07', '2020-01-01', true],
  ['an unknown date', '/2026-03-07', undefined, false],
])('Matches the date of an application to the chosen days: %s', (_, days, applyDate, isWithin) => {
  expect(matchingChoiceId(choiceWith(days), applyDate)).toBe(isWithin ? days : undefined);
});
