import { logAndSwallow } from '@vandrel/framework/errors';
import type { TimeAccount } from '@vandrel/time/account';
import { lastOrganizationLevel } from '@vandrel/time/codes';
import { sortBy } from 'es-toolkit';

interface BookedTime {
  LaborLevels?:
    | readonly {
        LLDetailID?: number;
        OrdinalPosition?: number;
        IsUnassigned: boolean;
        DetailName?: string;
      }[]
    | null;
}

/**
 * Returns the organization level that the user has chosen to see. Undefined if they see the unit
 * itself.
 */
export async function chosenLevel(account: TimeAccount): Promise<number | undefined> {
  const { DisplayedOrgUnit } = await account.preference();
  if (!DisplayedOrgUnit) return undefined;
  const units = await account
    .rows('ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL', {})
    .catch(logAndSwallow('The levels of the organization are not known.'));
  return units?.find(({ LaborLevelID }) => LaborLevelID === DisplayedOrgUnit)?.OrdinalPosition;
}

/** Some services send only the ids of units, so this adds the names. */
export async function nameUnits(
  account: TimeAccount,
  booked: readonly BookedTime[],
): Promise<void> {
  const units = booked.flatMap(({ LaborLevels }) => LaborLevels ?? []);
  const nameless = units.filter((one) => !one.IsUnassigned && !one.DetailName);
  if (nameless.length === 0) return;
  const names = await account
    .unitNames()
    .catch(logAndSwallow('The names of the departments are not known.'));
  for (const one of nameless) one.DetailName = names?.get(one.LLDetailID ?? 0);
}

interface PlaceNameOptions {
  /** The lowest organization level to show. */
  level?: number;
  /** Longer names for units that share a name, by the id of the unit. */
  distinctUnitNames?: ReadonlyMap<number, string>;
}

/**
 * Returns the lowest unit and the other work details, such as "Main Street · Wedding cakes".
 */
export function placeName(
  { LaborLevels }: BookedTime,
  { level = lastOrganizationLevel, distinctUnitNames }: PlaceNameOptions = {},
): string {
  const namedLevels = sortBy(
    (LaborLevels ?? []).filter((one) => !one.IsUnassigned && one.DetailName),
    ['OrdinalPosition'],
  );
  const unit = namedLevels.findLast(
    ({ OrdinalPosition = 0 }) => OrdinalPosition <= Math.min(level, lastOrganizationLevel),
  );
  const otherLevels = namedLevels.filter(
    ({ OrdinalPosition = 0 }) => OrdinalPosition > lastOrganizationLevel,
  );
  const unitName = distinctUnitNames?.get(unit?.LLDetailID ?? 0) ?? unit?.DetailName;
  return [unitName, ...otherLevels.map(({ DetailName }) => DetailName)].filter(Boolean).join(' · ');
}
