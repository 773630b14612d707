import type { Day, DayRange } from '@vandrel/core/day';
import type { CapacityShift } from '@vandrel/time/advanced';
import { dayIn } from '@vandrel/time/clock';
import { secondsBetween } from '@vandrel/time/periods';
import type { Seconds, UserId } from '@vandrel/time/records';
import { groupBy, sumBy } from 'es-toolkit';
import { beginsOn } from '../schedule/shift-times';
import type { CapacityRow } from './plan-records';

export interface WageEstimate {
  UserID: UserId;
  Day: Day;
  Amount: number;
}
interface CapacityTotals {
  wanted: Seconds;
  planned: Seconds;
  /** In dollars. Undefined if the user can't see wages. */
  wages: number | undefined;
}

const lengthOf = ({ StartDateTime, EndDateTime }: CapacityShift): Seconds =>
  secondsBetween(StartDateTime, EndDateTime);
const nameOf = (user: UserId, day: Day) => `${user} ${day}`;

/**
 * Returns the totals by group id. Wages are only known per employee and day. If an employee works
 * in several groups, they are divided by hours.
 */
export function totalsOf(
  rows: readonly CapacityRow[],
  days: DayRange,
  estimates: readonly WageEstimate[] | undefined,
): ReadonlyMap<number, CapacityTotals> {
  const isShown = ({ StartDateTime }: CapacityShift) => beginsOn(days, StartDateTime);
  const work = rows.flatMap(({ ID, CapacityShifts }) =>
    CapacityShifts.filter(isShown).flatMap((need) =>
      need.AssignedUserIDs.map((user) => ({
        group: ID,
        name: nameOf(user, dayIn(need.StartDateTime)),
        seconds: lengthOf(need),
      })),
    ),
  );
  const amounts = new Map(
    estimates?.map(({ UserID, Day, Amount }) => [nameOf(UserID, Day), Amount]),
  );
  const ofDay = groupBy(work, ({ name }) => name);
  const wholeOf = (name: string) => sumBy(ofDay[name]!, ({ seconds }) => seconds) || 1;
  const ofGroup = groupBy(work, ({ group }) => group);
  return new Map(
    rows.map(({ ID, CapacityShifts }) => {
      const own = ofGroup[ID] ?? [];
      const wanted = sumBy(
        CapacityShifts.filter(isShown),
        (need) => need.TotalCapacity * lengthOf(need),
      );
      const wages =
        estimates &&
        sumBy(own, ({ name, seconds }) => ((amounts.get(name) ?? 0) * seconds) / wholeOf(name));
      return [ID, { wanted, planned: sumBy(own, ({ seconds }) => seconds), wages }];
    }),
  );
}
