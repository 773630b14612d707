import type { ReminderUser, ReminderUsers } from '@vandrel/time/letters';
import type { UserId } from '@vandrel/time/records';
import { uniq, uniqBy } from 'es-toolkit';

/** The two kinds of reminders: punches to correct, and time cards to approve. */
export const reminderKinds = ['PunchesNeedFix', 'EntriesNeedApproval'] as const;
export type ReminderKind = (typeof reminderKinds)[number];

interface RecipientFacts {
  users: ReminderUsers;
  /** True if the user may change time cards. Only then can they remind managers. */
  canChangeCards: boolean;
}

/**
 * Returns who can get this kind of reminder. Employees can get one only if they can solve the
 * problem themselves. Managers may also be in the list because of their own time card.
 */
export function recipientsFor(
  kind: ReminderKind,
  { users, canChangeCards }: RecipientFacts,
): readonly ReminderUser[] {
  const employeesCanSolveIt = kind === 'EntriesNeedApproval' || users.TimeSheetSubmitEnabled;
  const recipients = (users[kind] ?? []).filter(({ Type }) => {
    if (Type === 'PRIMARY_MANAGER') return canChangeCards;
    if (Type === 'EMPLOYEE') return employeesCanSolveIt;
    return true;
  });
  return uniqBy(recipients, ({ UserID }) => UserID);
}

export type SelectedRecipients = Readonly<Record<ReminderKind, readonly UserId[]>>;

/** The recipients that the service proposes. They are selected when the drawer opens. */
export const proposedRecipients = (facts: RecipientFacts): SelectedRecipients => {
  const ids = (kind: ReminderKind) =>
    recipientsFor(kind, facts)
      .filter(({ Selected }) => Selected)
      .map(({ UserID }) => UserID);
  return { PunchesNeedFix: ids('PunchesNeedFix'), EntriesNeedApproval: ids('EntriesNeedApproval') };
};
/** The selected recipients of both kinds of reminders, each once. */
export const selectedUserIds = (selected: SelectedRecipients): readonly UserId[] =>
  uniq(reminderKinds.flatMap((kind) => selected[kind]));
export const withoutReminded = (
  selected: SelectedRecipients,
  reminded: readonly UserId[],
): SelectedRecipients => {
  const notReminded = (kind: ReminderKind) => selected[kind].filter((id) => !reminded.includes(id));
  return {
    PunchesNeedFix: notReminded('PunchesNeedFix'),
    EntriesNeedApproval: notReminded('EntriesNeedApproval'),
  };
};
