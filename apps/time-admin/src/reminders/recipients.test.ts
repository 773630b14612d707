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

test.each<{
  kind: ReminderKind;
  usesTimesheets: boolean;
  canChangeCards: boolean;
  recipients: number[];
}>([
  {
    kind: 'PunchesNeedFix',
    usesTimesheets: true,
    canChangeCards: true,
    recipients: [employee, manager],
  },
  { kind: 'PunchesNeedFix', usesTimesheets: false, canChangeCards: true, recipients: [manager] },
  { kind: 'PunchesNeedFix', usesTimesheets: false, canChangeCards: false, recipients: [] },
  {
    kind: 'EntriesNeedApproval',
    usesTimesheets: false,
    canChangeCards: true,
    recipients: [employee, manager],
  },
  {
    kind: 'EntriesNeedApproval',
    usesTimesheets: false,
    canChangeCards: false,
    recipients: [employee],
  },
])(
  'Recipients of $kind if employees fill in timesheets: $usesTimesheets, and the user can change time cards: $canChangeCards',
  ({ kind, usesTimesheets, canChangeCards, recipients }) => {
    const users = {
      TimeSheetSubmitEnabled: usesTimesheets,
      PunchesNeedFix: both,
      EntriesNeedApproval: both,
    };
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
