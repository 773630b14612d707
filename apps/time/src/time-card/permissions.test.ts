import type { TimeCardShift } from '@vandrel/time/time-cards';
import { expect, test } from 'vitest';
import { permissionsFor } from './permissions';

const locks = {
  TimeCardLockedThru: '2026-03-01T23:59:59',
  TimeCardClosedThru: '2026-02-15T23:59:59',
};
const approvals = { TimeCardApprovalsEnabled: true };

interface Case {
  what: string;
  day?: { day?: string; state?: string };
  /** When the last shift ended. Empty if the employee is still at work. */
  end?: string;
  user?: object;
  preference?: object;
  can: 'approve' | 'add punches' | 'do nothing';
}

test.each<Case>([
  { what: 'an open day', can: 'approve' },
  { what: 'an approved day', day: { state: 'approved' }, can: 'approve' },
  { what: 'a day with a missing punch', day: { state: 'error' }, can: 'add punches' },
  { what: 'a day on which they are still at work', end: '', can: 'do nothing' },
  {
    what: 'a day on which they are still at work, if only attendance is tracked',
    end: '',
    user: { TrackAttendanceOnlyEnabled: true },
    can: 'approve',
  },
  { what: 'the last locked day', day: { day: '2026-03-01' }, can: 'do nothing' },
  {
    what: 'the last locked day, with a missing punch',
    day: { day: '2026-03-01', state: 'error' },
    can: 'do nothing',
  },
  { what: 'the day after the last locked one', day: { day: '2026-03-02' }, can: 'approve' },
  {
    what: 'a closed day after the last locked one',
    day: { day: '2026-03-02' },
    user: { TimeCardClosedThru: '2026-03-02T23:59:59' },
    can: 'do nothing',
  },
  {
    what: 'a day in a company without approvals',
    preference: { TimeCardApprovalsEnabled: false },
    can: 'do nothing',
  },
  {
    what: 'an old day, if nothing was ever locked',
    day: { day: '2020-01-01' },
    user: { TimeCardLockedThru: undefined, TimeCardClosedThru: undefined },
    can: 'approve',
  },
])(
  'On a time card, an employee can $can for $what',
  ({ day, end = '2026-03-05T12:30:00', user, preference, can }) => {
    const shifts = [{ RoundedDateTimeOut: end, MissingPunchTypeOut: 0 } as TimeCardShift];
    const card = {
      user: { UserID: 1, ...locks, ...user },
      preference: { PreferenceID: 1, ...approvals, ...preference },
    };
    const permissions = permissionsFor(
      { day: '2026-03-05', state: 'unapproved', shifts, ...day } as never,
      card,
    );
    expect(permissions.canApprove).toBe(can === 'approve');
    expect(permissions.canAddMissingPunches).toBe(can === 'add punches');
  },
);
