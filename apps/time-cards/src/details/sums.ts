import type { AdminShift, AdminTimeCard } from '@vandrel/time/admin-time-card';
import { orNaN } from '@vandrel/time/clock';
import { lastOrganizationLevel } from '@vandrel/time/codes';
import { secondsBetween } from '@vandrel/time/periods';
import type { Seconds } from '@vandrel/time/records';
import { groupBy, sortBy, sumBy } from 'es-toolkit';

export interface Sum {
  name: string;
  seconds: Seconds;
}
export interface CardSums {
  regular: Sum[];
  overtime: Sum[];
  unpaid: Sum[];
  nonWork: Sum[];
  differentials: Sum[];
  forecasted: Sum[];
  levels: Sum[];
}

/** Part of an entry can be unpaid, such as a meal. */
export const paidSecsOf = ({ DurationSecs, UnpaidSecs }: AdminShift): Seconds =>
  DurationSecs - UnpaidSecs;

export const totalOf = (sums: readonly Sum[]): Seconds => sumBy(sums, ({ seconds }) => seconds);

function named(all: readonly Sum[]): Sum[] {
  const found = new Map<string, Seconds>();
  for (const { name, seconds } of all)
    if (seconds !== 0) found.set(name, (found.get(name) ?? 0) + seconds);
  return [...found].map(([name, seconds]) => ({ name, seconds }));
}

/** Returns the organization units that the entry is booked to, from the highest to the lowest. */
const unitsOf = ({ LaborLevels }: AdminShift) =>
  sortBy(
    (LaborLevels ?? []).filter(
      ({ IsUnassigned, OrdinalPosition = 0, DetailName }) =>
        !IsUnassigned && OrdinalPosition <= lastOrganizationLevel && DetailName,
    ),
    ['OrdinalPosition'],
  );

const none: ReadonlyMap<number, string> = new Map();
/**
 * Returns longer names for departments that share a name, such as "Main Street / Bakery". They
 * start at the level where the departments differ.
 */
export function distinctUnitNamesIn(entries: readonly AdminShift[]): ReadonlyMap<number, string> {
  const paths = new Map(
    entries
      .map(unitsOf)
      .flatMap((units) => (units.length > 0 ? [[units.at(-1)!.LLDetailID, units] as const] : [])),
  );
  const namesakes = [...paths].flatMap(([id, path]) => {
    const alike = [...paths.values()].filter(
      (other) => other.at(-1)!.DetailName === path.at(-1)!.DetailName,
    );
    const parting = path.findIndex(({ DetailName }, level) =>
      alike.some((other) => other[level]?.DetailName !== DetailName),
    );
    const names = path.slice(parting).map(({ DetailName }) => DetailName);
    return parting < 0 ? [] : [[id, names.join(' / ')] as const];
  });
  return namesakes.length > 0 ? new Map(namesakes) : none;
}
function byUnit(work: readonly AdminShift[]): Sum[] {
  const booked = work.filter((one) => one.DurationSecs !== 0 && unitsOf(one).length > 0);
  const namesakes = distinctUnitNamesIn(booked);
  return Object.values(groupBy(booked, (one) => unitsOf(one).at(-1)!.LLDetailID)).map((entries) => {
    const unit = unitsOf(entries[0]!).at(-1)!;
    return {
      name: namesakes.get(unit.LLDetailID) ?? unit.DetailName!,
      seconds: sumBy(entries, ({ DurationSecs }) => DurationSecs),
    };
  });
}

/** Returns the totals of a card, based on the hours that the service has counted. */
export function sumsOf({ Days }: AdminTimeCard): CardSums {
  const entries = Days.flatMap(({ TimeCardShiftDetails }) => TimeCardShiftDetails);
  const forecasted = Days.flatMap(
    ({ TimeCardForecastedShiftDetails = [] }) => TimeCardForecastedShiftDetails,
  );
  const work = entries.filter((one) => one.IsWorkType);
  const away = entries.filter((one) => !one.IsWorkType);
  const by = (some: readonly AdminShift[], seconds: (one: AdminShift) => Seconds) =>
    named(some.map((one) => ({ name: one.TypeName, seconds: seconds(one) })));
  const overtime = entries.flatMap(({ OvertimeDetails }) =>
    (OvertimeDetails ?? []).map(({ OTName: name = '', OTSecs }) => ({
      name,
      seconds: orNaN(OTSecs),
    })),
  );
  // Entries for which the service doesn't say how many hours are regular. Some may be overtime.
  const untold = work.filter(
    ({ RegularSecs, OvertimeDetails }) => Number.isNaN(RegularSecs) && !OvertimeDetails,
  );
  return {
    regular: by(work, ({ RegularSecs }) => RegularSecs),
    overtime: overtime.length > 0 ? named(overtime) : by(untold, ({ RegularSecs }) => RegularSecs),
    unpaid: by(entries, ({ UnpaidSecs }) => UnpaidSecs),
    nonWork: by(away, paidSecsOf),
    differentials: named(
      entries.flatMap(({ ShiftDifferentialDetails = [] }) =>
        ShiftDifferentialDetails.map(
          ({ ShiftDiffCode: name = '', ShiftDiffStartTime: from, ShiftDiffEndTime: to }) => ({
            name,
            seconds: from && to ? secondsBetween(from, to) : Number.NaN,
          }),
        ),
      ),
    ),
    forecasted: by(forecasted, ({ DurationSecs }) => DurationSecs),
    levels: byUnit(work),
  };
}
