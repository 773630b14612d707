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
  wantedSeconds: Seconds;
  plannedSeconds: Seconds;
  /** In dollars. Undefined if the user can't see wages. */
  wages: number | undefined;
}

const lengthOf = ({ StartDateTime, EndDateTime }: CapacityShift): Seconds =>
  secondsBetween(StartDateTime, EndDateTime);
const workdayKeyOf = (user: UserId, day: Day) => `${user} ${day}`;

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
  const assignments = rows.flatMap(({ ID, CapacityShifts }) =>
    CapacityShifts.filter(isShown).flatMap((need) =>
      need.AssignedUserIDs.map((user) => ({
        group: ID,
        workday: workdayKeyOf(user, dayIn(need.StartDateTime)),
        seconds: lengthOf(need),
      })),
    ),
  );
  const amountsByWorkday = new Map(
    estimates?.map(({ UserID, Day, Amount }) => [workdayKeyOf(UserID, Day), Amount]),
  );
  const assignmentsByWorkday = groupBy(assignments, ({ workday }) => workday);
  const wageOf = ({ workday, seconds }: (typeof assignments)[number]) => {
    const amount = amountsByWorkday.get(workday) ?? 0;
    const secondsOfWorkday = sumBy(assignmentsByWorkday[workday]!, (one) => one.seconds);
    return (amount * seconds) / (secondsOfWorkday || 1);
  };
  const assignmentsByGroup = groupBy(assignments, ({ group }) => group);
  return new Map(
    rows.map(({ ID, CapacityShifts }) => {
      const assignmentsOfGroup = assignmentsByGroup[ID] ?? [];
      const needs = CapacityShifts.filter(isShown);
      return [
        ID,
        {
          wantedSeconds: sumBy(needs, (need) => need.TotalCapacity * lengthOf(need)),
          plannedSeconds: sumBy(assignmentsOfGroup, ({ seconds }) => seconds),
          wages: estimates && sumBy(assignmentsOfGroup, wageOf),
        },
      ];
    }),
  );
}
