import { expect, test } from 'vitest';
import { matchingChoiceId } from './days-chosen';

const choiceWith = (id: string) => [{ id, name: '' }];
/** Returns a local time, such as "2026-03-08 23:59". */
const at = (localTime: string) => new Date(localTime.replace(' ', 'T')).toISOString();

test.each([
  {
    title: 'the first moment of the first day',
    days: '2026-03-07/2026-03-08',
    applyDate: at('2026-03-07 00:00'),
    isWithin: true,
  },
  {
    title: 'the last minute of the last day',
    days: '2026-03-07/2026-03-08',
    applyDate: at('2026-03-08 23:59'),
    isWithin: true,
  },
  {
    title: 'a minute after it',
    days: '2026-03-07/2026-03-08',
    applyDate: at('2026-03-09 00:00'),
    isWithin: false,
  },
  {
    title: 'the evening before the first day',
    days: '2026-03-07/2026-03-08',
    applyDate: at('2026-03-06 23:59'),
    isWithin: false,
  },
  {
    title: 'a day without a time',
    days: '2026-03-07/2026-03-07',
    applyDate: '2026-03-07',
    isWithin: true,
  },
  { title: 'no last day', days: '2026-03-07/', applyDate: '2030-01-01', isWithin: true },
  { title: 'no first day', days: '/2026-03-07', applyDate: '2020-01-01', isWithin: true },
  { title: 'an unknown date', days: '/2026-03-07', isWithin: false },
])(
  'Matches the date of an application to the chosen days: $title',
  ({ days, applyDate, isWithin }) => {
    expect(matchingChoiceId(choiceWith(days), applyDate)).toBe(isWithin ? days : undefined);
  },
);
