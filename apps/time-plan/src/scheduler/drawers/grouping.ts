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
const typeKey = (account: TimeAccount) =>
  `TAA.CapacityScheduleByGroupingSelectionKey.${ownerOf(account)}`;
const typeAndDetailsKey = (account: TimeAccount) =>
  `TAA.CapacityScheduleByGroupingAndDetailsSelectionKey.${ownerOf(account)}`;

/** Returns the stored choice without groups that no longer exist. Undefined if there is none. */
export function keptGrouping(
  account: TimeAccount,
  groupings: readonly ScheduleGrouping[],
): ChosenGrouping | undefined {
  const storage = inject(LocalStorage);
  const typeAndDetails = storage.get<Partial<GroupingAndDetails>>(typeAndDetailsKey(account));
  const keptType = storage.get<Partial<Group>>(typeKey(account)) ?? typeAndDetails?.ScheduleByType;
  const type = groupings.find(({ ID }) => ID === keptType?.ID);
  if (!type) return undefined;
  const hasDetails = typeAndDetails?.ScheduleByType?.ID === type.ID;
  const keptGroups = (hasDetails && typeAndDetails.ScheduleByDetails) || [];
  const groups = type.Details.filter(({ ID }) => keptGroups.some((kept) => kept?.ID === ID));
  return { ID: type.ID, Name: type.Name, groupIds: groups.map(({ ID }) => ID) };
}

export function keepGrouping(account: TimeAccount, { ID, Name, Details }: ScheduleGrouping): void {
  const type: Group = { ID, Name };
  inject(LocalStorage).set(typeKey(account), type);
  inject(LocalStorage).set(typeAndDetailsKey(account), {
    ScheduleByType: type,
    ScheduleByDetails: Details,
  } satisfies GroupingAndDetails);
}
