import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import type { TimeAccount } from '@vandrel/time/account';
import type { ChosenGrouping, ScheduleGrouping } from '../plan-records';

type Group = Pick<ScheduleGrouping, 'ID' | 'Name'>;
/** The form in which the browser stores the choice, for each user and company. */
interface GroupingAndDetails {
  ScheduleByType: Group;
  /** Empty if all groups are shown. */
  ScheduleByDetails: readonly Group[];
}

const ownerOf = ({ caid, userGuid }: TimeAccount) => `${caid}.${userGuid}`;
const typeKey = (account: TimeAccount) => `TAA.CapacityScheduleByGroupingSelectionKey.${ownerOf(account)}`;
const allKey = (account: TimeAccount) => `TAA.CapacityScheduleByGroupingAndDetailsSelectionKey.${ownerOf(account)}`;

/** Returns the stored choice without groups that no longer exist. Undefined if there is none. */
export function keptGrouping(account: TimeAccount, groupings: readonly ScheduleGrouping[]): ChosenGrouping | undefined {
  const chosen = inject(LocalStorage).get<Partial<Group>>(typeKey(account));
  const all = inject(LocalStorage).get<Partial<GroupingAndDetails>>(allKey(account));
  const type = groupings.find(({ ID }) => ID === (chosen ?? all?.ScheduleByType)?.ID);
  if (!type) return undefined;
  const kept = all?.ScheduleByType?.ID === type.ID ? (all.ScheduleByDetails ?? []) : [];
  const details = type.Details.filter(({ ID }) => kept.some((one) => one?.ID === ID)).map(({ ID }) => ID);
  return { ID: type.ID, Name: type.Name, groupIds: details };
}

export function keepGrouping(account: TimeAccount, { ID, Name, Details }: ScheduleGrouping): void {
  const type: Group = { ID, Name };
  inject(LocalStorage).set(typeKey(account), type);
  inject(LocalStorage).set(allKey(account), { ScheduleByType: type, ScheduleByDetails: Details } satisfies GroupingAndDetails);
}
