import type { TimeCardShift } from '@vandrel/time/time-cards';
import { expect, test } from 'vitest';
import { permissionsFor } from './permissions';

const out = '2026-03-05T12:30:00';
const locks = {
  TimeCardLockedThru: '2026-03-01T23:59:59',
  TimeCardClosedThru: '2026-02-15T23:59:59',
};
const approvals = { TimeCardApprovalsEnabled: true };

test.each<
  [
    what: string,
    day: { day?: string; state?: string; out?: string },
    user: object,
    preference: object,
    approve: boolean,
    mend: boolean,
  ]
>([
  ['an open day', {}, {}, {}, true, false],
  ['one that is approved already', { state: 'approved' }, {}, {}, true, false],
  ['one that lacks a punch', { state: 'error' }, {}, {}, false, true],
  ['one that still runs', { out: '' }, {}, {}, false, false],
  [
    'one that still runs, where only the presence counts',
    { out: '' },
    { TrackAttendanceOnlyEnabled: true },
    {},
    true,
    false,
  ],
  ['the last locked day', { day: '2026-03-01' }, {}, {}, false, false],
  [
    'the last locked day, which lacks a punch',
    { day: '2026-03-01', state: 'error' },
    {},
    {},
    false,
    false,
  ],
  ['the day after it', { day: '2026-03-02' }, {}, {}, true, false],
  [
    'a closed day beyond the locked ones',
    { day: '2026-03-02' },
    { TimeCardClosedThru: '2026-03-02T23:59:59' },
    {},
    false,
    false,
  ],
  ['a company without approvals', {}, {}, { TimeCardApprovalsEnabled: false }, false, false],
  [
    'where nothing was ever locked',
    { day: '2020-01-01' },
    { TimeCardLockedThru: undefined, TimeCardClosedThru: undefined },
    {},
    true,
    false,
  ],
])(
  'Decides whether an employee can approve a day or add missing punches: %s',
  (_what, { out: end = out, ...day }, user, preference, approve, mend) => {
    const shifts = [{ RoundedDateTimeOut: end, MissingPunchTypeOut: 0 } as TimeCardShift];
    const shown = {
      user: { UserID: 1, ...locks, ...user },
      preference: { PreferenceID: 1, ...approvals, ...preference },
    };
    const found = permissionsFor(
      { day: '2026-03-05', state: 'unapproved', shifts, ...day } as never,
      shown,
    );
    expect(found.canApprove).toEqual(approve);
    expect(found.canAddMissingPunches).toEqual(mend);
  },
);
