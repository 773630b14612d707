import type { TimesheetDetail } from '@vandrel/time/timesheets';
import { expect, test } from 'vitest';
import { haveArrived } from './arrival';

const entry = (day: string, hours: number, TimeSlicePostID = -1, IsDeleted = false) =>
  ({
    TimeSlicePostID,
    ApplyToDate: `2026-03-${day}T00:00:00`,
    PayTypeID: 1,
    TimeDurationSeconds: hours * 3600,
    EmpNoteIn: '',
    IsDeleted,
  }) as TimesheetDetail;
const stored = [entry('09', 4, 1)];
const replaced = [entry('09', 4, 1, true), entry('09', 4)];

test.each<[what: string, details: TimesheetDetail[], now: TimesheetDetail[], isThere: boolean]>([
  ['nothing has come', [entry('09', 4)], stored, false],
  [
    'all has come',
    [entry('09', 4), entry('09', 4)],
    [...stored, entry('09', 4, 2), entry('09', 4, 3)],
    true,
  ],
  ['somebody else has entered something', [entry('10', 8)], [...stored, entry('11', 8, 2)], false],
  ['only what is stored was changed', [entry('09', 5, 1)], [entry('09', 5, 1)], false],
  ['an equal entry has taken the place of another', replaced, [entry('09', 4, 2)], true],
  ['it has not', replaced, stored, false],
  [
    'an entry has become like the new one',
    [entry('09', 8, 1), entry('09', 4)],
    [entry('09', 8, 1), entry('09', 4, 2)],
    true,
  ],
  ['an entry has gone', [entry('09', 4, 1, true)], [], true],
])('%s', (_what, details, now, isThere) => {
  expect(haveArrived(details, stored, now)).toBe(isThere);
});
