import type { AdminShift, AdminTimeCard } from '@vandrel/time/admin-time-card';
import { orUnknown } from '@vandrel/time/clock';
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

/** Part of an entry may not be paid: a meal, or a time off. */
export const paidSecsOf = ({ DurationSecs, UnpaidSecs }: AdminShift): Seconds => DurationSecs - UnpaidSecs;

export const totalOf = (sums: readonly Sum[]): Seconds => sumBy(sums, ({ seconds }) => seconds);

function named(all: readonly Sum[]): Sum[] {
  const found = new Map<string, Seconds>();
  for (const { name, seconds } of all) if (seconds !== 0) found.set(name, (found.get(name) ?? 0) + seconds);
  return [...found].map(([name, seconds]) => ({ name, seconds }));
}

/** The unit that it is booked on, after those that this one belongs to. */
const unitsOf = ({ LaborLevels }: AdminShift) =>
  sortBy(
    (LaborLevels ?? []).filter(
      ({ IsUnassigned, OrdinalPosition = 0, DetailName }) => !IsUnassigned && OrdinalPosition <= lastOrganizationLevel && DetailName,
    ),
    ['OrdinalPosition'],
  );

/** "Bakery"; where somebody has worked in two of that name, from where they part: "Main Street / Bakery". */
function byUnit(work: readonly AdminShift[]): Sum[] {
  const booked = work.filter((one) => one.DurationSecs !== 0 && unitsOf(one).length > 0);
  const units = Object.values(groupBy(booked, (one) => unitsOf(one).at(-1)!.LLDetailID)).map((entries) => ({
    path: unitsOf(entries[0]!).map(({ DetailName }) => DetailName!),
    seconds: sumBy(entries, ({ DurationSecs }) => DurationSecs),
  }));
  return units.map(({ path, seconds }) => {
    const namesakes = units.filter((other) => other.path.at(-1) === path.at(-1));
    const parting = path.findIndex((name, level) => namesakes.some((other) => other.path[level] !== name));
    const named = parting < 0 ? path.slice(-1) : path.slice(parting);
    return { name: named.join(' / '), seconds };
  });
}

/** What a card comes to, by the hours that the service has counted. */
export function sumsOf({ Days }: AdminTimeCard): CardSums {
  const entries = Days.flatMap(({ TimeCardShiftDetails }) => TimeCardShiftDetails);
  const forecasted = Days.flatMap(({ TimeCardForecastedShiftDetails = [] }) => TimeCardForecastedShiftDetails);
  const [work, away] = [entries.filter((one) => one.IsWorkType), entries.filter((one) => !one.IsWorkType)];
  const by = (some: readonly AdminShift[], seconds: (one: AdminShift) => Seconds) =>
    named(some.map((one) => ({ name: one.TypeName, seconds: seconds(one) })));
  return {
    regular: by(work, ({ RegularSecs }) => RegularSecs),
    overtime: named(
      entries.flatMap(({ OvertimeDetails }) =>
        (OvertimeDetails ?? []).map(({ OTName: name = '', OTSecs }) => ({ name, seconds: orUnknown(OTSecs) })),
      ),
    ),
    unpaid: by(entries, ({ UnpaidSecs }) => UnpaidSecs),
    nonWork: by(away, paidSecsOf),
    differentials: named(
      entries.flatMap(({ ShiftDifferentialDetails = [] }) =>
        ShiftDifferentialDetails.map(({ ShiftDiffCode: name = '', ShiftDiffStartTime: from, ShiftDiffEndTime: to }) => ({
          name,
          seconds: from && to ? secondsBetween(from, to) : Number.NaN,
        })),
      ),
    ),
    forecasted: by(forecasted, ({ DurationSecs }) => DurationSecs),
    levels: byUnit(work),
  };
}
