import type { ReminderUser, ReminderUsers } from '@vandrel/time/letters';
import type { UserId } from '@vandrel/time/records';
import { uniq, uniqBy } from 'es-toolkit';

/** What somebody is reminded of. */
export const reminderKinds = ['PunchesNeedFix', 'EntriesNeedApproval'] as const;
export type ReminderKind = (typeof reminderKinds)[number];

interface RecipientFacts {
  users: ReminderUsers;
  /** Whoever may change time cards can have their managers do it. */
  canChangeCards: boolean;
}

/**
 * Who is shown for a kind, and nobody else is reminded: employees only of what they can put right themselves. A manager may have open work
 * of their own.
 */
export const recipientsFor = (kind: ReminderKind, { users, canChangeCards }: RecipientFacts): readonly ReminderUser[] =>
  uniqBy(
    (users[kind] ?? []).filter(({ Type }) => {
      if (Type === 'PRIMARY_MANAGER') return canChangeCards;
      return Type !== 'EMPLOYEE' || kind === 'EntriesNeedApproval' || users.TimeSheetSubmitEnabled;
    }),
    ({ UserID }) => UserID,
  );

/** By kind: whoever is to be reminded of it. */
export type Ticked = Readonly<Record<ReminderKind, readonly UserId[]>>;

export const tickedAtFirst = (listed: RecipientFacts): Ticked => {
  const ids = (kind: ReminderKind) => recipientsFor(kind, listed).flatMap(({ UserID, Selected }) => (Selected ? [UserID] : []));
  return { PunchesNeedFix: ids('PunchesNeedFix'), EntriesNeedApproval: ids('EntriesNeedApproval') };
};
export const everybodyIn = (ticked: Ticked): readonly UserId[] => uniq(reminderKinds.flatMap((kind) => ticked[kind]));
export const withoutReminded = (ticked: Ticked, reminded: ReadonlySet<UserId>): Ticked => {
  const left = (kind: ReminderKind) => ticked[kind].filter((id) => !reminded.has(id));
  return { PunchesNeedFix: left('PunchesNeedFix'), EntriesNeedApproval: left('EntriesNeedApproval') };
};
