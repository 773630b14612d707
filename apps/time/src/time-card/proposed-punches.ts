import { addDays, type Day } from '@vandrel/core/day';
import { dayIn, dayOfNext, timeOfDay } from '@vandrel/time/clock';
import type { PunchType } from '@vandrel/time/codes';
import { punchFault } from '@vandrel/time/periods';
import type { WallClock, WorkDetails } from '@vandrel/time/records';
import type { MissingPunchEntry, TimeCardShift } from '@vandrel/time/time-cards';

export interface MissingPunch {
  key: string;
  type: PunchType;
  shift: TimeCardShift;
  /** The probable day. A shift that begins in the evening usually ends on the next day. */
  day: Day;
  /** The last start of work before the missing punch. */
  previousStart: WallClock | '';
}

/** The entered values, by the key of the missing punch. */
export type ProposedPunchFields = { [Field in `${'time' | 'day' | 'note'} ${string}`]?: string } & {
  /** Only contains work details that the user has changed. */
  changedDetails: { readonly [key: string]: WorkDetails | undefined };
};

const evening = '16:00';

/**
 * Returns the missing punches, with the end of a shift before its start. The service sends the type
 * of a missing punch as its code minus one.
 */
export const missingPunchesIn = (shifts: readonly TimeCardShift[]): MissingPunch[] =>
  shifts.flatMap((shift, index) => {
    const {
      TimeSlicePostID,
      MissingPunchTypeIn,
      MissingPunchTypeOut,
      ActualDateTimeIn,
      ActualDateTimeOut,
      ApplyToDate,
    } = shift;
    const missingPunches: MissingPunch[] = [];
    if (MissingPunchTypeOut) {
      const startDay = dayIn(ActualDateTimeIn || ApplyToDate);
      const startsInEvening = timeOfDay(ActualDateTimeIn) >= evening;
      missingPunches.push({
        key: `${TimeSlicePostID}-out`,
        type: (MissingPunchTypeOut + 1) as PunchType,
        shift,
        day: startsInEvening ? addDays(startDay, 1) : startDay,
        previousStart: ActualDateTimeIn,
      });
    }
    if (MissingPunchTypeIn) {
      missingPunches.push({
        key: `${TimeSlicePostID}-in`,
        type: (MissingPunchTypeIn + 1) as PunchType,
        shift,
        day: dayIn(ActualDateTimeOut || ApplyToDate),
        previousStart: shifts[index - 1]?.ActualDateTimeIn ?? '',
      });
    }
    return missingPunches;
  });

/** Returns the probable day of each punch, based on the entered time. */
export const daysFor = (
  missingPunches: readonly MissingPunch[],
  value: ProposedPunchFields,
): Partial<ProposedPunchFields> =>
  Object.fromEntries(
    missingPunches.map(({ key, previousStart, day }) => [
      `day ${key}`,
      dayOfNext(value[`time ${key}`] ?? '', previousStart, day),
    ]),
  );

const enteredTimeOf = ({ key, day }: MissingPunch, value: ProposedPunchFields): WallClock =>
  `${value[`day ${key}`] || day}T${value[`time ${key}`]}:00`;
/** Returns the key of the error text. Undefined if the time is possible. */
export const faultOf = (missingPunch: MissingPunch, value: ProposedPunchFields) =>
  value[`time ${missingPunch.key}`] &&
  punchFault(enteredTimeOf(missingPunch, value), {
    begin: missingPunch.shift.ActualDateTimeIn,
    end: missingPunch.shift.ActualDateTimeOut,
  });

/**
 * Returns the punches for which a time was entered. Work details that weren't changed are left out,
 * because the service takes them from the shift.
 */
export const getProposedPunches = (
  missingPunches: readonly MissingPunch[],
  value: ProposedPunchFields,
): MissingPunchEntry[] =>
  missingPunches.flatMap((missingPunch) => {
    if (!value[`time ${missingPunch.key}`]) return [];
    const details = value.changedDetails[missingPunch.key];
    return [
      {
        TransactionLocalDateTime: enteredTimeOf(missingPunch, value),
        TransactionType: `${missingPunch.type}`,
        EmployeeNote: value[`note ${missingPunch.key}`]?.trim() ?? '',
        ...(details?.LaborLevelDetailID && { LaborLevelDetailID: `${details.LaborLevelDetailID}` }),
        ...(details?.JobCostingDetailID && { JobCostingDetailID: `${details.JobCostingDetailID}` }),
        ...(details?.LaborDistributionDetailID && {
          LaborDistributionDetailID: `${details.LaborDistributionDetailID}`,
        }),
      },
    ];
  });
