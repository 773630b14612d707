import { lastOrganizationLevel } from '@vandrel/time/codes';
import { sortBy } from 'es-toolkit';

interface Booked {
  LaborLevels?: readonly { LLDetailID?: number; OrdinalPosition?: number; IsUnassigned: boolean; DetailName?: string }[] | null;
}

/** The deepest unit, and what else it is booked on: "Main Street · Wedding cakes". `namesakes`: what units are called that share their name. */
export function placeName({ LaborLevels }: Booked, namesakes?: ReadonlyMap<number, string>): string {
  const known = sortBy(
    (LaborLevels ?? []).filter((one) => !one.IsUnassigned && one.DetailName),
    ['OrdinalPosition'],
  );
  const unit = known.findLast(({ OrdinalPosition = 0 }) => OrdinalPosition <= lastOrganizationLevel);
  const others = known.filter(({ OrdinalPosition = 0 }) => OrdinalPosition > lastOrganizationLevel);
  const unitName = namesakes?.get(unit?.LLDetailID ?? 0) ?? unit?.DetailName;
  return [unitName, ...others.map(({ DetailName }) => DetailName)].filter(Boolean).join(' · ');
}
