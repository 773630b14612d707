import type { ReminderUser } from '@vandrel/time/letters';
import { expect, test } from 'vitest';
import { type ReminderKind, recipientsFor } from './recipients';

const user = (UserID: number, Type: ReminderUser['Type']): ReminderUser => ({
  UserID,
  Type,
  FirstName: 'Ana',
  LastName: 'Ruiz',
  EmpIdentifier: '1',
  Selected: true,
});
const both = [user(1, 'EMPLOYEE'), user(2, 'PRIMARY_MANAGER')];

test.each<[kind: ReminderKind, fillIn: boolean, canChangeCards: boolean, listed: number[]]>([
  ['PunchesNeedFix', true, true, [1, 2]],
  ['PunchesNeedFix', false, true, [2]],
  ['PunchesNeedFix', false, false, []],
  ['EntriesNeedApproval', false, true, [1, 2]],
  ['EntriesNeedApproval', false, false, [1]],
])(
  'Recipients of %s if employees fill in timesheets: %s, and the manager can change time cards: %s',
  (kind, TimeSheetSubmitEnabled, canChangeCards, listed) => {
    const users = { TimeSheetSubmitEnabled, PunchesNeedFix: both, EntriesNeedApproval: both };
    expect(recipientsFor(kind, { users, canChangeCards }).map(({ UserID }) => UserID)).toEqual(
      listed,
    );
  },
);

test('A user of an unknown type is still listed as a reminder recipient', () => {
  const users = {
    TimeSheetSubmitEnabled: false,
    PunchesNeedFix: [user(3, 'SUPERVISOR' as ReminderUser['Type'])],
  };
  expect(recipientsFor('PunchesNeedFix', { users, canChangeCards: false })).toHaveLength(1);
});
