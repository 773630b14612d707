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
export const recipientsFor = (
  kind: ReminderKind,
  { users, canChangeCards }: RecipientFacts,
): readonly ReminderUser[] =>
  uniqBy(
    (users[kind] ?? []).filter(({ Type }) => {
      if (Type === 'PRIMARY_MANAGER') return canChangeCards;
      return Type !== 'EMPLOYEE' || kind === 'EntriesNeedApproval' || users.TimeSheetSubmitEnabled;
    }),
    ({ UserID }) => UserID,
  );

/** The selected recipients for each kind of reminder. */
export type Ticked = Readonly<Record<ReminderKind, readonly UserId[]>>;

export const tickedAtFirst = (listed: RecipientFacts): Ticked => {
  const ids = (kind: ReminderKind) =>
    recipientsFor(kind, listed).flatMap(({ UserID, Selected }) => (Selected ? [UserID] : []));
  return { PunchesNeedFix: ids('PunchesNeedFix'), EntriesNeedApproval: ids('EntriesNeedApproval') };
};
export const everybodyIn = (ticked: Ticked): readonly UserId[] =>
  uniq(reminderKinds.flatMap((kind) => ticked[kind]));
export const withoutReminded = (ticked: Ticked, reminded: ReadonlySet<UserId>): Ticked => {
  const left = (kind: ReminderKind) => ticked[kind].filter((id) => !reminded.has(id));
  return {
    PunchesNeedFix: left('PunchesNeedFix'),
    EntriesNeedApproval: left('EntriesNeedApproval'),
  };
};
