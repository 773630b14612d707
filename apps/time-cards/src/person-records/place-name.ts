import { logAndSwallow } from '@vandrel/framework/errors';
import type { TimeAccount } from '@vandrel/time/account';
import { lastOrganizationLevel } from '@vandrel/time/codes';
import { sortBy } from 'es-toolkit';

interface Booked {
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
export async function nameUnits(account: TimeAccount, booked: readonly Booked[]): Promise<void> {
  const nameless = booked
    .flatMap(({ LaborLevels }) => LaborLevels ?? [])
    .filter((one) => !one.IsUnassigned && !one.DetailName);
  if (nameless.length === 0) return;
  const names = await account
    .unitNames()
    .catch(logAndSwallow('What the departments are called is not known.'));
  for (const one of nameless) one.DetailName = names?.get(one.LLDetailID ?? 0);
}

/**
 * Returns the lowest unit down to `level` and the other work details, such as "Main Street ·
 * Wedding cakes". `namesakes` has longer names for units that share a name.
 */
export function placeName(
  { LaborLevels }: Booked,
  level = lastOrganizationLevel,
  namesakes?: ReadonlyMap<number, string>,
): string {
  const known = sortBy(
    (LaborLevels ?? []).filter((one) => !one.IsUnassigned && one.DetailName),
    ['OrdinalPosition'],
  );
  const unit = known.findLast(
    ({ OrdinalPosition = 0 }) => OrdinalPosition <= Math.min(level, lastOrganizationLevel),
  );
  const others = known.filter(({ OrdinalPosition = 0 }) => OrdinalPosition > lastOrganizationLevel);
  const unitName = namesakes?.get(unit?.LLDetailID ?? 0) ?? unit?.DetailName;
  return [unitName, ...others.map(({ DetailName }) => DetailName)].filter(Boolean).join(' · ');
}
