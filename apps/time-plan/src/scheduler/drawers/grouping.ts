import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import type { TimeAccount } from '@vandrel/time/account';
import type { ChosenGrouping, ScheduleGrouping } from '../plan-records';

type Group = Pick<ScheduleGrouping, 'ID' | 'Name'>;
/** As the browser keeps it for each user and company. */
interface GroupingAndDetails {
  ScheduleByType: Group;
  /** None for all of them. */
  ScheduleByDetails: readonly Group[];
}

const ownerOf = ({ caid, userGuid }: TimeAccount) => `${caid}.${userGuid}`;
const typeKey = (account: TimeAccount) => `TAA.CapacityScheduleByGroupingSelectionKey.${ownerOf(account)}`;
const allKey = (account: TimeAccount) => `TAA.CapacityScheduleByGroupingAndDetailsSelectionKey.${ownerOf(account)}`;

/** None where nothing was chosen yet. Groups that are gone are no longer asked for. */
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
