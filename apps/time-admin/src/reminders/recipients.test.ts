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
const employee = 1;
const manager = 2;
const both = [user(employee, 'EMPLOYEE'), user(manager, 'PRIMARY_MANAGER')];

test.each<[kind: ReminderKind, fillIn: boolean, canChangeCards: boolean, recipients: number[]]>([
  ['PunchesNeedFix', true, true, [employee, manager]],
  ['PunchesNeedFix', false, true, [manager]],
  ['PunchesNeedFix', false, false, []],
  ['EntriesNeedApproval', false, true, [employee, manager]],
  ['EntriesNeedApproval', false, false, [employee]],
])(
  'Recipients of %s if employees fill in timesheets: %s, and the user can change time cards: %s',
  (kind, TimeSheetSubmitEnabled, canChangeCards, recipients) => {
    const users = { TimeSheetSubmitEnabled, PunchesNeedFix: both, EntriesNeedApproval: both };
    const found = recipientsFor(kind, { users, canChangeCards });
    expect(found.map(({ UserID }) => UserID)).toEqual(recipients);
  },
);

test('A user of an unknown type is still listed as a reminder recipient', () => {
  const users = {
    TimeSheetSubmitEnabled: false,
    PunchesNeedFix: [user(3, 'SUPERVISOR' as ReminderUser['Type'])],
  };
  expect(recipientsFor('PunchesNeedFix', { users, canChangeCards: false })).toHaveLength(1);
});
