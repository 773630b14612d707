import type { AdminShift, AdminTimeCard } from '@vandrel/time/admin-time-card';
import { lastOrganizationLevel } from '@vandrel/time/codes';
import type { Seconds } from '@vandrel/time/records';
import { sumBy } from 'es-toolkit';

export interface Sum {
  name: string;
  seconds: Seconds;
}
export interface CardSums {
  regular: Sum[];
  overtime: Sum[];
  unpaid: Sum[];
  nonWork: Sum[];
  forecasted: Sum[];
  levels: Sum[];
}

/** Part of an entry may not be paid: a meal, or a time off. */
export const paidSecsOf = ({ DurationSecs, UnpaidSecs }: AdminShift): Seconds => DurationSecs - UnpaidSecs;

export const totalOf = (sums: readonly Sum[]): Seconds => sumBy(sums, ({ seconds }) => seconds);

function named(all: readonly Sum[]): Sum[] {
  const found = new Map<string, Seconds>();
  for (const { name, seconds } of all) if (seconds > 0) found.set(name, (found.get(name) ?? 0) + seconds);
  return [...found].map(([name, seconds]) => ({ name, seconds }));
}

/** The unit that it is booked on. */
const unitOf = ({ LaborLevels }: AdminShift) =>
  LaborLevels.filter((one) => !one.IsUnassigned && one.OrdinalPosition <= lastOrganizationLevel).sort(
    (one, other) => other.OrdinalPosition - one.OrdinalPosition,
  )[0]?.DetailName;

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
      entries.flatMap(({ OvertimeDetails }) => (OvertimeDetails ?? []).map(({ OTName: name, OTSecs: seconds }) => ({ name, seconds }))),
    ),
    unpaid: by(entries, ({ UnpaidSecs }) => UnpaidSecs),
    nonWork: by(away, paidSecsOf),
    forecasted: by(forecasted, ({ DurationSecs }) => DurationSecs),
    levels: named(work.map((one) => ({ name: unitOf(one) ?? '', seconds: one.DurationSecs })).filter(({ name }) => name)),
  };
}
