import type { TimesheetDetail } from '@vandrel/time/timesheets';
import { expect, test } from 'vitest';
import { haveArrived } from './arrival';

const entry = (day: string, hours: number, TimeSlicePostID = -1) =>
  ({
    TimeSlicePostID,
    ApplyToDate: `2026-03-${day}T00:00:00`,
    PayTypeID: 1,
    TimeDurationSeconds: hours * 3600,
    EmpNoteIn: '',
  }) as TimesheetDetail;
const stored = [entry('09', 4, 1)];

test.each<[what: string, details: TimesheetDetail[], now: TimesheetDetail[], isThere: boolean]>([
  ['nothing has come', [entry('09', 4)], stored, false],
  ['all has come', [entry('09', 4), entry('09', 4)], [...stored, entry('09', 4, 2), entry('09', 4, 3)], true],
  ['somebody else has entered something', [entry('10', 8)], [...stored, entry('11', 8, 2)], false],
  ['only what is stored was changed', [entry('09', 5, 1)], [entry('09', 5, 1)], false],
])('%s', (_what, details, now, isThere) => {
  expect(haveArrived(details, stored, now)).toBe(isThere);
});
