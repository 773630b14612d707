import { lastOrganizationLevel } from '@vandrel/time/codes';
import { sortBy } from 'es-toolkit';

interface Booked {
  LaborLevels?: readonly { OrdinalPosition?: number; IsUnassigned: boolean; DetailName?: string }[] | null;
}

/** The deepest unit, and what else it is booked on: "Main Street · Wedding cakes". */
export function placeName({ LaborLevels }: Booked): string {
  const known = sortBy(
    (LaborLevels ?? []).filter((one) => !one.IsUnassigned && one.DetailName),
    ['OrdinalPosition'],
  );
  const unit = known.findLast(({ OrdinalPosition = 0 }) => OrdinalPosition <= lastOrganizationLevel);
  const others = known.filter(({ OrdinalPosition = 0 }) => OrdinalPosition > lastOrganizationLevel);
  return [unit, ...others].flatMap((one) => one?.DetailName ?? []).join(' · ');
}
