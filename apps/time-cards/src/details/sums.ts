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

/** Adds up the sums with the same name. Leaves out those without any time. */
function sumsByName(sums: readonly Sum[]): Sum[] {
  const secondsByName = new Map<string, Seconds>();
  for (const { name, seconds } of sums)
    if (seconds !== 0) secondsByName.set(name, (secondsByName.get(name) ?? 0) + seconds);
  return [...secondsByName].map(([name, seconds]) => ({ name, seconds }));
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

/** Always the same object, so that the rows of the table aren't drawn again. */
const none: ReadonlyMap<number, string> = new Map();

/**
 * Returns longer names for departments that share a name, such as "Main Street / Bakery". They
 * start at the level where the departments differ.
 */
export function distinctUnitNamesIn(entries: readonly AdminShift[]): ReadonlyMap<number, string> {
  // Each department with the units above it, by the id of the department.
  const paths = new Map<number, ReturnType<typeof unitsOf>>();
  for (const entry of entries) {
    const path = unitsOf(entry);
    const department = path.at(-1);
    if (department) paths.set(department.LLDetailID, path);
  }
  const longerNames = new Map<number, string>();
  for (const [id, path] of paths) {
    const namesakes = [...paths.values()].filter(
      (other) => other.at(-1)!.DetailName === path.at(-1)!.DetailName,
    );
    const firstDifference = path.findIndex(({ DetailName }, level) =>
      namesakes.some((other) => other[level]?.DetailName !== DetailName),
    );
    if (firstDifference < 0) continue;
    const names = path.slice(firstDifference).map(({ DetailName }) => DetailName);
    longerNames.set(id, names.join(' / '));
  }
  return longerNames.size > 0 ? longerNames : none;
}

function byUnit(work: readonly AdminShift[]): Sum[] {
  const booked = work.filter((one) => one.DurationSecs !== 0 && unitsOf(one).length > 0);
  const distinctNames = distinctUnitNamesIn(booked);
  const departmentOf = (entry: AdminShift) => unitsOf(entry).at(-1)!;
  const entriesByDepartment = groupBy(booked, (one) => departmentOf(one).LLDetailID);
  return Object.values(entriesByDepartment).map((entries) => {
    const { LLDetailID, DetailName } = departmentOf(entries[0]!);
    return {
      name: distinctNames.get(LLDetailID) ?? DetailName!,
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
  const byType = (some: readonly AdminShift[], secondsOf: (one: AdminShift) => Seconds) =>
    sumsByName(some.map((one) => ({ name: one.TypeName, seconds: secondsOf(one) })));
  const overtime = entries.flatMap(({ OvertimeDetails }) =>
    (OvertimeDetails ?? []).map(({ OTName: name = '', OTSecs }) => ({
      name,
      seconds: orNaN(OTSecs),
    })),
  );
  // Entries for which the service doesn't say how many hours are regular. Some may be overtime.
  const withUnknownOvertime = work.filter(
    ({ RegularSecs, OvertimeDetails }) => Number.isNaN(RegularSecs) && !OvertimeDetails,
  );
  return {
    regular: byType(work, ({ RegularSecs }) => RegularSecs),
    overtime:
      overtime.length > 0
        ? sumsByName(overtime)
        : byType(withUnknownOvertime, ({ RegularSecs }) => RegularSecs),
    unpaid: byType(entries, ({ UnpaidSecs }) => UnpaidSecs),
    nonWork: byType(away, paidSecsOf),
    differentials: sumsByName(
      entries.flatMap(({ ShiftDifferentialDetails = [] }) =>
        ShiftDifferentialDetails.map(
          ({ ShiftDiffCode: name = '', ShiftDiffStartTime: from, ShiftDiffEndTime: to }) => ({
            name,
            seconds: from && to ? secondsBetween(from, to) : Number.NaN,
          }),
        ),
      ),
    ),
    forecasted: byType(forecasted, ({ DurationSecs }) => DurationSecs),
    levels: byUnit(work),
  };
}
