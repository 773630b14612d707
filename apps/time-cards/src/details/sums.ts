import type { AdminShift, AdminTimeCard } from '@vandrel/time/admin-time-card';
import { orUnknown } from '@vandrel/time/clock';
import { lastOrganizationLevel } from '@vandrel/time/codes';
import { secondsBetween } from '@vandrel/time/periods';
import type { Seconds } from '@vandrel/time/records';
import { maxBy, sumBy } from 'es-toolkit';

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

/** The unit that it is booked on. */
const unitOf = ({ LaborLevels }: AdminShift) =>
  maxBy(
    (LaborLevels ?? []).filter(({ IsUnassigned, OrdinalPosition = 0 }) => !IsUnassigned && OrdinalPosition <= lastOrganizationLevel),
    ({ OrdinalPosition = 0 }) => OrdinalPosition,
  )?.DetailName;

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
    levels: named(work.map((one) => ({ name: unitOf(one) ?? '', seconds: one.DurationSecs })).filter(({ name }) => name)),
  };
}
