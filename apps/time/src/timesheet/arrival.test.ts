import type { TimesheetDetail } from '@vandrel/time/timesheets';
import { expect, test } from 'vitest';
import { haveArrived } from './arrival';

/** Without an id, the entry is a new one. */
const entry = (day: string, hours: number, { id = -1, isDeleted = false } = {}) =>
  ({
    TimeSlicePostID: id,
    ApplyToDate: `2026-03-${day}T00:00:00`,
    PayTypeID: 1,
    TimeDurationSeconds: hours * 3600,
    EmpNoteIn: '',
    IsDeleted: isDeleted,
  }) as TimesheetDetail;
const storedEntries = [entry('09', 4, { id: 1 })];
const replacement = [entry('09', 4, { id: 1, isDeleted: true }), entry('09', 4)];

interface Case {
  what: string;
  sent: TimesheetDetail[];
  storedNow: TimesheetDetail[];
  hasArrived: boolean;
}
test.each<Case>([
  {
    what: 'if nothing is new',
    sent: [entry('09', 4)],
    storedNow: storedEntries,
    hasArrived: false,
  },
  {
    what: 'if all entries are stored',
    sent: [entry('09', 4), entry('09', 4)],
    storedNow: [...storedEntries, entry('09', 4, { id: 2 }), entry('09', 4, { id: 3 })],
    hasArrived: true,
  },
  {
    what: 'if only a colleague’s entry is new',
    sent: [entry('10', 8)],
    storedNow: [...storedEntries, entry('11', 8, { id: 2 })],
    hasArrived: false,
  },
  {
    what: 'if it only changed an entry',
    sent: [entry('09', 5, { id: 1 })],
    storedNow: [entry('09', 5, { id: 1 })],
    hasArrived: false,
  },
  {
    what: 'if an identical entry has replaced the old one',
    sent: replacement,
    storedNow: [entry('09', 4, { id: 2 })],
    hasArrived: true,
  },
  {
    what: 'if an identical entry has not replaced the old one',
    sent: replacement,
    storedNow: storedEntries,
    hasArrived: false,
  },
  {
    what: 'if a changed entry was identical to the new one before',
    sent: [entry('09', 8, { id: 1 }), entry('09', 4)],
    storedNow: [entry('09', 8, { id: 1 }), entry('09', 4, { id: 2 })],
    hasArrived: true,
  },
  {
    what: 'if a deleted entry is gone',
    sent: [entry('09', 4, { id: 1, isDeleted: true })],
    storedNow: [],
    hasArrived: true,
  },
])(
  'A timesheet with a lost response counts as saved ($hasArrived) $what',
  ({ sent, storedNow, hasArrived }) => {
    expect(haveArrived(sent, storedEntries, storedNow)).toBe(hasArrived);
  },
);
